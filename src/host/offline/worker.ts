/**
 * The service worker: it starts the app without a network, shows the device's files to the page and takes the clicks on
 * notices. Everything else, the paper's server above all, is none of its business.
 */
import { DEVICE_FILES, deviceFile } from '../images/deviceFiles.ts'
import '../notifications/noticeClicks.ts'
import { appFile, keepApp, keepsNothing, startPage } from './appFiles.ts'
import { NEW_BUILD } from './newBuild.ts'
import type { WorkerScope } from './workerScope.ts'

const scope = globalThis as unknown as WorkerScope

// A new worker takes over at once: which build is shown depends on the kept files, not on the worker.
scope.addEventListener('install', event => event.waitUntil(scope.skipWaiting()))
scope.addEventListener('activate', event => event.waitUntil(scope.clients.claim()))

// From a page that was loaded past the worker, at the first visit or by a forced reload.
scope.addEventListener('message', event => {
  event.waitUntil(scope.clients.claim())
  event.waitUntil(keepApp())
})

/** The start page also answers links that open the app at some place in a paper. */
const START_PAGE = /^\/((load|start|ul)(\/.*)?)?$/

scope.addEventListener('fetch', event => {
  const { request } = event
  const { origin, pathname, search } = new URL(request.url)
  if (origin !== location.origin || request.method !== 'GET') return

  if (pathname.startsWith(DEVICE_FILES)) event.respondWith(deviceFile(pathname))
  // A live server's files are never kept.
  else if (__DEV__ || keepsNothing()) return
  else if (request.mode === 'navigate' && START_PAGE.test(pathname)) {
    event.respondWith(startPage())
    event.waitUntil(tellOfNewBuild(event.resultingClientId))
  } else if (!search) event.respondWith(appFile(request))
})

/** The start goes on with the build that is there, without waiting for the network. */
async function tellOfNewBuild(page: string): Promise<void> {
  if (await keepApp()) (await scope.clients.get(page))?.postMessage(NEW_BUILD)
}
