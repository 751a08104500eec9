/** The listings' stores. Those of houses and cars are kept, though no screen of the app opens them. */
import { once } from 'es-toolkit'
import type { EventRecord } from './events/eventRecords'
import { choiceOf, type EventSearch } from './events/eventSearch'
import type { JobItem, JobSearch } from './jobs/jobRecords'
import { VerticalConfig } from './VerticalConfig'

export class JobConfig extends VerticalConfig<JobItem, JobSearch> {
  constructor() {
    // The last argument names the field that keys a favourite, so a job stays the same favourite
    // when its other fields change.
    super('JOB', 'TOGGLE_JOB_FAVORITE', 'TOGGLE_JOB_SEARCH', 'id')
  }
}

export class RealEstateConfig extends VerticalConfig {
  constructor() {
    super('REAL_ESTATE', 'TOGGLE_REAL_ESTATE_FAVORITE', 'TOGGLE_REAL_ESTATE_SEARCH')
  }
}

export class AutoConfig extends VerticalConfig {
  constructor() {
    super('AUTO', 'TOGGLE_AUTO_FAVORITE', 'TOGGLE_AUTO_SEARCH')
  }
}

export class EventsConfig extends VerticalConfig<EventRecord, EventSearch> {
  constructor() {
    super('EVENTS', 'TOGGLE_EVENTS_FAVORITE', 'TOGGLE_EVENTS_SEARCH', 'eventId')
  }

  /**
   * Decides which saved search a toggle finds and removes. The last and the default search are
   * compared by identity and don't come through here.
   */
  override isSameSearch(one: EventSearch, other: EventSearch): boolean {
    return super.isSameSearch(choiceOf(one), choiceOf(other))
  }
}

export class VerticalsConfig {
  readonly job = new JobConfig()
  readonly realEstate = new RealEstateConfig()
  readonly auto = new AutoConfig()
  readonly events = new EventsConfig()

  /** Of those that have screens. */
  async init(): Promise<void> {
    // The two are read side by side. The other stores start with empty maps and are not filled
    // here.
    await Promise.all([this.job.init(), this.events.init()])
  }

  getJob = () => this.job
  getEvents = () => this.events
}

/**
 * One instance for all callers: each store holds its own maps, so a second would not see a change
 * until it read the device again. The caller still has to run `init`.
 */
export const getVerticalsConfig = once(() => new VerticalsConfig())
