/*
 * Loads the module into a frame of its own, sends it the worker's message and counts the attempts
 * to leave the page. The frame can reload without ending the test, and its clock starts afresh,
 * within the time allowed for a start.
 */
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { NEW_BUILD } from './newBuild.ts'

// Frames of this origin share the storage: a mark left by one reload would forbid the next.
beforeEach(() => sessionStorage.clear())

test.each([
  ['for who only looks', [], 1],
  ['but not under a finger that scrolls', ['pointerdown', 'pointercancel'], 0],
  ['but not under a wheel', ['wheel'], 0],
])('a start makes way for a new build, %s', async (_, events, reloads) => {
  const frame = document.createElement('iframe')
  onTestFinished(() => frame.remove())
  frame.src = '/closed.html'
  document.body.append(frame)
  await new Promise(resolve => frame.addEventListener('load', resolve, { once: true }))
  const page = frame.contentWindow as Window & typeof globalThis
  const started = new Promise(resolve => page.addEventListener('started', resolve))
  const script = page.document.createElement('script')
  script.type = 'module'
  script.textContent = `import { makeWayForNewBuild } from '${new URL('./newBuild.ts', import.meta.url).pathname}'
    makeWayForNewBuild()
    dispatchEvent(new Event('started'))`
  page.document.body.append(script)
  await started
  const reload = vi.fn()
  page.addEventListener('beforeunload', reload)
  // Events made by script give no user activation, so only the module's own touch listeners can
  // hold the reload back here.
  for (const type of events) page.document.body.dispatchEvent(new page.Event(type, { bubbles: true }))
  page.navigator.serviceWorker.dispatchEvent(new page.MessageEvent('message', { data: NEW_BUILD }))
  expect(reload).toHaveBeenCalledTimes(reloads)
})
