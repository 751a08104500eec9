/*
 * Mounts the whole reader in a browser, on an issue of the sample paper, and drives it by presses,
 * app events, keys and a turned device. One manager, one status and one downloaded issue serve
 * every test, so whatever a test leaves in them reaches the next unless it is reset. `open` builds
 * a reader and hands out shortcuts to it; calling it again after `unmount` plays the return of the
 * reader to his issue. Much of what is checked settles only after a redraw, so tests poll for it,
 * while a plain `expect` demands that the state is right at once.
 */
import { createRef } from 'react'
import { type LayoutChangeEvent, View } from 'react-native'
import {
  afterAll,
  afterEach,
  beforeAll,
  beforeEach,
  describe,
  expect,
  onTestFinished,
  test,
  vi,
} from 'vitest'
import { userEvent } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { issueDate } from '../../../../sample-paper/issueDates'
import { pause } from '../../../../tools/pause'
import { listen } from '../../../host/keys/testHearing'
import { setLaunchSettings } from '../../../host/launch/LaunchSettings'
import { offline } from '../../../host/offline/Offline'
import { TestVoice } from '../../../host/speech/testVoice'
import { getAdsConfig } from '../../../lib/ads/AdsConfig'
import { InStoryAd } from '../../../lib/ads/InStoryAd'
import { InterstitialsHelper } from '../../../lib/ads/InterstitialsHelper'
import { ARTICLE_READ_ANALYTICS_COOL_DOWN, FolivoxArticleModes } from '../../../lib/analytics/analyticsNames'
import { sendFolivoxArticle } from '../../../lib/analytics/FolivoxAnalytics'
import { getEpaperLayoutConfig } from '../../../lib/buttons/EpaperLayoutConfig'
import type { PaperSettings } from '../../../lib/config/settings/paperSettings'
import { EventRegister } from '../../../lib/core/EventRegister'
import { getActivePSetup, getAudio, getFolivoxConfig } from '../../../lib/core/Services'
import type { NewspaperManager } from '../../../lib/issues/newspaper/NewspaperManager'
import { emptyDevice, endManager, startManager } from '../../../lib/issues/newspaper/testManager'
import type { NewspaperStatus } from '../../../lib/issues/purge/NewspaperStatus'
import { restartWhenFree } from '../../../lib/navigation/holdRestart'
import type { EPaperArticle } from '../../../lib/store/model/EPaperArticle'
import type { Page } from '../../../lib/store/model/Page'
import { NewspaperIssue } from '../../../lib/store/NewspaperIssue'
import { DeviceUtils } from '../../../lib/utils/DeviceUtils'
import { followKeys } from '../../shared/shortcuts/followKeys'
import { FolivoxLayoutManager } from './FolivoxLayoutManager'

// With `spy` the real functions still run and their calls are recorded, so a test can count
// reports without replacing them.
vi.mock(import('../../../lib/analytics/FolivoxAnalytics'), { spy: true })

/**
 * Width below height counts as portrait, so 400 by 600 is upright and 600 by 400 lies on its side.
 * No test may change these two objects, as they are also the expected sizes.
 */
const upright = { width: 400, height: 600 }
const onSide = { width: 600, height: 400 }

let manager: NewspaperManager
let status: NewspaperStatus

// Done once, because the issue has to be there before any reader is mounted: `open` takes its
// pages and articles from it. A test that puts another issue in its place must bring this one
// back.
beforeAll(async () => {
  await offline.start()
  await emptyDevice()
  manager = await startManager()
  // `expect.fail` throws, so a missing status ends the run here, and the variable needs no check
  // for undefined later on.
  status = manager.status ?? expect.fail()
  await manager.downloadNewspaper(issueDate(0), 'Main')
  await getEpaperLayoutConfig().init(getActivePSetup(), 0, false)
})
afterAll(endManager)

// An article or a layout that was left open is found again by the next reader. Without the reset a
// test would start where the one before it stopped, and not on the pages.
beforeEach(async () => {
  await status.reset()
  await getFolivoxConfig().init()
  hold(upright)
})
// Spies made with `vi.spyOn` are taken back here, even when a test has failed halfway. The calls
// recorded by the mocked analytics are another matter: tests that count them clear them first.
afterEach(() => {
  setLaunchSettings()
  vi.restoreAllMocks()
})

/**
 * Changes the device without telling anybody. A test that starts on its side calls this before
 * `open`, which gives the surface the size of the safe area, and that is worked out here from the
 * new dimensions.
 */
function hold(size: typeof upright): void {
  DeviceUtils.screenDimensions = { ...size, isPortrait: size.height > size.width }
  DeviceUtils.setSafeAreaFromScreenDimensions()
}

/**
 * The new dimensions are in place before the event goes out, so a listener that asks `DeviceUtils`
 * gets the same answer as from the event. The element around the reader keeps its old size;
 * `turnSurface` changes that as well.
 */
function turn(size: typeof upright): void {
  hold(size)
  const orientation = size.height > size.width ? 'PORTRAIT' : 'LANDSCAPE'
  EventRegister.emit('ON_ORIENTATION_CHANGE', { ...DeviceUtils.screenDimensions, orientation })
}

/**
 * What each test starts from unless it says otherwise. `enableVmodeAndFitOrientation` matters for
 * `startInFitMode`: where the read mode can't be enabled, it makes the reader start with whole
 * pages on a device that lies on its side.
 */
const SETUP = { startInIndexMode: '0', enableVmodeAndFitOrientation: true, tocStyle: 'list' }

/**
 * Settings are written before the reader is rendered, as it chooses its first layout from them.
 * `SETUP` goes in first, so what a test passes wins over it, and its three keys have the same
 * values again at the next call.
 */
async function open(device: 'phone' | 'tablet' = 'phone', setup: Partial<PaperSettings> = {}) {
  setLaunchSettings({ tablet: device === 'tablet' })
  Object.assign(getActivePSetup(), { ...SETUP, ...setup })
  const ref = createRef<FolivoxLayoutManager>()
  const screen = await render(
    <View style={DeviceUtils.getSafeArea()}>
      <FolivoxLayoutManager ref={ref} navigation={{ navigate: vi.fn() }} currentNewspaperManager={manager} />
    </View>,
  )
  const reader = ref.current ?? expect.fail()
  // Presses count as coming from the footer unless a test says otherwise.
  const press = (action: string, fromFooter = true) => reader.onItemPress({ action }, { fromFooter })
  const layout = () => reader.layoutFlexManager.getLayout()
  // `article` is the first text of the first page and `other` the first text of the second. Tests
  // rely on their standing on different pages: going from one to the other has to change the page
  // as well.
  const [first, second] = reader.getCurrentEdition()?.getPages() ?? []
  const [article] = first?.getArticles().filter(one => one.isText()) ?? []
  const [other] = second?.getArticles().filter(one => one.isText()) ?? []
  if (!article || !other) throw new Error('The sample paper has no articles')
  /** The surface first, as in most browsers. */
  const turnSurface = async (size: typeof upright) => {
    // The `View` rendered above, whose inline size stands for the window. The reader inside
    // measures it by itself, so nothing needs to be passed on.
    const surface = screen.container.firstElementChild as HTMLElement
    Object.assign(surface.style, { width: `${size.width}px`, height: `${size.height}px` })
    await new Promise(requestAnimationFrame)
    turn(size)
  }
  return { reader, press, layout, article, other, turnSurface, ...screen }
}

