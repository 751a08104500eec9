/** Maps, for builds that name the server of their tiles. */
import type { ReactNode } from 'react'
import { Pressable } from 'react-native'
import { MapView, type MapViewProps, Marker } from '../../../host/map/MapView'
import type { Packages } from '../../../lib/utils/packages/contracts'

export function loadMaps(): Packages['Maps'] | undefined {
  // Without a tile server there are no maps at all, and callers have to cope with undefined.
  return import.meta.env.VITE_MAP_TILES ? { default: TiledMap, Marker, Callout } : undefined
}

function TiledMap(props: Omit<MapViewProps, 'tiles' | 'attribution'>) {
  // The build's values come after the spread, so no caller can replace them.
  return (
    <MapView
      {...props}
      tiles={import.meta.env.VITE_MAP_TILES}
      attribution={import.meta.env.VITE_MAP_SOURCE}
    />
  )
}

/**
 * The two cancel out: the box grows by 6 on each side while its content stays in place.
 */
const ROOM_FOR_FOCUS = { padding: 6, margin: -6 }

function Callout({ onPress, children }: { onPress?: () => void; children?: ReactNode }) {
  return (
    <Pressable role="button" onPress={onPress} style={ROOM_FOR_FOCUS}>
      {children}
    </Pressable>
  )
}
