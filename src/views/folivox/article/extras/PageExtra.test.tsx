/*
 * Renders `PageExtra` over made-up pages in a browser and judges it by computed styles and
 * measured places. `open` builds a page with one printed link and returns ways to look at it; the
 * test of the titles builds a page with a title box instead. Settings are written to the active
 * paper before rendering, because the component reads some of them only when it is built.
 */
import { createRef } from 'react'
import { beforeEach, expect, inject, test } from 'vitest'
import { render } from 'vitest-browser-react'
import { pause } from '../../../../../tools/pause'
import { EventRegister } from '../../../../lib/core/EventRegister'
import { getActivePSetup, getFolivoxConfig } from '../../../../lib/core/Services'
import { openPaper } from '../../../../lib/core/testPaper'
import { ExtraLink } from '../../../../lib/store/model/ExtraLink'
import { TitleBox } from '../../../../lib/store/model/TitleBox'
import { newArticle, newIssue, newPage } from '../../pages-layout-manager/testPages'
import { PageExtra } from './PageExtra'

const SIZE = { width: 400, height: 600 }

beforeEach(() => openPaper(inject('paper'), 'sample'))

async function open(urlType: string, { hidden = false } = {}) {
  Object.assign(getActivePSetup(), { urlType, previewHighlightDurationSeconds: 1 })
  const page = newPage(1)
  newArticle(page, 1, [0, 0, 400, 600])
  const [place, size] = [
    { left: 40, top: 60 },
    { width: 100, height: 20 },
  ]
  page.setExtralinks([new ExtraLink('url', 'https://shop.example', '', place, size, SIZE)])
  const ref = createRef<PageExtra>()
  // Half of the printed 400 by 600, so a link printed 40 from the left has to lie at 20.
  const half = { width: 200, height: 300 }
  const { container } = await render(
    <PageExtra
      ref={ref}
      {...{ page, hidden }}
      edition={newIssue(page).getEditionModel()}
      size={half}
      pageSize={half}
      zoom={1}
    />,
  )
  // The layer's first child is the link. Undefined when the layer draws nothing.
  const link = () => container.firstElementChild?.firstElementChild
  const look = () => {
    const { backgroundColor, opacity, borderBottomWidth } = getComputedStyle(link() as Element)
    // A link drawn as a line has a transparent background, which tells it from a filled box.
    return backgroundColor === 'rgba(0, 0, 0, 0)' ? `line ${borderBottomWidth}` : `filled ${opacity}`
  }
  return { page, extras: ref.current as PageExtra, link, look }
}

test('a link lies where it was printed, and shows for a while where it is', async () => {
  const { page, link, look } = await open('underline')
  expect(link()?.getAttribute('style')).toMatch(/inset-inline-start: 20px.*|left: 20px/)
  expect(look()).toMatch('line')
  EventRegister.emit('FOLIVOX_SHOW_EXTRA', { page })
  await expect.poll(look).toBe('filled 0.25')
  await expect.poll(look).toMatch('line')
})

test('links that are always filled are still there after they were shown', async () => {
  const { extras, link, look } = await open('squared', { hidden: true })
  expect(link()).toBeUndefined()
  // The extras are known though nothing is drawn, since they are generated before the layer looks
  // at whether it is hidden.
  expect(extras.hasExtras()).toBe(true)
  extras.toggle(true)
  await expect.poll(() => link() && look()).toBe('filled 0.25')
  await pause(1500)
  expect(look()).toBe('filled 0.25')
})

// Mode, zoom, and the number of markers expected: mode 2 shows one at zoom 1 and none at 1.5, mode
// 0 none at all.
test.each([
  ['2', 1, 1],
  ['2', 1.5, 0],
  ['0', 1, 0],
])(
  'with mode "%s", at zoom %d, %d titles open their article',
  async (showOpenArticleExtraOnTitleBox, zoom, markers) => {
    Object.assign(getActivePSetup(), { showOpenArticleExtraOnTitleBox })
    Object.assign(getFolivoxConfig(), { readModeEnabled: true })
    const page = newPage(1)
    const article = newArticle(page, 1, [0, 0, 400, 600])
    article.setTitleBox(new TitleBox(20, 40, 200, 60))
    const { container } = await render(
      <PageExtra
        page={page}
        edition={newIssue(page).getEditionModel()}
        size={SIZE}
        pageSize={SIZE}
        zoom={zoom}
      />,
    )
    // Measured from the corner of the layer, so that its place in the window doesn't matter.
    const drawn = [...(container.firstElementChild?.children ?? [])].map(marker => {
      const { left, top } = marker.getBoundingClientRect()
      const layer = container.firstElementChild?.getBoundingClientRect()
      return [left - (layer?.left ?? 0), top - (layer?.top ?? 0)]
    })
    // The page has its printed size here, so the marker lies at the title box's own 20 and 40.
    // With no markers expected, both lists are empty.
    expect(drawn).toEqual(Array(markers).fill([20, 40]))
  },
)