describe('back', () => {
  // The article is still open when the first reader is unmounted, so the second one starts in it.
  // Going back there also clears what was remembered, which the third reader shows by starting on
  // the pages.
  test('leads from an article that was left open to the pages, for good, and then out', async () => {
    const { reader, article, unmount } = await open()
    reader.articles.onIndexOpenArticle(article)
    await unmount()

    const again = await open()
    expect(again.layout()).toBe('article')
    expect(again.reader.place.getCurrentArticle()?.equals(article)).toBe(true)
    // Arrays are filled from left to right, so the layout is read after the step back. The same
    // order is used in the checks further down. False from `handleBack` means that the reader has
    // no step left and the app may leave the issue.
    expect([again.reader.handleBack(), again.layout()]).toEqual([true, 'browse'])
    expect(again.reader.handleBack()).toBe(false)
    await again.unmount()
    expect((await open()).layout()).toBe('browse')
  })

  // Three layouts lie on each other here: the article, the search, and the article that was found.
  // Two steps back must bring the first article and also its page, though the result had moved the
  // pages to the second one.
  test('leads from a result to the article before it, with its own page beside it from the first moment', async () => {
    hold(onSide)
    const { reader, press, layout, article, other } = await open('tablet')
    reader.articles.onIndexOpenArticle(article)
    await expect.poll(() => reader.getCurrentPageId()).toBe(article.getPageId())
    press('openSearch')
    // The results are handed in, so no real search has to run: position 0 picks the only item.
    reader.articles.onSearchPress('the', 0, [{ article: other }])
    expect(reader.getCurrentPageId()).toBe(other.getPageId())
    reader.handleBack()
    reader.handleBack()
    // Read without polling on purpose: if the page followed a moment later, the reader would first
    // see the wrong one beside his article.
    expect([layout(), reader.getCurrentPageId()]).toEqual(['article', article.getPageId()])
  })

  // An index that is opened over an article starts at the section of that article, one level down.
  // The first step back therefore stays in the index, the second closes it and the third closes
  // the article.
  test('leads from the index to the section of the article, and to the article itself', async () => {
    const { reader, press, layout, article } = await open()
    reader.articles.onIndexOpenArticle(article)
    press('openIndex')
    // The numbers only count the steps; layout and level are noted after each one.
    const steps = [1, 2, 3].map(() => {
      reader.handleBack()
      return [layout(), reader.place.indexLevel]
    })
    expect(steps).toEqual([
      ['index', 2],
      ['article', 2],
      ['browse', 2],
    ])
  })
})

// Covers both directions: on the way in each layout is announced by its title, and on the way back
// the focus returns to the button that had led on.
test('who can’t see the screen hears once what has opened, and comes back to where he was', async () => {
  const heard = listen()
  const { reader, article, getByRole } = await open()
  await expect.poll(() => heard).toEqual([`The Ellory Tidings, ${reader.getIndexTitle()}`])
  // Emptied in place, because `listen` goes on writing into this very array. A new array would
  // stay empty.
  heard.length = 0
  const button = (name: string) => getByRole('button', { name, exact: true }).first()
  const section = reader.getCurrentEdition()?.getPageByArticle(article)?.getSection() ?? expect.fail()
  const titles = [`Index, ${reader.getIndexTitle()}`, section, article.getTitle()]
  // At step 0 one title must have been heard, at step 1 two, at step 2 three. The whole list is
  // compared, so a title that is announced twice fails as well.
  for (const [step, name] of ['Index', section, article.getTitle()].entries()) {
    await button(name).click()
    await expect.poll(() => heard).toEqual(titles.slice(0, step + 1))
  }
  // The same three buttons in reverse: each step back uncovers the layout in which that button was
  // pressed.
  for (const name of [article.getTitle(), section, 'Index']) {
    reader.handleBack()
    await expect.element(button(name)).toHaveFocus()
  }
  // Still the three titles from the way in: where the focus returns to a button, no title is
  // announced again.
  expect(heard).toEqual(titles)

  // From the small pages he comes back to another page.
  heard.length = 0
  await button('Pages').click()
  await expect.poll(() => heard).toEqual(['Pages'])
  await button('Page A6').click()
  await expect.poll(() => heard).toEqual(['Pages', 'Page A6'])
})

// The second press changes no layout, so an announcement that hangs on a change would stay out.
// The title must be heard once after the first press and twice after the second.
test('who asks for the contents that are open already is led to them', async () => {
  const heard = listen()
  const { reader, press } = await open()
  const title = `Index, ${reader.getIndexTitle()}`
  for (const times of [1, 2]) {
    press('openIndex')
    // Between the rounds the focus is taken away, so the second press has to lead the reader into
    // the contents again instead of finding him there.
    await expect.poll(() => heard.filter(words => words === title)).toHaveLength(times)
    ;(document.activeElement as HTMLElement).blur()
  }
})

// After the first Enter the focus has left the button for the new text, so the second Enter is
// pressed inside the article and must still lead on. The expected titles are items 1 and 2 of the
// list, counted from the open article at 0.
test('who turns to the next article by a button goes on in its text, or by Enter to the one after it', async () => {
  const { reader, article, getByRole } = await open()
  reader.articles.onIndexOpenArticle(article)
  const text = (title = '') => getByRole('article', { name: title, exact: true })
  await expect.element(text(article.getTitle())).toHaveFocus()
  const next = getByRole('button', { name: 'Next article', exact: true })
  ;(next.element() as HTMLElement).focus()
  // Waiting for the focus in each round matters: a second Enter that came too early would still
  // hit the button.
  for (const place of [1, 2]) {
    await userEvent.keyboard('{Enter}')
    await expect.element(text(reader.articleLayoutManager?.list.items[place]?.getTitle())).toHaveFocus()
  }
})

test('Escape leads from the buttons to the open article', async () => {
  // `followKeys` returns the function that ends it, and this is run even if the test fails, so
  // later tests don't have the key handling twice.
  onTestFinished(followKeys())
  const { reader, article, getByRole } = await open()
  reader.articles.onIndexOpenArticle(article)
  const text = getByRole('article', { name: article.getTitle(), exact: true })
  await expect.element(text).toHaveFocus()
  // Only what keys have led to is marked.
  await userEvent.keyboard('{Tab}')
  ;(getByRole('button', { name: 'Index', exact: true }).element() as HTMLElement).focus()
  // The article stays open: with the focus on a button, Escape first brings the reader back into
  // the text.
  await userEvent.keyboard('{Escape}')
  await expect.element(text).toHaveFocus()
})

