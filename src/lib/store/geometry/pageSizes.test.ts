/*
 * Builds pages with known frames and pictures and compares the sizes worked out from them: as
 * slots of a view, in pixels, and as on paper. No test adds pictures to the two pages at the top,
 * which several cases share. The largest zoom is read from the active setup, so it is set before a
 * slot is measured.
 */
import { expect, test } from 'vitest'
import { Edition } from '../model/Edition'
import { EPaperImage } from '../model/EPaperImage'
import { Page, PageType } from '../model/Page'
import { setSettings } from '../testSettings'
import { getHorizontalPageDips, getPageSizeFixed, getPageViewSize, getVerticalPageDips } from './pageSizes'

function makePage(width: number, height: number, type: number = PageType.BROADSHEET): Page {
  const page = new Page()
  page.setFrameWidth(width)
  page.setFrameHeight(height)
  page.setType(type)
  return page
}

function addImage(page: Page, name: string, width: number, height: number) {
  const image = new EPaperImage()
  image.setTypeByName(name)
  image.setWidth(width)
  image.setHeight(height)
  page.addImage(image)
}

const single = makePage(1000, 1500)
const double = makePage(1000, 1500, PageType.DOUBLE_TRUCK)

// The larger ratio decides: 1000 / 500 = 2 beats 1500 / 1000 = 1.5, which gives 500 by 750 and a
// zoom of 5 * 2 = 10. Fitting to the width ignores the height and caps the zoom's factor at 1, yet
// a view 2000 wide still lowers it to 5 * 0.5 = 2.5.
test.each([
  ['a page', single, 500, false, 1, { scaledWidth: 500, scaledHeight: 750, maxZoom: 10 }],
  ['a page in its width', single, 500, true, 1, { scaledWidth: 500, scaledHeight: 750, maxZoom: 5 }],
  ['a page in a wide view', single, 2000, true, 1, { scaledWidth: 2000, scaledHeight: 3000, maxZoom: 2.5 }],
  ['two pages', single, 500, false, 2, { scaledWidth: 250, scaledHeight: 375, maxZoom: 20 }],
  ['half a double truck', double, 500, true, 1, { scaledWidth: 500, scaledHeight: 1500, maxZoom: 5 }],
])('the slot for %s fits into the view', (_, page, width, fitHorizontally, pages, expected) => {
  setSettings({ maxZoom: 5 })
  expect(getPageViewSize(page, { width, height: 1000 }, fitHorizontally, pages)).toEqual(expected)
})

test('a page is as large as its best picture', () => {
  const page = makePage(800, 1100)
  const edition = new Edition()
  edition.setPages([double, page])
  // A function, because the page gains pictures between the checks.
  const size = () => Object.values(getPageSizeFixed(edition, page))
  expect(size()).toEqual([400, 1100])
  addImage(page, 'low.jpg', 0, 0)
  expect(size()).toEqual([400, 1100])
  // Only the proportion of the low picture counts: 150 / 100 * 800 = 1200. The width stays half
  // the frame's, as the edition begins with a double truck.
  addImage(page, 'low.jpg', 100, 150)
  expect(size()).toEqual([400, 1200])
  addImage(page, 'graph.jpg', 820, 1230)
  expect(size()).toEqual([820, 1230])
})

// Neither 0 nor NaN is greater than 0, so both frames are passed over.
test.each([0, Number.NaN])(
  'a front page whose frame is %s has that of its pictures, or a common one',
  frame => {
    setSettings({ maxZoom: 5 })
    const page = makePage(frame, frame)
    const proportion = () => {
      const slot = getPageViewSize(page, { width: 500, height: 1000 }, false, 1)
      const { pageWidth, pageHeight } = getPageSizeFixed(undefined, page)
      return [
        slot && slot.scaledHeight / slot.scaledWidth,
        pageHeight / pageWidth,
        getVerticalPageDips(page) > 0,
      ]
    }
    expect(proportion()).toEqual([1.4, 1.4, true])
    addImage(page, 'low.jpg', 300, 450)
    expect(proportion()).toEqual([1.5, 1.5, true])
  },
)

test('a double truck without a picture is as wide as two first pages', () => {
  const edition = new Edition()
  // The double truck's own frame of 1000 by 1500 must not show in the result: 2 * 700 = 1400.
  edition.setPages([makePage(700, 1000), double])
  expect(getPageSizeFixed(edition, double)).toEqual({ pageWidth: 1400, pageHeight: 1000 })
})

test('pages are shown as large as on paper', () => {
  expect([getHorizontalPageDips(undefined), getVerticalPageDips(undefined)]).toEqual([1, 1])
  const inches = makePage(720, 1440, PageType.DOUBLE_TRUCK)
  // Half of 720 points is 5 inches and 1440 points are 20, at 160 layout units an inch.
  expect([getHorizontalPageDips(inches), getVerticalPageDips(inches)]).toEqual([800, 3200])
})
