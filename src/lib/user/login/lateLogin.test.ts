/*
 * Logs in as a reader whom the test server answers late, and checks that a second request follows,
 * whose answer reaches the page and is stored. The raised limit covers both requests.
 */
import { expect, inject, test, vi } from 'vitest'
import { FolivoxAJAX } from '../../core/FolivoxAJAX'
import { LoginManager } from '../LoginManager'
import { openWithLogin, storedLogin } from './testLogin'

test('a server that is late gets a second chance, with more time', { timeout: 60_000 }, async () => {
  const request = vi.spyOn(FolivoxAJAX, 'login')
  await openWithLogin(inject('paper'), 'sample')
  const result = await LoginManager.login({ username: 'late@example.com', password: 'morning' })
  expect(result).toMatchObject({ VMUID: '1004' })
  expect(request).toHaveBeenCalledTimes(2)
  expect((await storedLogin()).VMUID).toBe('1004')
})
