import { expect, inject, test } from 'vitest'
import { cdp } from 'vitest/browser'
import { cookies } from './Cookies'

/** Under the name by which the tests’ own page goes. */
const server = inject('paper').replace('127.0.0.1', 'localhost')

test('a server removes the cookies of its site, also those that scripts can’t see', async () => {
  const leave = (url: string) =>
    cdp().send('Network.setCookie', { url, name: 'reader', value: '1001', httpOnly: true })
  const left = async () => {
    const { cookies } = await cdp().send('Network.getCookies', { urls: [server, 'https://other.example'] })
    // Tests that run beside this one leave their own.
    return cookies.filter(({ name }) => name === 'reader').map(({ domain }) => domain)
  }
  await leave(server)
  await leave('https://other.example')
  expect(await left()).toHaveLength(2)

  await cookies.clear(server)
  expect(await left()).toEqual(['other.example'])
  await cookies.clear('http://127.0.0.1:9')
})
