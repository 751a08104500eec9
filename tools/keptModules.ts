/**
 * Each test file loads the whole app anew, in some hundreds of modules. During one run of the tests they stay as they are:
 * the browser keeps them, and does not ask for each of them with each file.
 */
import type { Plugin } from 'vite'

const FOR_AN_HOUR = 'max-age=3600'

export const keptModules: Plugin = {
  name: 'kept-modules',
  configureServer(server) {
    // While the tests are watched, the source changes.
    if (server.config.server.watch !== null) return
    server.middlewares.use(({ url = '' }, response, next) => {
      if (url.startsWith('/src/') || url.startsWith('/node_modules/')) {
        const setHeader = response.setHeader.bind(response)
        response.setHeader = (name, value) =>
          setHeader(name, name === 'Cache-Control' && value === 'no-cache' ? FOR_AN_HOUR : value)
      }
      next()
    })
  },
}
