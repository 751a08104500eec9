/** Notices in the system's own list. */
import { createFeed } from '../feed.ts'

export type Notice = { id?: string; title: string; body: string; data?: unknown; silent?: boolean }

export interface Notifications {
  /** Asks the person for permission the first time; rejects when it is refused. */
  display(notice: Notice): Promise<void>
  remove(id: string): Promise<void>
  /** Also the notice that the app was started from. */
  onOpened(listener: (notice: Notice) => void): () => void
}

/** Notices of a page that has no service worker; they end with the page. */
const ownNotices = new Map<string, Notification>()

const opened = createFeed<Notice>()

export const notifications: Notifications = {
  async display(notice) {
    if ((await Notification.requestPermission()) !== 'granted') throw new Error('Notices are not permitted')
    const { id, title, body, silent } = notice
    const options = { body, silent, tag: id, data: notice }
    const worker = await workerRegistration()
    if (worker) return worker.showNotification(title, options)

    const shown = new Notification(title, options)
    shown.onclick = () => opened.send(notice)
    if (id) ownNotices.set(id, shown)
  },

  async remove(id) {
    for (const shown of (await (await workerRegistration())?.getNotifications({ tag: id })) ?? [])
      shown.close()
    ownNotices.get(id)?.close()
    ownNotices.delete(id)
  },

  onOpened: opened.listen,
}

navigator.serviceWorker?.addEventListener('message', ({ data }) => {
  if (data?.openedNotice) opened.send(data.openedNotice)
})

/** Phones show notices only through the app's service worker. */
async function workerRegistration(): Promise<ServiceWorkerRegistration | undefined> {
  const registration = await navigator.serviceWorker?.getRegistration()
  return registration?.active ? registration : undefined
}
