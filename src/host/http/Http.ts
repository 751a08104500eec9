/** Requests whose answers fit in memory. Files go through `transfer`. */
import { crypto } from '../crypto/Crypto.ts'
import { nameOf, placeOf } from '../launch/sites.ts'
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
}

export type HttpResponse = {
  status: number
  /** By lower-case name. */
  headers: Record<string, string>
  data: unknown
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
  request(request) {
    // Unlike fetch, this kind of request decodes a body by the character set that its server declares.
    const exchange = new XMLHttpRequest()
    const failure = (code: HttpError['code'], what: string, response?: HttpResponse) =>
      new HttpError(
        `${request.method} ${withoutQuery(request.url)} ${what}`,
        code,
        response && { ...response, url: withoutQuery(response.url) },
      )

    return new Promise((resolve, reject) => {
      exchange.onload = () => {
        const response = readResponse(exchange, request.responseType)
        if (response.status >= 200 && response.status < 300) resolve(response)
        else reject(failure('status', `was answered with status ${response.status}`, response))
      }
      exchange.ontimeout = () => reject(failure('timeout', `had no answer within ${request.timeout} ms`))
      exchange.onerror = async () => {
        if (request.method === 'HEAD' && (await answersUnseen(request))) resolve(unseenAnswer(request))
        else reject(failure('network', 'got no answer'))
      }

      try {
        exchange.open(request.method, placeOf(request.url))
        exchange.timeout = request.timeout ?? 0
        for (const [name, value] of requestHeaders(request)) exchange.setRequestHeader(name, value)
        exchange.send(request.body)
      } catch {
        reject(failure('network', 'could not be sent: the address or a header is not valid'))
      }
    })
  },
}

/** Browsers keep the answers of servers that don't allow the app to read them. That there is one can still be found out. */
async function answersUnseen({ url, timeout }: HttpRequest): Promise<boolean> {
  const signal = timeout ? AbortSignal.timeout(timeout) : undefined
  return fetch(placeOf(url), { method: 'HEAD', mode: 'no-cors', credentials: 'omit', signal }).then(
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

function readResponse(exchange: XMLHttpRequest, responseType: HttpRequest['responseType']): HttpResponse {
  const headers: Record<string, string> = {}
  for (const line of exchange.getAllResponseHeaders().split('\r\n').filter(Boolean)) {
    const colon = line.indexOf(':')
    headers[line.slice(0, colon).toLowerCase()] = line.slice(colon + 1).trim()
  }
  const text = exchange.responseText
  return {
    status: exchange.status,
    headers,
    data: responseType === 'text' ? text : parsedIfJson(text),
    url: nameOf(exchange.responseURL),
  }
}

function parsedIfJson(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch {
    return text
  }
}
