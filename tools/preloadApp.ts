/** The app's own code begins to load with the page, while the start still finds out what the device is. */
import type { Plugin } from 'vite'

export const preloadApp: Plugin = {
  name: 'preload-app',
  transformIndexHtml: {
    order: 'post',
    handler(_html, { bundle = {} }) {
      const app = Object.values(bundle).find(file => file.type === 'chunk' && file.name === 'App')
      if (!app) return []
      return [{ tag: 'link', attrs: { rel: 'modulepreload', crossorigin: true, href: `/${app.fileName}` } }]
    },
  },
}
