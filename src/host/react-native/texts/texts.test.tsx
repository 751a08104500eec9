/*
 * Draws texts and fields in a real browser and judges them by computed styles and measured boxes,
 * because scaling, fitting and reading direction show only there. The person's text size and the
 * reading direction come from launch settings, which a test sets before or after it renders. The
 * later tests give texts too little room, read the size that the fitting arrives at, and then
 * widen the box or take a text away to see it grow back.
 */
import { Animated, Text, TextInput, View } from 'react-native'
import { afterEach, expect, test, vi } from 'vitest'
import { userEvent } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { setLaunchSettings } from '../../launch/LaunchSettings.ts'
import { CommonSize } from './CommonSize.tsx'

// Settings outlive a test: a scale or direction left behind would change the sizes and sides that
// the next one reads.
afterEach(() => setLaunchSettings())

const styleOf = (element: Element) => getComputedStyle(element)

// The sizes are 20 and 24 times the scale that results. A scale of 2 is held at 1.3, which gives
// 26 and 31.2, and 0.5 is raised to 0.7, which gives 14 and 16.8. Without scaling the factor is 1,
// whatever the person has set.
test.each([
  ['follows the person', 1.5, {}, '30px', '36px'],
  ['grows to its limit', 2, { maxFontSizeMultiplier: 1.3 }, '26px', '31.2px'],
  ['shrinks to its limit', 0.5, { minimumFontScale: 0.7 }, '14px', '16.8px'],
  ['stays as it is', 2, { allowFontScaling: false }, '20px', '24px'],
])('%s', async (_, fontScale, props, fontSize, lineHeight) => {
  const style = { fontSize: 20, lineHeight: 24 }
  const screen = await render(
    <>
      <Text {...props} style={style}>
        Headline <Text>within</Text>
      </Text>
      <Animated.Text {...props} style={style}>
        Moving
      </Animated.Text>
      <TextInput {...props} style={style} value="Field" readOnly />
    </>,
  )
  // Set after rendering, so that texts which are already on the page have to follow the change.
  setLaunchSettings({ fontScale })
  const drawn = [
    screen.getByText('Headline'),
    screen.getByText('within'),
    screen.getByText('Moving'),
    screen.getByRole('textbox'),
  ]
  // The inner text names no size and must show its parent's. Scaled by itself from the standard
  // 14, it would come to 21px in the first row instead of 30px.
  for (const text of drawn)
    await vi.waitFor(() => expect(styleOf(text.element())).toMatchObject({ fontSize, lineHeight }))
})

test('a text without a size of its own is scaled too, a face that the browser lacks is the system one', async () => {
  setLaunchSettings({ fontScale: 2 })
  const screen = await render(
    <>
      <Text>Plain</Text>
      <Text style={{ fontFamily: 'system font' }}>Named</Text>
    </>,
  )
  // A text that names no size starts from 14, and twice that is 28.
  expect(styleOf(screen.getByText('Plain').element()).fontSize).toBe('28px')
  expect(styleOf(screen.getByText('Named').element()).fontFamily).toMatch(/^"system font", .*sans-serif$/)
})

test('Enter presses a text that has the focus', async () => {
  const onPress = vi.fn()
  const screen = await render(
    <Text role="link" onPress={onPress}>
      Imprint
    </Text>,
  )
  // The focus has to be on the text itself, since the key handler ignores an Enter that comes from
  // an element within it.
  screen.getByRole('link').element().focus()
  await userEvent.keyboard('{Enter}')
  expect(onPress).toHaveBeenCalledOnce()
})

test('where people read from the right, a text at the left begins at the right', async () => {
  // Set before rendering, because the style asks for the direction while the text is drawn.
  setLaunchSettings({ rightToLeft: true })
  const screen = await render(<Text style={{ textAlign: 'left' }}>Section</Text>)
  expect(styleOf(screen.getByText('Section').element()).textAlign).toBe('right')
})

