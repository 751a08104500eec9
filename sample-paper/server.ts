/**
 * The paper's server in small. One port answers the app endpoint, a second one plays the CDN and the origin of the
 * paper's web pages.
 */
import { createServer, type IncomingMessage, type Server, type ServerResponse } from 'node:http'
import type { AddressInfo } from 'node:net'
import { operations } from './operations.ts'

/** The one script of every paper server; the operation is chosen by the query key `action`. */
export const ENDPOINT = '/app/endpoint.php'

export type SamplePaper = { origin: string; pagesOrigin: string; close(): Promise<void> }

export type SamplePaperOptions = {
  /** 0 takes any free port. */
  port: number
  pagesPort: number
  host?: string
  /** Answers what the paper itself does not: the built app, or the live one. */
  app?: (request: IncomingMessage, response: ServerResponse) => void
}

/** What an operation gets. Query strings carry passwords and tokens, so they are never logged. */
export type Question = {
  query: URLSearchParams
  request: IncomingMessage
  response: ServerResponse
  origin: string
  pagesOrigin: string
  /** The question came in on the port that plays the CDN. */
  onCdn: boolean
}

export type Operation = (question: Question) => void | Promise<void>

const EXPOSED_HEADERS =
  'Vm-Validation-Error, Vm-Validation-Warning, Length-If-Chunked, Content-Length, Content-Type, Content-Disposition'

export async function startSamplePaper(options: SamplePaperOptions): Promise<SamplePaper> {
  const host = options.host ?? '127.0.0.1'
  const origins = { origin: '', pagesOrigin: '' }

  function answer(onCdn: boolean) {
    return async (request: IncomingMessage, response: ServerResponse) => {
      response.setHeader('Access-Control-Allow-Origin', '*')
      response.setHeader('Access-Control-Allow-Headers', '*')
      response.setHeader('Access-Control-Expose-Headers', EXPOSED_HEADERS)
      if (request.method === 'OPTIONS') return void response.writeHead(204).end()

      const url = new URL(request.url ?? '/', 'http://paper')
      const operation =
        url.pathname === ENDPOINT ? operations[url.searchParams.get('action') ?? ''] : undefined
      try {
        if (operation) await operation({ query: url.searchParams, request, response, ...origins, onCdn })
        else if (options.app && !onCdn) options.app(request, response)
        else response.writeHead(404).end()
      } catch (error) {
        console.error(`${url.pathname} ${url.searchParams.get('action') ?? ''} failed:`, error)
        if (!response.headersSent) response.writeHead(500)
        response.end()
      }
    }
  }

  const servers = [createServer(answer(false)), createServer(answer(true))]
  origins.origin = await listen(servers[0] as Server, options.port, host)
  origins.pagesOrigin = await listen(servers[1] as Server, options.pagesPort, host)
  return { ...origins, close: async () => void (await Promise.all(servers.map(stop))) }
}

function listen(server: Server, port: number, host: string): Promise<string> {
  return new Promise((resolve, reject) => {
    server.once('error', reject)
    server.listen(port, host, () => resolve(`http://${host}:${(server.address() as AddressInfo).port}`))
  })
}

function stop(server: Server): Promise<void> {
  return new Promise(resolve => {
    server.close(() => resolve())
    server.closeAllConnections()
  })
}
