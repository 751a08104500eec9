/*
 * Draws FontText and FontTextInput in a browser and checks what it makes of them: font family and
 * weight, letter case, size, focus and place. Fonts and launch settings are shared by all tests
 * here, so a test sets what it needs before it renders, and a hook puts both back afterwards. Text
 * and field go through the same cases side by side, because they combine the caller's style with
 * the paper's fonts differently.
 */
import { View } from 'react-native'
import { afterEach, expect, onTestFinished, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { setLaunchSettings } from '../../../host/launch/LaunchSettings'
import { type Fonts, setFonts, type Type } from '../../../lib/style/fonts'
import type { FontMapping } from '../../../lib/utils/FontUtils'
import { FontContext } from './FontContext'
import { FontText, type FontTextStyle } from './FontText'
import { FontTextInput } from './FontTextInput'

const none: Fonts = {
  fontRegular: undefined,
  fontMedium: undefined,
  fontBold: undefined,
  allowFontScaling: true,
}
const font = (font: string): FontMapping => ({ font, fontWeb: '', src: '', fileName: '' })

afterEach(() => {
  setFonts(none)
  setLaunchSettings()
})

/** What the browser makes of an element: its first font family and its weight. */
function fontOf(element: Element): string {
  // A computed family is a whole list with quotes around some names: "Own", serif at weight 600
  // comes out as "Own 600".
  const { fontFamily, fontWeight } = getComputedStyle(element)
  return `${fontFamily.split(',')[0]?.replaceAll('"', '')} ${fontWeight}`
}

// The last two columns differ because a text lets its style's family and weight win and otherwise
// takes the weight from its type, while a field puts the paper's family over the style and sets a
// weight only with the system font. So bold with font B gives "B 700" for the text but "B 400" for
// the field, and a style of Own at 600 leaves the field at "R 600".
test.each<[Type | undefined, Partial<Fonts>, FontTextStyle, text: string, field: string]>([
  ['bold', {}, undefined, 'system font 700', 'system font 700'],
  ['medium', {}, undefined, 'system font 400', 'system font 400'],
  [undefined, { fontRegular: font('R'), fontBold: font('B') }, undefined, 'R 400', 'R 400'],
  ['bold', { fontRegular: font('R'), fontBold: font('B') }, undefined, 'B 700', 'B 400'],
  ['bold', { fontRegular: font('R'), fontMedium: font('M') }, undefined, 'R 700', 'R 400'],
  ['medium', { fontRegular: font('R') }, { fontFamily: 'Own', fontWeight: '600' }, 'Own 600', 'R 600'],
  ['bold', {}, [{ fontFamily: 'Own' }, { color: 'red' }], 'Own 700', 'system font 700'],
])('the %s font out of %o with the style %o', async (type, fonts, style, text, field) => {
  setFonts(fonts)
  const screen = await render(
    <>
      <FontText type={type} style={style}>
        Headline
      </FontText>
      <FontTextInput type={type} style={style as never} placeholder="Search" />
    </>,
  )
  expect(fontOf(screen.getByText('Headline').element())).toBe(text)
  expect(fontOf(screen.getByPlaceholder('Search').element())).toBe(field)
})

// Of several transforms in a style the last one counts. "upperFirst" also lowers the other
// letters, so "Rome" ends as "rome".
test.each<[FontTextStyle, shown: string]>([
  [{ textTransform: 'upperFirst' }, 'Night in rome'],
  [[{ textTransform: 'upperFirst' }, { textTransform: 'uppercase' }], 'NIGHT IN ROME'],
  [[{ textTransform: 'uppercase' }, { textTransform: 'upperFirst' }], 'Night in rome'],
  [undefined, 'nIGHT in Rome'],
])('with %o a text reads "%s"', async (style, shown) => {
  const screen = await render(<FontText style={style}>nIGHT in Rome</FontText>)
  // biome-ignore lint/performance/useDomNodeTextContent: it is the text as drawn that counts
  expect((screen.container as HTMLElement).innerText).toBe(shown)
})

test('all texts follow the paper’s fonts and the reader’s choice of text size', async () => {
  setLaunchSettings({ fontScale: 2 })
  const screen = await render(
    <FontContext.Provider>
      <FontText style={{ fontSize: 10 }}>Headline</FontText>
      <FontTextInput style={{ fontSize: 10 }} placeholder="Search" />
    </FontContext.Provider>,
  )
  // The same elements are measured before and after the fonts change, which shows that they are
  // updated in place. At first 10 times the reader's 2 would be 20, but the largest allowed scale
  // holds it at 13.
  const elements = [screen.getByText('Headline').element(), screen.getByPlaceholder('Search').element()]
  const sizes = () => elements.map(element => getComputedStyle(element).fontSize)
  expect(sizes()).toEqual(['13px', '13px'])
  setFonts({ allowFontScaling: false, fontRegular: font('R') })
  // The new fonts reach the page with a later drawing, so this waits for them.
  await expect.poll(sizes).toEqual(['10px', '10px'])
  expect(elements.map(fontOf)).toEqual(['R 400', 'R 400'])
})

test('a field takes the focus once its screen has come to rest', async () => {
  const onFocus = vi.fn()
  // Only these two are faked, so that the test decides when the field's delay of 500 is over:
  // after 300 it is not, after 600 it is.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  onTestFinished(() => void vi.useRealTimers())
  await render(<FontTextInput autoFocus onFocus={onFocus} placeholder="Search" />)
  const field = page.getByPlaceholder('Search')
  vi.advanceTimersByTime(300)
  await expect.element(field).not.toHaveFocus()
  vi.advanceTimersByTime(300)
  await expect.element(field).toHaveFocus()
  // One call without arguments: the field keeps the event to itself, and its own handler asking
  // for focus again causes no second call.
  expect(onFocus.mock.calls).toEqual([[]])
  await userEvent.keyboard('rome')
  await expect.element(field).toHaveValue('rome')
})

test('a display of its own leaves a text where it is', async () => {
  const style = { width: 300, textAlign: 'center' } as const
  const screen = await render(
    <View>
      {(['flex', 'inline', undefined] as const).map(display => (
        <FontText key={String(display)} style={[style, { display: display as 'flex' }]}>
          Headline
        </FontText>
      ))}
    </View>,
  )
  const lefts = screen
    .getByText('Headline')
    .elements()
    .map(element => {
      // The elements' boxes could match while their words don't, so the range measures the words
      // themselves.
      const range = document.createRange()
      range.selectNodeContents(element)
      return Math.round(range.getBoundingClientRect().left)
    })
  // Without this, three texts that had all lost their centring would pass as equal.
  expect(lefts[0]).toBeGreaterThan(100)
  expect(new Set(lefts).size).toBe(1)
})
