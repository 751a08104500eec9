/*
 * Drives NetworkWatch and AppStateWatch by hand, on a clock that moves only when a test moves it.
 * The host's reachability is replaced: `connection` is what it answers when asked, `report` is how
 * it speaks up by itself, and a test may use one without the other. What the app is told through
 * its events is gathered in `told`, in order. A fresh NetworkWatch is started before each test,
 * and most tests put an AppStateWatch on top and hand it the states that a system would report.
 */
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { visits } from '../../host/animation/visits'
import { setLaunchSettings } from '../../host/launch/LaunchSettings'
import { type Connection, reachability } from '../../host/network/Reachability'
import { InterstitialsHelper } from '../../lib/ads/InterstitialsHelper'
import { PaperSetupConfig } from '../../lib/config/PaperSetupConfig'
import { API } from '../../lib/core/API'
import type { AppEventName } from '../../lib/core/AppEvents'
import { app } from '../../lib/core/AppValues'
import { EventRegister, type ListenerId } from '../../lib/core/EventRegister'
import { getActivePSetup, getAudio, getPaperSetupManager } from '../../lib/core/Services'
import { LONGEST_WAIT, restartWhenFree } from '../../lib/navigation/holdRestart'
import { DeviceUtils } from '../../lib/utils/DeviceUtils'
import { losePatience } from '../../lib/utils/testPatience'
import { AppStateWatch } from './AppStateWatch'
import { NetworkWatch } from './NetworkWatch'

/**
 * The events whose order the tests compare; `satisfies` has the compiler check the names while
 * keeping them literal.
 */
const EVENTS = [
  'ON_CONNECTIVITY_CHANGE',
  'ON_STATE_CHANGE_GOING_FOREGROUND',
  'ON_STATE_CHANGE_GOING_BACKGROUND',
  'ON_STATE_CHANGE_GOING_INACTIVE',
] as const satisfies AppEventName[]

let told: unknown[] = []
let listeners: ListenerId[] = []
let connection: Connection = { type: 'wifi' }
/**
 * Does nothing until network.listen() subscribes and the replaced `subscribe` puts the watch's own
 * listener here.
 */
let report: (connection: Connection) => void = () => {}
let network: NetworkWatch

beforeEach(async () => {
  // Comes first, so that the timers of the watch are made on the false clock.
  vi.useFakeTimers()
  told = []
  // A change of connection is noted by its type, such as 'none', the other events by their names.
  listeners = EVENTS.map(name =>
    EventRegister.on(name, payload => told.push('type' in payload ? payload.type : name)),
  )
  connection = { type: 'wifi' }
  vi.spyOn(reachability, 'current').mockImplementation(async () => connection)
  vi.spyOn(reachability, 'subscribe').mockImplementation(listener => {
    report = listener
    return () => {}
  })
  DeviceUtils.setCurrentAppState('active')
  // The same order as in the root component: first the present connection, then the listening,
  // then the regular check.
  network = new NetworkWatch()
  await network.init()
  network.listen()
  network.startNetworkStatusCheck()
})
afterEach(() => {
  // Ended while the clock is still the false one on which its timers were set.
  network.end()
  for (const id of listeners) EventRegister.rm(id)
  vi.restoreAllMocks()
  vi.useRealTimers()
})

test('tells of a connection that has lasted for two seconds, or for eight when only the poll has seen it', async () => {
  report({ type: 'cellular', generation: '3g' })
  await vi.advanceTimersByTimeAsync(1900)
  // The mobile connection has lasted 1.9 seconds when it is replaced, and the two seconds begin
  // again. After another 1.9 nothing is told; 200 ms later the loss has lasted 2.1 seconds and is.
  report({ type: 'none' })
  await vi.advanceTimersByTimeAsync(1900)
  expect(told).toEqual([])
  connection = { type: 'none' }
  await vi.advanceTimersByTimeAsync(200)
  expect(told).toEqual(['none'])

  // Changed without a report, so only the regular check can find it. After a minute it has not
  // lasted long enough to be told; eight seconds more are enough.
  connection = { type: 'cellular', generation: '4g' }
  await vi.advanceTimersByTimeAsync(60_000)
  expect(told).toEqual(['none'])
  await vi.advanceTimersByTimeAsync(8000)
  expect(told).toEqual(['none', 'cellular'])
})

