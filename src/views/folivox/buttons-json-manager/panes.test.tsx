/** The panes in which a reader finds a page or an article. */
import { View } from 'react-native'
import { beforeEach, expect, inject, test, vi } from 'vitest'
import { userEvent } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { pause } from '../../../../tools/pause'
import { networkReturn } from '../../../host/network/networkReturn'
import { Header } from '../../../lib/buttons/models/Header'
import { EventRegister } from '../../../lib/core/EventRegister'
import { openPaper } from '../../../lib/core/testPaper'
import { ShortcutManager } from '../../../lib/shortcuts/ShortcutManager'
import type { Edition } from '../../../lib/store/model/Edition'
import { EPaperImage } from '../../../lib/store/model/EPaperImage'
import { newArticle, newIssue, newPage } from '../pages-layout-manager/testPages'
import { FolivoxSearch } from './search/FolivoxSearch'
import { FolivoxThumbnail } from './thumbnails/FolivoxThumbnail'
import { SmallPagesView } from './thumbnails/SmallPagesView'

/**
 * Renders the search pane and the pane of small pages in a browser and uses them as a reader
 * would, by typing, tapping, scrolling and pressing keys. The issues are built from test pages and
 * articles, and callbacks are mocks, so a test can tell what a pane hands to its surroundings.
 * Where the position in a list matters, a View of fixed size surrounds the pane, since what is in
 * view depends on it. Listeners that a test registers with a shared register are removed at its
 * end.
 */
const navigation = { navigate() {} }

// The result is returned, so Vitest waits for it if it is a promise before the test begins.
beforeEach(() => openPaper(inject('paper'), 'sample.showEditionThumbs=1'))

test('a word in the middle of an article finds it', async () => {
  const pages = [newPage(1), newPage(2)]
  pages.forEach((page, index) => {
    const article = newArticle(page, 1, [0, 0, 100, 100])
    article.setType('Editorial')
    article.setTitle(`Story ${index + 1}`)
    // Two spaces stand before the last word, while the search below has one space and capitals:
    // neither the case nor the width of a gap may matter.
    article.setHtml(`<p>Nobody saw the  ${index ? 'swan' : 'lighthouse'} coming.</p>`)
    page.setShownPage(`A0${index + 1}`)
  })
  const edition = newIssue(...pages).getEditionModel() as Edition
  const onItemClick = vi.fn()
  const props = { navigation, issueText: 'Today', model: new Header(), onClose() {}, onItemClick }
  const screen = await render(<FolivoxSearch {...props} edition={edition} />)

  await screen.getByRole('textbox').fill('the SWAN')
  await userEvent.keyboard('{Enter}')
  await screen.getByText('Story 2').click()
  // The 0 is the place among the results, not among the pages: only the second page matches. Its
  // label "A02" arrives as "A2", without the zero.
  expect(onItemClick).toHaveBeenCalledWith('the SWAN', 0, [
    { page: 'A2', article: pages[1]?.getArticles()[0] },
  ])
  await expect.element(screen.getByText('Story 1')).not.toBeInTheDocument()
})

test('who comes back to a result and searches for something else sees the first one', async () => {
  const page = newPage(1)
  // Sixty results are more than 600 points of height can show, so the list has to scroll to reach
  // the later ones. Index 46 is "Story 47".
  const articles = Array.from({ length: 60 }, (_, index) => {
    const article = newArticle(page, index + 1, [0, 0, 100, 100])
    article.setType('Editorial')
    article.setTitle(`Story ${index + 1}`)
    article.setHtml('<p>A swan and a lighthouse.</p>')
    return article
  })
  const props = { navigation, issueText: 'Today', model: new Header(), onClose() {}, onItemClick() {} }
  const found = { edition: newIssue(page).getEditionModel() as Edition, searchedTerm: 'swan' }
  const screen = await render(
    <View style={{ width: 400, height: 600 }}>
      <FolivoxSearch {...props} {...found} startArticle={articles[46]} />
    </View>,
  )
  await expect.element(screen.getByText('Story 47')).toBeInViewport()
  await screen.getByRole('textbox').fill('lighthouse')
  await userEvent.keyboard('{Enter}')
  // Without exact the text would also match "Story 10" to "Story 19".
  await expect.element(screen.getByText('Story 1', { exact: true })).toBeInViewport()
})

/**
 * The labels run from A1 to A100, so the page at index 59 is A60.
 */
function hundredPages() {
  return Array.from({ length: 100 }, (_, index) => {
    const page = newPage(index + 1)
    page.setPage(`A${index + 1}`)
    page.setShownPage(`A${index + 1}`)
    page.setSection('News')
    return page
  })
}

