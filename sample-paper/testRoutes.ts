/** Answers of every kind for the tests of the device's transfers, under "/test/". */
import type { IncomingMessage, ServerResponse } from 'node:http'
import { Readable } from 'node:stream'
import { buffer } from 'node:stream/consumers'
import { pipeline } from 'node:stream/promises'
import { setTimeout as pause } from 'node:timers/promises'
import { gzipSync } from 'node:zlib'

type Route = (request: IncomingMessage, response: ServerResponse, query: URLSearchParams) => Promise<void>

const routes: Record<string, Route> = {
  '/test/bytes': sendBytes,
  '/test/count': sendCount,
  '/test/echo': echo,
  '/test/redirect': redirect,
  '/test/text': sendText,
}

/** Tells whether the address was one of these. */
export function testRoutes(request: IncomingMessage, response: ServerResponse): boolean {
  const { pathname, searchParams } = new URL(request.url ?? '/', 'http://paper')
  const route = routes[pathname]
  route?.(request, response, searchParams).catch(() => response.destroy())
  return route !== undefined
}

/** The lowest 8 bits of each position. */
const BYTES = Buffer.from(Uint8Array.from({ length: 2 ** 18 }, (_, position) => position))

/**
 * Query: `length` in bytes; `status`; `wait` and `pause`, the milliseconds before the head and in the middle of the body;
 * and the flags `chunked` (the length is announced as the paper's server does it for pieces), `gzip`, and `breaks` (the connection ends in the middle).
 */
async function sendBytes(_request: IncomingMessage, response: ServerResponse, query: URLSearchParams) {
  const length = Number(query.get('length'))
  const packed = query.has('gzip') && gzipSync(Buffer.alloc(length))
  await pause(Number(query.get('wait')))
  response.writeHead(Number(query.get('status') ?? 200), {
    'Content-Type': 'application/octet-stream',
    'Cache-Control': 'no-store',
    ...(packed && { 'Content-Encoding': 'gzip' }),
    [query.has('chunked') ? 'Length-If-Chunked' : 'Content-Length']: packed ? packed.length : length,
  })
  if (packed) return void response.end(packed)

  const half = Math.floor(length / 2)
  await pipeline(Readable.from(piecesBetween(0, half)), response, { end: false })
  await pause(Number(query.get('pause')))
  if (query.has('breaks')) return void response.destroy()
  await pipeline(Readable.from(piecesBetween(half, length)), response)
}

function* piecesBetween(start: number, end: number): Generator<Buffer> {
  for (let at = start; at < end; ) {
    const position = at % BYTES.length
    const piece = BYTES.subarray(position, position + end - at)
    at += piece.length
    yield piece
  }
}

/** The request as it arrived: its method, headers and body. */
async function echo(request: IncomingMessage, response: ServerResponse) {
  const body = (await buffer(request)).toString()
  const { method, headers } = request
  response
    .writeHead(200, { 'Content-Type': 'application/json' })
    .end(JSON.stringify({ method, headers, body }))
}

let asked = 0

/** A new answer each time, from a server that doesn't say how long one holds. Who has one already keeps it. */
async function sendCount(request: IncomingMessage, response: ServerResponse) {
  if (request.headers['if-modified-since']) return void response.writeHead(304).end()
  asked += 1
  response.writeHead(200, { 'Last-Modified': 'Thu, 02 Jan 2020 07:00:00 GMT' }).end(`${asked}`)
}

/** To the address `to`. */
async function redirect(_request: IncomingMessage, response: ServerResponse, query: URLSearchParams) {
  response.writeHead(302, { Location: query.get('to') ?? '/' }).end()
}

/** `text`, sent in Latin 1, with `status` and after `wait` milliseconds. */
async function sendText(_request: IncomingMessage, response: ServerResponse, query: URLSearchParams) {
  await pause(Number(query.get('wait')))
  response
    .writeHead(Number(query.get('status') ?? 200), { 'Content-Type': 'text/plain; charset=iso-8859-1' })
    .end(query.get('text') ?? '', 'latin1')
}
