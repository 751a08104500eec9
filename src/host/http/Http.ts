/** Requests whose answers fit in memory. Files go through `transfer`. */

export type HttpRequest = {
  method: 'GET' | 'HEAD' | 'POST'
  url: string
  headers?: Record<string, string>
  body?: string
  /** Milliseconds; 0 = no limit. */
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

/** A failed request. `response` is there when the server answered with a status outside 200 to 299. */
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
