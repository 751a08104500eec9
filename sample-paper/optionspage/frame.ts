/** The frame of the paper's own pages for issues, account and settings: masthead, tabs, and the script that they share. */
import { readFileSync } from 'node:fs'
import { type Answer, html, type Question } from '../answers.ts'
import { escapeHtml } from '../sheet.ts'

/** By the tab's name. The account's tab is also where readers log in. */
const NAVIGATION = {
  home: 'Issues',
  archive: 'Archive',
  account: 'Account',
  connection: 'Downloads',
  help: 'Help',
}

/** Tabs without an entry of their own. */
const BELONGS_TO: Record<string, string> = {
  login: 'account',
  access: 'account',
  validation: 'account',
  contact: 'help',
  commands: 'help',
}

/** What a page was told for itself alone. */
const PASSING = ['r', 'hideTabs', 'isRss', 'valErrCode', 'extraParams', 'archiveSearch', 'words', 'shelf']

/** Then the page around it speaks with the app. */
export const IN_FRAME = 'inFrame'

type Page = {
  title: string
  tab: string
  body: string /** The script's own words for this page. */
  script?: string
}

const read = (name: string) => readFileSync(new URL(name, import.meta.url), 'utf8')

export function page(question: Question, { title, tab, body, script = '' }: Page): Answer {
  const isInApp = question.query.get('native') === '1'
  const isAlone = isInApp || question.query.get('hideTabs') === '1'
  return html(`<!doctype html>
<html lang="en">
<meta charset="utf-8">
<meta name="viewport" content="width=device-width">
<title>${escapeHtml(title)}</title>
${question.query.has(IN_FRAME) ? '' : '<script src="/bridge.js"></script>'}
<style>${read('page.css')}</style>
<script>${read('page.js')}</script>
<header>
  ${isInApp ? '' : '<p class="masthead">The Ellory Tidings</p>'}
  ${isAlone ? '' : navigation(question, BELONGS_TO[tab] ?? tab)}
</header>
<main>
  <h1>${escapeHtml(title)}</h1>
  ${body}
</main>
${script && `<script>${script}</script>`}
</html>`)
}

function navigation(question: Question, active: string): string {
  const items = Object.entries(NAVIGATION).map(([tab, label]) => {
    const isActive = tab === active
    const current = isActive ? ' class="active"' : ''
    return `<li${current}><a${isActive ? ' aria-current="page"' : ''} href="${tabLink(question, tab)}">${label}</a></li>`
  })
  return `<nav id="myNavbar" aria-label="Sections"><ul>${items.join('')}</ul></nav>`
}

/** Keeps what the app has told of the reader and his device. */
export function tabLink({ query }: Question, tab: string, more: Record<string, string> = {}): string {
  const params = new URLSearchParams(query)
  for (const name of PASSING) params.delete(name)
  for (const [name, value] of Object.entries({ tab, ...more })) params.set(name, value)
  return escapeHtml(`options.php?${params}`)
}
