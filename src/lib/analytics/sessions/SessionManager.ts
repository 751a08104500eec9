/**
 * Holds the session that goes on, and a copy of it on the device. When it has ended its report goes to the paper's server; one
 * that doesn't arrive there, or that the app's end has cut off, is sent after the next start.
 */
import { stillness } from '../../../host/animation/stillness'
import { app } from '../../core/AppValues'
import { FolivoxAJAX } from '../../core/FolivoxAJAX'
import { getActivePSetup } from '../../core/Services'
import { VelmoraFileUtils } from '../../store/VelmoraFileUtils'
import { StringUtils } from '../../utils/StringUtils'
import { isTrustedServer } from '../../utils/trustedServer'
import type { Report } from '../customDimensions'
import { Session } from './Session'
import { readStoredSession, SessionHelper } from './storedSessions'

/** The newest ones. */
const MOST_STORED = 50

type Held<Kind> = { session: Kind /** Where it began; unknown after a start. */; server?: string }

export class SessionManagerSingleton<Kind extends Session = Session> {
  readonly sessions = new Map<string, Held<Kind>>()
  activeKey?: string
  /** They wait until nothing moves. */
  readonly #waitingWrites = new Set<string>()

  constructor(
    private readonly make: (params: Report) => Kind,
    private readonly parseSession: (text: string) => Kind | undefined,
  ) {}

  /** Sends what earlier runs have left. */
  async load(): Promise<void> {
    const stored = Object.entries(await SessionHelper.getAllItems()).map(([key, text]) => ({
      key,
      session: this.parseSession(text),
    }))
    const newest = stored
      .flatMap(({ key, session }) => (session ? [{ key, session }] : []))
      .sort((a, b) => b.session.startTime - a.session.startTime)
      .slice(0, MOST_STORED)
    for (const { key } of stored) if (!newest.some(kept => kept.key === key)) SessionHelper.removeItem(key)
    for (const { key, session } of newest) {
      this.sessions.set(key, { session })
      this.flushSession(key)
    }
  }

  startSession(params: Report): Kind {
    const session = this.make(params)
    this.activeKey = StringUtils.getRandomHash()
    this.sessions.set(this.activeKey, { session, server: getActivePSetup().machine })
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
    await stillness.wait()
    const session = this.#get(key)
    if (this.#waitingWrites.delete(key) && session) await SessionHelper.setItem(key, session.toString())
  }

  /** Ends the session. Never fails, and needn't be waited for. */
  async flushSession(key = this.activeKey): Promise<void> {
    const held = key && this.sessions.get(key)
    if (!key || !held) return
    const { session, server } = held
    this.sessions.delete(key)
    if (this.#waitingWrites.delete(key)) SessionHelper.setItem(key, session.toString())
    if (!mayKnow(server)) return
    const isWanted = getActivePSetup().enableSessionAutoUpload
    if (!isWanted || (await FolivoxAJAX.uploadSessionReport(key, session).catch(() => false)))
      await SessionHelper.removeItem(key)
  }

  getSessionDuration(key = this.activeKey): number {
    return this.#get(key)?.getDuration() ?? 0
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

/** A paper that a link has opened learns nothing of what was read in others. */
function mayKnow(server?: string): boolean {
  const { machine } = getActivePSetup()
  return machine !== undefined && (machine === server || isTrustedServer(machine))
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

const make = () => new Session()

const parse = (text: string) => {
  const stored = readStoredSession(text)
  return stored && new Session(...stored.session)
}

/** For sessions of any kind. */
export const SessionManager = sessionsOf(() => new SessionManagerSingleton(make, parse))
