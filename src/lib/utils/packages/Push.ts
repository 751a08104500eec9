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

/** The app wants messages: a subscription follows as soon as the reader permits it, and one that ends is replaced. */
let isWanted = false

const FirebaseCloudMessaging: CloudMessaging = {
  hasPermission: async () => (notifications.permission() === 'granted' ? GRANTED : 0),
  requestPermission: notifications.requestPermission,

  async getToken() {
    isWanted = true
    return push.subscribe(serverKey())
  },
  async deleteToken() {
    isWanted = false
    await push.unsubscribe()
  },
  onTokenRefresh(listener) {
    const subscribe = () => {
      if (!isWanted) return
      push.subscribe(serverKey()).then(listener, error => Logger.warn('No more push messages come:', error))
    }
    const ends = [push.onEnded(subscribe), notifications.onPermitted(subscribe)]
    return () => {
      for (const end of ends) end()
    }
  },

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
