/*
 * Renders the tablet header in a real browser with a sample paper and measures whether its
 * headline is cut off. The three cases cover a short title at normal size, then a long one at
 * double size with and without a byline. Letter size and paper are set before rendering, and the
 * launch settings are put back after each test.
 */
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
  [1, 'Reed & Moss', HEIGHT],
  [2, 'Reed & Moss', undefined],
  [2, undefined, undefined],
])(
  'with letters of size %i and the byline %j the headline stands whole in its band',
  async (fontScale, byline, height) => {
    setLaunchSettings({ fontScale })
    await openPaper(inject('paper'), 'sample')
    // A given height marks the case where the band must stay at exactly 200; the others need a
    // title long enough to overflow it.
    const title = height
      ? 'A short one'
      : `One old wheel, and ${'forty people who think that '.repeat(6)}it turns`
    const texts = { kicker: 'The crossing', title, byline }
    await render(
      <View style={{ width: 600, height: 900 }}>
        <View testID="band">
          <ArticleContentTabletHeader
            {...texts}
            size={HEIGHT}
            total={3}
            index={0}
            rootStyle={{ height: HEIGHT }}
          />
        </View>
      </View>,
    )
    const band = page.getByTestId('band').element()
    const headline = () => page.getByText(title).element()
    // The larger overflow of the two directions, in pixels; up to 1 passes as rounding.
    const cut = ({ scrollHeight, clientHeight, scrollWidth, clientWidth }: Element) =>
      Math.max(scrollHeight - clientHeight, scrollWidth - clientWidth)
    await expect.poll(() => cut(headline())).toBeLessThanOrEqual(1)
    // The headline may reach down to the byline, or to the band's edge where there is none.
    const end = byline
      ? page.getByText(byline).element().getBoundingClientRect().top
      : band.getBoundingClientRect().bottom
    expect(headline().getBoundingClientRect().bottom).toBeLessThanOrEqual(end + 1)
    if (height) expect(band.clientHeight).toBe(height)
  },
)
