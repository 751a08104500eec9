/** Answers with the built app's files. */
import sirv from 'sirv'
import type { SamplePaperOptions } from '../sample-paper/server.ts'

/** The two pages that the app shows in frames. All others would run, or be drawn, in its own process. */
const FRAMED = ['/document.html', '/player.html']

/** Files under `assets/` carry their digest in the name and never change; the others are asked for anew each time. */
export function serveBuiltApp(folder: string): SamplePaperOptions['app'] {
  return sirv(folder, {
    etag: true,
    // Links to the app have paths of their own.
    single: true,
    setHeaders(response, path) {
      const isAsset = path.startsWith('/assets/')
      response.setHeader('Cache-Control', isAsset ? 'public, max-age=31536000, immutable' : 'no-cache')
      if (!FRAMED.includes(path)) response.setHeader('Content-Security-Policy', "frame-ancestors 'none'")
    },
  })
}
