/**
 * The paper's server in small. One port answers the app endpoint, a second one plays the CDN and the origin of the
 * paper's web pages.
 */
import { createServer, type IncomingMessage, type Server, type ServerResponse } from 'node:http'
import type { AddressInfo } from 'node:net'
import {
  type Answer,
  failure,
  type Operation,
  type Origins,
  OtherAnswer,
  type Question,
  SITE,
} from './answers.ts'
import { deliver, faultOf } from './delivery.ts'
import { inOldForm } from './oldForm.ts'
import { operations } from './operations.ts'
import { findPage, OPTIONS_ENDPOINT, SERVICE_FOLDER } from './paperPages.ts'
import { entry, readPaperName } from './switches.ts'
import { testRoutes } from './testRoutes.ts'

/** The one script of every paper server; the operation is chosen by the query key `action`. */
export const ENDPOINT = '/app/endpoint.php'

export type SamplePaper = { origin: string; pagesOrigin: string; close(): Promise<void> }

/** The options page lies with the maker of papers' apps, whose servers the app trusts. */
const SERVICE = 'https://tidings.papers.example'

export type SamplePaperOptions = {
  /** 0 takes any free port. */
  port: number
  pagesPort: number
  host?: string
  /** Answers what the paper itself does not: the built app, or the live one. */
  app?: (request: IncomingMessage, response: ServerResponse) => void
}

const EXPOSED_HEADERS =
  'Vm-Validation-Error, Vm-Validation-Warning, Length-If-Chunked, Content-Length, Content-Type, Content-Disposition'

/** The app is served here too, and a script in one of the paper's pages must not reach what it has stored. */
const WITHOUT_ORIGIN =
  'sandbox allow-scripts allow-forms allow-popups allow-popups-to-escape-sandbox allow-modals allow-downloads'

const LARGEST_UPLOAD = 50_000_000

export async function startSamplePaper(options: SamplePaperOptions): Promise<SamplePaper> {
  const host = options.host ?? '127.0.0.1'
  const servers = [false, true].map(onCdn =>
    createServer((request, response) => {
      answer(request, response, onCdn).catch(error => fail(request, response, error))
    }),
  ) as [Server, Server]
  const [port, pagesPort] = [
    await listen(servers[0], options.port, host),
    await listen(servers[1], options.pagesPort, host),
  ]

  async function answer(request: IncomingMessage, response: ServerResponse, onCdn: boolean): Promise<void> {
    response.setHeader('Access-Control-Allow-Origin', '*')
    response.setHeader('Access-Control-Allow-Headers', 'Authorization, *')
    response.setHeader('Access-Control-Expose-Headers', EXPOSED_HEADERS)
    if (request.method === 'OPTIONS') return void response.writeHead(204).end()
    if (testRoutes(request, response)) return

    const [path = '', search] = (request.url ?? '').split(/\?(.*)/s)
    const query = new URLSearchParams(search)
    const action = [ENDPOINT, OPTIONS_ENDPOINT].includes(path) ? (query.get('action') ?? '') : ''
    const operation =
      path === ENDPOINT ? entry(operations, action) : findPage(path, onCdn ? 'pages' : 'paper')
    if (!operation) {
      if (options.app && !onCdn && path !== ENDPOINT) return options.app(request, response)
      return deliver(request, response, failure(404, 'There is no such page or operation.'))
    }
    if (!onCdn && (options.app || query.has('without-origin')))
      response.setHeader('Content-Security-Policy', WITHOUT_ORIGIN)
    const question: Question = {
      method: request.method ?? 'GET',
      path,
      action,
      query,
      paper: readPaperName(query.get('pSetup') ?? ''),
      body: await readBody(request),
      authorization: request.headers.authorization ?? '',
      address: request.socket.remoteAddress?.replace('::ffff:', '') ?? '',
      onCdn,
      ...originsFor(request),
    }
    const told = await askFor(operation, question)
    const given = question.paper.is('old-server') ? inOldForm(told) : told
    return deliver(request, response, given, faultOf(question) ?? given.fault)
  }

  /** Under the name by which the device reached the paper: another device in the house uses another one than this. */
  function originsFor({ headers }: IncomingMessage): Origins {
    const [, name = host] = headers.host?.match(/^([\w.-]+|\[[\da-f:]+\])(?::\d+)?$/i) ?? []
    const pagesOrigin = `http://${name}:${pagesPort}`
    const names = options.app
      ? { site: SITE, service: SERVICE }
      : { site: pagesOrigin, service: pagesOrigin + SERVICE_FOLDER }
    return { origin: `http://${name}:${port}`, pagesOrigin, ...names }
  }

  return {
    origin: `http://${host}:${port}`,
    pagesOrigin: `http://${host}:${pagesPort}`,
    close: async () => void (await Promise.all(servers.map(stop))),
  }
}

async function askFor(operation: Operation, question: Question): Promise<Answer> {
  try {
    return await operation(question)
  } catch (error) {
    if (error instanceof OtherAnswer) return error.answer
    throw error
  }
}

/** Query strings carry passwords and tokens, so only the path and the operation are logged. */
function fail(request: IncomingMessage, response: ServerResponse, error: unknown): void {
  const [path] = (request.url ?? '').split('?')
  const action = request.url?.match(/[?&]action=(\w+)/)?.[1] ?? ''
  console.error(`${path} ${action} failed:`, error instanceof Error ? error.stack : error)
  if (!response.headersSent) response.writeHead(500)
  response.end()
}

async function readBody(request: IncomingMessage): Promise<Buffer> {
  const parts: Buffer[] = []
  let length = 0
  for await (const part of request) {
    length += part.length
    if (length > LARGEST_UPLOAD) throw new Error('The body is too large')
    parts.push(part)
  }
  return Buffer.concat(parts)
}

/** Gives the port, which the system chooses when it is 0. */
function listen(server: Server, port: number, host: string): Promise<number> {
  return new Promise((resolve, reject) => {
    server.once('error', reject)
    server.listen(port, host, () => resolve((server.address() as AddressInfo).port))
  })
}

function stop(server: Server): Promise<void> {
  return new Promise(resolve => {
    server.close(() => resolve())
    server.closeAllConnections()
  })
}
