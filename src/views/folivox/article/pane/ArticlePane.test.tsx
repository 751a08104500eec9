/*
 * Mounts the article pane in a real browser at 400 by 600 and drives it as the pager does, through
 * its ref, or with simulated touches. Most tests go through `open`, which builds a long text,
 * waits until it is laid out, and hands back the pane, the last scroll offset it announced and the
 * screen. Scrolling is animated and reported by events, so results are polled for; fixed pauses
 * stand where something must not happen any more.
 */
import { createRef } from 'react'
import { flushSync } from 'react-dom'
import { View } from 'react-native'
import { beforeAll, beforeEach, expect, inject, onTestFinished, test, vi } from 'vitest'
import { render } from 'vitest-browser-react'
import { issueDate } from '../../../../../sample-paper/issueDates'
import { pause } from '../../../../../tools/pause'
import { drag } from '../../../../../tools/touch'
import { setLaunchSettings } from '../../../../host/launch/LaunchSettings'
import { offline } from '../../../../host/offline/Offline'
import { ACTIONS } from '../../../../lib/buttons/ACTIONS'
import { EventRegister } from '../../../../lib/core/EventRegister'
import { getActivePSetup, getFolivoxConfig } from '../../../../lib/core/Services'
import { openPaper } from '../../../../lib/core/testPaper'
import { NewspaperStatus } from '../../../../lib/issues/purge/NewspaperStatus'
import { TranslationManager } from '../../../../lib/issues/translation/TranslationManager'
import { VelmoraFileUtils } from '../../../../lib/store/VelmoraFileUtils'
import { AccessibilityListItem } from '../../buttons-json-manager/AccessibilityListItem'
import { newArticle, newIssue, newPage } from '../../pages-layout-manager/testPages'
import { ZoomDevice } from '../../pages-layout-manager/zoom/ZoomDevice'
import { FolivoxArticle } from '../FolivoxArticle'
import { ArticlePane, type ArticlePaneProps } from './ArticlePane'

/**
 * A key step is a third of this, 200, and a page step seven eighths, 525.
 */
const HEIGHT = 600
const TEXT = Array.from(
  { length: 40 },
  (_, i) => `<p class="abody">Paragraph ${i}. ${'Night. '.repeat(60)}</p>`,
)

beforeAll(async () => {
  await offline.start()
  ZoomDevice.init()
})
// The stylesheet comes last but before any drawing: the pane reads it in each render.
beforeEach(async () => {
  await openPaper(inject('paper'), 'sample')
  await getFolivoxConfig().init()
  await FolivoxArticle.initArticleTextCss()
})

type Markup = { before?: string; after?: string }

/**
 * The caller's props are spread last, so they replace the defaults. The offset stays 0 until a
 * scroll is announced. The listener doesn't look at the article's id and lives until the test
 * ends, so with two panes in one test, the older `offset` follows the newer pane as well.
 */
async function open({ before = '', after = '', ...props }: Partial<ArticlePaneProps> & Markup = {}) {
  const page = newPage(1)
  const article = newArticle(page, 12, [0, 0, 100, 100])
  article.setType('Editorial')
  article.setHtml(`<div id="content">${before}${TEXT.join('')}${after}</div>`)
  const newspaper = newIssue(page)
  const pane = createRef<ArticlePane>()
  const onTextLoaded = vi.fn()
  let offset = 0
  const listener = EventRegister.on('ARTICLE_SCROLL', ({ scrollYOffset }) => {
    offset = scrollYOffset
  })
  onTestFinished(() => EventRegister.rm(listener))
  const screen = await render(
    <View style={{ width: 400, height: HEIGHT }}>
      <ArticlePane
        ref={pane}
        index={0}
        {...{ page, article, newspaper, onTextLoaded }}
        edition={newspaper.getEditionModel()}
        navigation={{ navigate: () => {} }}
        defaultWidth={400}
        defaultHeight={HEIGHT}
        isActive={() => true}
        goNext={() => {}}
        goPrev={() => {}}
        {...props}
      />
    </View>,
  )
  await expect.poll(() => onTextLoaded.mock.calls.length).toBeGreaterThan(0)
  // The pane cuts its goal at the end of the content. With more than 2000 of text in a view of
  // 600, at least 1400 can be scrolled, enough for the longest way here, 1050.
  await expect.poll(() => screen.container.querySelector('iframe')?.clientHeight).toBeGreaterThan(2000)
  return { pane: pane.current as ArticlePane, offset: () => offset, screen }
}

