/** The frame that the paper's web pages share: their look, and the script that lets them speak to the app. */
import { readFileSync } from 'node:fs'
import { type Answer, html } from './answers.ts'

/** Serves every page of the paper, on both ports. */
const BRIDGE = '/bridge.js'

const STYLE = readFileSync(new URL('./pages/sheet.css', import.meta.url), 'utf8')

export function sheet(title: string, body: string): Answer {
  return html(`<!doctype html>
<html lang="en">
<meta charset="utf-8">
<meta name="viewport" content="width=device-width">
<title>${escapeHtml(title)}</title>
<script src="${BRIDGE}"></script>
<style>${STYLE}</style>
<h1>${escapeHtml(title)}</h1>
${body}
</html>`)
}

/** A link that gives the app a command. The label is HTML. */
export function command(name: string, label: string, parameters: Record<string, string> = {}): string {
  return `<a href="${commandAddress(name, parameters)}">${label}</a>`
}

/** Ready to be written into an attribute. */
export function commandAddress(name: string, parameters: Record<string, string> = {}): string {
  const pairs = Object.entries(parameters).map(([key, value]) => `${key}=${encodeURIComponent(value)}`)
  return escapeHtml(`local://${name}${pairs.length ? `?${pairs.join('&')}` : ''}`)
}

export function list(items: string[]): string {
  return `<ul>${items.map(item => `<li>${item}</li>`).join('')}</ul>`
}

export function escapeHtml(text: string): string {
  return text.replace(/[&<>"']/g, character => `&#${character.charCodeAt(0)};`)
}
