/**
 * Reports to a Matomo server through its tracking HTTP API. What is told waits for a while, so that many reports travel in one
 * request. Without a network it waits on the device, also for a later start.
 */
import { chunk, groupBy } from 'es-toolkit'
import { sendAway } from '../../../host/http/keepalive'
import { recognition } from '../../consent/recognition'
import { app } from '../../core/AppValues'
import { DateUtils } from '../DateUtils'
import { isRecord, listOf, parseJson } from '../json'
import { Logger } from '../Logger'
import { PlatformUtils } from '../PlatformUtils'
import { StorageUtils } from '../StorageUtils'
import { StringUtils } from '../StringUtils'
import type { QueryParams } from '../strings/addresses'
import type { Packages } from './contracts'

type Site = { address: string; siteId: string }
/** `time` in milliseconds since 1970. */
type Hit = { address: string; query: string; time: number }

const MOST_WAITING = 200
const MOST_AT_ONCE = 40
/** The service takes no report that is older. */
const LONGEST_WAIT = DateUtils.DAY_IN_MILLS
const STORAGE = { name: 'matomo', visitor: 'visitor', waiting: 'waiting' }
/** Hexadecimal digits. */
const VISITOR_ID_LENGTH = 16

let waiting: Hit[] = []
let alarm: ReturnType<typeof setTimeout> | undefined
let dispatchInterval = 30
let visitor: { isKept: boolean; id: Promise<string> } | undefined

/** The same from start to start, or for this run alone when the reader doesn't want to be known again. */
function visitorId(): Promise<string> {
  const isKept = recognition.isAllowed()
  if (visitor?.isKept !== isKept) visitor = { isKept, id: isKept ? keptId() : Promise.resolve(newId()) }
  return visitor.id
}

async function keptId(): Promise<string> {
  await forgotten
  const kept = await StorageUtils.getItem(STORAGE.name, STORAGE.visitor)
  if (kept) return kept
  const made = newId()
  StorageUtils.setItem(STORAGE.name, STORAGE.visitor, made)
  return made
}

const newId = () => StringUtils.getMd5(PlatformUtils.getRandomUUID()).slice(0, VISITOR_ID_LENGTH)

async function hold({ address, siteId }: Site, report: QueryParams): Promise<void> {
  // Before the app is left: then there is no time for it.
  recalled ??= recall()
  const time = Date.now()
  const query = StringUtils.getQuerystring({
    idsite: siteId,
    rec: 1,
    apiv: 1,
    rand: StringUtils.getRandomIdentifier(),
    _id: await visitorId(),
    cdt: Math.floor(time / 1000),
    lang: app.locale,
    res: PlatformUtils.getResolution().replaceAll(' ', ''),
    ...report,
  })
  waiting = [...waiting, { address, query: `?${query}`, time }].slice(-MOST_WAITING)
  alarm ??= setTimeout(dispatch, dispatchInterval * 1000)
}

let recalled: Promise<void> | undefined

/** What earlier runs could not send. */
async function recall(): Promise<void> {
  const kept = listOf(parseJson(await StorageUtils.getItem(STORAGE.name, STORAGE.waiting)))
  waiting = [...(kept.filter(isRecord) as Hit[]), ...waiting].slice(-MOST_WAITING)
}

async function store(): Promise<void> {
  if (waiting.length > 0) await StorageUtils.setItem(STORAGE.name, STORAGE.waiting, waiting)
  else await StorageUtils.clear(STORAGE.name, STORAGE.waiting)
}

/** What can't be sent waits again. */
async function dispatch(): Promise<void> {
  clearTimeout(alarm)
  alarm = undefined
  recalled ??= recall()
  await Promise.all([recalled, forgotten])
  const hits = waiting.filter(({ time }) => Date.now() - time < LONGEST_WAIT)
  waiting = []
  const requests = Object.values(groupBy(hits, hit => hit.address)).flatMap(of => chunk(of, MOST_AT_ONCE))
  await Promise.all(
    requests.map(async part => {
      const body = JSON.stringify({ requests: part.map(hit => hit.query) })
      await sendAway(part[0]?.address ?? '', body).catch(error => {
        Logger.debug('Matomo can’t be reached:', error)
        // The reader may have refused meanwhile.
        waiting = [...part.filter(hit => !isForgotten(hit)), ...waiting].slice(-MOST_WAITING)
        alarm ??= setTimeout(dispatch, dispatchInterval * 1000)
      })
    }),
  )
  await store()
}

/** Reports that nobody can tell from others stay. */
async function forget(): Promise<void> {
  const known = visitor?.isKept ? visitor.id : StorageUtils.getItem(STORAGE.name, STORAGE.visitor)
  if (visitor?.isKept) visitor = undefined
  recalled ??= recall()
  const [id] = await Promise.all([known, recalled])
  if (!id) return
  await StorageUtils.clear(STORAGE.name, STORAGE.visitor)
  forgottenIds.push(id)
  waiting = waiting.filter(hit => !isForgotten(hit))
  await store()
}

let forgotten: Promise<void> | undefined
const forgottenIds: string[] = []
const isForgotten = ({ query }: Hit) => forgottenIds.some(id => query.includes(`&_id=${id}&`))

let site: Site | undefined
const visitDimensions = new Map<number, string>()

const ofVisit = () => asParams([...visitDimensions])

function asParams(dimensions: [index: string | number, value: string][]): QueryParams {
  return Object.fromEntries(dimensions.map(([index, value]) => [`dimension${index}`, value]))
}

export const Matomo: Packages['Matomo'] = {
  initTracker(address, siteId) {
    site = { address, siteId }
  },
  setDispatchInterval(seconds) {
    dispatchInterval = seconds
  },
  async removeAllDimensions() {
    visitDimensions.clear()
  },
  setCustomDimension(id, value) {
    visitDimensions.set(id, value)
  },
  trackScreen(path, title, dimensions) {
    const page = { url: addressOf(path), action_name: title || undefined }
    if (site) hold(site, { ...page, ...ofVisit(), ...asParams(Object.entries(dimensions)) })
  },
  trackEvent(category, action, label) {
    const event = { e_c: category, e_a: action, e_n: label, ca: 1 }
    if (site) hold(site, { ...event, url: addressOf(''), ...ofVisit() })
  },
  dispatch,
  forgetVisitor() {
    forgotten = forget()
    return forgotten
  },
}

/** Matomo wants an address; an app is known there by its identifier. */
const addressOf = (path: string) => `http://${PlatformUtils.getPackagedId()}${path}`

/** Sends each screen at once. */
export const MatomoTracker: Packages['MatomoTracker'] = {
  default: class {
    readonly #site: Site

    constructor({ trackerUrl, siteId }: { trackerUrl: string; siteId: string }) {
      this.#site = { address: trackerUrl, siteId }
    }

    async trackScreenView({ name, userInfo }: { name: string; userInfo?: QueryParams }): Promise<void> {
      await hold(this.#site, { action_name: name, ...userInfo })
      await dispatch()
    }
  },
}
