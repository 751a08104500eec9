/**
 * Pages of the app's own server that a web view shows, whatever led there, are none of the app: its origin opens all that
 * the reader has stored. What the browser then no longer tells, the app learns here: each page gets a key, and whoever names
 * it is that page.
 */

import { sandboxOf } from '../webview/rights.ts'

/** The browser hands this header to the page's scripts, and to nobody else. */
const HEADER = 'Server-Timing'
/** `bridge.js` looks for it. */
const PAGE_KEY = 'page-key'

const addresses = new Map<string, string>()

export async function withoutOrigin(page: Promise<Response>, address: string): Promise<Response> {
  const answer = await page
  // Its target is asked for in its turn.
  if (answer.type === 'opaqueredirect') return answer
  const { status, statusText } = answer
  const headers = new Headers(answer.headers)
  headers.append('Content-Security-Policy', `sandbox ${sandboxOf('paperPage', false)}`)
  const key = crypto.randomUUID()
  addresses.set(key, address)
  headers.append(HEADER, `${PAGE_KEY};desc="${key}"`)
  // For browsers that show the first one only to pages with an origin. It forbids nothing.
  headers.append('Content-Security-Policy-Report-Only', `base-uri https://${key}.${PAGE_KEY}.invalid`)
  return new Response(answer.body, { status, statusText, headers })
}

export type PageQuestion = { pageWithKey: string }

export function isPageQuestion(data: unknown): data is PageQuestion {
  return typeof data === 'object' && data !== null && 'pageWithKey' in data
}

/** Once: a page that has given its key away is no longer the only one to know it. */
export function addressOfPage({ pageWithKey: key }: PageQuestion): string {
  const address = addresses.get(key) ?? ''
  addresses.delete(key)
  return address
}
