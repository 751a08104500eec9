/**
 * The paper's server in small. One port answers the app endpoint, a second one plays the CDN and the origin of the
 * paper's web pages.
 */
import { createServer, type IncomingMessage, type Server, type ServerResponse } from 'node:http'
import type { AddressInfo, Server as PortServer, Socket } from 'node:net'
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
import { isLine, type Line, lines } from './line.ts'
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
  /** How answers of both ports come to the reader, if not at once. What is posted to "/line" changes it. */
  line?: Line
}

const EXPOSED_HEADERS =
  'Vm-Validation-Error, Vm-Validation-Warning, Length-If-Chunked, Content-Length, Content-Type, Content-Disposition'

/** The app is served here too, and a script in one of the paper's pages must not reach what it has stored. */
const WITHOUT_ORIGIN =
  'sandbox allow-scripts allow-forms allow-popups allow-popups-to-escape-sandbox allow-modals allow-downloads'

const LARGEST_UPLOAD = 50_000_000

export async function startSamplePaper(options: SamplePaperOptions): Promise<SamplePaper> {
  const host = options.host ?? '127.0.0.1'
  const { line } = options
  const servers = [false, true].map(onCdn =>
    createServer((request, response) => {
      answer(request, response, onCdn).catch(error => fail(request, response, error))
    }),
  ) as [Server, Server]
  const fronts = servers.map(server => line?.before(server) ?? server) as [PortServer, PortServer]
  const connections = watchConnections(fronts)
  const [port, pagesPort] = [
    await listen(fronts[0], options.port, host),
    await listen(fronts[1], options.pagesPort, host),
  ]

  async function answer(request: IncomingMessage, response: ServerResponse, onCdn: boolean): Promise<void> {
    response.setHeader('Access-Control-Allow-Origin', '*')
    response.setHeader('Access-Control-Allow-Headers', 'Authorization, *')
    response.setHeader('Access-Control-Expose-Headers', EXPOSED_HEADERS)
    if (request.method === 'OPTIONS') return void response.writeHead(204).end()
    if (testRoutes(request, response)) return

    const [path = '', search] = (request.url ?? '').split(/\?(.*)/s)
    if (line && path === '/line') return changeLine(line, `${await readBody(request)}`, response)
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
    close: async () => {
      const closed = fronts.map(front => new Promise(resolve => front.close(resolve)))
      for (const connection of connections) connection.destroy()
      await Promise.all(closed)
    },
  }
}

function changeLine(line: Line, name: string, response: ServerResponse): void {
  if (isLine(name)) line.become(name)
  const fault = isLine(name) ? '' : `There is no line "${name}", only ${Object.keys(lines).join(', ')}\n`
  response.writeHead(fault ? 400 : 204).end(fault)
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

/** Those that are open, as long as the servers run. */
function watchConnections(servers: readonly PortServer[]): Set<Socket> {
  const open = new Set<Socket>()
  for (const server of servers) {
    server.on('connection', connection => {
      open.add(connection)
      connection.once('close', () => open.delete(connection))
    })
  }
  return open
}

/** Gives the port, which the system chooses when it is 0. */
function listen(server: PortServer, port: number, host: string): Promise<number> {
  return new Promise((resolve, reject) => {
    server.once('error', reject)
    server.listen(port, host, () => resolve((server.address() as AddressInfo).port))
  })
}
