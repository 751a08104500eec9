/** The panes in which a reader finds a page or an article. */
import { View } from 'react-native'
import { beforeEach, expect, inject, test, vi } from 'vitest'
import { userEvent } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { EventRegister } from '../../../lib/core/EventRegister'
import { openPaper } from '../../../lib/core/testPaper'
import type { Edition } from '../../../lib/store/model/Edition'
import { EPaperImage } from '../../../lib/store/model/EPaperImage'
import { newArticle, newIssue, newPage } from '../pages-layout-manager/testPages'
import { Header } from './models/Header'
import { FolivoxSearch } from './search/FolivoxSearch'
import { FolivoxThumbnail } from './thumbnails/FolivoxThumbnail'

const navigation = { navigate() {} }

beforeEach(() => openPaper(inject('paper'), 'sample.showEditionThumbs=1'))

test('a word in the middle of an article finds it', async () => {
  const pages = [newPage(1), newPage(2)]
  pages.forEach((page, index) => {
    const article = newArticle(page, 1, [0, 0, 100, 100])
    article.setType('Editorial')
    article.setTitle(`Story ${index + 1}`)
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
  expect(onItemClick).toHaveBeenCalledWith('the SWAN', 0, [
    { page: 'A2', article: pages[1]?.getArticles()[0] },
  ])
  await expect.element(screen.getByText('Story 1')).not.toBeInTheDocument()
})

test('of a hundred pages the one that is read is in view; any other is a tap away', async () => {
  const pages = Array.from({ length: 100 }, (_, index) => {
    const page = newPage(index + 1)
    page.setPage(`A${index + 1}`)
    page.setShownPage(`A${index + 1}`)
    page.setSection('News')
    return page
  })
  const [onItemClick, onClose] = [vi.fn(), vi.fn()]
  const listener = EventRegister.on('ON_THUMBNAIL_CLOSE', onClose)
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
  const current = screen.getByRole('button', { name: /A60$/ })
  await expect.element(current).toBeInViewport()
  await expect.element(current).toHaveAttribute('aria-current', 'page')
  await expect.poll(() => downloadImageMethod).toHaveBeenCalledWith(pages[59], expect.any(EPaperImage))

  await screen.getByRole('button', { name: /A61$/ }).click()
  expect(onItemClick).toHaveBeenCalledWith(pages[60])
  await screen.unmount()
  expect(onClose).toHaveBeenCalledOnce()
  EventRegister.rm(listener)
})
