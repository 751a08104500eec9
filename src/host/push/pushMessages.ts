/** What the app and its service worker know of push messages alike. */

/** From the worker to the app's windows: the browser has ended the subscription. */
export const SUBSCRIPTION_ENDED = 'subscription ended'

export type PushEvent = {
  messageId?: string
  /** Servers that write messages by hand leave out what is around these two. */
  title?: string
  body?: string
  /** What a press on the notice opens. */
  data?: Record<string, unknown>
  notification?: { title?: string; body?: string; android?: { sound?: string } }
}

export type ParsedPushEvent = {
  title?: string
  body?: string
  sound?: string
  data?: Record<string, unknown>
  messageId?: string
}

export function parsePushEvent({ notification, data, messageId, ...texts }: PushEvent): ParsedPushEvent {
  const { title = texts.title, body = texts.body, android } = notification ?? {}
  return { title, body, sound: android?.sound, data, messageId }
}
