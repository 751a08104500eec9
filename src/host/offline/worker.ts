/**
 * The service worker: it starts the app without a network, shows the device's files to the page, brings push messages
 * and takes the clicks on notices. Everything else, the paper's server above all, is none of its business.
 */
import { DEVICE_FILES, deviceFile } from '../images/deviceFiles.ts'
import '../notifications/noticeClicks.ts'
import '../push/pushEvents.ts'
import { appFile, isKept, keepApp, keepsNothing, keepTextPage, startPage } from './appFiles.ts'
import { addressOfPage, isPageQuestion, withoutOrigin } from './framedPages.ts'
import { MANIFEST, namedManifest } from './manifest.ts'
import { KEEP_APP, NEW_BUILD } from './newBuild.ts'
import type { WorkerScope } from './workerScope.ts'

const scope = globalThis as unknown as WorkerScope

// A new worker takes over at once: which build is shown depends on the kept files, not on the worker.
scope.addEventListener('install', event => event.waitUntil(scope.skipWaiting()))
scope.addEventListener('activate', event => event.waitUntil(scope.clients.claim()))

scope.addEventListener('message', event => {
  if (event.data === KEEP_APP) event.waitUntil(keepFirstBuild())
  else if (isPageQuestion(event.data)) event.ports[0]?.postMessage(addressOfPage(event.data))
  // From a page that was loaded past the worker, at the first visit or by a forced reload.
  else event.waitUntil(Promise.all([scope.clients.claim(), __DEV__ || keepTextPage()]))
})

/** The start page also answers links that open the app at some place in a paper. */
const START_PAGE = /^\/((load|start|ul)(\/.*)?)?$/

/** The ways to the texts of web views and to the frames within them. Both lead on at once. */
const WAYS = ['/document.html', '/player.html']

scope.addEventListener('fetch', event => {
  const { request } = event
  const { origin, pathname, search, searchParams } = new URL(request.url)
  if (origin !== location.origin) return
  const isFramed = request.mode === 'navigate' && request.destination === 'iframe'
  if (isFramed && WAYS.includes(pathname)) return event.respondWith(appFile(request))
  // While developing, the tests' own pages lie in frames.
  if (isFramed && !__DEV__ && !pathname.startsWith(DEVICE_FILES)) {
    return event.respondWith(withoutOrigin(fetch(request), request.url))
  }
  if (request.method !== 'GET') return

  if (pathname.startsWith(DEVICE_FILES)) event.respondWith(deviceFile(pathname))
  // A live server's files are never kept.
  else if (__DEV__ || keepsNothing()) return
  else if (request.mode === 'navigate' && START_PAGE.test(pathname)) {
    event.respondWith(startPage())
    event.waitUntil(tellOfNewBuild(event.resultingClientId))
  } else if (pathname === MANIFEST) event.respondWith(namedManifest(pathname, searchParams.get('name')))
  else if (!search) event.respondWith(appFile(request))
})

/** A window goes on with the build that it began with: newer ones come at a start, when no other window needs the old one. */
async function keepFirstBuild(): Promise<void> {
  if (!(await isKept())) await keepApp()
}

/**
 * The start goes on with the build that is there, without waiting for the network. As long as there is none, the page says
 * when the network is free for it.
 */
async function tellOfNewBuild(page: string): Promise<void> {
  // Some servers' builds can never be kept. What is kept without one has to follow the server.
  if (!(await isKept())) return keepTextPage()
  if (await keepApp()) (await scope.clients.get(page))?.postMessage(NEW_BUILD)
}
