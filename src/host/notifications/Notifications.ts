/** Notices in the system's own list. */
import { createFeed } from '../feed.ts'
import { askWorker } from '../offline/askWorker.ts'
import { NOTICE_OPENED, type Notice, noticeOptions, TAKE_OPENED_NOTICE, TAKEN_NOTICE } from './notices.ts'

export type { Notice }

export interface Notifications {
  /** Whether the person has allowed notices; "default" before the answer. */
  permission(): NotificationPermission
  /** Browsers ask only a person who has just touched the page, so this waits for that. The question can stay open for long. */
  requestPermission(): Promise<NotificationPermission>
  /** Also in the browser's own settings. */
  onPermitted(listener: () => void): () => void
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

/** Everybody who asks waits for the same answer. */
let question: Promise<NotificationPermission> | undefined

function askAtTouch(): Promise<NotificationPermission> {
  return new Promise(resolve => {
    const end = new AbortController()
    const ask = () => {
      end.abort()
      Notification.requestPermission().then(resolve, () => resolve(Notification.permission))
    }
    if (navigator.userActivation?.isActive) return ask()
    for (const touch of ['pointerup', 'keydown'])
      addEventListener(touch, ask, { signal: end.signal, capture: true })
  })
}

export const notifications: Notifications = {
  permission: () => ('Notification' in globalThis ? Notification.permission : 'denied'),

  async requestPermission() {
    if (notifications.permission() !== 'default') return notifications.permission()
    question ??= askAtTouch().finally(() => {
      question = undefined
    })
    return question
  },

  onPermitted(listener) {
    const end = new AbortController()
    const listen = async () => {
      const status = await navigator.permissions.query({ name: 'notifications' })
      status.addEventListener('change', () => status.state === 'granted' && listener(), {
        signal: end.signal,
      })
    }
    listen().catch(() => {})
    return () => end.abort()
  },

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

  async initial() {
    const worker = (await workerRegistration())?.active
    const notice = await askWorker<Notice>(worker, TAKE_OPENED_NOTICE, LONGEST_ANSWER)
    return notice ? keep(notice) : takeKept()
  },

  onOpened: opened.listen,
}

navigator.serviceWorker?.addEventListener('message', async ({ data }) => {
  if (data !== NOTICE_OPENED) return
  const notice = await notifications.initial()
  if (notice) opened.send(notice)
})

/** The worker answers once, and the page may have to make way for a new build before it has shown anything. */
function keep(notice: Notice): Notice {
  sessionStorage.setItem(TAKEN_NOTICE, JSON.stringify({ notice, page: performance.timeOrigin }))
  return notice
}

function takeKept(): Notice | undefined {
  const { notice, page } = JSON.parse(sessionStorage.getItem(TAKEN_NOTICE) ?? '{}')
  if (page === performance.timeOrigin) return undefined
  sessionStorage.removeItem(TAKEN_NOTICE)
  return notice
}

/** Phones show notices only through the app's service worker. */
async function workerRegistration(): Promise<ServiceWorkerRegistration | undefined> {
  const registration = await navigator.serviceWorker?.getRegistration()
  return registration?.active ? registration : undefined
}
