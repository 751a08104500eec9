/** The device's position. The browser asks the person for permission by itself. */

export type PositionRecord = {
  coords: { latitude: number; longitude: number; accuracy: number }
  /** Milliseconds since 1970. */
  timestamp: number
}

export type PositionOptions = {
  /** Milliseconds; 0 gives only a position that the device already holds. */
  timeout?: number
  /** The greatest age, in milliseconds, of a position that the device already holds. */
  maximumAge?: number
  highAccuracy?: boolean
  /** Metres that the device has to move before a watch reports again. */
  minimumDistance?: number
}

export interface Position {
  once(options?: PositionOptions): Promise<PositionRecord>
  watch(
    onPosition: (at: PositionRecord) => void,
    onError: (error: Error) => void,
    options?: PositionOptions,
  ): number
  clear(watch: number): void
  clearAll(): void
}

const EARTH_RADIUS = 6_371_000

const watches = new Set<number>()

export const position: Position = {
  once: options =>
    new Promise((resolve, reject) =>
      navigator.geolocation.getCurrentPosition(
        resolve,
        error => reject(toError(error)),
        browserOptions(options),
      ),
    ),

  watch(onPosition, onError, options = {}) {
    let last: PositionRecord | undefined
    const watch = navigator.geolocation.watchPosition(
      at => {
        if (last && distance(last, at) < (options.minimumDistance ?? 0)) return
        last = at
        onPosition(at)
      },
      error => onError(toError(error)),
      browserOptions(options),
    )
    watches.add(watch)
    return watch
  },

  clear(watch) {
    navigator.geolocation.clearWatch(watch)
    watches.delete(watch)
  },

  clearAll() {
    for (const watch of watches) position.clear(watch)
  },
}

function browserOptions({ highAccuracy, timeout, maximumAge }: PositionOptions = {}) {
  return { enableHighAccuracy: highAccuracy, timeout, maximumAge }
}

const toError = ({ message }: GeolocationPositionError) => new Error(`No position: ${message}`)

/** In metres. Treats the ground between the two as flat, which is near enough for the distances asked about. */
function distance({ coords: from }: PositionRecord, { coords: to }: PositionRecord): number {
  const radians = Math.PI / 180
  const north = (to.latitude - from.latitude) * radians
  const east = (to.longitude - from.longitude) * radians * Math.cos(from.latitude * radians)
  return EARTH_RADIUS * Math.hypot(north, east)
}
