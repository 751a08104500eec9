/** The app on the device: it starts without a network after the first visit, and its files are kept for good. */
import { KEEP_APP, makeWayForNewBuild } from './newBuild.ts'

export interface Offline {
  /**
   * Resolves as soon as pictures that lie on the device can be shown; to be called at each start. Where the browser
   * allows no service worker, as on plain http, the app runs on without them and needs its server at each start.
   */
  start(): Promise<void>
  /**
   * Stores the app. At a first visit that would take half of a slow line from what the reader waits for, so it is to be
   * called once that is there; it is done after a while in any case.
   */
  keepApp(): void
}

/** Milliseconds; a browser that takes longer must not keep the reader from the app. */
const LONGEST_WAIT = 5000
const LATEST_STORING = 60_000

export const offline: Offline = {
  async start() {
    // Browsers empty the storage of pages that they deem forgotten, unless asked.
    navigator.storage?.persist().catch(() => false)
    makeWayForNewBuild()
    const late = new Promise((_, reject) => setTimeout(reject, LONGEST_WAIT, new Error('It took too long.')))
    await Promise.race([controlPage(), late]).catch(error =>
      console.warn('The service worker does not run:', error),
    )
    setTimeout(offline.keepApp, LATEST_STORING)
  },
  keepApp: () => navigator.serviceWorker?.controller?.postMessage(KEEP_APP),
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
