/*
 * Sends push messages to a real service worker through the browser's debugging protocol and reads
 * back the notifications that it shows. Setting up grants the permission, registers the worker and
 * learns the id that the protocol knows it by, without which nothing can be delivered. Each test
 * then passes one message through deliver and compares the resulting notification.
 */
import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { cdp } from 'vitest/browser'
import { pause } from '../../../tools/pause.ts'
import { answerPermission } from '../testPermissions.ts'

let registration: ServiceWorkerRegistration
let registrationId = ''

type Updated = { registrations: { registrationId: string; scopeURL: string; isDeleted: boolean }[] }

beforeAll(async () => {
  await answerPermission('notifications', 'granted')
  const session = cdp()
  // Listening starts before the domain is enabled, so that no report of the registration is
  // missed.
  session.on('ServiceWorker.workerRegistrationUpdated', ({ registrations }: Updated) => {
    // The browser may report other workers, too; the scope tells which one belongs to this test.
    const own = registrations.find(
      ({ scopeURL, isDeleted }) => !isDeleted && scopeURL === registration?.scope,
    )
    if (own) registrationId = own.registrationId
  })
  registration = await navigator.serviceWorker.register('/src/host/push/pushEvents.testWorker.ts', {
    type: 'module',
  })
  await vi.waitFor(() => expect(registration.active?.state).toBe('activated'))
  await session.send('ServiceWorker.enable')
  await vi.waitFor(() => expect(registrationId).not.toBe(''))
})

afterAll(async () => {
  await cdp().send('ServiceWorker.disable')
  await registration.unregister()
})

/** Milliseconds. Now and then Chromium loses a message that a test delivers. */
const LONGEST_WAIT = 3000

async function deliver(data: string): Promise<object> {
  await cdp().send('ServiceWorker.deliverPushMessage', { origin: location.origin, registrationId, data })
  const end = Date.now() + LONGEST_WAIT
  while (Date.now() < end) {
    const [shown] = await registration.getNotifications()
    if (shown) {
      // Closed at once, or the next delivery would find this one and take it for its own.
      shown.close()
      const { title, body, silent, icon, data: notice } = shown
      return { title, body, silent, icon, opens: notice.data }
    }
    await pause(50)
  }
  // Sends the message again after three seconds without a notification. The tries have no limit of
  // their own; a test that never gets one fails by its timeout.
  return deliver(data)
}

// The title comes from the notification, from the data, from the message itself or, when all three
// lack it, from the host name. Only a named sound makes a notice audible.
test.each([
  [
    'with a sound',
    {
      messageId: '7',
      notification: { title: 'Flood', body: 'The river rises', android: { sound: 'bell' } },
      data: { feedId: '1001' },
    },
    { title: 'Flood', body: 'The river rises', silent: false, opens: { feedId: '1001' } },
  ],
  [
    'with its texts among the data',
    { data: { title: 'Flood', body: 'The river rises' } },
    { title: 'Flood', body: 'The river rises', silent: true },
  ],
  [
    'with its texts and nothing around them',
    { title: 'Flood', body: 'The river rises', data: { feedId: '1001' } },
    { title: 'Flood', body: 'The river rises', opens: { feedId: '1001' } },
  ],
  ['without a text', {}, { title: location.hostname, body: '', silent: true }],
])('a message %s is shown, though the app is open', async (_, message, shown) => {
  // Compares just the fields that a case names: the third says nothing of silence.
  expect(await deliver(JSON.stringify(message))).toMatchObject(shown)
})

test('no notice waits for an icon from the server', async () => {
  expect(await deliver('{}')).toMatchObject({ icon: expect.stringMatching(/^data:image\/png;base64,/) })
})

test('a message in no known form is shown as it is', async () => {
  // This text is no JSON, so parsing throws and the whole message becomes the title.
  expect(await deliver('The river rises')).toMatchObject({ title: 'The river rises' })
})
