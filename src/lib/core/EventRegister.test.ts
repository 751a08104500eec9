/*
 * Exercises the event bus through its public calls, on the one register that all tests here share.
 * Listeners are added through a wrapper that notes their ids, and after each test the noted ones
 * are removed, so that no test hears another's.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { EventRegister } from './EventRegister'

const ids: ReturnType<typeof EventRegister.on>[] = []
const listen: typeof EventRegister.on = (name, callback) => {
  const id = EventRegister.on(name, callback)
  ids.push(id)
  return id
}

afterEach(() => {
  // `splice(0)` empties the list while handing over its content. Ids that a test has removed
  // itself do no harm here, since `rm` ignores them.
  for (const id of ids.splice(0)) EventRegister.rm(id)
  vi.restoreAllMocks()
})

test('every listener of the name gets the same record, at once and in order', () => {
  const heard: unknown[] = []
  const record = { progress: 0.5 }
  const twice = (payload: unknown) => heard.push(payload)
  listen('FOLIVOX_DOWNLOAD_PROGRESS', twice)
  // Each `on` makes a new id, so the same function counts twice and is called twice.
  listen('FOLIVOX_DOWNLOAD_PROGRESS', twice)
  listen('FOLIVOX_DB_DOWNLOAD_PROGRESS', () => heard.push('another name'))
  EventRegister.emit('FOLIVOX_DOWNLOAD_PROGRESS', record)
  expect(heard).toHaveLength(2)
  expect(heard.every(payload => payload === record)).toBe(true)
})

test('a failing listener does not keep the event from the others', () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const next = vi.fn()
  listen('ON_USER_INTERACT', () => {
    throw new Error('broken')
  })
  listen('ON_USER_INTERACT', next)
  EventRegister.emit('ON_USER_INTERACT')
  expect(next).toHaveBeenCalledOnce()
  expect(console.error).toHaveBeenCalledOnce()
})

test('a removed listener hears nothing more, even of the event under way', () => {
  const removed = vi.fn()
  const added = vi.fn()
  listen('on_close', () => {
    EventRegister.rm(id)
    // `emit` walks through a copy of the list, so a listener added on the way waits for the next
    // event.
    listen('on_close', added)
  })
  const id = listen('on_close', removed)
  EventRegister.emit('on_close')
  expect(removed).not.toHaveBeenCalled()
  expect(added).not.toHaveBeenCalled()
  EventRegister.rm(id)
  EventRegister.rm(undefined)
})

test('tells whether anyone is there to answer', () => {
  expect(EventRegister.hasListeners('FOLIVOX_ON_CLEAR_STORAGE')).toBe(false)
  const id = listen('FOLIVOX_ON_CLEAR_STORAGE', () => {})
  expect(EventRegister.hasListeners('FOLIVOX_ON_CLEAR_STORAGE')).toBe(true)
  EventRegister.rm(id)
  expect(EventRegister.hasListeners('FOLIVOX_ON_CLEAR_STORAGE')).toBe(false)
})