/** In the contents, with the row of its article. */
async function openSection() {
  const opened = await open()
  const { reader, article, getByRole } = opened
  // A name can belong to several buttons, for instance in the contents and elsewhere on the
  // screen; the first one is taken.
  const button = (name: string) => getByRole('button', { name, exact: true }).first()
  const section = reader.getCurrentEdition()?.getPageByArticle(article)?.getSection() ?? expect.fail()
  await button('Index').click()
  await button(section).click()
  const row = button(article.getTitle())
  // The row has to be drawn before callers focus it.
  await expect.element(row).toBeVisible()
  return { ...opened, row }
}

// The article is opened by a call and not by a click on the row, so the reader must have
// remembered by himself where the focus was.
test('who opens an article by his voice is back at its row when it closes', async () => {
  const { reader, article, layout, row } = await openSection()
  const element = row.element() as HTMLElement
  element.focus()
  reader.articles.onIndexOpenArticle(article)
  await expect.poll(layout).toBe('article')
  // Without this wait the last check could pass although the focus had stayed on the row the whole
  // time.
  await expect.poll(() => document.activeElement === element).toBe(false)
  reader.handleBack()
  await expect.element(row).toHaveFocus()
})

// After closing, the reader looks for the place to which the focus belongs. If someone has moved
// on by himself meanwhile, that search must not pull him away.
test('who is back from an article and goes on to a row at once keeps his place there', async () => {
  const { reader, article, getByRole, layout, row } = await openSection()
  // By the name of its page, which is no button.
  reader.articles.onIndexOpenArticle(article)
  await expect.poll(layout).toBe('article')
  await expect.element(getByRole('article', { name: article.getTitle(), exact: true })).toHaveFocus()
  reader.handleBack()
  await expect.element(row).toBeVisible()
  ;(row.element() as HTMLElement).focus()
  // Leaves time for a late move of the focus, which would show only now.
  await pause(2500)
  await expect.element(row).toHaveFocus()
})

// `onArticleSelected` starts a timer, and the report is sent when it ends, provided that an
// article is still the open layout. Closing the article before that must keep the report back,
// while a second visit that lasts long enough counts once.
test('an article that is closed at once doesn’t count as read', async () => {
  const read = vi.mocked(sendFolivoxArticle)
  const { reader, article } = await open()
  const isThere = () => expect.poll(() => reader.articleLayoutManager).toBeTruthy()
  reader.articles.onIndexOpenArticle(article)
  await isThere()
  // Called by hand so that the timer is certainly running, whether or not the pane has already
  // come to rest on the article.
  reader.articles.onArticleSelected(article, 'text')
  read.mockClear()
  reader.handleBack()
  // A little longer than the timer, so a report that was not held back would have arrived.
  await pause(ARTICLE_READ_ANALYTICS_COOL_DOWN + 100)
  expect(read).not.toHaveBeenCalled()
  reader.articles.onIndexOpenArticle(article)
  await isThere()
  await expect.poll(() => read.mock.calls.length).toBe(1)
})

// Unlike in the test before, the article is still the open layout when the reader is unmounted.
// The check inside the timer would let the report pass, so the timer itself has to be cleared.
test('nor does one that is left at once for the news', async () => {
  const read = vi.mocked(sendFolivoxArticle)
  const { reader, article, unmount } = await open()
  reader.articles.onIndexOpenArticle(article)
  reader.articles.onArticleSelected(article, 'text')
  await unmount()
  read.mockClear()
  await pause(ARTICLE_READ_ANALYTICS_COOL_DOWN + 100)
  expect(read).not.toHaveBeenCalled()
})

describe('back returns to where a link was pressed', () => {
  // The wait for the pager decides which way the link takes: with a pager `goToPage` moves it,
  // without one it opens the pages anew. The fifth page is far enough from the first not to be in
  // view.
  test('on a page', async () => {
    const { reader } = await open()
    await expect.poll(() => !!reader.pageLayoutManager).toBe(true)
    const from = reader.getCurrentPageId()
    const to = reader.getCurrentEdition()?.getPages()[4] ?? expect.fail()
    EventRegister.emit('FOLIVOX_ON_EXTRA_GO_TO_PAGE_PRESS', { page: to.getPage() })
    await expect.poll(() => reader.getCurrentPageId()).toBe(to.getPageId())
    expect(reader.handleBack()).toBe(true)
    await expect.poll(() => reader.getCurrentPageId()).toBe(from)
    // The link has added exactly one step, which the first call used up.
    expect(reader.handleBack()).toBe(false)
  })

  // A link to a page that is wholly in view moves nothing, so it must not add a step that seems to
  // do nothing when the reader goes back. Once the pages are enlarged the neighbour is no longer
  // wholly visible, and the same link counts.
  test('but not after one to the page beside it, which was in view', async () => {
    hold(onSide)
    const { reader, press } = await open('tablet', { enableVmodeAndFitOrientation: false })
    await expect.poll(() => !!reader.pageLayoutManager).toBe(true)
    press('fitPageToggle')
    // The first page is skipped: the pair that matters consists of the second and the third.
    const [, left, right, next] = reader.getCurrentEdition()?.getPages() ?? []
    // At first the second page stands on the right. After the reader has turned to it, the third
    // one takes that place, and the two form the pair.
    await expect.poll(() => reader.pageLayoutManager?.infos?.right?.page).toBe(left)
    reader.setCurrentPageId(left?.getPageId() ?? expect.fail())
    await expect.poll(() => reader.pageLayoutManager?.infos?.right?.page).toBe(right)
    const follow = (page?: Page) =>
      EventRegister.emit('FOLIVOX_ON_EXTRA_GO_TO_PAGE_PRESS', { page: page?.getPage() ?? '' })
    // Keeps the history of this moment. The lengths below are compared with it, which works
    // because following a link puts a new array in its place instead of adding to this one.
    const { history } = reader.layoutFlexManager
    follow(right)
    expect(reader.layoutFlexManager.history).toEqual(history)
    const pager = reader.pageLayoutManager?.horizontalPagesManagerRef?.pagesViewPager
    pager?.zoomToCenter(1)
    await expect.poll(() => pager?.isScaled()).toBe(true)
    follow(right)
    expect(reader.layoutFlexManager.history).toHaveLength(history.length + 1)
    follow(next)
    // The page after the pair is out of view in any case, so this link adds the second step.
    expect(reader.layoutFlexManager.history).toHaveLength(history.length + 2)
  })

  test.each(['an article', 'a page'])('in an article, which leads to %s', async target => {
    const { reader, layout, article, other } = await open()
    // The title at the index of the pager, which is what the reader really sees. While there is no
    // pane or no pager the index is -1, and the result is undefined.
    const shown = () => {
      const { list, articleViewPager } = reader.articleLayoutManager ?? {}
      return list?.items[articleViewPager?.current?.state.index ?? -1]?.getTitle()
    }
    reader.articles.onIndexOpenArticle(article)
    await expect.poll(shown).toBe(article.getTitle())
    // Stands for the line to which the reader has scrolled. The link leads to another text with a
    // position of its own, and going back must bring this one again.
    status.setLastArticlePositionId('3')
    const page = reader.getCurrentEdition()?.getPageById(other.getPageId())?.getPage() ?? expect.fail()
    if (target === 'an article') {
      // The event carries the id as a string, and `goToArticle` turns it into a number.
      EventRegister.emit('FOLIVOX_ARTICLE_JUMP', { page, xmlId: `${other.getXmlId()}` })
      await expect.poll(shown).toBe(other.getTitle())
    } else {
      EventRegister.emit('FOLIVOX_ON_EXTRA_GO_TO_PAGE_PRESS', { page })
      await expect.poll(() => [layout(), reader.getCurrentPageId()]).toEqual(['browse', other.getPageId()])
    }
    expect([reader.handleBack(), layout()]).toEqual([true, 'article'])
    expect(status.getLastArticlePositionId()).toBe('3')
    await expect.poll(shown).toBe(article.getTitle())
    expect([reader.handleBack(), layout()]).toEqual([true, 'browse'])
  })
})