test('of a hundred pages the one that is read is in view; any other is a tap away', async () => {
  const pages = hundredPages()
  const [onItemClick, onClose] = [vi.fn(), vi.fn()]
  const listener = EventRegister.on('ON_THUMBNAIL_CLOSE', onClose)
  // Gives an image without content at once, so the test needs no server.
  const downloadImageMethod = vi.fn(async () => new EPaperImage())
  const size = { width: 400, height: 700 }
  const screen = await render(
    <View style={size}>
      <FolivoxThumbnail
        {...{ navigation, onItemClick, downloadImageMethod, size }}
        newspaper={newIssue(...pages)}
        currentPageId={60}
      />
    </View>,
  )
  // The expression is tied to the end of the name, since other words may stand before the label.
  const current = screen.getByRole('button', { name: /A60$/ })
  await expect.element(current).toBeInViewport()
  await expect.element(current).toHaveAttribute('aria-current', 'page')
  await expect.poll(() => downloadImageMethod).toHaveBeenCalledWith(pages[59], expect.any(EPaperImage))

  await screen.getByRole('button', { name: /A61$/ }).click()
  expect(onItemClick).toHaveBeenCalledWith(pages[60])
  // The close event is expected once, and the count is taken only after the pane has gone.
  await screen.unmount()
  expect(onClose).toHaveBeenCalledOnce()
  EventRegister.rm(listener)
})

test('who has scrolled through the small pages finds his place again when they are laid out anew', async () => {
  const view = new SmallPagesView()
  const newspaper = newIssue(...hundredPages())
  // The key changes with the width, so React builds a new pane instead of updating the old one.
  // Only what is kept in the shared view can carry the reader's place across.
  const pane = (size: { width: number; height: number }) => (
    <View key={size.width} style={size}>
      <FolivoxThumbnail
        {...{ navigation, newspaper, size, view }}
        currentPageId={10}
        onItemClick={() => {}}
      />
    </View>
  )
  const screen = await render(pane({ width: 400, height: 700 }))
  const small = (label: string) => screen.getByRole('button', { name: new RegExp(`${label}$`) })
  await expect.element(small('A10')).toBeInViewport()
  await screen.rerender(pane({ width: 700, height: 400 }))
  await expect.element(small('A10')).toBeInViewport()

  let list = small('A10').element()
  // Climbs from the button to the first ancestor whose content is more than 1000 pixels taller
  // than itself, which is the element that scrolls. The next line can then move it by 3000.
  while (list.parentElement && list.scrollHeight <= list.clientHeight + 1000) list = list.parentElement
  list.scrollTop += 3000
  await expect.element(small('A10')).not.toBeInViewport()
  // Takes the first button that lies wholly within the height of 400 that the pane has at this
  // moment, and reads its label.
  const firstInView = () =>
    [...list.querySelectorAll('[role=button]')]
      .find(button => {
        const { top, bottom } = button.getBoundingClientRect()
        return top > 0 && bottom < 400
      })
      ?.getAttribute('aria-label')
  await expect.poll(firstInView).toBeTruthy()
  await pause(300)
  // The last word of the name is the page's label, such as "A45". If no button is in view, the
  // test fails here and doesn't go on with an empty label.
  const label = firstInView()?.split(' ').at(-1) ?? expect.fail()
  await screen.rerender(pane({ width: 400, height: 700 }))
  await expect.element(small(label)).toBeInViewport()
})

test('a small page that a tunnel has cost comes when the connection is back', async () => {
  let isOnline = false
  // Reads isOnline at each call: the first download gives undefined, a later one an image.
  const downloadImageMethod = vi.fn(async () => (isOnline ? new EPaperImage() : undefined))
  const size = { width: 400, height: 700 }
  await render(
    <View style={size}>
      <FolivoxThumbnail
        {...{ navigation, downloadImageMethod, size }}
        newspaper={newIssue(newPage(1))}
        onItemClick={() => {}}
      />
    </View>,
  )
  await expect.poll(() => downloadImageMethod).toHaveBeenCalledOnce()
  isOnline = true
  // The return of the network is told anew at each attempt, until the pane has asked a second
  // time. The exact count also shows that it doesn't ask more often than that by then.
  await expect
    .poll(() => {
      networkReturn.tell()
      return downloadImageMethod
    })
    .toHaveBeenCalledTimes(2)
})

test('a key that opens a small page is for nobody else', async () => {
  const [onItemClick, behind] = [vi.fn(), vi.fn()]
  const page = newPage(1)
  const size = { width: 400, height: 700 }
  // Stands for something behind the pane that wants the same key. It names no priority, while the
  // pane is given 2.
  const listener = {
    props: { shortcutEnabled: true },
    handleShortcut: () => [{ keys: ['O'], callback: behind }],
  }
  const id = ShortcutManager.register(listener)
  await render(
    <FolivoxThumbnail
      {...{ navigation, onItemClick, size }}
      newspaper={newIssue(page)}
      currentPageId={1}
      shortcutEnabled
      shortcutPriority={2}
    />,
  )
  // Goes straight to the manager, without a key event of the browser, so the outcome depends on
  // the registered listeners alone.
  ShortcutManager.onKeyDown({ combo: 'O', comboNoRL: 'O' })
  expect(onItemClick).toHaveBeenCalledWith(page)
  expect(behind).not.toHaveBeenCalled()
  ShortcutManager.unregister(id)
})
