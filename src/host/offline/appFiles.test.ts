/*
 * Runs the kept start page and the takeover of a build against the browser's real cache, with only
 * fetch replaced. What a test stores decides what the next start answers.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { keepApp, startPage } from './appFiles.ts'

afterEach(async () => {
  vi.restoreAllMocks()
  // A list or a last page left here would change which way startPage() takes in the next test.
  await caches.delete('app')
})

test.each([
  ['a silent line', () => new Promise<Response>(() => {})],
  ['no network', () => Promise.reject(new TypeError('Failed to fetch'))],
])('before the app is kept, a start over %s has the page of the last visit', async (_, answer) => {
  const server = vi.spyOn(globalThis, 'fetch')
  const [first, second] = ['first', 'second'].map(name => `<script defer src="/assets/${name}.js"></script>`)
  // Only the first two pages name a script under /assets/, which keepPage() asks for; the third is
  // shown but must not replace the second.
  for (const page of [first, second, '<p>Back in ten minutes</p>']) {
    server.mockImplementation(async () => new Response(page))
    expect(await (await startPage()).text()).toBe(page)
    await vi.waitFor(async () =>
      expect(await (await caches.match('/?last'))?.text()).toBe(page === first ? first : second),
    )
  }
  server.mockImplementation(answer)
  expect(await (await startPage()).text()).toBe(second)
})

test('the scripts of the visit are kept at once, though others don’t come', async () => {
  // Four files that never arrive take up all four fetches of keepAll(), and the fifth, start.js,
  // never gets its turn there. Only the earlier look into the browser's own cache can bring it.
  const missing = Object.fromEntries(['a', 'b', 'c', 'd'].map(name => [`/assets/${name}.js`, 'sha256-other']))
  const digest = 'sha256-47DEQpj8HBSa+/TImW+5JCeuQeRkm5NMpJWZG3hSuFU='
  const server = vi.spyOn(globalThis, 'fetch')
  server.mockImplementation(async (address, { cache } = {}) => {
    if (address === '/app-files.json') return Response.json({ ...missing, '/assets/start.js': digest })
    if (cache !== 'only-if-cached') return new Promise(() => {})
    if (address === '/assets/start.js') return new Response('')
    throw new TypeError('Failed to fetch')
  })
  keepApp()
  await vi.waitFor(async () => expect(await caches.match('/assets/start.js')).toBeDefined())
  await vi.waitFor(() => expect(server).toHaveBeenCalledWith('/assets/d.js', { priority: 'low' }))
})
