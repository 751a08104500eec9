/**
 * Messages to readers' devices. A device registers with its browser's subscription as a text; whoever posts a message to
 * "/push" sends it to all of them.
 */
import * as webPush from 'web-push'
import { type Answer, failure, json, type Operation, type Question } from '../answers.ts'
import keys from './samplePushKeys.json' with { type: 'json' }

const SUBJECT = 'mailto:desk@tidings.example'

/** By the text that registered them. */
const devices = new Map<string, webPush.PushSubscription>()

export const registerForPush: Operation = ({ query }) => {
  const token = query.get('reg_id')
  if (!token) return json({ message: 'There is no reg_id.' })
  const subscription = readSubscription(token)
  if (subscription) devices.set(token, subscription)
  return json({ message: 'OK' })
}

export const unregisterFromPush: Operation = ({ query }) => {
  const token = query.get('reg_id') ?? ''
  devices.delete(token)
  return json({ success: token !== '' })
}

/** Other services register under a path that names the device, and want a number in return. */
export const registerAtService: Operation = ({ method, path }) => {
  const [, token] = path.match(/\/instance\/([^/]+)\/(?:androidapp|iosapp)\/[^/]+\/$/) ?? []
  if (method === 'POST' && token) return json({ token_id: '8' })
  return json({ error: { status: 400, source: path, detail: 'There is no such app or device.' } })
}

/** Takes `title`, `body` and, as `data`, what the message opens: {"feedId": "1001"}. */
export async function sendToAll({ method, body }: Question): Promise<Answer> {
  if (method !== 'POST') return failure(405, 'Post a message.')
  const { title = 'The Ellory Tidings', body: text = '', data = {} } = JSON.parse(body.toString())
  const message = { messageId: `${Date.now()}`, notification: { title, body: text }, data }
  const sent = await Promise.allSettled(
    [...devices].map(([token, device]) => send(token, device, JSON.stringify(message))),
  )
  return json({ devices: sent.length, reached: sent.filter(({ status }) => status === 'fulfilled').length })
}

/** A device that its push service no longer knows is forgotten. */
async function send(token: string, device: webPush.PushSubscription, message: string): Promise<void> {
  const { endpoint, method, headers, body } = webPush.generateRequestDetails(device, message, {
    vapidDetails: { subject: SUBJECT, ...keys },
  })
  const response = await fetch(endpoint, {
    method,
    headers: headers as Record<string, string>,
    body: body && new Uint8Array(body),
  })
  if ([404, 410].includes(response.status)) devices.delete(token)
  if (!response.ok) throw new Error(`The push service answers ${response.status}`)
}

function readSubscription(token: string): webPush.PushSubscription | undefined {
  try {
    const { endpoint, keys } = JSON.parse(token)
    return endpoint && keys?.p256dh && keys.auth ? { endpoint, keys } : undefined
  } catch {
    return undefined
  }
}
