/** Every operation of the app endpoint, by the value of the query key `action`. */
import type { Operation } from './server.ts'

export const operations: Record<string, Operation> = {
  locale: ({ response }) => {
    response.setHeader('Content-Type', 'application/json')
    response.end(JSON.stringify({ ok: 'OK' }))
  },
}
