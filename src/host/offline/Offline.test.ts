import { expect, test, vi } from 'vitest'
import { offline } from './Offline.ts'

test('the browser is asked to keep for good what lies on the device', async () => {
  const persist = vi.spyOn(navigator.storage, 'persist')
  await offline.start()
  expect(persist).toHaveBeenCalled()
})
