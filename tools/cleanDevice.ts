/** Each test file begins on an empty device: storage lasts as long as the browser that runs the files one by one. */

import { afterAll } from 'vitest'

// The modules of the next file shall not come through a worker that this one has left.
afterAll(async () => {
  const workers = await navigator.serviceWorker.getRegistrations()
  await Promise.all(workers.map(worker => worker.unregister()))
})

// Its frame stands in a line of text, which makes the page around it some pixels taller than the window: a swipe
// that scrolled that page would leave the files to come cut off at the top.
const { style: frameStyle } = window.frameElement as HTMLIFrameElement
frameStyle.display = 'block'

// Chromium ends a page in a frame whose focus moves in a scroller that has got new places to stop, unless a script has asked
// for the layout since.
const layOut = () => document.documentElement.offsetHeight
for (const name of ['focus', 'blur'] as const) {
  const move = HTMLElement.prototype[name]
  HTMLElement.prototype[name] = function (this: HTMLElement, ...options: []) {
    layOut()
    move.apply(this, options)
  }
}
for (const command of ['mousedown', 'keydown']) addEventListener(command, layOut, true)
const { removeChild } = Node.prototype
Node.prototype.removeChild = function <Child extends Node>(child: Child): Child {
  if (child.contains(document.activeElement)) layOut()
  return removeChild.call(this, child) as Child
}

/** Milliseconds. Now and then Chromium never answers a request for its storage; asked again, it does. */
const LONGEST_WAIT = 3000

await untilAnswered(emptyFiles)
await untilAnswered(emptyDatabases)
localStorage.clear()

async function untilAnswered(work: () => Promise<void>): Promise<void> {
  const late = new Promise<'late'>(resolve => setTimeout(resolve, LONGEST_WAIT, 'late'))
  if ((await Promise.race([work(), late])) !== 'late') return
  console.warn(`Chromium did not answer: ${work.name}`)
  await untilAnswered(work)
}

async function emptyFiles() {
  const root = await navigator.storage.getDirectory()
  for await (const name of root.keys()) {
    await root.removeEntry(name, { recursive: true }).catch(ignoreMissing)
  }
}

async function emptyDatabases() {
  for (const { name } of await indexedDB.databases()) {
    await new Promise(resolve => {
      const request = indexedDB.deleteDatabase(name ?? '')
      request.onsuccess = request.onerror = request.onblocked = resolve
    })
  }
}

/** An earlier, late attempt may have been there first. */
function ignoreMissing(error: Error) {
  if (error.name !== 'NotFoundError') throw error
}
