/** The tabs about the device and the desk. */
import type { Answer, Question } from '../answers.ts'
import { commandAddress } from '../sheet.ts'
import { IN_FRAME, page, tabLink } from './frame.ts'

/**
 * The values are strings because they are compared with the query's `network` and sent back to the
 * app under the same key.
 */
const MODES = [
  { value: '1', name: 'As you read', about: 'Each page in full as you come to it.' },
  { value: '2', name: 'Everything at once', about: 'Each new issue as a whole, to read without a network.' },
  { value: '0', name: 'Small pictures only', about: 'For a slow or costly line.' },
]

/**
 * Built once, since it depends on no question; downloadsTab decides whether it is shown.
 */
const CLEANING = `<p><a class="button" href="${commandAddress('clearStorage')}">Delete all issues</a>
  <a class="button" href="${commandAddress('restoreDefaults')}">Restore all settings</a></p>`

/** Only the options page over the printed edition does it: the newsstand and the news don't know these commands. */
const canCleanUp = ({ query }: Question) =>
  query.get('native') !== '1' && query.get('isRss') !== '1' && !query.has(IN_FRAME)

/**
 * The chosen mode comes in with the query and changes through the app: a tap sends setFromKey, and
 * the app's call of `chosen` marks the new one without loading the page again.
 */
export function downloadsTab(question: Question): Answer {
  const modes = MODES.map(({ value, name, about }) => {
    // Without `network` in the query no mode appears as pressed.
    const isChosen = question.query.get('network') === value
    const address = commandAddress('setFromKey', { key: 'network', value, callback: 'chosen' })
    return `<li><a role="button" aria-pressed="${isChosen}" href="${address}"><strong>${name}</strong> <span>${about}</span></a></li>`
  })
  // onModes must come first in the script, as it defines the function that receives the answer to
  // getIssuesUsedSpace.
  return page(question, {
    tab: 'connection',
    title: 'Downloads',
    body: `<h2>What to fetch</h2>
    <ul class="modes">${modes.join('')}</ul>
    <h2>On this device</h2>
    <p data-space>The issues that you have read stay here for a few days.</p>
    ${canCleanUp(question) ? CLEANING : ''}`,
    script: `onModes()
      inApp(() => ask('getIssuesUsedSpace'))`,
  })
}

/**
 * Shown in this order. Both question and answer go into the page as markup, unescaped, so a `<` or
 * `&` in them has to be written as an entity.
 */
const QUESTIONS = {
  'How do I turn the pages?':
    'Swipe to the side. Two fingers make a page larger, and a tap opens the article under it.',
  'Can I read without a network?':
    'Yes. What you have opened stays on the device. “Offline” brings all of the open issue, and “Everything at once” under Downloads all of each new one.',
  'Where are the older issues?': 'In the Archive, for two weeks.',
  'I have a new phone.': 'Log in on it with the same e-mail and password. There is nothing to move.',
}

/**
 * Besides the answers, this page leads to three tabs that have no entry of their own in the
 * navigation: the desk, the paper as a text and the commands.
 */
export function helpTab(question: Question): Answer {
  const questions = Object.entries(QUESTIONS).map(
    ([asked, answer]) => `<details><summary>${asked}</summary><p>${answer}</p></details>`,
  )
  return page(question, {
    tab: 'help',
    title: 'Help',
    body: `${questions.join('')}
    <p><a class="button" href="${tabLink(question, 'contact')}">Write to the desk</a>
    <a class="button" href="${tabLink(question, 'accessibility')}">The paper as a text</a></p>
    <p class="note">For those who build papers: <a href="${tabLink(question, 'commands')}">all that a page can ask of the app</a></p>`,
  })
}

/**
 * The frame counts the tab `contact` as part of `help`, so Help stays marked in the navigation.
 */
export function contactTab(question: Question): Answer {
  return page(question, {
    tab: 'contact',
    title: 'The desk',
    body: `<p>We answer every letter, as a rule on the same day.</p>
    <p><a class="button strong" href="mailto:desk@example.com">desk@example.com</a></p>
    <address>The Ellory Tidings<br>3 Ropewalk, South Quay<br>Port Ellory</address>`,
  })
}
