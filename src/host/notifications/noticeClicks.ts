/**
 * The service worker's part of the notices: a click brings the app to the front, or starts it, and tells it which
 * notice was opened.
 */

type AppWindow = { postMessage(message: unknown): void; focus(): Promise<unknown> }

type ClickEvent = Event & {
  notification: Notification
  waitUntil(work: Promise<unknown>): void
}

/** What this file uses of its surroundings; the types of pages and of workers exclude each other. */
type WorkerScope = {
  clients: {
    matchAll(options: { type: 'window'; includeUncontrolled: boolean }): Promise<AppWindow[]>
    openWindow(url: string): Promise<AppWindow | null>
  }
  addEventListener(name: 'notificationclick', listener: (event: ClickEvent) => void): void
}

const scope = globalThis as unknown as WorkerScope

scope.addEventListener('notificationclick', event => {
  event.notification.close()
  event.waitUntil(openApp({ openedNotice: event.notification.data }))
})

async function openApp(message: { openedNotice: unknown }): Promise<void> {
  const [open] = await scope.clients.matchAll({ type: 'window', includeUncontrolled: true })
  const app = open ?? (await scope.clients.openWindow('/'))
  app?.postMessage(message)
  await open?.focus()
}
