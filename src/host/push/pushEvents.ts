/**
 * The service worker's part of the push messages. It shows each one, also while the app is open: some systems end the
 * subscription of an app that has let a few of them pass unseen, and tell nobody.
 */
import { encodeBase64 } from '../crypto/base64.ts'
import { isRecord } from '../isRecord.ts'
import { ICON, noticeOptions } from '../notifications/notices.ts'
import { appFile } from '../offline/appFiles.ts'
import type { WorkerEvent } from '../offline/workerScope.ts'
import { type PushEvent, parsePushEvent, SUBSCRIPTION_ENDED } from './pushMessages.ts'

/** What this file uses of its surroundings; the types of pages and of workers exclude each other. */
type WorkerScope = {
  registration: { showNotification(title: string, options: NotificationOptions): Promise<void> }
  clients: { matchAll(options: { type: 'window' }): Promise<{ postMessage(message: unknown): void }[]> }
  addEventListener(
    name: 'push',
    listener: (event: WorkerEvent & { data: { text(): string } | null }) => void,
  ): void
  addEventListener(name: 'pushsubscriptionchange', listener: (event: WorkerEvent) => void): void
}

/** Milliseconds. */
const PATIENCE = 1000

const scope = globalThis as unknown as WorkerScope

scope.addEventListener('push', event => event.waitUntil(show(event.data?.text() ?? '')))

scope.addEventListener('pushsubscriptionchange', event => {
  const tell = async () => {
    for (const window of await scope.clients.matchAll({ type: 'window' }))
      window.postMessage(SUBSCRIPTION_ENDED)
  }
  event.waitUntil(tell())
})

async function show(message: string): Promise<void> {
  const parsed = parsePushEvent(readMessage(message))
  // Some services send the texts among the data.
  const { title = parsed.data?.title, body = parsed.data?.body, sound, data, messageId } = parsed
  const notice = {
    id: messageId ?? crypto.randomUUID(),
    title: String(title || location.hostname),
    body: String(body ?? ''),
    data,
    silent: !sound,
  }
  const icon = await iconAtHand()
  return scope.registration.showNotification(notice.title, { ...noticeOptions(notice), icon })
}

/** Some browsers show no notice before its icon is there, and a server that has just called all its readers is slow. */
async function iconAtHand(): Promise<string | undefined> {
  try {
    const icon = await appFile(new Request(ICON, { signal: AbortSignal.timeout(PATIENCE) }))
    const bytes = new Uint8Array(await icon.arrayBuffer())
    return `data:${icon.headers.get('Content-Type')};base64,${encodeBase64(bytes)}`
  } catch {
    return undefined
  }
}

/** A message that is no record is shown as a text. */
function readMessage(message: string): PushEvent {
  try {
    const value: unknown = JSON.parse(message)
    if (isRecord(value)) return value
  } catch {}
  return { notification: { title: message } }
}