describe('the reader finds his article again', () => {
  const expectArticle = (reader: FolivoxLayoutManager, article: EPaperArticle) =>
    expect
      .poll(() => {
        // Two answers are compared at once: the article under the pager, and the one that the
        // reader holds to be chosen. Either could be right while the other still points to the
        // article before.
        const open = reader.articleLayoutManager?.articleViewPager.current?.state.index ?? -1
        const seen = reader.articleLayoutManager?.list.items[open]
        return [seen?.getTitle(), reader.place.getChosenArticle()?.getTitle()]
      })
      .toEqual([article.getTitle(), article.getTitle()])

  test('when he only looked for something else', async () => {
    const { reader, press, article } = await open()
    reader.articles.onIndexOpenArticle(article)
    await expectArticle(reader, article)
    press('openSearch')
    // Waits until the pane is gone. Otherwise the last check could be met by the old pane, which
    // had never left the article.
    await expect.poll(() => !!reader.articleLayoutManager).toBe(false)
    reader.place.search('What no article says')
    reader.handleBack()
    await expectArticle(reader, article)
  })

  // Both ways end in another article lying over the first one, and the history has to know them
  // apart. `expectArticle` in between makes sure that the second one was really shown.
  test.each(['openIndex', 'openSearch'])('when he has read another one meanwhile (%s)', async way => {
    const { reader, press, layout, article, other } = await open()
    reader.articles.onIndexOpenArticle(article)
    await expectArticle(reader, article)
    press(way)
    await expect.poll(() => !!reader.articleLayoutManager).toBe(false)
    if (way === 'openIndex') reader.articles.onIndexOpenArticle(other)
    else reader.articles.onSearchPress(other.getTitle(), 0, [{ article: other }])
    await expectArticle(reader, other)
    // The contents may need several steps, as they have levels of their own. Stopping at the pages
    // as well keeps the loop from running on if the article is missed; the check after it then
    // fails.
    do reader.handleBack()
    while (layout() !== 'article' && layout() !== 'browse')
    await expectArticle(reader, article)
  })

  test.each(['list', 'all_art'])(
    'after a look into the contents, beside which the pages went on (%s)',
    async tocStyle => {
      hold(onSide)
      const { reader, press, layout, other } = await open('tablet', { tocStyle })
      reader.articles.onIndexOpenArticle(other)
      await expectArticle(reader, other)
      press('openIndex')
      // Tells the reader that only pages 5 and 6 are near, while the article stands on the second.
      // Such a report normally makes him forget the chosen article, but this one lies behind Back
      // and has to be kept.
      reader.pages.onPageRangeChange([5, 6])
      // The two styles of contents need different numbers of steps, two at most. The bound ends
      // the loop if the index should not close.
      for (let time = 0; layout() === 'index' && time < 2; time++) reader.handleBack()
      await expectArticle(reader, other)
    },
  )

  // A turn draws the article anew, and the pane then reports it as selected again. As it is the
  // same article, `onArticleSelected` must leave the pages where they are and not bring back the
  // page of the article.
  test('in a turned device, beside the pages to which he had gone on', async () => {
    hold(onSide)
    const { reader, other, turnSurface } = await open('tablet', { articleModeDefaultFullscreenPortrait: '0' })
    reader.articles.onIndexOpenArticle(other)
    await expectArticle(reader, other)
    const far = reader.getCurrentEdition()?.getPages().at(-1)?.getPageId() ?? expect.fail()
    await expect.poll(() => !!reader.pageLayoutManager).toBe(true)
    reader.pageLayoutManager?.navigateToPage(far)
    // The pager moves step by step, so the test waits until it is well away from the second page
    // and only then notes where it stands.
    await expect.poll(() => reader.getCurrentPageId()).toBeGreaterThan(5)
    const page = reader.getCurrentPageId()
    await turnSurface(upright)
    await expect.poll(() => reader.layoutFlexManager.getSize()).toEqual(upright)
    await expectArticle(reader, other)
    expect(reader.getCurrentPageId()).toBe(page)
  })
})

// Results make a list of their own, through which the reader turns. Opening an article outside
// that list has to end the search, and so does clearing it, though there the article that was
// found stays the chosen one.
test('from an article that was found, another one beside it opens, and then all articles follow each other', async () => {
  hold(onSide)
  const { reader, press, article, other } = await open('tablet')
  const list = () => reader.articleLayoutManager?.list
  const find = async () => {
    press('openSearch')
    reader.articles.onSearchPress(article.getTitle(), 0, [{ article }])
    // While there is no pane yet the expression is undefined and not false, so this also waits
    // until the pane has been built.
    await expect.poll(() => list()?.items.includes(other)).toBe(false)
  }
  await find()
  reader.articles.onIndexOpenArticle(other)
  await expect.poll(() => list()?.current === other).toBe(true)
  expect(list()?.items).toContain(article)

  await find()
  reader.callbacks.onArticleClearSearch()
  await expect.poll(() => list()?.items.includes(other)).toBe(true)
  await expect.poll(() => reader.place.getChosenArticle()).toBe(article)
})

// The place of a tap belongs to the article that was tapped. Choosing that article keeps it, and
// choosing another one makes it worthless, as the pages would be enlarged at the wrong spot.
test('pages open enlarged where the article was tapped, and not for another one to which the reader has gone on', async () => {
  const { reader, article, other } = await open()
  const tap = { x: 1, y: 2, width: 400, height: 600, index: 0 }
  reader.place.tapArticle(article, tap)
  reader.place.chooseArticle(article)
  expect(reader.place.getTap(true)).toBe(tap)
  reader.place.chooseArticle(other)
  expect(reader.place.getTap(true)).toBeUndefined()
})

// Only the event arrives here, and the element keeps its upright size. The reader must not wait
// for a measurement forever: once the change counts as finished he has taken the dimensions of the
// device.
test('under another screen, where the surface tells nothing, the reader takes the shape of the turned device', async () => {
  const { reader } = await open()
  await expect.poll(() => !!reader.pageLayoutManager).toBe(true)
  turn(onSide)
  await expect.poll(() => reader.layoutFlexManager.isChangingOrientation()).toBe(false)
  expect(reader.layoutFlexManager.getSize()).toEqual(onSide)
})