test('an empty field runs as the app does, a filled one as its text', async () => {
  // The placeholder is needed: the rule for empty fields matches only while a placeholder is
  // shown.
  const field = (value: string) => (
    <View {...{ dir: 'rtl' }}>
      <TextInput placeholder="بحث" value={value} readOnly />
    </View>
  )
  const screen = await render(field(''))
  const direction = () => styleOf(screen.getByRole('textbox').element()).direction
  expect(direction()).toBe('rtl')
  // With a value the placeholder goes and the rule no longer applies, so the Latin letters decide
  // the direction although the view around them still runs from the right.
  await screen.rerender(field('harbour'))
  expect(direction()).toBe('ltr')
})

// A single line that doesn't wrap is found too long by its width, the other two by their height.
test.each([
  ['one line', { numberOfLines: 1 }, {}],
  ['two lines', { numberOfLines: 2 }, { lineHeight: 40 }],
  ['a given height', {}, { height: 80 }],
])('fits %s, and grows again with its box', async (_, props, style) => {
  const headline = (width: number) => (
    <View style={{ width }}>
      <Text {...props} adjustsFontSizeToFit style={[{ fontSize: 32 }, style]}>
        The council has decided on the new bridge at last
      </Text>
    </View>
  )
  const screen = await render(headline(200))
  const text = screen.getByText('The council').element()
  const size = () => Number.parseFloat(styleOf(text).fontSize)
  expect(size()).toBeLessThan(30)
  expect(text.scrollWidth).toBeLessThanOrEqual(text.clientWidth)
  // The fitting allows the same one pixel, because both heights are rounded to whole pixels.
  expect(text.scrollHeight).toBeLessThanOrEqual(text.clientHeight + 1)
  await screen.rerender(headline(1200))
  // Exactly 32, since the full size is tried before any halving. Seven halvings between 0.2 and 1
  // would end at 0.99375 at best, which is 31.8px.
  await vi.waitFor(() => expect(size()).toBe(32))
})

test('a label that was made to fit has all its letters, whatever its room', async () => {
  // Several widths close together, so that the fitted line ends at different parts of a pixel.
  const rooms = [40, 43, 46, 49, 52, 55]
  const { container } = await render(
    rooms.map(width => (
      <View key={width} style={{ width }}>
        <Text numberOfLines={1} adjustsFontSizeToFit style={{ fontSize: 12 }}>
          Télécharger
        </Text>
      </View>
    )),
  )
  const widths = [...container.querySelectorAll('[dir=auto]')].map(label => {
    // A range gives the width of the letters in parts of a pixel. The rounded scroll width can
    // equal the box's while the text is already a little too wide and ends in dots.
    const line = document.createRange()
    line.selectNodeContents(label)
    return line.getBoundingClientRect().width
  })
  expect(widths.map((width, index) => width <= (rooms[index] ?? 0))).toEqual(rooms.map(() => true))
})

test('the captions of a bar have one size, which grows again once the longest one has gone', async () => {
  // Keyed by caption, so that leaving one out unmounts that text alone. It then leaves the group,
  // while the others stay mounted and get the new common scale.
  const bar = (captions: string[]) => (
    <CommonSize>
      {captions.map(caption => (
        <View key={caption} style={{ width: 60 }}>
          <Text numberOfLines={1} adjustsFontSizeToFit style={{ fontSize: 16 }}>
            {caption}
          </Text>
        </View>
      ))}
    </CommonSize>
  )
  const { container, rerender } = await render(bar(['Saved', 'The printed paper', 'Home']))
  const sizes = () => [...container.querySelectorAll('[dir=auto]')].map(text => styleOf(text).fontSize)
  expect(new Set(sizes()).size).toBe(1)
  expect(Number.parseFloat(sizes()[0] ?? '')).toBeLessThan(12)
  await rerender(bar(['Saved', 'Home']))
  // No waiting here: the texts fit themselves and leave the group in layout effects, which have
  // run once the rerender is done. The smallest scale left is then 1.
  expect(sizes()).toEqual(['16px', '16px'])
})
