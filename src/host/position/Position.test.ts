/*
 * Sets the browser's location through the DevTools protocol and checks what position passes on,
 * for single requests and for a watch.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { cdp } from 'vitest/browser'
import { answerPermission } from '../testPermissions.ts'
import { position } from './Position.ts'

const moveTo = (latitude: number, longitude = 12.5) =>
  cdp().send('Emulation.setGeolocationOverride', { latitude, longitude, accuracy: 10 })

// Granted anew each time, because one test denies it.
beforeEach(() => answerPermission('geolocation', 'granted'))

afterEach(async () => {
  position.clearAll()
  await cdp().send('Emulation.clearGeolocationOverride')
})

test('gives the position where the device is', async () => {
  await moveTo(41.9)
  expect((await position.once()).coords).toMatchObject({ latitude: 41.9, longitude: 12.5, accuracy: 10 })
})

test('a refused permission is an error', async () => {
  await answerPermission('geolocation', 'denied')
  await expect(position.once()).rejects.toThrow('No position: ')
})

test('a watch reports moves of the asked distance until it ends', async () => {
  await moveTo(41.9)
  const heard: number[] = []
  const watch = position.watch(
    at => heard.push(at.coords.latitude),
    () => {},
    { minimumDistance: 1000 },
  )
  // The first position is reported whatever the distance; moving on before it arrives could lose
  // it.
  await vi.waitFor(() => expect(heard).toEqual([41.9]))
  await moveTo(41.901) // some 110 m
  // Some 5.5 km from 41.9, the last position reported, which is what the distance is measured
  // from.
  await moveTo(41.95)
  await vi.waitFor(() => expect(heard).toEqual([41.9, 41.95]))
  position.clear(watch)
  await moveTo(43)
  // Waits until a position has come after the move, so that a watch still running would have had
  // its chance to report.
  await position.once()
  expect(heard).toHaveLength(2)
})