// Checks both ends of the car mode, by opening the pages and by leaving the issue. In either case
// the voice control has to be stopped, or it would go on listening without the buttons that belong
// to it.
test('the car mode ends with the pages, which have no buttons there', async () => {
  const stopListening = vi.spyOn(getAudio().voiceManager, 'stop')
  const { reader, press, layout, unmount } = await open('phone', { useCarMode: true })
  press('openCarMode')
  expect([layout(), reader.layoutFlexManager.getFooterStyle()]).toEqual(['index', undefined])
  expect(stopListening).not.toHaveBeenCalled()
  reader.openBrowseMode()
  expect([layout(), reader.layoutFlexManager.isCarModeEnabled()]).toEqual(['browse', false])
  expect(reader.layoutFlexManager.getFooterStyle()).toBeDefined()
  await vi.waitFor(() => expect(stopListening).toHaveBeenCalledOnce())

  press('openCarMode')
  await vi.waitFor(() => expect(layout()).toBe('index'))
  // The count starts at zero again, so the last line sees only the call that unmounting makes.
  stopListening.mockClear()
  await unmount()
  expect(stopListening).toHaveBeenCalledOnce()
})

test('no restart of the app ends the car mode', async () => {
  // Answers each postponed action at once. What still holds back the restart after that is the car
  // mode, as its end lets the restart through.
  const screen = EventRegister.on('ON_POSTPONE_ACTION', ({ resolve }) => resolve())
  onTestFinished(() => EventRegister.rm(screen))
  const { reader, press } = await open('phone', { useCarMode: true })
  press('openCarMode')
  // `forceUpdate` calls back when React has committed the update, so the layout of the car mode is
  // in place before the voice is ended.
  await new Promise<void>(resolve => reader.forceUpdate(resolve))
  // The voice and the commands rest, as during a call.
  await getAudio().ttsDestroy()
  const restart = vi.fn()
  restartWhenFree(restart)
  // Long enough for a restart that nothing holds back to be called.
  await pause(1500)
  expect(restart).not.toHaveBeenCalled()
  reader.openBrowseMode()
  await expect.poll(() => restart.mock.calls.length).toBe(1)
})

// Each orientation keeps its choice under its own key. Switching the fit mode off while upright
// must hold after two turns, though the pages are taken down and built anew in between.
test('a turned device shows its pages again, each way as the reader left them', async () => {
  const { reader, press, layout } = await open('phone')
  await vi.waitFor(() => expect(reader.pageLayoutManager).toBeTruthy())
  // With the fit mode on, one page is shown whatever the orientation.
  expect([reader.fit.getFitMode(), reader.fit.getNumberOfPagesToShow()]).toEqual([true, 1])
  press('fitPageToggle')
  await vi.waitFor(() => expect(reader.fit.getFitMode()).toBe(false))

  turn(onSide)
  await vi.waitFor(() => expect(reader.pageLayoutManager).toBeNull())
  await vi.waitFor(() => expect(reader.pageLayoutManager).toBeTruthy())
  // On its side the reader starts without the fit mode, and as no text is open two pages stand
  // side by side.
  expect([reader.fit.getFitMode(), reader.fit.getNumberOfPagesToShow()]).toEqual([false, 2])

  turn(upright)
  await vi.waitFor(() => expect(reader.state.isLandscape).toBe(false))
  expect([layout(), reader.fit.getFitMode()]).toEqual(['browse', false])
})

describe('who turns the device finds again', () => {
  // The term and its results must outlive the new layout, but the focus must not return to the
  // field, as that would open the keyboard over the results. The second half does the same with a
  // word that is typed and not yet sent.
  test('what he has searched for, without a keyboard over it', async () => {
    const { reader, press, turnSurface, getByRole, getByText } = await open('tablet')
    press('openSearch')
    await getByRole('textbox').fill('bridge')
    await expect.element(getByRole('textbox')).toHaveValue('bridge')
    await userEvent.keyboard('{Enter}')
    await expect.element(getByText(/^bridge - \d+ results$/)).toBeVisible()
    await turnSurface(onSide)
    // The field is wider than 400 only after the new layout has been drawn, so the checks below
    // can't be met by the old one.
    await expect.poll(() => getByRole('textbox').element().clientWidth).toBeGreaterThan(upright.width)
    await expect.element(getByText(/^bridge - \d+ results$/)).toBeVisible()
    await expect.element(getByRole('textbox')).toHaveValue('bridge')
    expect(document.activeElement).toBe(document.body)

    await getByRole('textbox').fill('whe')
    await turnSurface(upright)
    await expect.poll(() => reader.layoutFlexManager.getSize()?.width).toBe(upright.width)
    // A late redraw could still put the earlier term into the field.
    await pause(100)
    await expect.element(getByRole('textbox')).toHaveValue('whe')
  })

  // A turn builds the rows of the contents anew, yet the section must come into view again. The
  // advertisement above them must survive as the same element, because a new one would be asked
  // for once more.
  test.each(['phone', 'tablet'] as const)('on a %s the section to which he has turned', async device => {
    vi.spyOn(getAdsConfig(), 'getEpaperTopIndexAd').mockReturnValue(new InStoryAd())
    vi.spyOn(getAdsConfig(), 'getAdView').mockReturnValue(<View testID="advertisement" />)
    const { reader, press, layout, turnSurface, getByText, getByTestId } = await open(device)
    press('openIndex')
    await getByText('Sport', { exact: true }).click()
    await expect.poll(() => reader.place.indexLevel).toBe(2)
    const advertisement = await vi.waitFor(() => getByTestId('advertisement').element())
    for (const size of [onSide, upright]) {
      // The element from before the turn. Once it is no longer connected, the new rows are there,
      // and the check of the viewport speaks of them.
      const row = getByText('Sport', { exact: true }).last().element()
      await turnSurface(size)
      await expect.poll(() => row.isConnected).toBe(false)
      await expect.element(getByText('Sport', { exact: true }).first()).toBeInViewport()
      expect(layout()).toBe('index')
      expect(getByTestId('advertisement').element()).toBe(advertisement)
    }
  })

  // Browsers load an iframe anew when it is put back into the page, which would lose the place in
  // the text. So the frames from before the turns have to be the ones that are still there after
  // both.
  test.each(['phone', 'tablet'] as const)('on a %s his article, which is not loaded anew', async device => {
    const { reader, article, turnSurface, container } = await open(device)
    reader.articles.onIndexOpenArticle(article)
    const text = () => reader.articleLayoutManager?.getCurrentPane()?.getText()
    await expect.poll(text).toBeTruthy()
    // `querySelectorAll` gives a fixed list: frames that are added later don't get into it, and
    // those taken out stay in it with `isConnected` false.
    const documents = container.querySelectorAll('iframe')
    for (const size of [onSide, upright]) {
      await turnSurface(size)
      await expect.poll(() => reader.layoutFlexManager.getSize()).toEqual(size)
    }
    expect(Array.from(documents, ({ isConnected }) => isConnected)).not.toContain(false)
    // An empty list would pass the line above without proving anything.
    expect(documents.length).toBeGreaterThan(0)
  })

  // On its side a tablet shows the contents next to the pages although nobody asked for them. Such
  // an index is no choice of the reader, so it goes when there is no room for it.
  test('only pages where the contents stood beside them by themselves', async () => {
    hold(onSide)
    const { layout, turnSurface } = await open('tablet')
    expect(layout()).toBe('index')
    await turnSurface(upright)
    expect(layout()).toBe('browse')
  })

  // The index that stood there by itself must not count as a step either: back leads from the
  // article straight to the pages, and after that out.
  test('the pages behind an article, where the contents stood beside them by themselves', async () => {
    hold(onSide)
    const { reader, layout, article, turnSurface } = await open('tablet')
    reader.articles.onIndexOpenArticle(article)
    await turnSurface(upright)
    expect(layout()).toBe('article')
    expect([reader.handleBack(), layout()]).toEqual([true, 'browse'])
    expect(reader.handleBack()).toBe(false)
  })

  test('pages without the mark of an article that he has closed', async () => {
    const { reader, article, turnSurface } = await open()
    await expect.poll(() => !!reader.pageLayoutManager).toBe(true)
    reader.articles.onIndexOpenArticle(article)
    reader.callbacks.onArticleClose()
    const hasMark = () => reader.place.getCurrentArticle() === article
    // Closing leaves the mark on the page at first, so the last line shows that the turn has taken
    // it away.
    expect(hasMark()).toBe(true)
    await turnSurface(onSide)
    await expect.poll(hasMark).toBe(false)
  })
})

