/** A service worker for tests: it clicks on the first notice when the page tells it to. */
import './noticeClicks.ts'

type NoticeWorker = EventTarget & {
  registration: ServiceWorkerRegistration
  NotificationEvent: new (name: string, init: { notification?: Notification }) => Event
}

const worker = globalThis as unknown as NoticeWorker

worker.addEventListener('message', async () => {
  const [notification] = await worker.registration.getNotifications()
  worker.dispatchEvent(new worker.NotificationEvent('notificationclick', { notification }))
})
