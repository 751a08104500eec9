/**
 * The built app's page runs the app's own scripts alone: whatever else gets into it, out of a paper's texts or an address,
 * stays a text. Blobs are the app's logic in a newer version, whose signature has been checked.
 */
import { createHash } from 'node:crypto'
import type { Plugin } from 'vite'

const policyWith = (ownScripts: string[]) =>
  `script-src ${["'self' blob: 'wasm-unsafe-eval'", ...ownScripts].join(' ')}; object-src 'none'; base-uri 'none'`

/** Those that the build itself has written into the page. */
const INLINE_SCRIPT = /<script>([\s\S]*?)<\/script>/g

export const contentPolicy: Plugin = {
  name: 'content-policy',
  apply: 'build',
  transformIndexHtml: {
    order: 'post',
    handler(html, { path }) {
      if (path !== '/index.html') return html
      const digests = [...html.matchAll(INLINE_SCRIPT)].map(
        ([, script = '']) => `'sha256-${createHash('sha256').update(script).digest('base64')}'`,
      )
      return html.replace(
        '<head>',
        `<head>\n    <meta http-equiv="Content-Security-Policy" content="${policyWith(digests)}" />`,
      )
    },
  },
}
