/** The reader's position, for features that show what is near. */
import { type PositionOptions, type PositionRecord, position } from '../../host/position/Position'

const NO_WATCH = -1

/** Browsers can't be asked for significant changes only: 500 metres are what phones take for one. */
const SIGNIFICANT_CHANGES: PositionOptions = { minimumDistance: 500 }

export class LocationMgr {
  watcherId = NO_WATCH

  /** Ends an earlier watch. After an error the watch stays. */
  watchPosition(
    onLocationChange?: (at: PositionRecord) => void,
    config: PositionOptions = SIGNIFICANT_CHANGES,
    onError: () => void = () => {},
  ): void {
    this.unWatch()
    this.watcherId = position.watch(at => onLocationChange?.(at), onError, config)
  }

  isWatching(): boolean {
    return this.watcherId !== NO_WATCH
  }

  unWatch(): void {
    if (this.isWatching()) position.clear(this.watcherId)
    this.watcherId = NO_WATCH
  }
}
