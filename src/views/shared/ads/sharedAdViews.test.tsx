/*
 * Checks that both kinds of advertisement keep their room while their code is still loading. A
 * View around each one records its height at every layout, and the list has to hold a single value
 * at the end.
 */
import type { ReactElement } from 'react'
import { View } from 'react-native'
import { expect, inject, test, vi } from 'vitest'
import { render } from 'vitest-browser-react'
import { pause } from '../../../../tools/pause'
import { setLaunchSettings } from '../../../host/launch/LaunchSettings'
import { values } from '../../../lib/ads/NoticeValues'
import { OptionalPackages } from '../../../lib/utils/OptionalPackages'
import { Dfp } from '../packages/Dfp'
import { sharedAdViews } from './sharedAdViews'

// Over a real line it takes a while.
vi.mock('./network/AdNativeComponent', async original => {
  // Long enough for the placeholder to be drawn and measured before the real component replaces
  // it.
  await pause(200)
  return original()
})

const ignore = () => {}

const page = (
  <sharedAdViews.WebAd model={{ height: 60 }} source={{ uri: `${inject('pages')}/pages/speaking.html` }} />
)
const ofNetwork = (
  <sharedAdViews.NativeAd
    model={{ unitId: '/1234/tidings', provider: values.provider.dfp, width: 320, height: 60 }}
    nativo={{ grid: false, card: false }}
    tag="top"
    onAdLoaded={ignore}
    onAdFailed={ignore}
  />
)

// A second try would find its part of the app there.
test.each<[string, ReactElement]>([
  ['an advertisement', page],
  ['one of a network', ofNetwork],
])('what stands below %s doesn’t move when that comes', { retry: 0 }, async (_, ad) => {
  // Must come before the drawing: without an adPage the network's placeholder is 0 high.
  setLaunchSettings({ adPage: `${inject('pages')}/ads/slot.html` })
  OptionalPackages.modules.Dfp = Dfp
  const heights: number[] = []
  const { container } = await render(
    <View onLayout={({ nativeEvent }) => heights.push(nativeEvent.layout.height)}>{ad}</View>,
  )
  await expect.poll(() => container.querySelector('iframe')).not.toBeNull()
  // A placeholder without height would give [0, 60] here, and everything below it would have moved
  // by 60.
  await expect.poll(() => heights).toEqual([60])
})
