/*
 * Draws the logo header, the credits and AlignImage in a real browser and measures or clicks what
 * appears there. Pictures are mostly small SVG addresses of a known size, so the expected boxes
 * follow from their proportions. Spies stand in for the logo's path, the address check and the
 * opening of links. Because pictures load after the first drawing, sizes and sources are polled
 * until they match.
 */
import { View } from 'react-native'
import { afterEach, expect, inject, test, vi } from 'vitest'
import { render } from 'vitest-browser-react'
import { Header } from '../../../../lib/buttons/models/Header'
import { Hr } from '../../../../lib/buttons/models/Hr'
import { openPaper } from '../../../../lib/core/testPaper'
import { ApplicationManager } from '../../../../lib/store/ApplicationManager'
import { StringUtils } from '../../../../lib/utils/StringUtils'
import { VelmoraPlatformUtils } from '../../../../lib/utils/VelmoraPlatformUtils'
import { AlignImage } from './AlignImage'
import { footer } from './footer'
import { HeaderParent } from './HeaderParent'

/**
 * The SVG has no content but a natural size, which is all that the layout depends on. Encoding
 * keeps its quotes and brackets valid within an address.
 */
const drawing = (width: number, height: number) =>
  `data:image/svg+xml,${encodeURIComponent(`<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}"/>`)}`

// The test of the paper's name needs the real getLogoPath, which earlier tests replace.
afterEach(() => {
  vi.restoreAllMocks()
})

test('credits open their own address, or that of the link in their text', async () => {
  // Stubbed, so that the clicks below are recorded and don't leave the test page.
  const open = vi.spyOn(VelmoraPlatformUtils, 'openURL').mockResolvedValue(true)
  // In turn: an entry with its own address, one whose link goes before its address, one with a
  // blank text and one without an address. The last two are skipped, which leaves two links.
  const items = [
    { text: '&copy; The Tidings', url: 'https://tidings.example/' },
    { text: 'Made by <a href="https://maker.example/us">us &amp; them</a>', url: 'https://other.example/' },
    { text: ' ', url: 'https://blank.example/' },
    { text: 'Nowhere', url: '' },
  ]
  const screen = await render(<View>{footer(items, new Hr())}</View>)
  expect(screen.getByRole('link').elements()).toHaveLength(2)
  await screen.getByText('© The Tidings').click()
  await screen.getByText('Made by us & them').click()
  expect(open.mock.calls.flat()).toEqual(['https://tidings.example/', 'https://maker.example/us'])
})

test.each([
  ['center', 'center'],
  ['left', 'left'],
  ['right', 'right'],
])('a logo stands %s, and opens what the layout says', async (alignment, place) => {
  vi.spyOn(ApplicationManager, 'getLogoPath').mockResolvedValue(drawing(200, 50))
  const onLogoPress = vi.fn()
  const model = new Header({ header: { alignment, function: 'openBrowse' } })
  // No line is asked for above the logo. From the 300 in height, 50 go to the logo's row and 1 to
  // the line below it, which leaves 249 for the wrapped view.
  const screen = await render(
    <View style={{ width: 400, height: 300 }}>
      <HeaderParent model={model} header onLogoPress={onLogoPress}>
        <View testID="wrapped" style={{ flex: 1 }} />
      </HeaderParent>
    </View>,
  )
  const logo = await vi.waitFor(() => {
    const picture = screen.container.querySelector('img')?.parentElement?.getBoundingClientRect()
    // A picture of 200 x 50 is four times as wide as it is high, so at a height of 44 it has to be
    // 176 wide.
    expect(picture).toMatchObject({ width: 176, height: 44 })
    return picture as DOMRect
  })
  const { left, right } = screen.getByRole('button').element().getBoundingClientRect()
  // The free space on both sides of the logo within its button: equal gaps mean the centre, and a
  // smaller gap on the left means that it stands left.
  const [before, after] = [logo.left - left, right - logo.right]
  expect(before === after ? 'center' : before < after ? 'left' : 'right').toBe(place)
  await screen.getByRole('button').click()
  expect(onLogoPress).toHaveBeenCalledWith('openBrowse')
  // The logo and the line below it.
  expect(screen.getByTestId('wrapped').element().clientHeight).toBe(300 - 50 - 1)
})

test('a logo follows the paper’s layout, and one that can’t be had leaves its place to the default', async () => {
  vi.spyOn(ApplicationManager, 'getLogoPath').mockResolvedValue(drawing(200, 50))
  // The test's server has a port.
  vi.spyOn(StringUtils, 'isUrl').mockReturnValue(true)
  const layout = (url?: string) => (
    <View style={{ width: 400, height: 300 }}>
      <HeaderParent model={new Header({ header: { url } })} header />
    </View>
  )
  const missing = `${inject('paper')}/no-such-logo.png`
  const there = `${inject('paper')}/eeLayout/sample/base/images/webapp/velmora_premium_article.png`
  // The first address fails and gives way to the default. The second drawing then checks that this
  // failure doesn't stick once the layout names a picture that exists.
  const screen = await render(layout(missing))
  const source = () => screen.container.querySelector('img')?.src
  await expect.poll(source).toBe(drawing(200, 50))
  await screen.rerender(layout(there))
  await expect.poll(source).toBe(there)
})

test('a paper without a logo shows its name', async () => {
  await openPaper(inject('paper'), 'sample.paperName=Dawn & Dusk')
  const screen = await render(
    <View style={{ width: 400, height: 300 }}>
      <HeaderParent model={new Header({ header: {} })} header />
    </View>,
  )
  const source = () => screen.container.querySelector('img')?.src ?? ''
  // The name is part of an SVG in the picture's address, so its ampersand appears as an XML
  // reference after the address is decoded.
  await expect.poll(() => decodeURIComponent(source())).toContain('>Dawn &#38; Dusk<')
})

test.each([
  [200, 50, 160, 40],
  [100, 100, 40, 40],
])('a picture of %i x %i is as large as it looks', async (width, height, shownWidth, shownHeight) => {
  // The row is 40 high and wider than either picture needs: 200 x 50 shrinks to 160 x 40, and 100
  // x 100 to 40 x 40. The measured box has to hug the picture although the style asks for the
  // whole row.
  const screen = await render(
    <View style={{ flexDirection: 'row', width: 300, height: 40 }}>
      <AlignImage source={drawing(width, height)} style={{ flex: 1, height: '100%' }} />
    </View>,
  )
  await vi.waitFor(() =>
    expect(screen.container.querySelector('img')?.parentElement?.getBoundingClientRect()).toMatchObject({
      width: shownWidth,
      height: shownHeight,
    }),
  )
})
