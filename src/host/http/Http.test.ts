import { expect, inject, onTestFinished, test, vi } from 'vitest'
import { HttpError, type HttpRequest, http } from './Http.ts'

const paper = inject('paper')
const get = (path: string, options?: Partial<HttpRequest>) =>
  http.request({ method: 'GET', url: `${paper}/test/${path}`, ...options })
const post = (options: Partial<HttpRequest>) => get('echo', { method: 'POST', body: 'a=1', ...options })

const failureOf = (request: Promise<unknown>) =>
  request.then(
    () => expect.fail('The request succeeded'),
    (error: HttpError) => error,
  )

test.each([
  ['{"ok":1}', undefined, { ok: 1 }],
  ['{"ok":1}', 'text', '{"ok":1}'],
  ['{"ok":', undefined, '{"ok":'],
  ['', undefined, ''],
  ['Zürich', undefined, 'Zürich'], // sent in Latin 1
] as const)('a body %j asked for as %s arrives as %j', async (text, responseType, data) => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {})
  onTestFinished(() => warn.mockRestore())
  const response = await get(`text?text=${encodeURIComponent(text)}`, { responseType })
  expect(response).toMatchObject({ status: 200, data })
  expect(response.headers['content-type']).toBe('text/plain; charset=iso-8859-1')
})

test('a comma too many is told to whoever runs the server, and nothing of the answer', async () => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {})
  await get(`text?action=buttons&text=${encodeURIComponent('{"token": "tk-1001",}')}`)
  const said = warn.mock.calls.flat().join()
  warn.mockRestore()
  expect(said).toMatch(/\/test\/text buttons is no valid JSON at position 20/)
  expect(said).not.toContain('tk-1001')
})

test('tells the final address after redirects', async () => {
  const target = `${paper}/test/text?text=x`
  const response = await get(`redirect?to=${encodeURIComponent(target)}`, { method: 'HEAD' })
  expect(response).toMatchObject({ url: target, data: '' })
})

test('each answer is the server’s newest', async () => {
  const [first, second] = [await get('count'), await get('count')]
  expect(second.data).not.toBe(first.data)
})

test('an answer that is kept comes again only when it has changed', async () => {
  const [first, second] = [await get('count', { isKept: true }), await get('count', { isKept: true })]
  expect(second).toMatchObject({ status: 200, data: first.data })
  expect((await get('count')).data).not.toBe(first.data)
})

test('sends a body as a form unless a header says otherwise', async () => {
  expect((await post({})).data).toMatchObject({
    method: 'POST',
    headers: { 'content-type': expect.stringContaining('application/x-www-form-urlencoded') },
    body: 'a=1',
  })
  const headers = { 'content-type': 'text/plain', 'User-Agent': 'Reader/1' }
  expect((await post({ headers })).data).toMatchObject({
    headers: { 'content-type': expect.stringContaining('text/plain'), 'user-agent': navigator.userAgent },
  })
})

test('logs in with a name and a password of any script', async () => {
  const { data } = await get('echo', { auth: { username: 'Zoë', password: 'x:y' } })
  expect(data).toMatchObject({ headers: { authorization: 'Basic Wm/Dqzp4Onk=' } })
})

test('a status outside 200 to 299 is an error that carries the answer', async () => {
  const error = await failureOf(get('text?status=401&text={"invalid":1}&password=secret'))
  expect(error).toBeInstanceOf(HttpError)
  expect(error).toMatchObject({ code: 'status', response: { status: 401, data: { invalid: 1 } } })
  expect(error.message).toBe(`GET ${paper}/test/text was answered with status 401`)
  expect(error.response?.url).toBe(`${paper}/test/text`)
})

test.each([
  ['answers too late', 'bytes?length=2&wait=5000&token=secret', 300, 'timeout'],
  ['stops in the middle', 'bytes?length=2&pause=5000&token=secret', 300, 'timeout'],
  ['breaks off', 'bytes?length=2000&breaks&token=secret', 0, 'network'],
])('a server that %s is an error without the query in it', async (_case, path, timeout, code) => {
  const error = await failureOf(get(path, { timeout }))
  expect(error).toMatchObject({ code, response: undefined })
  expect(error.message).not.toContain('secret')
})

test('an address that is none is an error without the query in it', async () => {
  const error = await failureOf(http.request({ method: 'GET', url: 'http://user:secret@[x?token=secret' }))
  expect(error).toBeInstanceOf(HttpError)
  expect(error.message).not.toContain('secret')
})
