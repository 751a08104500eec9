/*
 * Renders the panel in a browser, in a pane of 300 by 500, and moves it with real touches and
 * clicks. Most steps go through open, which waits for the content and hands back the means to drag
 * the panel and measure it. Heights are polled, because each movement is animated. Two tests
 * render for themselves: one must not wait for the content, the other brings a document made from
 * a story.
 */
import { createRef } from 'react'
import { View } from 'react-native'
import { beforeAll, expect, inject, onTestFinished, test, vi } from 'vitest'
import { render } from 'vitest-browser-react'
import { pause } from '../../../../../tools/pause'
import { drag } from '../../../../../tools/touch'
import { offline } from '../../../../host/offline/Offline'
import { MERGE_ARTICLES_TYPES } from '../../../../lib/config/paperSetupConstants'
import { openPaper } from '../../../../lib/core/testPaper'
import { FolivoxDatabasesManager } from '../../../../lib/store/FolivoxDatabasesManager'
import { NewspaperIssue } from '../../../../lib/store/NewspaperIssue'
import { VelmoraFileUtils } from '../../../../lib/store/VelmoraFileUtils'
import { Css } from '../../../shared/css/Css'
import { storeArticleImage } from '../text/articleFiles'
import { applyMergeArtToHTML } from '../text/chain/mergeArticles'
import { manipulateLastColumnContent } from '../text/document/extrasDocument'
import { readStory } from '../text/markup/story'
import { ISSUE, newStory, pictureUrl } from '../text/testStory'
import { ArticleExtra } from './ArticleExtra'

/**
 * The panel leaves 100 free above it, so here it opens to 400 at most.
 */
const PANE = 500
const NEWSPAPER = new NewspaperIssue({ db_paper: 'smp', db_issue: ISSUE, db_edition: 'Main' })
/** One point. */
const PICTURE = 'R0lGODlhAQABAIAAAAAAAP///yH5BAEAAAAALAAAAAABAAEAAAIBRAA7'
/**
 * The middle of the pane's width; each drag sets its own y.
 */
const HALF = { x: 150, y: 0 }

beforeAll(() => offline.start())

/**
 * Resolves only when the content has its full height, as the panel's open height is derived from
 * it.
 */
async function open(contentHeight: number) {
  const ref = createRef<ArticleExtra>()
  const onOpenGallery = vi.fn()
  const { container, getByRole } = await render(
    <View style={{ width: 300, height: PANE }}>
      <ArticleExtra ref={ref} newspaper={NEWSPAPER} maxHeight={PANE} onOpenGallery={onOpenGallery} />
    </View>,
  )
  const panel = ref.current as ArticleExtra
  expect(container.querySelector('iframe')).toBeNull()
  // The message stands in an onclick attribute within double quotes, so its own quotes are escaped
  // below.
  const post = `ReactNativeWebView.postMessage('{"type":"OPEN_GALLERY","content":"a.jpg"}')`
  panel.setContent(
    `<body style="margin:0"><div id="content" style="height:${contentHeight}px" onclick="${post.replaceAll('"', '&quot;')}">Quote</div>`,
  )
  await expect.poll(() => container.querySelector('iframe')?.clientHeight).toBe(contentHeight)
  // A document that has only just come misses touches, though nobody is that quick.
  await pause(500)
  // The tab's button sits at the panel's upper edge and the panel at the pane's lower one, so the
  // distance between them is the panel's height: a button near 400 means 100.
  const top = () => PANE - (getByRole('button').element().getBoundingClientRect().top - 0.5)
  const flick = async (height: number, from: number, to: number) => {
    await drag([{ from: { ...HALF, y: from }, to: { ...HALF, y: to } }], { steps: 3, isThrow: true })
    // With a precision of -1, heights count as equal when they differ by less than 5.
    await expect.poll(top).toBeCloseTo(height, -1)
  }
  return { panel, top, flick, onOpenGallery }
}

