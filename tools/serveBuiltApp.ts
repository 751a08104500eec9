/** Answers with the built app's files. */
import sirv from 'sirv'
import type { SamplePaperOptions } from '../sample-paper/server.ts'

/** Files under `assets/` carry their digest in the name and never change; the others are asked for anew each time. */
export function serveBuiltApp(folder: string): SamplePaperOptions['app'] {
  return sirv(folder, {
    etag: true,
    // Links to the app have paths of their own.
    single: true,
    setHeaders: (response, path) =>
      response.setHeader(
        'Cache-Control',
        path.startsWith('/assets/') ? 'public, max-age=31536000, immutable' : 'no-cache',
      ),
  })
}
