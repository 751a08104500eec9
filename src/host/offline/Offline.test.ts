/*
 * Exercises the shared offline object: a start asks for lasting storage, own pages in frames wait
 * for the worker's control, and storing resumes with the network. Module state and window
 * listeners outlive each test, so their order matters.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { frameContent } from '../webview/frameContent.ts'
import { KEEP_APP } from './newBuild.ts'
import { offline } from './Offline.ts'

afterEach(() => vi.restoreAllMocks())

test('the browser is asked to keep for good what lies on the device', async () => {
  const persist = vi.spyOn(navigator.storage, 'persist')
  await offline.start()
  expect(persist).toHaveBeenCalled()
})

test('pages of the app’s own server wait at a first visit for the worker, which knows them by what it has seen', async () => {
  const workers = Object.assign(new EventTarget(), {
    controller: null,
    register: async () => {},
    ready: Promise.resolve({ active: null }),
  })
  vi.spyOn(navigator, 'serviceWorker', 'get').mockReturnValue(workers as never)
  offline.start()
  const take = vi.fn()
  const own = frameContent({ uri: `${location.origin}/login` }, []).then(take)
  expect(await frameContent({ uri: 'https://other.example/' }, [])).toEqual({ src: 'https://other.example/' })
  // One timer turn lets all settled promises run their callbacks first; a silent take then means
  // that the page really waits.
  await new Promise(resolve => setTimeout(resolve))
  expect(take).not.toHaveBeenCalled()
  workers.dispatchEvent(new Event('controllerchange'))
  await own
  expect(take).toHaveBeenCalledWith({ src: `${location.origin}/login` })
})

test('at a first visit the storing of the app goes on as soon as the network is back', () => {
  const postMessage = vi.fn()
  vi.spyOn(navigator, 'serviceWorker', 'get').mockReturnValue({ controller: { postMessage } } as never)
  window.dispatchEvent(new Event('online'))
  expect(postMessage).not.toHaveBeenCalled()
  offline.keepApp()
  offline.keepApp()
  // Drops the messages of the two direct calls. The one left comes from the listener, which the
  // window keeps once though it was added twice.
  postMessage.mockClear()
  window.dispatchEvent(new Event('online'))
  expect(postMessage.mock.calls).toEqual([[KEEP_APP]])
})