test.each([
  ['its own height', {}, 100],
  ['the height that the paper gives it', { height: 90 }, 90],
])(
  'a panel with %s opens as far as its content or the pane reaches, and closes again',
  async (_, look, height) => {
    // Has to come before open, because the panel reads its height from the class once, when it is
    // created.
    Css.applyCustomStyles({ base: { styles: { 'folivox-article-extra-container': look } } })
    onTestFinished(() => Css.applyCustomStyles())
    const { panel, top, flick } = await open(1500)
    await expect.poll(top).toBeCloseTo(height, -1)
    // Content of 1500 is more than the pane allows, so the panel stops at 400. The drag starts at
    // 480, within the closed strip.
    await flick(PANE - 100, 480, 420)
    // Downwards, a throw closes the panel only while its content is scrolled to the top, as it
    // still is here.
    await flick(height, 200, 450)
    panel.hide()
    await expect.poll(top).toBeCloseTo(0, -1)
  },
)

test('the panel opens as far as its content also for who is faster than that', async () => {
  const ref = createRef<ArticleExtra>()
  const { getByRole } = await render(
    <View style={{ width: 300, height: PANE }}>
      <ArticleExtra ref={ref} newspaper={NEWSPAPER} maxHeight={PANE} />
    </View>,
  )
  ref.current?.setContent('<div id="content" style="height:1500px">Quote</div>')
  // The content's height may still be unknown, so the click opens the panel to little more than
  // its tab. When the height arrives, the panel counts as open and moves again, to 400.
  await getByRole('button').click()
  const top = () => PANE - (getByRole('button').element().getBoundingClientRect().top - 0.5)
  await expect.poll(top).toBeCloseTo(PANE - 100, -1)
})

test('a picture opens only in the open panel', async () => {
  const { flick, onOpenGallery } = await open(300)
  // Starts and ends at one point, so it moves nothing. At 470 it meets the content even in the
  // closed strip.
  const tap = () => drag([{ from: { ...HALF, y: 470 }, to: { ...HALF, y: 470 } }], { steps: 1 })
  await tap()
  // The message takes time to arrive; a check made at once would pass even if the gallery were
  // about to open.
  await pause(500)
  expect(onOpenGallery).not.toHaveBeenCalled()
  // Here the content sets the limit: 300 and the line of the tab stay below 400.
  await flick(301, 480, 420)
  await tap()
  await expect.poll(() => onOpenGallery.mock.calls).toEqual([['a.jpg']])
})

test('without a network, the pictures come from the device', async () => {
  await openPaper(inject('paper'), 'sample')
  const folder = 'A01_0.pdf.0'
  // The picture is stored into this folder next, so it is made first.
  await VelmoraFileUtils.mkdir(FolivoxDatabasesManager.getNewspaperIssueDirectory('smp', ISSUE) + folder)
  await storeArticleImage(PICTURE, 'smp', ISSUE, folder, 'gone_1.jpg')

  const { edition, first } = newStory([])
  const picture = `<img src="${pictureUrl(inject('paper'), 1, 'gone_1.jpg')}" width="60" height="250" onload="void 0"/>`
  const text = readStory(picture)
  const { PAGE_REFS: mergeArticles } = MERGE_ARTICLES_TYPES
  // Changes the text in place: nothing is returned to keep, and the same object goes on to
  // manipulateLastColumnContent.
  applyMergeArtToHTML(text, first, { edition, mergeArticles, isOnline: false })
  const css = { defaultCss: '', customCss: '' }
  const ref = createRef<ArticleExtra>()
  const { container } = await render(
    <View style={{ width: 300, height: PANE }}>
      <ArticleExtra ref={ref} newspaper={NEWSPAPER} maxHeight={PANE} />
    </View>,
  )
  ref.current?.setContent(manipulateLastColumnContent(text, css, { isOnline: false }, first).html)
  // Nothing else is in it.
  const height = () => container.querySelector('iframe')?.clientHeight
  // A lower bound, since the document may add space around the picture's 250.
  await expect.poll(height).toBeGreaterThanOrEqual(250)
})
