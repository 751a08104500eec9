/**
 * What a build, a publisher or a test settles before the app starts: which device it claims to be, and which paper it
 * opens. What is left out, the device finds out by itself.
 *
 * Values come from `reader.config.json` on the app's server, then, in development and tests only, from the page's own
 * address: `?system=ios&tablet=true&pSetup=demo`. Keys that are no setting become launch properties.
 */
import { version } from '../../../package.json'
import { isRecord } from '../isRecord.ts'

export type LaunchSettings = {
  /** The system the app takes the device for. */
  system: 'android' | 'ios'
  tablet?: boolean
  eInk?: boolean
  screenReader?: boolean
  fontScale?: number
  rightToLeft?: boolean
  /** The app's identifier at the stores and at the paper's server. */
  packageId: string
  /** Where the pages of sites are that have no server of their own name, as on a developer's machine. */
  sites?: Record<string, string>
  /** The address of the publisher's page that shows what an ad service has. */
  adPage?: string
  /** Launch properties handed to the app's root as they are. */
  properties: Record<string, unknown>
}

/** Not beside the page: links open the app under addresses such as "/load/". */
const SERVED_SETTINGS = '/reader.config.json'
const LAST_GOOD = 'launch settings'
/** Milliseconds. Until the app is on the device, each start asks the server, and the line can be silent. */
const PATIENCE = 1000

const DEFAULTS: LaunchSettings = { system: 'android', packageId: 'newspaper.reader', properties: {} }

/** Complete once `loadLaunchSettings` has ended, which the start waits for before it loads the app's own code. */
export const launchSettings: Readonly<LaunchSettings> = structuredClone(DEFAULTS)

const listeners = new Set<() => void>()

export async function loadLaunchSettings(): Promise<void> {
  const served = parseSettings(await readServedSettings())
  const asked = import.meta.env.DEV ? parseSettings(readAddress()) : {}
  const properties = { ...builtInProperties(), ...served.properties, ...asked.properties }
  setLaunchSettings({ ...served, ...asked, properties })
}

/** The paper's server is the one that the app comes from, unless told otherwise. */
const builtInProperties = () => ({
  appName: document.title,
  machine: location.origin,
  language: navigator.language,
  appVersionName: version,
  appVersionCode: version,
})

/** Changes some settings while the app runs, as a test or a device would; without any it goes back to the defaults. */
export function setLaunchSettings(changes?: Partial<LaunchSettings>): void {
  if (!changes) for (const name of Object.keys(launchSettings)) Reflect.deleteProperty(launchSettings, name)
  Object.assign(launchSettings, changes ?? structuredClone(DEFAULTS))
  for (const listener of listeners) listener()
}

export function onLaunchSettings(listener: () => void): () => void {
  listeners.add(listener)
  return () => listeners.delete(listener)
}

const flag = (value: unknown) => (typeof value === 'boolean' ? value : undefined)
const hasTexts = (value: Record<string, unknown>): value is Record<string, string> =>
  Object.values(value).every(text => typeof text === 'string')

const filled = (value: unknown) => (typeof value === 'string' && value !== '' ? value : undefined)

const PARSERS: { [Name in keyof LaunchSettings]-?: (value: unknown) => LaunchSettings[Name] | undefined } = {
  system: value => (value === 'android' || value === 'ios' ? value : undefined),
  tablet: flag,
  eInk: flag,
  screenReader: flag,
  fontScale: value => (Number(value) > 0 ? Number(value) : undefined),
  rightToLeft: flag,
  packageId: filled,
  adPage: filled,
  sites: value => (isRecord(value) && hasTexts(value) ? value : undefined),
  properties: value => (isRecord(value) ? value : undefined),
}

function parseSettings(source: unknown): Partial<LaunchSettings> {
  if (!isRecord(source)) return {}
  const known = Object.entries(PARSERS).map(([name, parse]) => [name, parse(source[name])])
  return Object.fromEntries(known.filter(([, value]) => value !== undefined))
}

/** "true" and "false" are flags, all other values texts. */
function readAddress(): Record<string, unknown> {
  const values = [...new URLSearchParams(location.search)].map(
    ([name, text]) => [name, text === 'true' || (text === 'false' ? false : text)] as const,
  )
  return {
    ...Object.fromEntries(values.filter(([name]) => name in PARSERS)),
    properties: Object.fromEntries(values.filter(([name]) => !(name in PARSERS))),
  }
}

/**
 * A mistake in the file on the server, or a build that was uploaded without it, must not take the paper from readers who
 * have it: the last good one stays in use. So it does when the answer is late, which then counts from the next start on.
 */
async function readServedSettings(): Promise<unknown> {
  const lastGood: unknown = JSON.parse(localStorage.getItem(LAST_GOOD) ?? 'null')
  const served = askForSettings().catch(error => {
    console.error(`The launch settings at ${SERVED_SETTINGS} can't be read:`, error)
    return lastGood
  })
  if (!lastGood) return served
  return Promise.race([served, new Promise(resolve => setTimeout(resolve, PATIENCE, lastGood))])
}

async function askForSettings(): Promise<unknown> {
  const answer = await fetch(SERVED_SETTINGS)
  if (!answer.ok) throw new Error(`The server answered ${answer.status}`)
  const settings: unknown = JSON.parse(await answer.text())
  if (!isRecord(settings) || !isRecord(settings.properties) || !filled(settings.properties.pSetup))
    throw new Error('They lack {"properties": {"pSetup": "..."}}, the name of the paper’s setup')
  localStorage.setItem(LAST_GOOD, JSON.stringify(settings))
  return settings
}
