/*
 * Races a promise that resolves, one that rejects and one that never settles against a short
 * limit.
 */
import { expect, test } from 'vitest'
import { PromiseTimeout } from './PromiseTimeout'
import { losePatience } from './testPatience'

test('only a promise that takes too long is given up', async () => {
  losePatience()
  expect(await PromiseTimeout(Promise.resolve(1), 10)).toBe(1)
  await expect(PromiseTimeout(Promise.reject(new Error('broken')), 10)).rejects.toThrow('broken')
  // The message names the limit after its multiplication by `patience.factor`.
  await expect(PromiseTimeout(new Promise(() => {}), 10)).rejects.toThrow('within 10 ms')
})
