/**
 * A map with markers, each of which can open a callout. The tiles' address is a pattern such as
 * "https://tiles.example/{z}/{x}/{y}.png". What draws the map comes when the first one is shown.
 */
import type { Map as LeafletMap, Marker as LeafletMarker } from 'leaflet'
import { createContext, type ReactNode, useContext, useEffect, useRef, useState } from 'react'
import { createPortal } from 'react-dom'
import { type StyleProp, StyleSheet, View, type ViewInstance, type ViewStyle } from 'react-native'
import { back } from '../back/Back.ts'
import { localImages } from '../images/LocalImages.ts'

type Leaflet = typeof import('leaflet')
type Coordinate = { latitude: number; longitude: number }
/** Its middle, and how far it reaches. */
export type Region = Coordinate & { latitudeDelta: number; longitudeDelta: number }

export type MapViewProps = {
  region: Region
  tiles: string
  /** Whom the map has to name as its source. */
  attribution?: string
  style?: StyleProp<ViewStyle>
  children?: ReactNode
}

export type MarkerProps = {
  coordinate: Coordinate
  title: string
  /** The address of a picture whose tip, at the middle of its lower edge, shows the place. */
  image?: string
  children?: ReactNode
}

type Callout = { marker: LeafletMarker; content: HTMLElement }

type Drawn = { leaflet: Leaflet; map: LeafletMap }

const report = (error: unknown) => console.warn("The map can't be drawn:", error)

const MapContext = createContext<Drawn | undefined>(undefined)

const MARKER = { width: 36, height: 44 }
const MOST_ZOOM = 18
/** How far they reach from the map's left edge. */
const ZOOM_BUTTONS = 50

export function MapView({ region, tiles, attribution, style, children }: MapViewProps) {
  const box = useRef<ViewInstance>(null)
  const [drawn, setDrawn] = useState<Drawn>()

  useEffect(() => {
    let map: LeafletMap | undefined
    let isWanted = true
    const resized = new ResizeObserver(() => map?.invalidateSize())
    import('./leaflet.ts').then(({ leaflet }) => {
      const element = box.current as unknown as HTMLElement | null
      if (!isWanted || !element) return
      map = leaflet.map(element, { maxZoom: MOST_ZOOM })
      // Its link would lead out of the app.
      map.attributionControl.setPrefix(false)
      leaflet.tileLayer(localImages.source(tiles), { attribution }).addTo(map)
      resized.observe(element)
      setDrawn({ leaflet, map })
    }, report)
    return () => {
      isWanted = false
      resized.disconnect()
      map?.remove()
    }
  }, [tiles, attribution])

  const { latitude, longitude, latitudeDelta, longitudeDelta } = region
  useEffect(() => {
    if (!drawn) return
    const { map } = drawn
    const [north, east] = [latitudeDelta / 2, longitudeDelta / 2]
    let isFitting = false
    let hasMoved = false
    const showRegion = () => {
      isFitting = true
      map.fitBounds(
        [
          [latitude - north, longitude - east],
          [latitude + north, longitude + east],
        ],
        { padding: [MARKER.width, MARKER.height], animate: false },
      )
      isFitting = false
    }
    const follow = () => {
      hasMoved ||= !isFitting
    }
    // With another form it shows other places, unless the reader has looked for some himself.
    const onResize = () => {
      if (!hasMoved) showRegion()
    }
    showRegion()
    map.on('dragstart zoomstart', follow).on('resize', onResize)
    return () => {
      map.off('dragstart zoomstart', follow).off('resize', onResize)
    }
  }, [drawn, latitude, longitude, latitudeDelta, longitudeDelta])

  return (
    <View ref={box} style={[styles.map, style]}>
      {drawn && <MapContext value={drawn}>{children}</MapContext>}
    </View>
  )
}

export function Marker({ coordinate, title, image, children }: MarkerProps) {
  const drawn = useContext(MapContext)
  const [callout, setCallout] = useState<Callout>()
  const { latitude, longitude } = coordinate

  useEffect(() => {
    if (!drawn) return
    const { leaflet, map } = drawn
    const content = document.createElement('div')
    const marker: LeafletMarker = leaflet
      .marker([latitude, longitude], { title, alt: title, icon: image ? iconOf(leaflet, image) : undefined })
      .bindPopup(content, {
        closeButton: false,
        minWidth: 200,
        offset: [0, -MARKER.height / 2],
        autoPanPaddingTopLeft: [ZOOM_BUTTONS, 5],
      })
      .on('popupopen', () => setCallout({ marker, content }))
      .on('popupclose', () => setCallout(undefined))
      .addTo(map)
    return () => {
      marker.remove()
    }
  }, [drawn, latitude, longitude, title, image])

  // Who opens it by keys is in it, and afterwards at the marker again.
  useEffect(() => {
    if (!callout || !drawn) return
    const { marker, content } = callout
    const popup = marker.getPopup()
    // It was empty when the map made room for it.
    popup?.update()
    const makeRoom = () => popup?.setLatLng(marker.getLatLng())
    drawn.map.on('resize', makeRoom)
    content.querySelector<HTMLElement>('[role=button]')?.focus({ preventScroll: true })
    const endBack = back.onBack(() => {
      marker.closePopup()
      marker.getElement()?.focus({ preventScroll: true })
      return true
    })
    return () => {
      drawn.map.off('resize', makeRoom)
      endBack()
    }
  }, [callout, drawn])

  return callout ? createPortal(children, callout.content) : null
}

function iconOf({ icon }: Leaflet, image: string) {
  const { width, height } = MARKER
  return icon({ iconUrl: image, iconSize: [width, height], iconAnchor: [width / 2, height] })
}

const styles = StyleSheet.create({
  // Its layers have heights of their own, which shall not reach over what lies above the map.
  map: { flex: 1, isolation: 'isolate' } as ViewStyle,
})