test('a network that flickers on its return is told of once it stays', async () => {
  // Changes the answer and reports it too, so that the check and the listener agree.
  const switchTo = async (next: Connection, time: number) => {
    connection = next
    report(next)
    await vi.advanceTimersByTimeAsync(time)
  }
  await switchTo({ type: 'none' }, 3000)
  // One second of wifi and 1.5 seconds without it both stay under two seconds, so neither is told.
  // Only the last change, which stays for three, is.
  await switchTo({ type: 'wifi' }, 1000)
  await switchTo({ type: 'none' }, 1500)
  expect(told).toEqual(['none'])
  await switchTo({ type: 'wifi' }, 3000)
  expect(told).toEqual(['none', 'wifi'])
})

test('rests while the app is in the background, and looks at the connection on the return', async () => {
  const watch = new AppStateWatch(network)
  connection = { type: 'none' }
  await watch.handleAppStateChange('background')
  // Reported in the background, the loss must stay untold for two minutes.
  report(connection)
  await vi.advanceTimersByTimeAsync(120_000)
  expect(told).toEqual(['ON_STATE_CHANGE_GOING_BACKGROUND'])

  await watch.handleAppStateChange('active')
  // A second report of the same state adds no second event.
  await watch.handleAppStateChange('active')
  await vi.advanceTimersByTimeAsync(2000)
  expect(told.slice(1)).toEqual(['ON_STATE_CHANGE_GOING_FOREGROUND', 'none'])
})

test('a reader who leaves again before all is looked after is not taken for back', async () => {
  const watch = new AppStateWatch(network)
  await watch.handleAppStateChange('background')
  // Not awaited, so that the reader leaves while the return is still being dealt with.
  const back = watch.handleAppStateChange('active')
  await watch.handleAppStateChange('background')
  await back
  connection = { type: 'none' }
  // Set past the watch, so that the state alone doesn't keep the network quiet. Neither a
  // foreground event nor 'none' may turn up in the two minutes that follow, which are ample for
  // the regular check: 68 seconds are enough for it in the first test.
  DeviceUtils.setCurrentAppState('active')
  await vi.advanceTimersByTimeAsync(120_000)
  expect(told).toEqual(['ON_STATE_CHANGE_GOING_BACKGROUND', 'ON_STATE_CHANGE_GOING_BACKGROUND'])
})

test('a return is told once, though the paper’s server is silent', async () => {
  losePatience()
  app.pSetup = 'silent'
  getPaperSetupManager().setPSetupConfig('silent', new PaperSetupConfig('silent', 'https://silent.example'))
  // A promise that is never settled stands for the silent server.
  const ask = vi.spyOn(API, 'requestWithRetry').mockReturnValue(new Promise(() => {}))
  const watch = new AppStateWatch(network)
  await watch.handleAppStateChange('background')
  // None of these is awaited, as the server's answer won't come. The second return arrives while
  // the first still waits, and the two may give only one event.
  watch.handleAppStateChange('active')
  watch.handleAppStateChange('inactive')
  watch.handleAppStateChange('active')
  await vi.advanceTimersByTimeAsync(1000)
  expect(ask).toHaveBeenCalled()
  expect(told.filter(name => name === 'ON_STATE_CHANGE_GOING_FOREGROUND')).toHaveLength(1)
  // The manager is shared by all tests, so the paper is taken out again.
  getPaperSetupManager().pSetups.delete('silent')
})

test('a new issue of which a slow server tells is offered when its answer comes', async () => {
  losePatience()
  app.pSetup = 'slow'
  getPaperSetupManager().setPSetupConfig('slow', new PaperSetupConfig('slow', 'https://slow.example'))
  getPaperSetupManager().setActivePSetup('slow')
  // Filled as soon as the promise below is made, because its function runs at once. The test can
  // therefore answer at a moment of its choice.
  let answer = (_: object) => {}
  vi.spyOn(API, 'requestWithRetry').mockReturnValue(
    new Promise<never>(resolve => (answer = resolve as never)),
  )
  const offer = vi.fn()
  const listener = EventRegister.on('TRIGGER_FOLIVOX_RESTART', offer)
  const watch = new AppStateWatch(network)
  await watch.handleAppStateChange('background')
  watch.handleAppStateChange('active')
  // Three seconds without an answer: the return is told by then, the offer has to wait for the
  // server.
  await vi.advanceTimersByTimeAsync(3000)
  expect(told).toContain('ON_STATE_CHANGE_GOING_FOREGROUND')
  expect(offer).not.toHaveBeenCalled()
  answer({ lastIssue: '20240306' })
  await vi.waitFor(() => expect(offer).toHaveBeenCalledOnce())
  EventRegister.rm(listener)
  getPaperSetupManager().setActivePSetup('')
  getPaperSetupManager().pSetups.delete('slow')
})

