/*
 * Renders maps in a real browser and checks focus, the place of callouts and the region shown
 * after a change of size. Leaflet is loaded on demand and markers are children of the drawn map,
 * so each test first waits for them or for a click on one.
 */
import { Pressable, Text, View } from 'react-native'
import { expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { pause } from '../../../tools/pause'
import { MapView, Marker } from './MapView'

/**
 * A picture within the address itself, with no `{z}/{x}/{y}` to fill in, so neither tiles nor
 * markers need a network.
 */
const TILES = 'data:image/gif;base64,R0lGODlhAQABAAAAACwAAAAAAQABAAA='
const place = { latitude: 41.9, longitude: 12.5 }

test('keys open a marker’s callout, press what it shows, and lead back to the marker', async () => {
  const onPress = vi.fn()
  await render(
    <MapView
      region={{ ...place, latitudeDelta: 0.1, longitudeDelta: 0.1 }}
      tiles={TILES}
      style={{ width: 400, height: 400 }}
    >
      <Marker coordinate={place} title="The pier" image={TILES}>
        <Pressable role="button" onPress={onPress}>
          <Text>Harbour concert</Text>
        </Pressable>
      </Marker>
    </MapView>,
  )
  const marker = page.getByRole('button', { name: 'The pier' })
  await expect.element(marker).toBeInTheDocument()
  marker.element().focus()
  await userEvent.keyboard('{Enter}')
  // The callout's content is rendered into the popup only after `popupopen`; then an effect moves
  // the focus to the first element with the role of a button.
  await expect.element(page.getByRole('button', { name: 'Harbour concert' })).toHaveFocus()
  await userEvent.keyboard('{Enter}')
  expect(onPress).toHaveBeenCalledOnce()
  // The handler that `Marker` gives to `back.onBack` closes the popup and focuses the marker.
  // `popupclose` then clears the callout, which takes its content out of the page.
  await userEvent.keyboard('{Escape}')
  await expect.element(marker).toHaveFocus()
  await expect.element(page.getByText('Harbour concert')).not.toBeInTheDocument()
})

test('a marker at the edge opens a callout that is in view as a whole, also when the device is turned', async () => {
  // Half of each delta from the middle: 41.95 and 12.45, the upper left corner of the region.
  // There a callout has little room above it, and the zoom buttons are near.
  const corner = { latitude: place.latitude + 0.05, longitude: place.longitude - 0.05 }
  // `MapView` has `flex: 1` of its own. Growth and basis are set back so that the given height
  // decides.
  const mapOf = (width: number, height: number) => (
    <MapView
      region={{ ...place, latitudeDelta: 0.1, longitudeDelta: 0.1 }}
      tiles={TILES}
      style={{ width, height, flexGrow: 0, flexBasis: 'auto' }}
    >
      <Marker coordinate={corner} title="The pier" image={TILES}>
        <View style={{ height: 150 }}>
          <Text>Harbour concert</Text>
        </View>
      </Marker>
    </MapView>
  )
  const { rerender } = await render(mapOf(400, 600))
  await page.getByRole('button', { name: 'The pier' }).click()
  const top = () => page.getByText('Harbour concert').element().getBoundingClientRect().top
  // With `Infinity` in place of a missing element the comparison fails instead of passing by
  // accident.
  const mapTop = document.querySelector('.leaflet-container')?.getBoundingClientRect().top
  await expect.poll(top).toBeGreaterThan(mapTop ?? Infinity)
  const { right = Infinity } = document.querySelector('.leaflet-bar')?.getBoundingClientRect() ?? {}
  expect(page.getByText('Harbour concert').element().getBoundingClientRect().left).toBeGreaterThan(right)
  await rerender(mapOf(600, 400))
  // The callout was in view before the turn as well, so a poll could pass on the old layout. The
  // pause leaves time for the resize to be handled.
  await pause(500)
  expect(top()).toBeGreaterThan(mapTop ?? Infinity)
})

test('a map that gets another form still shows all places, until the reader looks elsewhere', async () => {
  // Longitudes 12 and 13, exactly the edges of a region that is one degree wide. The padding of
  // `fitBounds` keeps them off the border.
  const ends = [-0.5, 0.5].map(east => ({ ...place, longitude: place.longitude + east }))
  const mapOf = (width: number, height: number) => (
    <MapView
      region={{ ...place, latitudeDelta: 0.1, longitudeDelta: 1 }}
      tiles={TILES}
      style={{ width, height, flexGrow: 0, flexBasis: 'auto' }}
    >
      {ends.map(coordinate => (
        <Marker key={coordinate.longitude} coordinate={coordinate} title="A place" image={TILES} />
      ))}
    </MapView>
  )
  const { rerender } = await render(mapOf(800, 300))
  const markers = page.getByRole('button', { name: 'A place' })
  await expect.poll(() => markers.elements().length).toBe(2)
  const inView = () => {
    const { left = 0, right = 0 } =
      document.querySelector('.leaflet-container')?.getBoundingClientRect() ?? {}
    // Markers are 36 pixels wide, and the middle of the icon stands at the place.
    const middles = markers.elements().map(marker => marker.getBoundingClientRect().left + 18)
    return middles.filter(middle => middle > left && middle < right).length
  }
  expect(inView()).toBe(2)
  // One degree takes about 364 pixels at zoom 9 and 182 at zoom 8. A width of 300 less 72 of
  // padding leaves 228, so both places fit only if the map goes down to zoom 8.
  await rerender(mapOf(300, 800))
  await expect.poll(inView).toBe(2)
})
