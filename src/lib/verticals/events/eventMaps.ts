/** Where events are: their distance, pictures of maps, and the way into the device's maps. */
import { getRssIndex } from '../../core/Services'
import { PlatformUtils } from '../../utils/PlatformUtils'
import type { Coordinate } from '../shared/cities'
import { getEventColor } from '../shared/services'
import type { EventRecord } from './eventRecords'

const EARTH_RADIUS = 3958.75
/** The map service's own. */
const MAP_RADIUS = 3959.87

const radians = (degrees: number) => (degrees * Math.PI) / 180
const degrees = (radians: number) => (radians * 180) / Math.PI

/** In miles from a place, or from the paper's; nothing when one of the two isn't known. */
export function distanceTo(
  { location }: Pick<EventRecord, 'location'>,
  from: { latitude?: Coordinate; longitude?: Coordinate } = {},
): number | undefined {
  const { latitude: paperLatitude, longitude: paperLongitude } = getRssIndex()
  // A coordinate that isn't known becomes NaN, which runs through the whole calculation and is
  // caught by the test for a finite number at its end.
  const [fromLatitude, fromLongitude, latitude, longitude] = [
    from.latitude || paperLatitude,
    from.longitude || paperLongitude,
    location?.latitude,
    location?.longitude,
  ].map(value => (value ? radians(Number(value)) : Number.NaN)) as [number, number, number, number]
  // Treats the surface as flat, which is close enough over short distances. Degrees of longitude
  // narrow away from the equator, hence the cosine of the mean latitude. From 52,4 to 52,5 it is
  // 0.01745 * 0.616 = 0.01075 radians, about 42.5 miles.
  const x = (longitude - fromLongitude) * Math.cos((fromLatitude + latitude) / 2)
  const distance = Math.hypot(x, latitude - fromLatitude) * EARTH_RADIUS
  return Number.isFinite(distance) ? distance : undefined
}

const staticMap = (): string =>
  import.meta.env.VITE_MAP_PICTURES && `${import.meta.env.VITE_MAP_PICTURES}/maps/api/staticmap`
const mapKey = (): string => import.meta.env.VITE_MAP_KEY ?? ''

/** Empty for a build without such a service. */
export function getEventMap({ latitude, longitude }: NonNullable<EventRecord['location']>): string {
  const place = `${latitude},${longitude}`
  return (
    staticMap() &&
    `${staticMap()}?size=800x600&zoom=15&center=${place}&markers=color:blue%7C${place}&key=${mapKey()}`
  )
}

export function getMapsLink({ name, location }: EventRecord): string {
  const place = `${location?.latitude},${location?.longitude}`
  // A name may hold spaces or an ampersand, which would break the link if they were not encoded.
  const label = encodeURIComponent(name)
  return PlatformUtils.isIOS() ? `maps:0,0?q=${label}@${place}` : `geo:0,0?q=${place}(${label})`
}

/**
 * Each doubling of the radius takes one level off, as each level of zoom halves what the picture
 * shows: 1 gives 14, 2 gives 13, 8 gives 11. The radius must be above 0, since its logarithm is
 * taken.
 */
export const getZoomLevel = (radius: number): number => 14 - Math.log(radius) / Math.log(2)

/** A map with the circle in which a search looks. `detail`: degrees between two of its points. */
export function GMapCircle(latitude: Coordinate, longitude: Coordinate, radius: number, detail = 8): string {
  const center = `${latitude},${longitude}`
  // In `path` the style comes first and the points follow. `slice(1)` drops the first character of
  // the colour, for which `0x` stands in. The radius is divided by the earth's, both in miles, to
  // give the angle that `circle` expects.
  const keys = {
    key: mapKey(),
    markers: `color:blue|${center}`,
    center,
    size: '800x600',
    zoom: getZoomLevel(radius),
    path: [
      `fillcolor:0x${getEventColor().slice(1)}33|color:0xFFFFFF00|weight:1`,
      ...circle(radians(Number(latitude)), radians(Number(longitude)), radius / MAP_RADIUS, detail),
    ].join('|'),
  }
  const query = Object.entries(keys).map(([key, value]) => `${key}=${value}`)
  return staticMap() && `${staticMap()}?${query.join('&')}`
}

/**
 * Takes its position and size in radians but `detail` in degrees, and returns points as
 * "latitude,longitude" in degrees.
 */
function circle(latitude: number, longitude: number, size: number, detail: number): string[] {
  // The extra step closes the ring when `detail` divides 360: 8 gives 46 bearings from 0 to 360,
  // the last on top of the first. `detail` must be above 0.
  const bearings = Array.from({ length: Math.floor(360 / detail) + 1 }, (_, step) => radians(step * detail))
  return bearings.map(bearing => {
    // The point at the given angle from the centre along a bearing, where 0 is north. A radius of
    // 10 miles is 0.1447 degrees, so around latitude 52 the first point lies at 52.1447.
    const north = Math.asin(
      Math.sin(latitude) * Math.cos(size) + Math.cos(latitude) * Math.sin(size) * Math.cos(bearing),
    )
    // The offset in longitude, which needs the new latitude and so comes second. It grows away
    // from the equator: at latitude 52 those 0.1447 degrees become about 0.235 due east.
    const east = Math.atan2(
      Math.sin(bearing) * Math.sin(size) * Math.cos(latitude),
      Math.cos(size) - Math.sin(latitude) * Math.sin(north),
    )
    return `${degrees(north)},${degrees(longitude + east)}`
  })
}