test('who comes back after the paper’s own idle time begins a new visit', async () => {
  const begin = vi.fn()
  onTestFinished(visits.onBegin(begin))
  const watch = new AppStateWatch(network)
  const { timeLimitCheckEdition } = getActivePSetup()
  const seen = []
  // One millisecond short of the limit is still the old visit, the limit itself begins a new one:
  // the count goes from 0 to 1.
  for (const time of [timeLimitCheckEdition - 1, timeLimitCheckEdition]) {
    await watch.handleAppStateChange('inactive')
    await watch.handleAppStateChange('background')
    // Moves the time of day without running the timers in between, as for a device that has slept.
    vi.setSystemTime(Date.now() + time)
    await watch.handleAppStateChange('active')
    seen.push(begin.mock.calls.length)
  }
  expect(seen).toEqual([0, 1])
})

test('until the app restarts a return is an ordinary one', async () => {
  app.pSetup = 'changed'
  getPaperSetupManager().setPSetupConfig(
    'changed',
    new PaperSetupConfig('changed', 'https://changed.example'),
  )
  vi.spyOn(API, 'requestWithRetry').mockResolvedValue({ forceRestart: '1' } as never)
  // Hears the question but doesn't resolve it, so the restart stays pending while the return is
  // told.
  const ask = vi.fn()
  const listener = EventRegister.on('ON_POSTPONE_ACTION', ask)
  const watch = new AppStateWatch(network)
  await watch.handleAppStateChange('background')
  await watch.handleAppStateChange('active')
  expect(ask).toHaveBeenCalled()
  expect(told).toContain('ON_STATE_CHANGE_GOING_FOREGROUND')
  EventRegister.rm(listener)
  getPaperSetupManager().pSetups.delete('changed')
})

test('an app that is always in front asks on a new day, and until the day’s issue is out', async () => {
  // Months count from 0: this is ten minutes to midnight on 5 March, the day of the paper's last
  // issue.
  vi.setSystemTime(new Date(2024, 2, 5, 23, 50))
  const paper = new PaperSetupConfig('front', 'https://front.example')
  paper.set({ lastIssue: '20240305' })
  // Ten minutes between two questions.
  paper.timeLimitCheckEdition = 10 * 60_000
  app.pSetup = 'front'
  getPaperSetupManager().setPSetupConfig('front', paper)
  getPaperSetupManager().setActivePSetup('front')
  let answer = {}
  const ask = vi.spyOn(API, 'requestWithRetry').mockImplementation(async () => answer as never)
  const offer = vi.fn()
  const listener = EventRegister.on('TRIGGER_FOLIVOX_RESTART', offer)
  const end = new AppStateWatch(network).listen()
  // 23:58, still the day of the known issue: nobody asks.
  await vi.advanceTimersByTimeAsync(8 * 60_000)
  expect(ask).not.toHaveBeenCalled()
  // 00:02 on 6 March: the first question, whose empty answer offers nothing.
  await vi.advanceTimersByTimeAsync(4 * 60_000)
  expect(ask).toHaveBeenCalledTimes(1)
  expect(offer).not.toHaveBeenCalled()
  answer = { lastIssue: '20240306' }
  // 00:14, more than ten minutes after the first question: the second one brings the issue of 6
  // March, and it is offered.
  await vi.advanceTimersByTimeAsync(12 * 60_000)
  expect(offer).toHaveBeenCalledTimes(1)
  // With the day's issue known, another hour brings no further question.
  await vi.advanceTimersByTimeAsync(3_600_000)
  expect(ask).toHaveBeenCalledTimes(2)
  // A paper that has only news.
  paper.set({ lastIssue: '' })
  await vi.advanceTimersByTimeAsync(3_600_000)
  expect(ask).toHaveBeenCalledTimes(2)
  end()
  EventRegister.rm(listener)
  getPaperSetupManager().setActivePSetup('')
  getPaperSetupManager().pSetups.delete('front')
})