// Choosing a section moves the pages once. If every redraw repeated that, the reader could not
// turn away from the section, so a redraw without a new choice has to leave the pages alone.
test('pages follow the section that is chosen beside them, and then stay where the reader turns them', async () => {
  hold(onSide)
  const { reader, press, getByText } = await open('tablet')
  press('openIndex')
  await expect.poll(() => !!reader.pageLayoutManager).toBe(true)
  await getByText('Sport', { exact: true }).click()
  await expect.poll(() => reader.place.getCurrentPage()?.getSection()).toBe('Sport')
  const last = reader.getCurrentEdition()?.getPages().at(-1)?.getPageId() ?? expect.fail()
  const chosen = reader.getCurrentPageId()
  reader.pageLayoutManager?.navigateToPage(last)
  // Waits until the pager has left the page of the section; the page noted next is the one that
  // the redraw has to keep.
  await expect.poll(() => reader.getCurrentPageId()).not.toBe(chosen)
  const turnedTo = reader.getCurrentPageId()
  // As at each return to the app.
  await new Promise<void>(resolve => reader.forceUpdate(resolve))
  expect(reader.getCurrentPageId()).toBe(turnedTo)
  // A new choice of section moves the pages again.
  reader.indexLayoutRef?.goToPreviousSection()
  await expect.poll(() => reader.getCurrentPageId()).not.toBe(turnedTo)
})

// A double truck is one page with two labels, here A4 and A5. An article on its right half brings
// A5, and one that reaches over both halves is shown from the left, at A4.
test('beside an article the pages show the half of a double truck on which it stands', async () => {
  hold(onSide)
  const { reader, press, turnSurface } = await open('tablet')
  const truck = reader
    .getCurrentEdition()
    ?.getPages()
    .find(page => page.isDoubleTruck())
  const find = (title: string) =>
    truck?.getArticles().find(article => article.getTitle().startsWith(title)) ?? expect.fail()
  // `onBoth` reaches over both halves, and `onRight` stands on the second one.
  const [onBoth, onRight] = [find('The Wend, from'), find('What goes past')]
  const label = () => reader.pageLayoutManager?.getLeftPage()
  press('openSearch')
  await expect.poll(() => !!reader.pageLayoutManager).toBe(false)
  reader.articles.onSearchPress('the', 0, [{ article: onRight }])
  await expect.poll(label).toBe('A5')
  reader.articles.onArticleSelected(onBoth, FolivoxArticleModes.TEXT)
  await expect.poll(label).toBe('A4')
  reader.articles.onArticleSelected(onRight, FolivoxArticleModes.TEXT)
  await expect.poll(label).toBe('A5')

  await turnSurface(upright)
  const isEnlarged = () => reader.pageLayoutManager?.horizontalPagesManagerRef?.pagesViewPager?.isScaled()
  // Both halves are in view.
  await expect.poll(() => reader.pageLayoutManager?.getRightPage()).toBe('A5')
  // With both halves in view there is nowhere to go for another article of the same page. Moving
  // the pager there would end the enlargement, so that serves as the sign that it has stayed
  // still.
  reader.pageLayoutManager?.horizontalPagesManagerRef?.pagesViewPager?.zoomToCenter(1)
  await expect.poll(isEnlarged).toBe(true)
  reader.articles.onArticleSelected(onBoth, FolivoxArticleModes.TEXT)
  await pause(100)
  expect(isEnlarged()).toBe(true)
  // By a double tap on the right half.
  reader.callbacks.onArticleClose({ x: 300, y: 100, width: 400, height: 300 }, truck)
  // The tap lies at 300 of 400, beyond the middle at 200, so the pages come back with the right
  // half.
  expect(reader.place.isInSecondHalf).toBe(true)
})

// The first reader is still mounted when the issue is replaced, and he even reports an article
// afterwards. That report must not be remembered for the new issue, whose reader starts on its
// first page.
test('a reader whose issue has made way leaves no trace in the next one', async () => {
  const before = await open()
  // The other tests need the first issue again, whether this one passes or not.
  onTestFinished(async () => {
    await manager.downloadNewspaper(issueDate(0), 'Main')
  })
  await manager.downloadNewspaper(issueDate(1), 'Main')
  before.reader.articles.onArticleSelected(before.other, FolivoxArticleModes.TEXT)

  const next = await open()
  expect(next.layout()).toBe('browse')
  expect(next.reader.getCurrentPageId()).toBe(next.article.getPageId())
})

/**
 * A copy of the issue, with the same contents but as another object, takes its place before the
 * old reader goes. The order counts: what he leaves behind has to be found by a reader of the new
 * version.
 */
async function reprint(leave: () => Promise<void>) {
  const older = manager.getCurrentNewspaper() ?? expect.fail()
  manager.issueOpening.showNewVersion(Object.assign(new NewspaperIssue(), older), older)
  await leave()
  return open()
}

// The new reader starts in the same layout and also knows the way out of it: one step back leads
// to the pages, as if he had opened the layout himself.
test.each([
  ['openIndex', 'index'],
  ['openThumbnail', 'thumbnail'],
])('a new version of the issue leaves the reader where he looks through it (%s)', async (action, layout) => {
  const { press, unmount } = await open()
  press(action)
  const next = await reprint(unmount)
  expect(next.layout()).toBe(layout)
  next.reader.handleBack()
  expect(next.layout()).toBe('browse')
})