// Both panes share one status: the first writes the paragraph into it, the second reads it back
// when it loads.
test('who turns the device finds the paragraph that he was reading, below the picture', async () => {
  const status = new NewspaperStatus()
  const getNewspaperStatus = () => status
  const picture = `${inject('paper')}/folivoxvol1/sample/smp/${issueDate(0)}/A01_0.pdf.0/img/picture_1.jpg`
  const before = `<img src="${picture}" width="600" height="472" onload="void 0"/>`
  const first = await open({ getNewspaperStatus, before, header: true })
  // Each step has to arrive before the next: 200, 400, 600. A precision of −1 allows a difference
  // of less than 5.
  for (const step of [1, 2, 3]) {
    first.pane.scrollDown()
    await expect.poll(first.offset).toBeCloseTo((step * HEIGHT) / 3, -1)
  }
  const paragraph = () => Math.floor(Number(status.getLastArticlePositionId()))
  // It is told some time after each step: only what stays is where he reads.
  let last = 0
  // Two looks in a row must agree, and 0 doesn't count, as nothing has been told by then. `last`
  // keeps the paragraph for the second half.
  const hasComeToRest = () => {
    const before = last
    last = paragraph()
    return last > 0 && last === before
  }
  await expect.poll(hasComeToRest, { interval: 500 }).toBe(true)
  // The old pane has to go first, since it would write to the same status.
  await first.screen.unmount()

  const second = await open({ getNewspaperStatus, before, header: true })
  await expect.poll(second.offset).toBeGreaterThan(HEIGHT / 2)
  // Where the text has come to rest, it is asked for its paragraph again.
  await pause(500)
  // How far the top of the text's frame lies above the visible area. Above 0, the reader is past
  // the picture and in the text itself.
  const frame = second.screen.container.querySelector('iframe')?.getBoundingClientRect().top ?? 0
  const top = second.screen.container.getBoundingClientRect().top - frame
  expect(top).toBeGreaterThan(0)
  expect(paragraph()).toBe(last)
  // Shows that the paragraph is still being told, and isn't just the stored one.
  second.pane.scrollUp()
  await expect.poll(paragraph).toBeLessThan(last)
})

test('who has a text translated reads on where he was', async () => {
  getFolivoxConfig().currentTranslationLanguage = ''
  const status = new NewspaperStatus()
  const { pane, screen, offset } = await open({ getNewspaperStatus: () => status })
  for (const step of [1, 2, 3, 4, 5]) {
    pane.scrollDown()
    await expect.poll(offset).toBeCloseTo((step * HEIGHT) / 3, -1)
  }
  const paragraph = () => Number.parseInt(status.getLastArticlePositionId(), 10)
  await expect.poll(paragraph).toBeGreaterThan(2)
  const before = paragraph()
  // 45 words in place of 60 make each paragraph shorter. The old offset in pixels would now lie
  // about a third further on in the text, near paragraph 8 instead of 6, so only a place kept by
  // paragraph passes.
  const short = TEXT.map((_, i) => `<p class="abody">Absatz ${i}. ${'Nacht. '.repeat(45)}</p>`)
  vi.spyOn(TranslationManager, 'translate').mockResolvedValue(short.join(''))
  await pane.translate('de')
  await expect.poll(() => pane.getText()).toContain('Absatz')
  // They are all as high as each other.
  const place = () => {
    // The share of the frame above the visible area, times 40 paragraphs: 1000 of 10000 gives 4.
    // Without a frame the height is 0 and the result is no finite number, so polling goes on.
    const { top = 0, height = 0 } = screen.container.querySelector('iframe')?.getBoundingClientRect() ?? {}
    return ((screen.container.getBoundingClientRect().top - top) / height) * TEXT.length
  }
  await expect.poll(place).toBeCloseTo(before, 0)
  // Time enough for another scroll.
  await pause(1000)
  expect(place()).toBeCloseTo(before, 0)
})

test('keys pressed while the text still moves lead on from where it goes', async () => {
  const { pane, offset } = await open({})
  pane.scrollPageDown()
  // Shorter than the 300 of rest after which the pane forgets its goal. The second press therefore
  // counts from 525 and leads to 1050, not from wherever the movement has got to.
  await pause(60)
  pane.scrollPageDown()
  await expect.poll(offset).toBeCloseTo(2 * HEIGHT * (7 / 8), -1)
  // Long enough for the goal to be forgotten: the way back counts from the real position.
  await pause(500)
  pane.scrollPageUp()
  await expect.poll(offset).toBeCloseTo(HEIGHT * (7 / 8), -1)
})

test('the extras stand below the text for as long as the reader goes back in it', async () => {
  Object.assign(getActivePSetup(), { enableArticleExtra: true })
  onTestFinished(() => void Object.assign(getActivePSetup(), { enableArticleExtra: false }))
  const { pane, offset, screen } = await open({
    after: '<div id="ArtADD0"><div id="scrollMergeADD"><b>Quote</b></div></div>',
  })
  const bottom = screen.container.getBoundingClientRect().top + HEIGHT
  // The handle's height above the lower edge: 100 with the panel out, 0 with it away. `Math.abs`
  // also turns −0 into 0, which `toBe` tells apart.
  const panel = () =>
    Math.abs(Math.round(bottom - screen.getByRole('button').element().getBoundingClientRect().top))
  await expect.poll(panel).toBe(100)
  for (const step of [1, 2]) {
    pane.scrollDown()
    await expect.poll(offset).toBeCloseTo((step * HEIGHT) / 3, -1)
  }
  await expect.poll(panel).toBe(0)
  pane.scrollUp()
  await expect.poll(panel).toBe(100)
  // The end of the movement is told once more.
  await pause(700)
  // A repeated event has the same offset, which would not count as going up and would hide the
  // panel if the pane didn't skip it.
  expect(panel()).toBe(100)
})

