/** The page on which readers say what may be done with their data, with the switch "consent". */
import type { Answer, Operation, Question } from '../answers.ts'
import { command, list, sheet } from '../sheet.ts'

/**
 * The script reads the answers to 4 and 5 by number, and choices() singles out 1, so a renumbering
 * has to be made in all three places. Object.entries turns the keys into strings.
 */
const PURPOSES = { 1: 'Keep the app working', 4: 'Count what is read', 5: 'Choose advertisements for me' }

/** The answer to a reader's choice, but for the choice itself. The app keeps all of it. */
const EXPRESSED = {
  tcData: {
    ...{ cmpId: 7, cmpVersion: 1, tcfPolicyVersion: 4, gdprApplies: true, publisherCC: 'IT' },
    tcString: 'CPsampleAAAA',
    purpose: { consents: { 1: true } },
    vendor: { consents: { 2: true } },
    restrictions: { 2: { 2: 1 } },
    addtlConsent: '1~7',
  },
  vendorList: { vendors: { 2: {} }, purposes: { 1: {} }, specialPurposes: {} },
  uspData: { uspString: '1YNN' },
}

/**
 * The silent page has no script, so it posts no message to the app, not even banner-shown.
 */
export const consentPage: Operation = question => {
  if (question.paper.is('silent-consent')) return sheet('Your data', '<p>This page says nothing.</p>')
  return sheet(title(question), `${choices()}<script>${script()}</script>`)
}

const title = ({ query }: Question) =>
  query.get('editPreferences') === '1' ? 'Change your mind about your data' : 'What may we do with your data?'

/**
 * The buttons work only through their attributes, which script() looks for. A data-answer must be
 * a key of its table of answers; a data-message is posted as the message type just as it stands.
 */
function choices(): string {
  const boxes = Object.entries(PURPOSES).map(([purpose, label]) => {
    // The box is ticked and locked. The script's answer for "none" is whether a box is disabled,
    // so this purpose stays granted after a refusal.
    const isNeeded = purpose === '1'
    return `<label><input type="checkbox" value="${purpose}"${isNeeded ? ' checked disabled' : ''}> ${label}</label>`
  })
  return `<p>The sample paper keeps none of it, whatever you say.</p>
    ${list(boxes)}
    <p><button data-answer="all">Accept all</button> <button data-answer="chosen">Save my choice</button>
    <button data-answer="none">Refuse</button></p>
    <p><button data-message="preference-not-needed">I live where nobody asks</button>
    <button data-message="ccpa-opt-out">Don’t sell my data</button> <button data-message="close">Close</button></p>`
}

/**
 * EXPRESSED is written into the text on the server; the rest runs in the page. With only box 4
 * ticked, "chosen" gives the purposes { 1: true, 4: true, 5: false }, hence s and sh true and adv
 * false. "none" leaves just 1 true. The tcData sent along is the same for each of these.
 * banner-shown is posted last, when the buttons already have their handlers.
 */
const script = () => `
  const post = (type, content = {}) => window.ReactNativeWebView.postMessage(JSON.stringify({ type, content }))
  const boxes = [...document.querySelectorAll('input')]
  const answers = { all: () => true, chosen: box => box.checked, none: box => box.disabled }
  for (const button of document.querySelectorAll('[data-answer]')) {
    button.onclick = () => {
      const purposes = Object.fromEntries(boxes.map(box => [box.value, answers[button.dataset.answer](box)]))
      const usprConsents = { s: purposes[4], sh: purposes[4], adv: purposes[5] }
      const preference = { timestamp: new Date().toISOString(), purposes, usprConsents }
      post('preference-expressed', { preference, ...${JSON.stringify(EXPRESSED)} })
    }
  }
  for (const button of document.querySelectorAll('[data-message]')) button.onclick = () => post(button.dataset.message)
  post('banner-shown')`

/** Explains why the device is about to ask whether the app may follow its reader. */
export function trackingPage({ query }: Question): Answer {
  // Only denied=1 adds the sentence. Both links below give the same command and differ in proceed
  // alone.
  const said = query.get('denied') === '1' ? '<p>You have said no before. That is still fine.</p>' : ''
  return sheet(
    'Before your phone asks',
    `<p>It will want to know whether we may follow you through other apps. We would rather not.</p>${said}
    ${list([
      command('xc_close', 'Let it ask', { proceed: '1' }),
      command('xc_close', 'Don’t ask me', { proceed: '0' }),
    ])}`,
  )
}
