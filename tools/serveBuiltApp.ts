/** Answers with the built app's files. */
import { readFileSync } from 'node:fs'
import type { IncomingMessage, ServerResponse } from 'node:http'
import { extname, join } from 'node:path'
import { gzipSync } from 'node:zlib'
import sirv from 'sirv'

/** The two pages that the app shows in frames. All others would run, or be drawn, in its own process. */
const FRAMED = ['/document.html', '/player.html']

/** Sent compressed, as a publisher's server does it: over a real line the first visit takes twice as long without. */
const PACKED: Record<string, string> = {
  '.js': 'text/javascript',
  '.css': 'text/css',
  '.wasm': 'application/wasm',
}

/** Files under `assets/` carry their digest in the name and never change; the others are asked for anew each time. */
export function serveBuiltApp(folder: string): (request: IncomingMessage, response: ServerResponse) => void {
  const packed = new Map<string, Buffer>()
  const files = sirv(folder, {
    etag: true,
    // Links to the app have paths of their own.
    single: true,
    setHeaders,
  })
  return (request, response) => {
    const path = request.url ?? ''
    const type = path.startsWith('/assets/') && PACKED[extname(path)]
    if (!type) return files(request, response)
    try {
      const body = packed.get(path) ?? gzipSync(readFileSync(join(folder, path)))
      packed.set(path, body)
      setHeaders(response, path)
      response.writeHead(200, { 'Content-Type': type, 'Content-Encoding': 'gzip' }).end(body)
    } catch {
      files(request, response)
    }
  }
}

function setHeaders(response: ServerResponse, path: string): void {
  const isAsset = path.startsWith('/assets/')
  response.setHeader('Cache-Control', isAsset ? 'public, max-age=31536000, immutable' : 'no-cache')
  if (FRAMED.includes(path)) return
  response.setHeader('Content-Security-Policy', "frame-ancestors 'none'")
  response.setHeader('Cross-Origin-Opener-Policy', 'same-origin-allow-popups')
}
