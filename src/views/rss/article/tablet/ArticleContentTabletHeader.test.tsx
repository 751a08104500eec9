import { View } from 'react-native'
import { afterEach, expect, inject, test } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { setLaunchSettings } from '../../../../host/launch/LaunchSettings'
import { openPaper } from '../../../../lib/core/testPaper'
import { ArticleContentTabletHeader } from './ArticleContentTabletHeader'

const HEIGHT = 200

afterEach(() => setLaunchSettings())

test.each([
  ['A short one', 1, HEIGHT],
  [`One old wheel, and ${'forty people who think that '.repeat(5)}they can make it`, 2, undefined],
])('the headline %j stands whole in its band', async (title, fontScale, height) => {
  setLaunchSettings({ fontScale })
  await openPaper(inject('paper'), 'sample')
  await render(
    <View style={{ width: 600, height: 700 }}>
      <View testID="band">
        <ArticleContentTabletHeader size={HEIGHT} total={3} index={0} title={title} byline="Reed & Moss" />
      </View>
    </View>,
  )
  const headline = () => page.getByText(title).element()
  const band = page.getByTestId('band').element()
  await expect.poll(() => headline().scrollHeight - headline().clientHeight).toBeLessThanOrEqual(1)
  const { bottom } = headline().getBoundingClientRect()
  expect(bottom).toBeLessThan(page.getByText('Reed & Moss').element().getBoundingClientRect().top + 1)
  if (height) expect(band.clientHeight).toBe(height)
  else expect(band.clientHeight).toBeGreaterThan(HEIGHT)
})