// Goes through two new versions, one during the search and one in an article that was found. The
// second has to carry over the whole way back, from the article to the results and on to the
// pages.
test('who searches an issue that arrives in a new version searches on', async () => {
  const { reader, press, unmount, article } = await open()
  press('openSearch')
  reader.place.search('bridge')
  const next = await reprint(unmount)
  expect([next.layout(), next.reader.place.searchedTerm]).toEqual(['search', 'bridge'])

  next.reader.articles.onSearchPress('bridge', 0, [{ article }])
  const last = await reprint(next.unmount)
  expect([last.layout(), last.reader.place.foundWith]).toEqual(['article', 'bridge'])
  // If a step back were not handled, its entry would be false instead of a layout.
  const steps = [1, 2].map(() => last.reader.handleBack() && last.layout())
  expect(steps).toEqual(['search', 'browse'])
  expect(last.reader.place.searchedTerm).toBe('bridge')
  await last.unmount()
  // The reader had gone back to the pages before he left, so nothing of the search is opened
  // again.
  expect((await open()).layout()).toBe('browse')
})

/** The system ends apps that nobody sees, without a word. */
function sendAway(): void {
  // The first event reports the page as hidden, which is the last chance to store anything. The
  // second comes after the spy is gone and reports the real state. `restoreAllMocks` also takes
  // back other spies of a test, so set those up after this call.
  vi.spyOn(document, 'visibilityState', 'get').mockReturnValue('hidden')
  document.dispatchEvent(new Event('visibilitychange'))
  vi.restoreAllMocks()
  document.dispatchEvent(new Event('visibilitychange'))
}

// The two ways to leave differ in what can still be stored: unmounting ends the reader in order,
// while an app in the background may simply stop and must have stored everything by then.
test.each<[string, (unmount: () => Promise<void>) => unknown]>([
  ['comes back from the news', unmount => unmount()],
  ['starts the app again', sendAway],
])('who %s finds the text of his article as he left it', async (_, leave) => {
  const { reader, article, unmount } = await open()
  reader.articles.onIndexOpenArticle(article)
  status.setLastArticlePositionId('7.1')
  status.setLastArticleMode('graphic')
  await leave(unmount)
  await getFolivoxConfig().init()
  await status.init(getActivePSetup())
  // Shows that the status has really been started anew. The values checked at the end must come
  // from what was stored for the article, and not from memory.
  expect(status.getLastArticlePositionId()).toBe('0')
  await open()
  expect([status.getLastArticlePositionId(), status.getLastArticleMode()]).toEqual(['7.1', 'graphic'])
})

// After a turn the surface may change its height once more, for instance when bars appear. Each
// change draws the article again, and none of them may start the reading anew or stop it.
test('the voice reads on while the surface of a turned device settles, and waits when the article is left', async () => {
  const voice = new TestVoice()
  await getAudio().init('en')
  const { reader, article, turnSurface, container, unmount } = await open()
  // Waits for the size and then for the text, so reading and counting begin only when the pane is
  // there again.
  const isOpenIn = async (size: typeof upright) => {
    await expect.poll(() => reader.layoutFlexManager.getSize()).toEqual(size)
    await expect.poll(() => reader.articleLayoutManager?.getCurrentPane()?.getText()).toBeTruthy()
  }
  reader.articles.onIndexOpenArticle(article)
  await isOpenIn(upright)
  reader.articleLayoutManager?.reading.startTTS()
  await expect.poll(() => voice.texts).toHaveLength(1)
  voice.read(2)

  await turnSurface(onSide)
  await isOpenIn(onSide)
  // 380 instead of 400. Only the style changes, and no event tells of a turn.
  const settled = { ...onSide, height: onSide.height - 20 }
  Object.assign((container.firstElementChild as HTMLElement).style, { height: `${settled.height}px` })
  await isOpenIn(settled)
  // A single text since the beginning means that the voice has gone on with it and was not handed
  // a new one.
  expect([getAudio().ttsIsSpeaking(), voice.texts.length]).toEqual([true, 1])

  await unmount()
  // Paused and not ended, so the reader could go on; the test then ends it itself, since the audio
  // service is shared.
  expect(getAudio().ttsIsPaused()).toBe(true)
  await getAudio().ttsDestroy()
  // Restoring spies doesn't bring back stubbed globals, so this has to be done apart.
  vi.unstubAllGlobals()
})

// Between the event and the new measurement the two sizes disagree. The pages are taken down for
// that time, because a pager built then would have to be built again at once.
test('pages are never built for a size from before the turn', async () => {
  const { reader } = await open()
  await expect.poll(() => !!reader.pageLayoutManager).toBe(true)
  // The surface is late.
  turn(onSide)
  await expect.poll(() => !!reader.pageLayoutManager).toBe(false)
  // Read straight away: if no measurement came, the reader would in the end take the dimensions of
  // the device.
  expect(reader.layoutFlexManager.getSize()).toEqual(upright)
  // Plays the late measurement. Only now may the pager come back, and its width must be above 400,
  // that of the new shape.
  reader.measurement.onLayout({ nativeEvent: { layout: { x: 0, y: 0, ...onSide } } } as LayoutChangeEvent)
  await expect.poll(() => reader.pageLayoutManager?.props.size.width).toBeGreaterThan(upright.width)
})

describe('an article', () => {
  // With `highlightEnabled` the article opens from the callback of its mark, and it is the pages
  // that answer to it. Under the small pages nobody does, so neither the layout nor the remembered
  // article may change.
  test('counts as open only when it opens', async () => {
    const { reader, press, article } = await open()
    reader.place.comeToPage(article.getPageId())
    press('openThumbnail')
    // As long as the pager is there it could still answer and open the article.
    await expect.poll(() => !!reader.pageLayoutManager).toBe(false)
    reader.articles.openCurrentPageFirstArticle()
    expect([reader.layoutFlexManager.getLayout(), status.lastArticleId]).toEqual(['thumbnail', undefined])
  })

  // The listener answers in place of the pager and runs the callback at once. The first press has
  // none and only marks the article, with `toSelect` true; the second opens it, with `toSelect`
  // false.
  test('opens from its page once it is marked there, and its page is where the reader goes on', async () => {
    const { reader, layout, other } = await open()
    const marks: unknown[] = []
    const listener = EventRegister.on('FOLIVOX_ARTICLE_HIGHLIGHT', ({ toSelect, callback }) => {
      marks.push(toSelect)
      callback?.()
    })
    reader.articles.onArticlePress(other, undefined, false)
    expect([layout(), status.lastArticleId]).toEqual(['browse', undefined])
    reader.articles.onArticlePress(other, undefined, true)
    EventRegister.rm(listener)
    expect([layout(), reader.getCurrentPageId()]).toEqual(['article', other.getPageId()])
    expect(marks).toEqual([true, false])
  })

  // As long as the page of the article is among those in the middle, the choice holds. With 5 and
  // 6 there it is forgotten, since no article is open and none lies behind Back.
  test('is no longer the chosen one when the reader has left its page, or closed it', async () => {
    const { reader, article } = await open()
    reader.place.chooseArticle(article)
    reader.pages.onPageRangeChange([article.getPageId(), 2])
    expect(status.lastArticleId).toBeDefined()
    reader.pages.onPageRangeChange([5, 6])
    expect([status.lastArticleId, reader.place.getChosenArticle()]).toEqual([undefined, undefined])

    reader.articles.onIndexOpenArticle(article)
    reader.callbacks.onArticleClose()
    expect(status.lastArticleId).toBeUndefined()
  })

  // The term outlives the article and the return to the search, so the reader finds his results
  // again. Going to the index is something new and ends it.
  test('that was found keeps the search, until the reader does something else', async () => {
    const { reader, press, article } = await open()
    press('openSearch')
    reader.articles.onSearchPress('bridge', 0, [{ article }])
    expect([reader.layoutFlexManager.getLayout(), reader.place.searchedTerm]).toEqual(['article', 'bridge'])
    press('openSearch')
    expect(reader.place.searchedTerm).toBe('bridge')
    press('openIndex')
    expect(reader.place.searchedTerm).toBeUndefined()
  })

  // The first jump names a page that exists but an article that doesn't, and changes nothing. The
  // second finds its article although the label is written with more zeros than the sample paper
  // uses.
  test('opens from a link by the label of its page, whatever zeros that has', async () => {
    const { reader, layout, other } = await open()
    const xmlId = String(other.getXmlId())
    EventRegister.emit('FOLIVOX_ARTICLE_JUMP', { page: 'A2', xmlId: '99999' })
    expect(layout()).toBe('browse')
    EventRegister.emit('FOLIVOX_ARTICLE_JUMP', { page: 'A002', xmlId })
    expect([layout(), reader.place.getChosenArticle()]).toEqual(['article', other])
  })
})

