/** Notices in the system's own list. */
import { createFeed } from '../feed.ts'
import { askWorker } from '../offline/askWorker.ts'
import { NOTICE_OPENED, type Notice, noticeOptions, TAKE_OPENED_NOTICE } from './notices.ts'

export type { Notice }

export interface Notifications {
  /** Whether the person has allowed notices; "default" before the answer. */
  permission(): NotificationPermission
  /** The person may leave the question open for as long as the app runs. */
  requestPermission(): Promise<NotificationPermission>
  /** Asks the person for permission the first time; rejects when it is refused. */
  display(notice: Notice): Promise<void>
  remove(id: string): Promise<void>
  /** The number at the app's icon, on systems that show one. */
  setBadge(count: number): Promise<void>
  /** The notice that the app was started from, to the first who asks. */
  initial(): Promise<Notice | undefined>
  /** Those that are pressed while the app runs. */
  onOpened(listener: (notice: Notice) => void): () => void
}

/** Milliseconds. */
const LONGEST_ANSWER = 1000

/** Notices of a page that has no service worker; they end with the page. */
const ownNotices = new Map<string, Notification>()

const opened = createFeed<Notice>()

export const notifications: Notifications = {
  permission: () => ('Notification' in globalThis ? Notification.permission : 'denied'),
  requestPermission: async () => ('Notification' in globalThis ? Notification.requestPermission() : 'denied'),

  async display(notice) {
    if ((await notifications.requestPermission()) !== 'granted') throw new Error('Notices are not permitted')
    const { id, title } = notice
    const worker = await workerRegistration()
    if (worker) return worker.showNotification(title, noticeOptions(notice))

    const shown = new Notification(title, noticeOptions(notice))
    shown.onclick = () => opened.send(notice)
    if (id) ownNotices.set(id, shown)
  },

  async remove(id) {
    for (const shown of (await (await workerRegistration())?.getNotifications({ tag: id })) ?? [])
      shown.close()
    ownNotices.get(id)?.close()
    ownNotices.delete(id)
  },

  setBadge: async count => navigator.setAppBadge?.(count),

  initial: async () => askWorker((await workerRegistration())?.active, TAKE_OPENED_NOTICE, LONGEST_ANSWER),

  onOpened: opened.listen,
}

navigator.serviceWorker?.addEventListener('message', async ({ data }) => {
  if (data !== NOTICE_OPENED) return
  const notice = await notifications.initial()
  if (notice) opened.send(notice)
})

/** Phones show notices only through the app's service worker. */
async function workerRegistration(): Promise<ServiceWorkerRegistration | undefined> {
  const registration = await navigator.serviceWorker?.getRegistration()
  return registration?.active ? registration : undefined
}
