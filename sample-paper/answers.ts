/** What an operation is asked and what it answers. The server sends answers; no operation touches the connection. */
import type { Fault, Paper } from './switches.ts'

/** The app opens no links with a port in them. The app that this server serves is told where the site's pages are. */
export const SITE = 'https://www.ellory.example'

export type Question = {
  method: string
  path: string
  /** The operation's name; empty for a page. */
  action: string
  query: URLSearchParams
  /** The paper setup that the query names, with the switches in its name. */
  paper: Paper
  /** The body of a POST. */
  body: Buffer
  /** What the question logs in with, as its header has it. */
  authorization: string
  /** The network address that the question came from. */
  address: string
  /** The question came in on the port that plays the CDN. */
  onCdn: boolean
} & Origins

/**
 * The paper's server, and the second port: its CDN and the home of its web pages. Both with protocol and port. `site` is
 * the name under which the app opens those pages, `service` that of the options page.
 */
export type Origins = { origin: string; pagesOrigin: string; site: string; service: string }

export type Answer = {
  status?: number
  type: string
  body: string | Uint8Array
  headers?: Record<string, string>
  /** Goes wrong by itself, whatever the switches say. */
  fault?: Fault
}

export class OtherAnswer extends Error {
  constructor(readonly answer: Answer) {
    super('The question gets another answer')
  }
}

/** Ends an operation that can't answer as asked. */
export function instead(answer: Answer): never {
  throw new OtherAnswer(answer)
}

export type Operation = (question: Question) => Answer | Promise<Answer>

export const json = (value: unknown, headers?: Answer['headers']): Answer => ({
  type: 'application/json',
  body: JSON.stringify(value),
  headers,
})

export const text = (body: string): Answer => ({ type: 'text/plain; charset=utf-8', body })

export const html = (body: string): Answer => ({ type: 'text/html; charset=utf-8', body })

export const javascript = (body: string): Answer => ({ type: 'text/javascript; charset=utf-8', body })

export const zip = (body: Uint8Array, headers?: Answer['headers']): Answer => ({
  type: 'application/zip',
  body,
  headers,
})

export const failure = (status: number, reason: string): Answer => ({ ...text(reason), status })

const TYPES = {
  css: 'text/css',
  gif: 'image/gif',
  jpg: 'image/jpeg',
  mp4: 'video/mp4',
  pdf: 'application/pdf',
  png: 'image/png',
  svg: 'image/svg+xml',
  ttf: 'font/ttf',
} as const

/** An answer with a file's bytes, or the one that says that there is no such file. */
export function file(name: string, body: Uint8Array | undefined): Answer {
  const type = TYPES[name.slice(name.lastIndexOf('.') + 1) as keyof typeof TYPES]
  return body ? { type: type ?? 'application/octet-stream', body } : failure(404, 'There is no such file.')
}