// The advertisements are drawn once and then hidden behind an article, so the same elements come
// back with the pages. A reader who starts in an article has not seen any pages yet, and nothing
// may be drawn for them.
test('the advertisements around the pages come when these are seen, and stay behind an article', async () => {
  const ad = new InStoryAd()
  // The height is taken from the pages: with 50 above and 50 below, a pane of 600 leaves 500 for
  // them, beginning at 50.
  ad.setHeight(50)
  for (const place of ['getEpaperTopAd', 'getEpaperBottomAd'] as const)
    vi.spyOn(getAdsConfig(), place).mockReturnValue(ad)
  vi.spyOn(getAdsConfig(), 'getAdView').mockImplementation(() => (
    <View testID="advertisement" style={{ height: 50 }} />
  ))
  const { reader, article, getByTestId, unmount } = await open()
  const ads = () => getByTestId('advertisement').elements()
  // Hidden advertisements stay in the document, so being found there doesn't mean being seen.
  const shown = () => ads().filter(ad => ad.checkVisibility())
  await expect.poll(shown).toHaveLength(2)
  const first = shown()
  await expect.poll(() => !!reader.pageLayoutManager).toBe(true)
  reader.articles.onIndexOpenArticle(article)
  await expect.poll(() => reader.pageLayoutManager).toBeNull()
  expect(shown()).toEqual([])
  reader.openBrowseMode()
  await expect.poll(shown).toHaveLength(2)
  // Positions 0 and 1 in the earlier list prove that they are the same elements in the same order;
  // a newly drawn one would give -1.
  expect(shown().map(ad => first.indexOf(ad))).toEqual([0, 1])

  reader.articles.onIndexOpenArticle(article)
  await unmount()
  const again = await open()
  await pause(500)
  // Here the document itself is searched and not only what is visible, as even a hidden
  // advertisement would have been asked for.
  expect(ads()).toEqual([])
  again.reader.openBrowseMode()
  await expect.poll(ads).toHaveLength(2)
})

// Each advertisement is an iframe that notes when it loads. One that is built anew or moved in the
// document loads again, so after four turns each name may stand in the list just once.
test('no advertisement is asked for anew when a tablet is turned: neither over a page nor above its index', async () => {
  const asked: string[] = []
  const draw = (place: string) => <iframe title={place} srcDoc="Buy" onLoad={() => asked.push(place)} />
  const ad = new InStoryAd()
  ad.setHeight(50)
  vi.spyOn(getAdsConfig(), 'getEpaperTopIndexAd').mockReturnValue(ad)
  vi.spyOn(getAdsConfig(), 'getAdView').mockImplementation(() => draw('index'))
  const isFirst = (page?: Page) => page?.getPage() === 'A01'
  vi.spyOn(InterstitialsHelper, 'hasAdOverPage').mockImplementation(isFirst)
  // Told apart by page, so the neighbours of the first page get no advertisement when they are
  // drawn.
  vi.spyOn(InterstitialsHelper, 'getAdOverPage').mockImplementation(async (page, onOpen) => {
    if (!isFirst(page)) return undefined
    onOpen()
    return draw('page')
  })
  const { layout, turnSurface, getByTitle } = await open('tablet')
  for (const size of [onSide, upright, onSide, upright]) {
    await expect.element(getByTitle('page')).toBeVisible()
    await turnSurface(size)
    await expect.poll(layout).toBe(size === onSide ? 'index' : 'browse')
    if (size === onSide) await expect.element(getByTitle('index')).toBeVisible()
  }
  await expect.element(getByTitle('page')).toBeVisible()
  // Sorted, because it doesn't matter which of the two has loaded first.
  expect(asked.toSorted()).toEqual(['index', 'page'])
})

// The read mode needs both preferences. Each step changes one of them, and the layout has to
// follow at once, without the reader being built anew.
test('the reader’s new preferences change the layout that he comes back to', async () => {
  const config = getFolivoxConfig()
  Object.assign(config, { twoFingersTapToArticle: false, readModeEnabled: true })
  const { layout } = await open('tablet')
  const change = (changes: Partial<typeof config>) => {
    // A copy from before the change, as the event has to carry the old values and the object
    // itself is altered in the next line.
    const previousConfig = { ...config }
    Object.assign(config, changes)
    EventRegister.emit('FOLIVOX_CONFIG_CHANGE', { previousConfig })
    return layout()
  }
  expect(layout()).toBe('browse')
  expect(change({ twoFingersTapToArticle: true })).toBe('read')
  expect(change({ readModeEnabled: false })).toBe('browse')
  expect(change({ readModeEnabled: true })).toBe('read')
  expect(change({ twoFingersTapToArticle: false })).toBe('browse')
})

// On the pages either the fit button or the browse button is there, never both. In the index the
// browse button has to be there in any case, as it leads back to the pages.
test('on phones the fit button and the browse button share a place', async () => {
  const { reader, press } = await open('phone')
  const { mainFooter } = getEpaperLayoutConfig()
  const present = () =>
    ['fitPageToggle', 'openBrowse'].map(action => reader.buttons.isItemPresent({ action }))
  // Decides by hand whether the fit button is wanted, so the test doesn't depend on the
  // orientation or the settings.
  const shouldShow = vi.spyOn(reader.buttons, 'shouldShowFitButton')
  const footer = (...actions: string[]) =>
    mainFooter.setButtons(actions.map(action => ({ function: action })))

  footer('openOptionPageEditions', 'fitPageToggle', 'openBrowse')
  shouldShow.mockReturnValue(true)
  expect(present()).toEqual([true, false])
  shouldShow.mockReturnValue(false)
  expect(present()).toEqual([false, true])
  press('openIndex')
  expect(present()[1]).toBe(true)
})
