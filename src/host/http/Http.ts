/** Requests whose answers fit in memory. Files go through `transfer`. */
import { crypto } from '../crypto/Crypto.ts'
import { nameOf, placeOf } from '../launch/sites.ts'
import { networkReturn } from '../network/networkReturn.ts'
import { sentAddress } from './sentAddress.ts'
import { withoutQuery } from './withoutQuery.ts'

export type HttpRequest = {
  method: 'GET' | 'HEAD' | 'POST'
  url: string
  headers?: Record<string, string>
  /** Goes out as a form unless a header names another type. */
  body?: string
  /** Milliseconds for the whole request; 0 = no limit. */
  timeout?: number
  /** Without it a body that is JSON arrives parsed. */
  responseType?: 'text'
  auth?: { username: string; password: string }
  /** The browser keeps the answer, and asks whether it still holds: for long ones that tell nothing of the reader. */
  isKept?: boolean
}

export type HttpResponse = {
  status: number
  /** By lower-case name. */
  headers: Record<string, string>
  data: unknown
  /** The body as it came, where there was one. */
  text?: string
  /** The final address, after redirects. */
  url: string
}

/**
 * A failed request. `response` is there when the server answered with a status outside 200 to 299; its address lacks the
 * query, for errors end up in logs.
 */
export class HttpError extends Error {
  override name = 'HttpError'
  constructor(
    message: string,
    readonly code: 'timeout' | 'network' | 'status',
    readonly response?: HttpResponse,
  ) {
    super(message)
  }
}

export interface Http {
  request(request: HttpRequest): Promise<HttpResponse>
}

export const http: Http = {
  async request(request) {
    const failure = (code: HttpError['code'], what: string, response?: HttpResponse) =>
      new HttpError(
        `${request.method} ${withoutQuery(request.url)} ${what}`,
        code,
        response && { ...response, url: withoutQuery(response.url) },
      )

    const question = questionOf(request)
    if (!question) throw failure('network', 'could not be sent: the address or a header is not valid')
    let response: HttpResponse
    try {
      response = await readResponse(await fetch(question), request.responseType)
    } catch {
      const isLate = question.signal.aborted
      if (isLate) throw failure('timeout', `had no answer within ${request.timeout} ms`)
      if (request.method === 'HEAD' && (await answersUnseen(request))) return unseenAnswer(request)
      throw failure('network', 'got no answer')
    }
    networkReturn.onAnswer()
    if (response.status >= 200 && response.status < 300) return response
    throw failure('status', `was answered with status ${response.status}`, response)
  },
}

/** undefined for what no browser would send. */
function questionOf(request: HttpRequest): Request | undefined {
  const { method, url, body, timeout } = request
  try {
    return new Request(sentAddress(placeOf(url)), {
      method,
      body: method === 'POST' ? body : undefined,
      headers: requestHeaders(request),
      signal: timeout ? AbortSignal.timeout(timeout) : undefined,
      // Servers that say nothing of how long an answer holds would have the browser hand out the last one for hours.
      cache: request.isKept ? 'no-cache' : 'no-store',
    })
  } catch {
    return undefined
  }
}

/** Browsers keep the answers of servers that don't allow the app to read them. That there is one can still be found out. */
async function answersUnseen({ url, timeout }: HttpRequest): Promise<boolean> {
  const signal = timeout ? AbortSignal.timeout(timeout) : undefined
  return fetch(sentAddress(placeOf(url)), {
    method: 'HEAD',
    mode: 'no-cors',
    credentials: 'omit',
    signal,
  }).then(
    () => true,
    () => false,
  )
}
const unseenAnswer = ({ url }: HttpRequest): HttpResponse => ({ status: 200, headers: {}, data: '', url })

function requestHeaders({ headers, body, auth }: HttpRequest): Headers {
  const all = new Headers(body === undefined ? {} : { 'Content-Type': 'application/x-www-form-urlencoded' })
  if (auth) all.set('Authorization', `Basic ${crypto.toBase64(`${auth.username}:${auth.password}`)}`)
  for (const [name, value] of Object.entries(headers ?? {})) all.set(name, value)
  // The browser sends its own and complains about ours.
  all.delete('User-Agent')
  return all
}

async function readResponse(
  answer: Response,
  responseType: HttpRequest['responseType'],
): Promise<HttpResponse> {
  const headers = Object.fromEntries(answer.headers)
  const text = decoderFor(headers['content-type']).decode(await answer.arrayBuffer())
  return {
    status: answer.status,
    headers,
    data: responseType === 'text' ? text : parsedIfJson(text, answer.url),
    text,
    url: nameOf(answer.url),
  }
}

/** For the character set that the server declares. */
function decoderFor(type = ''): TextDecoder {
  const [, label] = type.match(/charset\s*=\s*"?([^\s;"]+)/i) ?? []
  try {
    return new TextDecoder(label)
  } catch {
    return new TextDecoder()
  }
}

function parsedIfJson(text: string, url: string): unknown {
  try {
    return JSON.parse(text)
  } catch (error) {
    if (/^\s*[[{]/.test(text)) reportBrokenJson(url, String(error))
    return text
  }
}

/** For whoever runs the server: a comma too many costs all that the answer says. The answer itself can hold secrets. */
function reportBrokenJson(url: string, fault: string): void {
  const [place = ''] = / at position.*/.exec(fault) ?? []
  const action = new URL(url).searchParams.get('action') ?? ''
  console.warn(`The answer to ${withoutQuery(url)} ${action} is no valid JSON${place}`)
}