test.each([
  ['android', 0],
  // Several reports come with one change.
  ['ios', 500],
] as const)(
  'on %s the app hears when another window has the focus, and when it is back',
  async (system, delay) => {
    setLaunchSettings({ system })
    const end = new AppStateWatch(network).listen()
    // Events that a test dispatches don't move the real focus, so the answer of the document is
    // replaced as well.
    const hasFocus = vi.spyOn(document, 'hasFocus').mockReturnValue(false)
    window.dispatchEvent(new Event('blur'))
    await vi.advanceTimersByTimeAsync(delay)
    expect(told).toEqual(['ON_STATE_CHANGE_GOING_INACTIVE'])

    hasFocus.mockReturnValue(true)
    // The blur in between comes while the document has the focus, so the three events make one
    // return and no further leaving.
    for (const name of ['focus', 'blur', 'focus']) window.dispatchEvent(new Event(name))
    await vi.advanceTimersByTimeAsync(delay)
    expect(told.slice(1)).toEqual(['ON_STATE_CHANGE_GOING_FOREGROUND'])
    end()
    setLaunchSettings()
  },
)

test.each([false, true])(
  'speech rests while the reader is away, unless he had paused it himself: %s',
  async isPaused => {
    const watch = new AppStateWatch(network)
    const audio = getAudio()
    // Stands for the voice: the replaced functions read it and change it, so the test can see what
    // the watch has done.
    let isSpeaking = !isPaused
    vi.spyOn(audio, 'ttsIsSpeaking').mockImplementation(() => isSpeaking)
    vi.spyOn(audio, 'ttsIsPaused').mockImplementation(() => !isSpeaking)
    const speak = (isOn: boolean) => async () => {
      isSpeaking = isOn
      return true
    }
    vi.spyOn(audio, 'ttsPause').mockImplementation(speak(false))
    vi.spyOn(audio, 'ttsResume').mockImplementation(speak(true))
    await watch.handleAppStateChange('background')
    expect(isSpeaking).toBe(false)
    await watch.handleAppStateChange('active')
    // A voice that was speaking goes on after the return; one that the reader had paused stays
    // silent.
    expect(isSpeaking).toBe(!isPaused)
  },
)

test('no restart silences a voice that waits for the end of a call, however long it takes', async () => {
  // Agrees at once to what it is asked, so that no screen holds up the restart.
  const screen = EventRegister.on('ON_POSTPONE_ACTION', ({ resolve }) => resolve())
  const watch = new AppStateWatch(network)
  const end = watch.listen()
  const speaking = vi.spyOn(getAudio(), 'ttsIsSpeaking').mockReturnValue(true)
  await watch.handleAppStateChange('background')
  // The voice was speaking when the app was left and is silent now, but it is due to go on. That
  // alone must hold the restart.
  speaking.mockReturnValue(false)
  const restart = vi.fn()
  restartWhenFree(restart)
  // Twice LONGEST_WAIT, so that a hold which merely runs out would show.
  await vi.advanceTimersByTimeAsync(2 * LONGEST_WAIT)
  expect(restart).not.toHaveBeenCalled()
  await watch.handleAppStateChange('active')
  // Once the voice has been ended for good, nothing is left to wait for and the restart follows
  // within two seconds.
  await getAudio().ttsDestroy()
  await vi.advanceTimersByTimeAsync(2000)
  expect(restart).toHaveBeenCalled()
  end()
  EventRegister.rm(screen)
})

test('an advertisement of the system’s own is no leaving, up to the return from it', async () => {
  const watch = new AppStateWatch(network)
  // Set once and not cleared by the test. Leaving for the advertisement and coming back are both
  // kept quiet; that return uses the flag up, so the next leaving is told as usual.
  InterstitialsHelper.showingNativeInterstitial = true
  await watch.handleAppStateChange('inactive')
  await watch.handleAppStateChange('active')
  expect(told).toEqual([])
  await watch.handleAppStateChange('inactive')
  expect(told).toEqual(['ON_STATE_CHANGE_GOING_INACTIVE'])
})
