/** Notices that the app itself puts into the system's list. */
import { notifications } from '../../host/notifications/Notifications'

export type NotificationChannel = { id: string; name: string; description?: string; importance?: number }

export type LocalNotification = {
  title: string
  body: string
  data?: unknown
  channelId?: string
  /** Without one the notice comes silently. */
  sound?: string
  message_id?: string
}

export const Notification = {
  /** Browsers know no channels: each notice says by itself whether it makes a sound. */
  async createChannel(_channel: NotificationChannel): Promise<void> {},
  /** Rejects when notices aren't permitted. */
  displayNotification: ({ title, body, data, sound, message_id }: LocalNotification): Promise<void> =>
    notifications.display({ id: message_id, title, body, data, silent: !sound }),
  removeDeliveredNotification: notifications.remove,
}
