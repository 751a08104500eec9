/** Push messages by the browser's own service. The token is its subscription as a text, which the paper's server reads. */
import { type Notice, notifications } from '../../../host/notifications/Notifications'
import { push } from '../../../host/push/Push'
import { Logger } from '../Logger'
import type { CloudMessaging, Packages, PushMessage } from './contracts'

/** The public half of the key with which the paper's server signs its messages. */
const serverKey = (): string => import.meta.env.VITE_PUSH_KEY ?? ''

const GRANTED = 1

/** Nothing in a build without a server to send messages. */
export function loadPush(): Packages['Push'] | undefined {
  return serverKey() && push.isSupported() ? { FirebaseCloudMessaging } : undefined
}

/** The app wants messages: a subscription that ends is replaced. */
let isSubscribed = false

const FirebaseCloudMessaging: CloudMessaging = {
  hasPermission: async () => (notifications.permission() === 'granted' ? GRANTED : 0),
  requestPermission: notifications.requestPermission,

  async getToken() {
    const token = await push.subscribe(serverKey())
    isSubscribed = true
    return token
  },
  async deleteToken() {
    isSubscribed = false
    await push.unsubscribe()
  },
  onTokenRefresh: listener =>
    push.onEnded(() => {
      if (!isSubscribed) return
      push.subscribe(serverKey()).then(listener, error => Logger.warn('No more push messages come:', error))
    }),

  async getInitialNotification() {
    const notice = await notifications.initial()
    return notice && messageOf(notice)
  },
  onNotificationOpenedApp: listener => notifications.onOpened(notice => listener(messageOf(notice))),
  /** The service worker has shown them already. */
  onMessage: () => () => {},
  /** The system's list is the only place where they are. */
  async clearOldStoredNotifications() {},

  /** It can't be read, so it is always taken away. */
  getBadge: async () => 1,
  setBadge: notifications.setBadge,
}

function messageOf({ id, title, body, data }: Notice): PushMessage {
  return { messageId: id, data, notification: { title, body } }
}
