import { View } from 'react-native'
import { expect, inject, test } from 'vitest'
import { render } from 'vitest-browser-react'
import { sharedAdViews } from './sharedAdViews'

test('what stands below an advertisement doesn’t move when that comes', async () => {
  const heights: number[] = []
  const { container } = await render(
    <View onLayout={({ nativeEvent }) => heights.push(nativeEvent.layout.height)}>
      <sharedAdViews.WebAd
        model={{ height: 60 }}
        source={{ uri: `${inject('pages')}/pages/speaking.html` }}
      />
    </View>,
  )
  await expect.poll(() => container.querySelector('iframe')).not.toBeNull()
  await expect.poll(() => heights).toEqual([60])
})
