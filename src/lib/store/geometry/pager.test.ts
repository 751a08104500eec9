/*
 * Checks which slot or page begins a view, in both directions, and then how much of each slot a
 * given pan and zoom leave visible. The direction reaches the code in two ways, as an argument and
 * through the launch settings, so the tests that mirror slots set the latter first.
 */
import { afterEach, expect, test } from 'vitest'
import { setLaunchSettings } from '../../../host/launch/LaunchSettings'
import { Page, PageType } from '../model/Page'
import { adaptIndexForRTL, fixStartupIndex, getPagesToRenderByIndex, pagesVisibleArea } from './pager'

afterEach(() => setLaunchSettings())

// With an odd count from right to left the pairs start at even slots, so that the first page, in
// the last slot, stays outside them. The last slot still opens together with the one before it.
test.each([
  [{ slots: 6, isRtl: false }, [0, 1, 1, 3, 3, 4]],
  [{ slots: 5, isRtl: true }, [0, 0, 2, 2, 3]],
  [{ slots: 6, isRtl: true }, [0, 1, 1, 3, 3, 4]],
])('two slots at a time: %j are seen in views that begin with %j', ({ slots, isRtl }, expected) => {
  const views = expected.map((_, slot) => fixStartupIndex(slot, slots, 2, isRtl))
  expect(views).toEqual(expected)
})

/** "B2" is a double truck. */
test.each([
  ['left to right', 2, 'A B2 C D', 'A B C C'],
  ['left to right', 1, 'A B2 C', 'A B C'],
  ['right to left', 1, 'A B2 C', 'A B C'],
  ['right to left', 2, 'A B2 C D', 'B B D D'],
  ['right to left', 2, 'A B C D E', 'B C C E E'],
])(
  '%s, %i at a time: the pages %s are seen in views that begin with %s',
  (way, visible, labels, expected) => {
    const isRtl = way === 'right to left'
    // Must agree with the argument: this setting mirrors the slots, while the argument chooses how
    // they are paired.
    setLaunchSettings({ rightToLeft: isRtl })
    const pages = labels.split(' ').map((label, place) => {
      const page = new Page()
      page.setPageId(place + 1)
      page.setPage(label.charAt(0))
      page.setType(label.endsWith('2') ? PageType.DOUBLE_TRUCK : PageType.BROADSHEET)
      return page
    })
    // From right to left, "A B2 C D" fills five slots. A is mirrored to slot 4, its view begins at
    // slot 3, and mirrored back that is slot 1, which holds B.
    const views = pages.map(page =>
      getPagesToRenderByIndex(pages, page.getPageId(), visible, isRtl)?.getPage(),
    )
    expect(views.join(' ')).toBe(expected)
  },
)

test('slots outside the row count as its ends', () => {
  setLaunchSettings({ rightToLeft: true })
  expect([0, 4, 7].map(index => adaptIndexForRTL(index, 5))).toEqual([4, 0, 0])
})

const STATUS = {
  ...{ _panX: 0, _panY: 0, _top: 0, _left: 0, _horizontalMargin: 0, _scale: 1 },
  ...{ _width: 400, _viewWidth: 400, _viewHeight: 600, _pagesVisible: 1 },
}

// Between two pages, the view spans -500 to -900: the slot at -400 has lost 100 and shows 300, and
// the one at -800 shows 100. In the case of the hair, the second slot is 0.5 wide, below the
// smallest width of 1, and is dropped.
test.each([
  [
    'between two pages',
    { _panX: -500, _limits: [-400, -800, -1200] },
    [
      { index: 1, x: 100, y: 0, width: 300, height: 600 },
      { index: 2, x: 0, y: 0, width: 100, height: 600 },
    ],
  ],
  [
    'two whole pages',
    { _width: 200, _pagesVisible: 2, _limits: [0, -200, -400] },
    [
      { index: 0, x: 0, y: 0, width: 200, height: 600 },
      { index: 1, x: 0, y: 0, width: 200, height: 600 },
    ],
  ],
  [
    'into a page',
    { _scale: 2, _panX: -200, _panY: -300, _limits: [0, -800] },
    [{ index: 0, x: 100, y: 150, width: 200, height: 300 }],
  ],
  ['a page and a hair of the next', { _panX: -0.5, _limits: [0, -400, -800] }, [{ index: 0, width: 399.5 }]],
  ['nothing yet', { _limits: [0] }, []],
])('the pager shows %s', (_, status, expected) => {
  const areas = pagesVisibleArea({ ...STATUS, ...status })
  expect(areas).toHaveLength(expected.length)
  // A row may name only some of an area's fields.
  expect(areas).toMatchObject(expected)
})
