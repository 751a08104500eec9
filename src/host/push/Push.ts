/** The browser's push service, which brings messages also while the app is closed. */
import { decodeBase64, encodeBase64 } from '../crypto/base64.ts'
import { createFeed } from '../feed.ts'
import { SUBSCRIPTION_ENDED } from './pushMessages.ts'

export interface Push {
  isSupported(): boolean
  /**
   * Where to send messages for this device, as a text for the paper's server. The key is the public half of the server's own,
   * in Base64 for addresses. Rejects without the person's permission, or when the service doesn't answer.
   */
  subscribe(serverKey: string): Promise<string>
  unsubscribe(): Promise<void>
  /** The browser has ended the subscription by itself. */
  onEnded(listener: () => void): () => void
}

/** Milliseconds; browsers that were built without a push service never answer. */
const LONGEST_ANSWER = 20_000

const ended = createFeed<void>()

export const push: Push = {
  isSupported: () => 'serviceWorker' in navigator && 'PushManager' in globalThis,

  async subscribe(serverKey) {
    const manager = await pushManager()
    const current = await manager?.getSubscription()
    if (current && belongsTo(current, serverKey)) return JSON.stringify(current)
    await current?.unsubscribe()
    const applicationServerKey = decodeBase64(toStandard(serverKey)) as Uint8Array<ArrayBuffer>
    // Every message has to show something.
    const subscription = manager?.subscribe({ userVisibleOnly: true, applicationServerKey })
    return JSON.stringify(await inTime(subscription))
  },

  async unsubscribe() {
    await (await (await pushManager())?.getSubscription())?.unsubscribe()
  },

  onEnded: ended.listen,
}

navigator.serviceWorker?.addEventListener('message', ({ data }) => {
  if (data === SUBSCRIPTION_ENDED) ended.send()
})

async function pushManager(): Promise<PushManager | undefined> {
  return (await navigator.serviceWorker.getRegistration())?.pushManager
}

/** The server may have got another key since. */
function belongsTo({ options }: PushSubscription, serverKey: string): boolean {
  const { applicationServerKey: key } = options
  return !key || encodeBase64(new Uint8Array(key)) === toStandard(serverKey)
}

/** From the form that addresses can hold, which leaves out the filling at the end. */
function toStandard(key: string): string {
  const text = key.replaceAll('-', '+').replaceAll('_', '/').replaceAll('=', '')
  return text.padEnd(Math.ceil(text.length / 4) * 4, '=')
}

async function inTime<Result>(answer: Promise<Result> | undefined): Promise<Result> {
  if (!answer) throw new Error('There is no service worker to take push messages')
  const late = new Promise<never>((_, reject) =>
    setTimeout(reject, LONGEST_ANSWER, new Error('The push service does not answer')),
  )
  return Promise.race([answer, late])
}
