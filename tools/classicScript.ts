/**
 * The built app is one plain script: browsers keep those in compiled form from one start to the next, but not modules.
 */
import type { Plugin } from 'vite'

export const classicScript: Plugin = {
  name: 'classic-script',
  apply: 'build',
  config: () => ({
    build: {
      modulePreload: false,
      rolldownOptions: {
        transform: { define: { 'import.meta.url': 'document.baseURI', 'import.meta.resolve': 'undefined' } },
        output: { format: 'iife', codeSplitting: false },
      },
    },
  }),
  transformIndexHtml: {
    order: 'post',
    handler: html => html.replace('type="module" crossorigin', 'defer'),
  },
}