test('the down key goes through the rows above the text before it scrolls', async () => {
  const accessibilityItems = [ACTIONS.goUp, ACTIONS.goNext].map(action => new AccessibilityListItem(action))
  const onAccessibilityItemPress = vi.fn()
  const { pane, offset } = await open({
    accessibilityItems,
    accessibilityEnabled: true,
    onAccessibilityItemPress,
  })
  const press = () => {
    // As for a key: else the app draws it when it has the time.
    flushSync(() => pane.scrollDown())
    pane.selectAccessibilityItem()
  }
  // The focus goes from −1 to 0, 1 and 2. At 2, behind both rows, no item is focused and selecting
  // does nothing, hence two calls for three presses. Only the fourth press scrolls.
  for (let step = 0; step < 3; step++) press()
  expect(onAccessibilityItemPress.mock.calls).toEqual(accessibilityItems.map(item => [item]))
  expect(offset()).toBe(0)
  press()
  await expect.poll(offset).toBeGreaterThan(100)
})

test('on electronic ink, where nothing scrolls, flings move the text and turn to other articles', async () => {
  setLaunchSettings({ eInk: true })
  onTestFinished(() => setLaunchSettings())
  const [goNext, goPrev] = [vi.fn(), vi.fn()]
  const { offset } = await open({ goNext, goPrev })
  // Starts in the middle of the pane. A finger moving up leads down the text, and one moving left
  // leads to the next article.
  const fling = (x: number, y: number) =>
    drag([{ from: { x: 200, y: 300 }, to: { x: 200 + x, y: 300 + y } }], { steps: 4, isThrow: true })
  // The text may not listen yet, or answer late.
  await expect
    .poll(async () => {
      await fling(0, -150)
      await pause(1000)
      return offset()
    })
    .toBeGreaterThan(0)
  await pause(1000)
  const place = offset()
  // The number of flings that took effect is unknown, so only whole steps of 200 are asked for.
  const steps = place / (HEIGHT / 3)
  expect(steps).toBeCloseTo(Math.round(steps), 1)
  await fling(-150, 0)
  await expect.poll(() => goNext.mock.calls.length).toBe(1)
  await fling(150, 0)
  await expect.poll(() => goPrev.mock.calls.length).toBe(1)
  expect(offset()).toBe(place)
})

test('an article that is read as it was printed follows a correction', async () => {
  const asked: number[] = []
  const requests = EventRegister.on('FOLIVOX_REQUEST_DOWNLOAD_IMAGE', ({ pageId }) => asked.push(pageId))
  onTestFinished(() => EventRegister.rm(requests))
  // Everything is built anew, but the pane itself stays mounted. The new time changes the key of
  // the graph inside it, which mounts again and asks for its picture once more.
  const draw = (time: string) => {
    const page = newPage(1)
    page.setModifyTime(time)
    const [article, newspaper] = [newArticle(page, 12, [0, 0, 100, 100]), newIssue(page)]
    return (
      <View style={{ width: 400, height: HEIGHT }}>
        <ArticlePane
          {...{ index: 0, page, article, newspaper, defaultWidth: 400, defaultHeight: HEIGHT }}
          edition={newspaper.getEditionModel()}
          mode="graphic"
          navigation={{ navigate: () => {} }}
          isActive={() => true}
          goNext={() => {}}
          goPrev={() => {}}
        />
      </View>
    )
  }
  const { rerender } = await render(draw('1'))
  await expect.poll(() => asked).toEqual([1])
  await rerender(draw('2'))
  await expect.poll(() => asked).toEqual([1, 1])
})

test('a sheet is printed under its name, and an empty one is not', async () => {
  // Hands back the name it was given, so the job's name shows the file name, and no print dialog
  // opens.
  const print = vi.spyOn(VelmoraFileUtils, 'printHTML').mockImplementation(async (_, name) => name)
  onTestFinished(() => print.mockRestore())
  const { pane } = await open()
  expect(await pane.print()).toBe('Main_20240305_A01_12_t')
  // The last paragraph, far below the visible part: the whole text is printed.
  expect(print.mock.calls[0]?.[0]).toContain('Paragraph 39')

  // Its page has no picture.
  pane.toggleMode()
  // Until the graph is mounted, its HTML would be missing for that reason alone.
  await expect.poll(() => pane.graphArticle).toBeTruthy()
  await expect(pane.print()).rejects.toThrow('Print cancelled')
  expect(print).toHaveBeenCalledOnce()
})
