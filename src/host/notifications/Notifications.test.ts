/*
 * Drives notifications together with a real service worker, which shows the notices and, on the
 * message "click", acts as if the first of them had been pressed. The worker is registered anew
 * for each test, and the page is made to find it through a mocked getRegistration. The tests about
 * the question replace the browser's permission and touch state, since no real prompt could be
 * answered here.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { userEvent } from 'vitest/browser'
import { pause } from '../../../tools/pause.ts'
import { answerPermission } from '../testPermissions.ts'
import { type Notice, notifications } from './Notifications.ts'

/**
 * Plain data only: it comes back through the worker's messages and, as JSON, through session
 * storage, and must still be equal.
 */
const notice: Notice = {
  id: '7',
  title: 'Flood',
  body: 'The river rises',
  data: { openUrl: 'x' },
  silent: true,
}

let registration: ServiceWorkerRegistration

beforeEach(async () => {
  await answerPermission('notifications', 'granted')
  registration = await navigator.serviceWorker.register(
    '/src/host/notifications/noticeClicks.testWorker.ts',
    {
      type: 'module',
    },
  )
  // Without an active worker, display would fall back to a notification of the page itself, which
  // the registration doesn't list.
  await vi.waitFor(() => expect(registration.active?.state).toBe('activated'))
  // The page itself lies outside this worker's reach.
  vi.spyOn(navigator.serviceWorker, 'getRegistration').mockResolvedValue(registration)
})

afterEach(async () => {
  vi.restoreAllMocks()
  await registration.unregister()
})

test('shows a notice in the system list until it is removed', async () => {
  await notifications.display(notice)
  const [shown] = await registration.getNotifications()
  expect(shown).toMatchObject({ title: 'Flood', body: 'The river rises', silent: true })
  await notifications.remove('other')
  expect(await registration.getNotifications()).toHaveLength(1)
  await notifications.remove('7')
  expect(await registration.getNotifications()).toEqual([])
})

test('a click on a notice tells the app which one', async () => {
  await notifications.display(notice)
  // The worker speaks to the top window, which in tests is the runner's.
  const pass = ({ data }: MessageEvent) =>
    navigator.serviceWorker.dispatchEvent(new MessageEvent('message', { data }))
  parent.navigator.serviceWorker.addEventListener('message', pass, { once: true })
  // Listens before the click is sent, or the notice could arrive with nobody to hear it.
  const opened = new Promise(resolve => notifications.onOpened(resolve))
  registration.active?.postMessage('click')
  expect(await opened).toEqual(notice)
})

test('an app that a notice has started can ask for it, once', async () => {
  await notifications.display(notice)
  registration.active?.postMessage('click')
  // The click is handled in the worker at its own pace; until then initial finds nothing and gives
  // undefined.
  await expect.poll(() => notifications.initial()).toEqual(notice)
  // The worker has handed its notice over, and the copy in session storage bears this page's own
  // time origin, so it is held back.
  expect(await notifications.initial()).toBeUndefined()

  // The page makes way for a new build, which asks too.
  vi.spyOn(performance, 'timeOrigin', 'get').mockReturnValue(performance.timeOrigin + 1)
  // With another time origin the page counts as a new one and gets the stored copy, which is
  // removed as it is read.
  expect(await notifications.initial()).toEqual(notice)
  expect(await notifications.initial()).toBeUndefined()
})

test('the question waits for a touch, as browsers want it, and everybody hears the answer', async () => {
  vi.spyOn(Notification, 'permission', 'get').mockReturnValue('default')
  vi.spyOn(navigator, 'userActivation', 'get').mockReturnValue({ isActive: false } as UserActivation)
  const ask = vi.spyOn(Notification, 'requestPermission').mockResolvedValue('granted')
  // Both calls come before any answer, so they share one pending question and the browser is asked
  // once.
  const answers = Promise.all([notifications.requestPermission(), notifications.requestPermission()])
  // Leaves time for a question that comes too early to show itself.
  await pause(50)
  expect(ask).not.toHaveBeenCalled()
  await userEvent.click(document.body)
  expect(await answers).toEqual(['granted', 'granted'])
  expect(ask).toHaveBeenCalledOnce()
})

test('who has only closed the question is asked again at his next touch', async () => {
  vi.spyOn(Notification, 'permission', 'get').mockReturnValue('default')
  vi.spyOn(navigator, 'userActivation', 'get').mockReturnValue({ isActive: true } as UserActivation)
  const ask = vi.spyOn(Notification, 'requestPermission').mockResolvedValueOnce('default')
  expect(await notifications.requestPermission()).toBe('default')
  ask.mockResolvedValueOnce('granted')
  // The question is forgotten as soon as it is settled, so "default" isn't kept as the answer and
  // the browser is asked a second time.
  expect(await notifications.requestPermission()).toBe('granted')
})

test('a refused permission is an error', async () => {
  await answerPermission('notifications', 'denied')
  // Once denied, the browser's answer is taken as it is, without waiting for a touch, and display
  // throws before it looks for a worker.
  await expect(notifications.display(notice)).rejects.toThrow('not permitted')
})
