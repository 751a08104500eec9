/** What a list has found, as markers on a map. Those without a place stay in the list. */
import type { ReactNode } from 'react'
import type { StyleProp, ViewStyle } from 'react-native'
import { getRssIndex } from '../../../../lib/core/Services'
import { isRecord } from '../../../../lib/utils/json'
import { OptionalPackages } from '../../../../lib/utils/OptionalPackages'
import type { MapRegion } from '../../../../lib/utils/packages/contracts'

export type VerticalMapSettings<Item> = {
  /** Names of fields, joined by dots: "location.latitude". */
  itemKey: string
  latitudeKey?: string
  longitudeKey?: string
  titleKey: string
  getMarkerIcon?: (item: Item) => string
  renderCallout: (item: Item) => ReactNode
  onItemPress?: (item: Item) => void
}

type VerticalMapProps<Item> = VerticalMapSettings<Item> & {
  data: readonly Item[]
  style?: StyleProp<ViewStyle>
}

type Place = { latitude: number; longitude: number }

const DEFAULT_PLACE = { latitude: 41.578518, longitude: -85.804958 }
/** Of a map with a single place. */
const SMALLEST = { latitudeDelta: 0.015, longitudeDelta: 0.0121 }

export function VerticalMap<Item extends object>({
  data,
  style,
  itemKey,
  latitudeKey = 'latitude',
  longitudeKey = 'longitude',
  titleKey,
  getMarkerIcon,
  renderCallout,
  onItemPress,
}: VerticalMapProps<Item>) {
  const { MapView, Marker, Callout } = OptionalPackages.getMaps()
  // The package for maps is optional, and all three of its parts are needed. Without them the
  // place stays empty, while the buttons of `VerticalList` still lead back to the rows.
  if (!MapView || !Marker || !Callout) return null
  // Turns texts into numbers and drops items in one pass: "41.5" becomes 41.5, while a missing
  // field becomes NaN and gives no marker. Dropped items don't count for the region either.
  const markers = data.flatMap(item => {
    const latitude = Number(getValueByKeyPath(item, latitudeKey))
    const longitude = Number(getValueByKeyPath(item, longitudeKey))
    return latitude && longitude ? [{ item, latitude, longitude }] : []
  })
  return (
    <MapView style={style} region={getCenterRegionOnData(markers)}>
      {markers.map(({ item, ...coordinate }) => (
        <Marker
          key={String(getValueByKeyPath(item, itemKey))}
          title={String(getValueByKeyPath(item, titleKey) ?? '')}
          coordinate={coordinate}
          image={getMarkerIcon?.(item)}
        >
          <Callout onPress={() => onItemPress?.(item)}>{renderCallout(item)}</Callout>
        </Marker>
      ))}
    </MapView>
  )
}

/**
 * Goes one name deeper at each step: "location.latitude" takes `{ location: { latitude: 41.5 } }`
 * to the inner record, then to 41.5. Where a step meets no record the result is `undefined`, and
 * nothing throws.
 */
export function getValueByKeyPath(item: unknown, path: string): unknown {
  return path.split('.').reduce<unknown>((value, name) => (isRecord(value) ? value[name] : undefined), item)
}

/** Without any places it shows where the paper is at home. */
export function getCenterRegionOnData(places: readonly Place[]): MapRegion {
  const [south, north] = rangeOf(places.map(({ latitude }) => latitude))
  const [west, east] = rangeOf(places.map(({ longitude }) => longitude))
  const { latitude, longitude } = getRssIndex()
  // Middle and span of all places: latitudes 41 and 43 with longitudes -86 and -85 give the centre
  // 42, -85.5 and the deltas 2 and 1. A single place has spans of 0, which `||` replaces by
  // `SMALLEST`. Without places the middle is 0 too, so the place from `getRssIndex` is taken, or
  // `DEFAULT_PLACE` if that gives no number.
  return {
    latitude: (south + north) / 2 || Number(latitude) || DEFAULT_PLACE.latitude,
    longitude: (west + east) / 2 || Number(longitude) || DEFAULT_PLACE.longitude,
    latitudeDelta: north - south || SMALLEST.latitudeDelta,
    longitudeDelta: east - west || SMALLEST.longitudeDelta,
  }
}

/**
 * `Math.min()` of nothing is Infinity and `Math.max()` is -Infinity, which would make the span
 * infinite. The fallbacks of the region rest on the zeros given here instead.
 */
const rangeOf = (numbers: readonly number[]): [least: number, most: number] =>
  numbers.length > 0 ? [Math.min(...numbers), Math.max(...numbers)] : [0, 0]
