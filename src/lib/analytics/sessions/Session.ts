/**
 * What a reader did in one go: his actions, and the layouts that he saw. Times and durations are in milliseconds. What comes
 * twice is kept once, so that the report stays short.
 */
import { countBy, isEqual, sum, sumBy } from 'es-toolkit'
import { device } from '../../../host/device/Device'
import { app, getAppPSetup, getAppServer } from '../../core/AppValues'
import { DeviceUtils } from '../../utils/DeviceUtils'
import { PlatformUtils } from '../../utils/PlatformUtils'
import type { Report } from '../customDimensions'

/**
 * Exclusive: entries exactly 1000 milliseconds apart are no longer of one moment.
 */
const SAME_MOMENT = 1000
/**
 * What follows it in an action's name is the orientation: 'rotate_landscape' gives 'landscape'.
 */
const ROTATION = 'rotate_'

export class Route {
  constructor(
    readonly name: string,
    readonly time = Date.now(),
  ) {}

  /**
   * The time is left out, as `add` compares entries from different times and looks at the time
   * itself.
   */
  equals(other: Route): boolean {
    return this.name === other.name
  }
  /**
   * Stored sessions hold this text, and `entriesOf` in storedSessions reads the same names back.
   */
  toString(): string {
    const { time, name } = this
    return JSON.stringify({ time, name })
  }
}

export class Action extends Route {
  constructor(
    name: string,
    readonly params: Report = {},
    time?: number,
  ) {
    super(name, time)
  }

  /**
   * Parameters are compared by content, so a zoom on page 1 and one on page 2 are two actions, but
   * two on page 1 are a repeat.
   */
  override equals(other: Action): boolean {
    return super.equals(other) && isEqual(this.params, other.params)
  }
  override toString(): string {
    const { time, name, params } = this
    return JSON.stringify({ time, name, params })
  }
}

/**
 * The order of the constructor's parameters is also that of the list which `readStoredSession`
 * returns. The lists can't be exchanged, but `add` appends to them, so they belong to the session.
 */
export class Session {
  constructor(
    readonly actions: Action[] = [],
    readonly navigation: Route[] = [],
    readonly startTime = Date.now(),
    readonly startOrientation = (
      DeviceUtils.getCurrentOrientation() ?? PlatformUtils.getStartupOrientation()
    ).toLowerCase(),
  ) {}

  /** Whether it was kept. */
  addAction(name: string, params?: Report): boolean {
    return add(this.actions, new Action(name, params))
  }
  addRoute(name: string): boolean {
    return add(this.navigation, new Route(name))
  }

  /** Until the last action. */
  getDuration(): number {
    // Layouts don't count: with an action at 30 seconds and a layout at 50 it is 30 seconds.
    // Without any action it is 0.
    return (this.actions.at(-1)?.time ?? this.startTime) - this.startTime
  }

  getActionsCounters(): Record<string, number> {
    return countBy(this.actions, action => action.name)
  }

  getRoutesCounters(): Record<string, { times: number; duration: number }> {
    return Object.fromEntries(
      visitsByName(this.navigation).map(([name, durations]) => [
        name,
        { times: durations.length, duration: sum(durations) },
      ]),
    )
  }

  /** In per cent of the session. */
  getOrientationInfo(): Record<string, number> {
    // The start is treated as a turn into the first orientation, or the time before the first real
    // turn would belong to none. A start in portrait and a turn after 30 of 60 seconds give 50
    // each.
    const turns = [
      new Route(ROTATION + this.startOrientation, this.startTime),
      ...this.actions.filter(({ name }) => name.startsWith(ROTATION)),
    ]
    const durations = visitsByName(turns).map(
      ([name, parts]) => [name.slice(ROTATION.length), sum(parts)] as const,
    )
    const total = sumBy(durations, ([, duration]) => duration)
    // `total &&` gives 0 when no time has passed, where the division would give NaN.
    return Object.fromEntries(durations.map(([name, duration]) => [name, total && (duration / total) * 100]))
  }

  /** With each action and layout by itself. */
  getFullReport(): Report {
    return {
      startTime: this.startTime,
      startOrientation: this.startOrientation,
      duration: this.getDuration(),
      actions: this.actions.map(({ time, name, params }) => ({ time, name, params })),
      routes: this.navigation.map(({ time, name }) => ({ time, name })),
      orientation: this.getOrientationInfo(),
      deviceInfo: deviceInfo(),
      appInfo: appInfo(),
    }
  }

  /**
   * Built on the full report, so what a subclass adds there comes along; only the two lists give
   * way to counters.
   */
  getReport(): Report {
    return {
      ...this.getFullReport(),
      actions: this.getActionsCounters(),
      routes: this.getRoutesCounters(),
    }
  }

  /** To be stored. */
  toString(): string {
    return JSON.stringify(this.storedFields())
  }

  /**
   * Holds the single entries and nothing derived, as counters and shares can be worked out again
   * from them. A subclass adds the fields that it needs to be made anew.
   */
  storedFields(): Report {
    return {
      startTime: this.startTime,
      startOrientation: this.startOrientation,
      actions: this.actions.map(String),
      navigation: this.navigation.map(String),
    }
  }
}

function add<Entry extends Route>(entries: Entry[], entry: Entry): boolean {
  // The same as the last entry is a repeat however long ago that was; the same as an earlier one
  // only within the moment. Read, article, read in one second keeps the first two.
  const isKnown =
    entries.at(-1)?.equals(entry) ||
    entries.some(other => entry.time - other.time < SAME_MOMENT && other.equals(entry))
  if (!isKnown) entries.push(entry)
  return !isKnown
}

/** How long each entry lasted: until the next one, and the last one until now. */
function visitsByName(entries: Route[]): [name: string, durations: number[]][] {
  const visits = new Map<string, number[]>()
  for (const [place, { name, time }] of entries.entries()) {
    const end = entries[place + 1]?.time ?? Date.now()
    // Parts are gathered by name, in the order of the first visits. Read at 0, article at 10 and
    // read at 30 give, at 60, read [10, 30] and article [20].
    visits.set(name, [...(visits.get(name) ?? []), end - time])
  }
  return [...visits]
}

/** Nothing that tells one device from all others of its kind. */
function deviceInfo(): Report {
  return {
    systemName: PlatformUtils.getSystemName(),
    systemVersion: PlatformUtils.getSystemVersion(),
    model: PlatformUtils.model,
    brand: PlatformUtils.getBrand(),
    isTablet: PlatformUtils.isTablet(),
    deviceType: PlatformUtils.isTablet() ? 'Tablet' : 'Handset',
  }
}

function appInfo(): Report {
  const version = DeviceUtils.getAppVersion()
  const storeVersion = device.appVersion()
  // The store's version is added only where it differs from the app's own; spreading `false` adds
  // nothing.
  return {
    pSetup: getAppPSetup(),
    machine: getAppServer(),
    appName: app.appName,
    bundleId: PlatformUtils.getPackagedId(),
    version,
    ...(storeVersion !== version && { storeVersion }),
  }
}
