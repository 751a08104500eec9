/*
 * Draws the still pages in a browser and measures where they come to lie, because the arithmetic
 * of places shows in the finished layout. A table goes through one and two pages, double trucks
 * and both reading directions; a second check follows the picture through hiding, showing and the
 * reader's gesture. The sample paper is opened before each check, and mocks are given back
 * afterwards.
 */
import { createRef } from 'react'
import { View } from 'react-native'
import { afterEach, beforeEach, expect, inject, test, vi } from 'vitest'
import { render } from 'vitest-browser-react'
import { EventRegister } from '../../../lib/core/EventRegister'
import { openPaper } from '../../../lib/core/testPaper'
import { PageType } from '../../../lib/store/model/Page'
import { PlatformUtils } from '../../../lib/utils/PlatformUtils'
import { BackgroundPages } from './BackgroundPages'
import { newIssue, newPage } from './testPages'

const images = ['low.jpg']
const pages = [
  newPage(1, { images }),
  newPage(2, { images, type: PageType.DOUBLE_TRUCK }),
  newPage(4, { images }),
  newPage(5, { images }),
]
const newspaper = newIssue(...pages)
/** Of a page in it: 200 x 300, or two of them. */
const size = { width: 400, height: 300 }

beforeEach(() => openPaper(inject('paper'), 'sample'))
afterEach(() => {
  vi.restoreAllMocks()
})

/**
 * A place reads as label, left edge and width, counted from the container, so that its own
 * position on the screen does not matter.
 */
const placesIn = (container: Element) => {
  const corner = container.getBoundingClientRect()
  return [...container.querySelectorAll('[role=img]')].map(page => {
    const { left, width } = page.getBoundingClientRect()
    return `${page.ariaLabel} ${Math.round(left - corner.left)} ${Math.round(width)}`
  })
}

// A page is 200 wide in an area of 400, so alone it begins at (400 - 200) / 2 = 100. A double
// truck is 400 wide and runs from 100 to 500 or, counted from the right edge, from 300 back to
// -100.
test.each([
  ['one page stands in the middle', 1, 1, false, ['A01 100 200']],
  ['a double truck begins there, and goes on beyond the edge', 2, 1, false, ['A02 100 400']],
  ['two pages stand side by side', 4, 2, false, ['A04 0 200', 'A05 200 200']],
  ['a double truck fills both places', 2, 2, false, ['A02 0 400']],
  ['in papers that run the other way, too', 4, 2, true, ['A05 0 200', 'A04 200 200']],
  ['there a double truck goes on beyond the other edge', 2, 1, true, ['A02 -100 400']],
])('%s', async (_, currentPageId, numberOfShowedPages, isRtl, places) => {
  vi.spyOn(PlatformUtils, 'isRTL').mockReturnValue(isRtl)
  const { container } = await render(
    <View {...{ dir: isRtl ? 'rtl' : 'ltr' }} style={{ width: 400 }}>
      <BackgroundPages {...{ newspaper, size, currentPageId, numberOfShowedPages }} />
    </View>,
  )
  expect(placesIn(container)).toEqual(places)
})

test('it fades once the pager is there, and makes way at once for the reader’s fingers', async () => {
  const ref = createRef<BackgroundPages>()
  const { container } = await render(<BackgroundPages ref={ref} {...{ newspaper, size, currentPageId: 1 }} />)
  // Opacity counts here, and a page that is not in the document is not seen either.
  const isSeen = () =>
    container.querySelector('[role=img]')?.checkVisibility({ opacityProperty: true }) ?? false
  expect(isSeen()).toBe(true)
  ref.current?.hide()
  await expect.poll(() => placesIn(container)).toEqual([])
  ref.current?.show()
  await expect.poll(isSeen).toBe(true)
  EventRegister.emit('FOLIVOX_VIEWPAGER_GESTURE_START')
  await expect.poll(isSeen).toBe(false)
})
