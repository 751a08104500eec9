/*
 * Draws icons in a real browser and checks what arrives on the screen: the glyph's code and font,
 * the picture's address and size, or the share of pixels with ink. The first tests cover the icon
 * fonts, including how they load without a network; the later ones cover the choice between glyph
 * and picture, the data addresses and the mirrored arrow. Loaded fonts stay in the document from
 * one test to the next, so the order of the tests matters where one asks whether a font is there
 * yet.
 */
import { expect, test, vi } from 'vitest'
import { render } from 'vitest-browser-react'
import { setLaunchSettings } from '../../../host/launch/LaunchSettings'
import { arrow } from '../../../lib/style/icons/drawn'
import { takeLogs } from '../../../lib/utils/testLogs'
import { getBase64, ImageIconChooser, type ImageIconChooserProps } from './ImageIconChooser'
import { iconBase64, VelmoraIcon, type VelmoraIconProps, VelmoraIconType } from './VelmoraIcon'

const PICTURE = 'data:image/gif;base64,R0lGODlhAQABAIAAAP8AAP///yH5BAAAAAAALAAAAAABAAEAAAICRAEAOw=='
/**
 * Differs from PICTURE in a few characters, enough to tell which of the two was drawn.
 */
const OTHER_PICTURE = PICTURE.replace('/8AAP', '/wAAP')

/** The code and the font of the glyph that is drawn. */
function glyphIn(container: Element): string {
  const text = container.querySelector('[dir]')
  if (!text?.textContent?.trim()) return 'nothing'
  const font = getComputedStyle(text).fontFamily.split(',')[0]
  // `codePointAt` gives the whole code also for glyphs beyond four hex digits, such as f0156,
  // where a single UTF-16 unit would give half of it.
  return `${text.textContent.codePointAt(0)?.toString(16)} ${font}`
}

/** A font may be a megabyte. */
const untilDrawn = (container: Element, glyph: unknown) =>
  vi.waitFor(() => expect(glyphIn(container)).toEqual(glyph))

// In the third row the inner style's null does not count as a family, so Octicons stays. The rows
// of FontAwesome5 differ in the font: "surprise" has one code in both, and a trade mark goes to
// the Brands font even when `solid` is asked for.
test.each<[string, VelmoraIconProps, string]>([
  ['by its properties', { type: 'FontAwesome', name: 'star' }, 'f005 FontAwesome'],
  [
    'by its style',
    { type: 'FontAwesome', name: 'star', style: { library: 'MaterialIcons', src: 'home' } },
    'e88a MaterialIcons',
  ],
  [
    'by the last style that names one',
    { name: 'home', style: [{ library: 'Octicons' }, [{ library: null as never }]] },
    'f184 Octicons',
  ],
  ['outlined', { type: 'FontAwesome5', name: 'surprise' }, 'f5c2 FontAwesome5_Regular'],
  ['filled', { type: 'FontAwesome5', name: 'surprise', solid: true }, 'f5c2 FontAwesome5_Solid'],
  ['a trade mark', { type: 'FontAwesome5', name: 'facebook', solid: true }, 'f09a FontAwesome5_Brands'],
])('draws a glyph %s', async (_, props, glyph) => {
  const { container } = await render(<VelmoraIcon {...props} />)
  await untilDrawn(container, glyph)
})

test('an unknown family draws nothing', async () => {
  // Names of families are case-sensitive: "FontAwesome" would be known.
  const { container } = await render(<VelmoraIcon type="fontawesome" name="star" />)
  expect(container).toBeEmptyDOMElement()
  expect(await iconBase64({ type: 'fontawesome', name: 'star' })).toBeUndefined()
})

