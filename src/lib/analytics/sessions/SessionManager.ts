/**
 * Holds the session that goes on, and a copy of it on the device. When it has ended its report goes to the server of the paper
 * in which it began; one that doesn't arrive there, or that the app's end has cut off, is sent after a later start with it.
 */
import { stillness } from '../../../host/animation/stillness'
import { appState } from '../../../host/lifecycle/AppState'
import { app } from '../../core/AppValues'
import { FolivoxAJAX } from '../../core/FolivoxAJAX'
import { getActivePSetup, type PSetup } from '../../core/Services'
import { FolivoxUtils } from '../../store/FolivoxUtils'
import { VelmoraFileUtils } from '../../store/VelmoraFileUtils'
import { parseRecord, textOf } from '../../utils/json'
import { StringUtils } from '../../utils/StringUtils'
import { originOf } from '../../utils/trustedServer'
import type { Report } from '../customDimensions'
import type { Session } from './Session'
import { SessionHelper } from './storedSessions'

/** The newest ones. */
const MOST_STORED = 50

/** Milliseconds. The text grows with each action, and is written whole: a write for each one would wear out the device. */
const PAUSE = 20_000

type Held<Kind> = { session: Kind; setup: PSetup }

export class SessionManagerSingleton<Kind extends Session = Session> {
  readonly sessions = new Map<string, Held<Kind>>()
  activeKey?: string
  /** They wait for a pause, and until nothing moves. */
  readonly #waitingWrites = new Set<string>()
  #lastWritten?: string

  constructor(
    private readonly make: (params: Report) => Kind,
    private readonly parseSession: (text: string) => Kind | undefined,
  ) {}

  /** Sends what earlier runs have left for this paper's server. */
  async load(): Promise<void> {
    const setup = getActivePSetup()
    const stored = Object.entries(await SessionHelper.getAllItems()).map(([key, text]) => ({
      key,
      session: this.parseSession(text),
      isMeant: isFor(setup, parseRecord(text)),
    }))
    const newest = stored
      .flatMap(({ session, ...one }) => (session ? [{ session, ...one }] : []))
      .sort((a, b) => b.session.startTime - a.session.startTime)
      .slice(0, MOST_STORED)
    for (const { key } of stored) if (!newest.some(kept => kept.key === key)) SessionHelper.removeItem(key)
    for (const { key, session, isMeant } of newest) {
      if (!isMeant) continue
      this.sessions.set(key, { session, setup })
      this.flushSession(key)
    }
  }

  startSession(params: Report): Kind {
    const session = this.make(params)
    this.activeKey = StringUtils.getRandomHash()
    this.sessions.set(this.activeKey, { session, setup: getActivePSetup() })
    return session
  }

  /** Paper, edition and issue are those of what began it. */
  getActiveSession(params: Report): Kind {
    return this.#get() ?? this.startSession(params)
  }

  addAction(name: string, params: Report): void {
    if (this.getActiveSession(params).addAction(name, params)) this.storeSession()
  }

  addRoute(name: string, params: Report): void {
    if (this.getActiveSession(params).addRoute(name)) this.storeSession()
  }

  async storeSession(key = this.activeKey): Promise<void> {
    if (!key || this.#waitingWrites.has(key)) return
    this.#waitingWrites.add(key)
    if (key === this.#lastWritten) await pauseInFront()
    if (isInFront()) await stillness.wait()
    const held = this.sessions.get(key)
    if (!this.#waitingWrites.delete(key) || !held) return
    this.#lastWritten = key
    await SessionHelper.setItem(key, textOfHeld(held))
  }

  /** Ends the session. Never fails, and needn't be waited for. */
  async flushSession(key = this.activeKey): Promise<void> {
    const held = key && this.sessions.get(key)
    if (!key || !held) return
    const { session, setup } = held
    this.sessions.delete(key)
    if (this.#waitingWrites.delete(key)) SessionHelper.setItem(key, textOfHeld(held))
    const isWanted = setup.enableSessionAutoUpload
    if (!isWanted || (await FolivoxAJAX.uploadSessionReport(setup, key, session).catch(() => false)))
      await SessionHelper.removeItem(key)
  }

  getSessionReport(key = this.activeKey): Report | undefined {
    return this.#get(key)?.getReport()
  }
  getSessionFullReport(key = this.activeKey): Report | undefined {
    return this.#get(key)?.getFullReport()
  }
  getActiveSessionString(): string | undefined {
    return this.#get()?.toString()
  }

  /** The path of a JSON file; nothing without a session. */
  async storeActiveSessionToFile(): Promise<string | undefined> {
    const report = this.getSessionFullReport()
    if (!report) return undefined
    const directory = VelmoraFileUtils.getDebugDirectory()
    const path = `${directory}${app.machineId}_${this.activeKey}.json`
    try {
      await VelmoraFileUtils.mkdir(directory).catch(() => {})
      await VelmoraFileUtils.appendFile(path, JSON.stringify(report))
      return (await VelmoraFileUtils.exists(path)) ? path : undefined
    } catch {
      return undefined
    }
  }

  #get(key = this.activeKey): Kind | undefined {
    return key === undefined ? undefined : this.sessions.get(key)?.session
  }
}

const isInFront = () => appState.current() !== 'background'

/** Ends early when the reader leaves the app: systems end those that nobody sees. */
function pauseInFront(): Promise<void> {
  if (!isInFront()) return Promise.resolve()
  return new Promise(resolve => {
    const end = () => {
      clearTimeout(timer)
      stopWatching()
      resolve()
    }
    const timer = setTimeout(end, PAUSE)
    const stopWatching = appState.onChange(() => isInFront() || end())
  })
}

const textOfHeld = ({ session, setup }: Held<Session>) =>
  JSON.stringify({ ...session.storedFields(), server: setup.originalMachine, pSetup: mainPaperOf(setup) })

/** Special sections are read in their main paper. */
const mainPaperOf = ({ pSetup = '' }: PSetup) => FolivoxUtils.parseXpSetup(pSetup).mainpSetup

/** A paper learns nothing of what was read in others. */
function isFor(setup: PSetup, { server, pSetup }: Record<string, unknown>): boolean {
  const { originalMachine = '' } = setup
  const isSameServer = originOf(textOf(server)) === originOf(originalMachine)
  return isSameServer && (pSetup === undefined || pSetup === mainPaperOf(setup))
}

/** One manager, made at the first use. */
export function sessionsOf<Kind extends Session>(make: () => SessionManagerSingleton<Kind>) {
  let instance: SessionManagerSingleton<Kind> | undefined
  const init = () => {
    instance = make()
    instance.load()
    return instance
  }
  const getInstance = () => instance ?? init()
  return {
    init,
    getInstance,
    addAction: (name: string, params: Report): void => getInstance().addAction(name, params),
    addRoute: (name: string, params: Report): void => getInstance().addRoute(name, params),
    getActiveSessionReport: (): Report | undefined => getInstance().getSessionReport(),
    getActiveSessionString: (): string | undefined => getInstance().getActiveSessionString(),
    flushActiveSession: (): Promise<void> => getInstance().flushSession(),
    storeActiveSessionToFile: (): Promise<string | undefined> => getInstance().storeActiveSessionToFile(),
  }
}
