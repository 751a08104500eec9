/** The frame that the paper's web pages share: their look, and the script that lets them speak to the app. */
import { type Answer, html } from './answers.ts'

/** Serves every page of the paper, on both ports. */
const BRIDGE = '/bridge.js'

const STYLE = `
  body { margin: 0 auto; max-width: 40rem; padding: 1rem; font: 1rem/1.5 Georgia, serif; color: #1d2a35; background: #fff }
  a, button { color: #12507b } img { max-width: 100% } li { margin: .5rem 0 } label { display: block; margin: .5rem 0 }
  @media (prefers-color-scheme: dark) { body { color: #e8e4dc; background: #14191e } a, button { color: #8cc4ec } }`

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
  const pairs = Object.entries(parameters).map(([key, value]) => `${key}=${encodeURIComponent(value)}`)
  const address = `local://${name}${pairs.length ? `?${pairs.join('&')}` : ''}`
  return `<a href="${escapeHtml(address)}">${label}</a>`
}

export function list(items: string[]): string {
  return `<ul>${items.map(item => `<li>${item}</li>`).join('')}</ul>`
}

export function escapeHtml(text: string): string {
  return text.replace(/[&<>"']/g, character => `&#${character.charCodeAt(0)};`)
}
