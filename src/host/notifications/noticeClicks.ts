/**
 * The service worker's part of the notices: a click brings the app to the front, or starts it. Which notice it was, the worker
 * keeps until the app asks: an app that is only just starting hears no messages yet.
 */
import type { WorkerEvent } from '../offline/workerScope.ts'
import { NOTICE_OPENED, TAKE_OPENED_NOTICE } from './notices.ts'

type AppWindow = {
  url: string
  frameType: string
  postMessage(message: unknown): void
  focus(): Promise<unknown>
}

/** What this file uses of its surroundings; the types of pages and of workers exclude each other. */
type WorkerScope = {
  clients: {
    matchAll(options: { type: 'window'; includeUncontrolled: boolean }): Promise<AppWindow[]>
    openWindow(url: string): Promise<AppWindow | null>
  }
  addEventListener(
    name: 'notificationclick',
    listener: (event: WorkerEvent & { notification: Notification }) => void,
  ): void
  addEventListener(
    name: 'message',
    listener: (event: WorkerEvent & { data: unknown; ports: readonly MessagePort[] }) => void,
  ): void
}

/** Milliseconds; the browser ends a worker that has nothing more to do, with all that it keeps. */
const LONGEST_START = 60_000

/** Of an app that has ended. */
const CLOSED = '/closed.html'

const scope = globalThis as unknown as WorkerScope

/** The one that was pressed last: the app shows what it opens in place of what the ones before it have opened. */
let opened: unknown
let onTaken = () => {}

scope.addEventListener('notificationclick', event => {
  event.notification.close()
  opened = event.notification.data
  const isTaken = new Promise<void>(resolve => {
    onTaken = resolve
    setTimeout(resolve, LONGEST_START)
  })
  event.waitUntil(Promise.all([openApp(), isTaken]))
})

scope.addEventListener('message', ({ data, ports: [answer] }) => {
  if (data !== TAKE_OPENED_NOTICE) return
  answer?.postMessage(opened)
  opened = undefined
  onTaken()
})

async function openApp(): Promise<void> {
  const windows = await scope.clients.matchAll({ type: 'window', includeUncontrolled: true })
  const app = windows.find(
    ({ url, frameType }) => frameType === 'top-level' && new URL(url).pathname !== CLOSED,
  )
  if (!app) {
    await scope.clients.openWindow('/')
    return
  }
  app.postMessage(NOTICE_OPENED)
  await app.focus()
}
