/**
 * The reader's devices and invoices, as a shop system shows them that knows nothing of the app: its pages lack the script that
 * speaks with it, and do all by the browser's own means.
 */
import { readFileSync } from 'node:fs'
import { type Answer, html, type Operation, type Question } from '../answers.ts'
import { escapeHtml } from '../sheet.ts'

const DEVICES = ['Kitchen tablet', 'Old phone']

const devices: Operation = question => {
  const rows = DEVICES.map(
    name => `<li>${name} <button onclick="if (confirm('Remove this device?')) parentElement.remove()">
      Remove</button></li>`,
  )
  return plainPage(
    'Devices and invoices',
    `<ul data-devices>${rows.join('')}</ul>
    <p><a class="button" href="${at(question, 'invoice')}">Invoice for March</a>
    <button onclick="navigator.clipboard.writeText('TID-0312').then(() => textContent = 'Copied')">Copy number</button></p>
    <h2>Changes</h2>
    <p data-owner>Please confirm first that it is you.</p>
    <p><button onclick="window.open('${at(question, 'confirm')}', 'confirm')">Confirm in a new window</button></p>
    <h2>Help</h2>
    <p><a href="tel:+15550100">Call us</a> <a href="mailto:desk@example.com">Write to us</a>
    <a href="${at(question, 'terms')}" target="_blank">Terms</a></p>
    <script>
      addEventListener('message', ({ data, origin }) => {
        if (origin === location.origin) document.querySelector('[data-owner]').textContent = data
      })
    </script>`,
  )
}

/** The window that has opened it waits for its word. */
const confirmation: Operation = () =>
  plainPage(
    'Is it you?',
    `<button onclick="opener.postMessage('Thank you, we know you.', location.origin); window.close()">It is me</button>`,
  )

/** The library's own page, which lends its readers a subscription. */
const card: Operation = () =>
  plainPage(
    'Ellory Library',
    `<button onclick="opener.postMessage({ username: 'reader@example.com', password: 'morning' }, '*'); window.close()">
      Borrow the paper</button>`,
  )

const invoice: Operation = () => ({
  type: 'text/plain; charset=utf-8',
  body: 'The Ellory Tidings: one month, every morning.',
  headers: { 'Content-Disposition': 'attachment; filename="invoice-march.txt"' },
})

const PAGES: Record<string, Operation> = {
  devices,
  confirm: confirmation,
  card,
  invoice,
  terms: question =>
    plainPage('Terms', `<p>You read, we write.</p><a href="${at(question, 'privacy')}">Privacy</a>`),
  privacy: () => plainPage('Privacy', '<p>We tell nobody.</p>'),
}

/** By the query key `page`. */
export const devicesPages: Operation = question =>
  (PAGES[question.query.get('page') ?? ''] ?? devices)(question)

function at({ path }: Question, page: string): string {
  return escapeHtml(`${path}?page=${page}`)
}

function plainPage(title: string, body: string): Answer {
  return html(`<!doctype html>
<html lang="en">
<meta charset="utf-8">
<meta name="viewport" content="width=device-width">
<title>${title}</title>
<style>${readFileSync(new URL('page.css', import.meta.url), 'utf8')}</style>
<main>
  <h1>${title}</h1>
  ${body}
</main>
</html>`)
}