test('a glyph that a tunnel has cost comes as soon as there is a network', async () => {
  takeLogs(/The icon home of Foundation can't be loaded/)
  // Only the first request fails. The mock is removed before the "online" event, so that the
  // second attempt reaches the real font.
  const request = vi.spyOn(window, 'fetch').mockRejectedValueOnce(new TypeError('Failed to fetch'))
  const { container } = await render(<VelmoraIcon type="Foundation" name="home" />)
  await vi.waitFor(() => expect(request).toHaveBeenCalled())
  request.mockRestore()
  expect(glyphIn(container)).toBe('nothing')
  dispatchEvent(new Event('online'))
  await untilDrawn(container, 'f15a Foundation')
})

test('the buttons of the news are there before any icon font', async () => {
  const signs = Object.entries({
    MaterialCommunityIcons: 'menu',
    FontAwesome: 'home',
    MaterialIcons: 'search',
  })
  // A request that never settles keeps every fetched font away, so what is drawn below can't have
  // waited for one.
  const request = vi.spyOn(window, 'fetch').mockReturnValue(new Promise(() => {}))
  const { container } = await render(
    signs.map(([type, name]) => <VelmoraIcon key={name} {...{ type, name }} />),
  )
  const fonts = [...container.querySelectorAll('[dir]')].map(text => getComputedStyle(text).fontFamily)
  // Must come before `inkIn`, which fetches the data address itself and would otherwise wait
  // forever.
  request.mockRestore()
  expect(fonts).toEqual(signs.map(([type]) => expect.stringMatching(`^${type}`)))
  for (const [type, name] of signs) {
    const { share } = await inkIn(await iconBase64({ type, name, size: 50 }))
    expect(share, name).toBeGreaterThan(0.1)
  }
})

test('a font is loaded for its first glyph, and a shared style serves any number of icons', async () => {
  const isLoaded = () => [...document.fonts].some(({ family }) => family === 'Zocial')
  // Holds only as long as no earlier test in this document draws a glyph of Zocial.
  expect(isLoaded()).toBe(false)
  // Frozen, so that code which wrote to a shared style would throw instead of spoiling it for the
  // next icon. Its library wins over Feather and its `fontSize` of 30 over the `size` of 10.
  const style = Object.freeze({ library: VelmoraIconType.ZOCIAL, src: 'rss', color: 'red', fontSize: 30 })
  for (const type of [VelmoraIconType.FEATHER, VelmoraIconType.FEATHER]) {
    const { container } = await render(<VelmoraIcon type={type} name="home" style={style} size={10} />)
    await untilDrawn(container, expect.stringMatching(/ Zocial$/))
    expect(container.querySelector('[dir]')).toHaveStyle({ color: 'rgb(255, 0, 0)', fontSize: '30px' })
  }
  expect(isLoaded()).toBe(true)
})

type Drawn = { glyph: string } | { picture: string; width: number; height: number }

// An "inherit" leaves the glyph to `name`, and an empty name leads to the picture although the
// family is known. With only a height of 24 the picture becomes 24 by 24; with no side at all it
// takes the 18 of the icon's `fontSize`.
test.each<[string, ImageIconChooserProps, Drawn]>([
  [
    'the glyph that its style leaves to the name',
    { type: 'MaterialCommunityIcons', name: 'close', style: { src: 'inherit' }, source: PICTURE },
    { glyph: 'f0156 MaterialCommunityIcons' },
  ],
  [
    'the picture where a family has no glyph',
    { type: 'MaterialIcons', name: '', source: PICTURE, style: { width: 30, height: 20 } },
    { picture: PICTURE, width: 30, height: 20 },
  ],
  [
    'the picture in its style',
    { name: 'close', source: PICTURE, style: { src: OTHER_PICTURE, height: 24 } },
    { picture: OTHER_PICTURE, width: 24, height: 24 },
  ],
  [
    'a picture of a glyph’s size',
    { source: { uri: PICTURE }, iconStyle: { fontSize: 18 } },
    { picture: PICTURE, width: 18, height: 18 },
  ],
])('chooses %s', async (_, props, drawn) => {
  const { container } = await render(<ImageIconChooser {...props} resizeMode="contain" />)
  if ('glyph' in drawn) return untilDrawn(container, drawn.glyph)
  const picture = container.querySelector('img')
  expect(picture?.src).toBe(drawn.picture)
  // Measures the element around the `img`, since that is the one that carries the style's size.
  const { width, height } = picture?.parentElement?.getBoundingClientRect() ?? {}
  expect({ width, height }).toEqual({ width: drawn.width, height: drawn.height })
})

test('web pages get icons as data addresses', async () => {
  const glyph = await getBase64({ type: 'FontAwesome5', name: 'facebook-f', size: 50 })
  expect(glyph).toMatch(/^data:image\/jpeg;base64,/)
  const { share, width } = await inkIn(glyph)
  expect(width).toBe(50 * devicePixelRatio)
  expect(share).toBeGreaterThan(0.1)
  // A glyph covers part of its square. A full square would mean that a ground or a placeholder was
  // drawn.
  expect(share).toBeLessThan(0.9)

  expect(await getBase64({ source: PICTURE })).toBe(PICTURE)
  // Without a name there is no glyph, so the chooser turns to the picture, and without a source
  // there is none.
  expect(await getBase64({ type: 'FontAwesome5' })).toBeUndefined()
})

/** The share of a picture that is drawn on. */
async function inkIn(address = ''): Promise<{ share: number; width: number }> {
  const picture = await createImageBitmap(await (await fetch(address)).blob())
  const { width, height } = picture
  const context = new OffscreenCanvas(width, height).getContext('2d')
  context?.drawImage(picture, 0, 0)
  const { data = [] } = context?.getImageData(0, 0, width, height) ?? {}
  // Each pixel has four bytes, the last being its opacity. Counts pixels that are more than half
  // opaque: 25 of them in a picture of 10 by 10 make a share of 0.25.
  const opaque = Array.from(data).filter((value, index) => index % 4 === 3 && value > 128)
  return { share: opaque.length / (width * height), width }
}

test('where a picture can’t be had, the app’s own is drawn in its place', async () => {
  const fallback = { source: { uri: PICTURE } }
  // Names under "invalid" are reserved and never resolve, so this picture fails on any network.
  const { container } = await render(
    <ImageIconChooser source={{ uri: 'https://none.invalid/icon.png' }} fallback={fallback} size={20} />,
  )
  await vi.waitFor(() => expect(container.innerHTML).toContain(PICTURE))
})

// The path spans 0 to 5 in a drawing 24 wide. Mirrored about the middle at 12 it spans 19 to 24,
// hence a left edge of 19.
test.each([
  ['left', false, 0],
  ['right', true, 19],
])('where people read from the %s, the way back points there', (_, rightToLeft, left) => {
  setLaunchSettings({ rightToLeft })
  document.body.innerHTML = `<svg width="24" height="24">${arrow('M0 0h5v5z', 12)}</svg>`
  // Put back at once, as the direction is needed only while the markup is made.
  setLaunchSettings()
  const [drawing, path] = [...document.querySelectorAll('svg, path')].map(part =>
    part.getBoundingClientRect(),
  )
  expect((path?.left ?? 0) - (drawing?.left ?? 0)).toBe(left)
})
