/** The app on the device: it starts without a network after the first visit, and its files are kept for good. */
import { askWorker } from './askWorker.ts'
import type { PageQuestion } from './framedPages.ts'
import { KEEP_APP } from './newBuild.ts'

export interface Offline {
  /**
   * Resolves as soon as pictures that lie on the device can be shown; to be called at each start. Where the browser
   * allows no service worker, as on plain http, the app runs on without them and needs its server at each start.
   */
  start(): Promise<void>
  /** The same, for whoever shows the first of them: all else begins without waiting. */
  isReady(): Promise<void>
  /**
   * Stores the app. At a first visit that would take half of a slow line from what the reader waits for, so it is to be
   * called once that is there; it is done after a while in any case.
   */
  keepApp(): void
  /**
   * The worker takes the app's origin away from pages of the app's own server that come in frames. It gets to see only those
   * from which the frame doesn't take it.
   */
  guardsPages(): boolean
  /** At a first visit the worker can still be on its way. Nobody could tell later from where a page has come that it hasn't seen. */
  guardIsSettled(): Promise<void>
  /** Of a page from the app's own server that has this key; empty for any other. */
  addressOfPage(key: string): Promise<string>
}

/** Milliseconds; a browser that takes longer must not keep the reader from the app. */
const LONGEST_WAIT = 5000
const LATEST_STORING = 60_000
/** While the worker stores the app it has little time. Until it answers, what a page says waits. */
const LONGEST_ANSWER = 15_000

let control: Promise<void> | undefined
let ready = Promise.resolve()

export const offline: Offline = {
  start() {
    ready = start()
    return ready
  },
  isReady: () => ready,
  keepApp() {
    navigator.serviceWorker?.controller?.postMessage(KEEP_APP)
    // What the network has broken off goes on with it. However often this is called, it listens once.
    window.addEventListener('online', offline.keepApp)
  },

  guardsPages: () => !__DEV__ && navigator.serviceWorker?.controller != null,

  async guardIsSettled() {
    const late = new Promise(resolve => setTimeout(resolve, LONGEST_WAIT))
    await Promise.race([control, late]).catch(() => {})
    // Whoever has waited in vain once doesn't wait at each page.
    control = undefined
  },

  async addressOfPage(key) {
    const question: PageQuestion = { pageWithKey: key }
    return (await askWorker<string>(navigator.serviceWorker?.controller, question, LONGEST_ANSWER)) ?? ''
  },
}

async function start(): Promise<void> {
  // Browsers empty the storage of pages that they deem forgotten, unless asked.
  navigator.storage?.persist().catch(() => false)
  const late = new Promise((_, reject) => setTimeout(reject, LONGEST_WAIT, new Error('It took too long.')))
  control = controlPage()
  await Promise.race([control, late]).catch(error => console.warn('The service worker does not run:', error))
  setTimeout(offline.keepApp, LATEST_STORING)
}

/** Also after a forced reload, which goes past the worker. */
async function controlPage(): Promise<void> {
  const workers = navigator.serviceWorker
  if (!workers) throw new Error('This browser has none here.')
  if (workers.controller) return
  const controlled = new Promise(resolve =>
    workers.addEventListener('controllerchange', resolve, { once: true }),
  )
  await workers.register('/service-worker.js')
  const { active } = await workers.ready
  active?.postMessage('serve this page')
  await controlled
}
