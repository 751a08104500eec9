/** Pages that try all that a web page may do in the app, and the script by which the paper's pages speak with it. */
import { readFileSync } from 'node:fs'
import { html, javascript, type Operation } from './answers.ts'
import { escapeHtml, list, sheet } from './sheet.ts'

const BRIDGE = readFileSync(new URL('../src/host/webview/bridge.js', import.meta.url), 'utf8')

const TITLES = { 'speaking.html': 'Speaking with the app', 'answers.html': 'An answer' }

/** Pages obey the app that comes from this server, and one that is being worked on, on any port of this machine. */
const bridge: Operation = ({ origin }) => {
  const apps = [origin, 'http://localhost'].map(app => app.replace(/:\d+$/, ''))
  return javascript(`(${BRIDGE})(${JSON.stringify(apps)})`)
}

const contentOf = (name: string) => readFileSync(new URL(`./pages/${name}`, import.meta.url), 'utf8')

/** Repeats what a form has posted. */
const page =
  (name: keyof typeof TITLES): Operation =>
  ({ body }) => {
    const posted = [...new URLSearchParams(body.toString())].map(field => field.map(escapeHtml).join(': '))
    return sheet(TITLES[name], contentOf(name) + list(posted))
  }

export const webPages: Record<string, Operation> = {
  '/bridge.js': bridge,
  '/pages/speaking.html': page('speaking.html'),
  '/pages/answers.html': page('answers.html'),
  '/pages/hostile.html': () => html(contentOf('hostile.html')),
}
