/**
 * The built app's page runs the app's own scripts alone: whatever else gets into it, out of a paper's texts or an address,
 * stays a text. Blobs are the app's logic in a newer version, whose signature has been checked.
 */
import type { Plugin } from 'vite'

const POLICY = "script-src 'self' blob: 'wasm-unsafe-eval'; object-src 'none'; base-uri 'none'"

export const contentPolicy: Plugin = {
  name: 'content-policy',
  apply: 'build',
  transformIndexHtml: {
    order: 'post',
    handler: (html, { path }) =>
      path === '/index.html'
        ? html.replace(
            '<head>',
            `<head>\n    <meta http-equiv="Content-Security-Policy" content="${POLICY}" />`,
          )
        : html,
  },
}
