/*
 * Checks in a real browser how a mark is drawn over an article, fades and returns. Each test draws
 * one `PageHighlight` through `show`, then sends it events through `EventRegister`, as the rest of
 * the program would. Because changes reach the screen later than the event, results are mostly
 * polled and not read at once. The paper is opened anew before each test, and the spies are undone
 * after it.
 */
import { afterEach, beforeEach, expect, inject, onTestFinished, test, vi } from 'vitest'
import { render } from 'vitest-browser-react'
import { EventRegister } from '../../../../../lib/core/EventRegister'
import { getFolivoxConfig } from '../../../../../lib/core/Services'
import { openPaper } from '../../../../../lib/core/testPaper'
import { ExtraLink } from '../../../../../lib/store/model/ExtraLink'
import { FolivoxExtraUtils } from '../../../article/extras/FolivoxExtraUtils'
import { newArticle, newPage } from '../../testPages'
import { PageHighlight } from './PageHighlight'

const page = newPage(1)
const article = newArticle(page, 1, [40, 60, 100, 200])
const elsewhere = newArticle(newPage(2), 1, [0, 0, 100, 100])
/** Half as large as the medium picture. */
const size = { width: 200, height: 300 }

beforeEach(() => openPaper(inject('paper'), 'sample'))
afterEach(() => {
  vi.restoreAllMocks()
})

/**
 * The settings must be written before the drawing, since the component reads the delay as soon as
 * it is mounted. With the default delay of 0 the mark stays. Both returned functions look at the
 * page anew at each call, so they can be polled.
 */
async function show({ delay = 0, current = undefined as typeof article | undefined } = {}) {
  Object.assign(getFolivoxConfig(), {
    backgroundTimerArticleSelected: delay,
    backgroundDurationArticleSelected: 10,
  })
  const { container } = await render(
    <PageHighlight page={page} size={size} getCurrentArticle={() => current} />,
  )
  const marks = () => container.firstElementChild
  return {
    mark: () => marks()?.firstElementChild as HTMLElement | undefined,
    opacity: () => marks() && getComputedStyle(marks() as Element).opacity,
  }
}

test('the article that the reader chooses is marked in its place, and whoever asked for it hears', async () => {
  const { mark } = await show()
  const callback = vi.fn()
  EventRegister.emit('FOLIVOX_ARTICLE_HIGHLIGHT', { article, toSelect: false, callback })
  await expect.poll(() => mark()?.style.cssText).toMatch('left: 20px; top: 30px; width: 50px; height: 100px')
  expect(getComputedStyle(mark() as Element).backgroundColor).toBe('rgba(255, 0, 0, 0.25)')
  await expect.poll(() => callback.mock.calls.length).toBe(1)

  // An article of page 2 clears the mark on page 1, but its callback is left alone: the count
  // stays at one.
  EventRegister.emit('FOLIVOX_ARTICLE_HIGHLIGHT', { article: elsewhere, toSelect: false, callback })
  await expect.poll(mark).toBeUndefined()
  expect(callback).toHaveBeenCalledOnce()
})

test('the mark fades after a while, and comes back when the article is chosen again', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  onTestFinished(() => void vi.useRealTimers())
  // Each look moves the clock a little, too.
  const delay = 60_000
  const { opacity } = await show({ delay, current: article })
  expect(opacity()).toBe('1')
  vi.advanceTimersByTime(delay)
  await expect.poll(opacity).toBe('0')
  EventRegister.emit('FOLIVOX_ARTICLE_HIGHLIGHT', { article, toSelect: false })
  // The new countdown starts only once the state has been applied. Moving the clock before the
  // mark is seen again could miss it.
  await expect.poll(opacity).toBe('1')
  vi.advanceTimersByTime(delay)
  await expect.poll(opacity).toBe('0')
})

test('a reader who wants marks to stay gets back one that has faded', async () => {
  const { opacity } = await show({ delay: 1, current: article })
  await expect.poll(opacity).toBe('0')
  // Settings first, then the event: the listener compares the old delay from the event, 1, with
  // the one now in the settings, 0.
  Object.assign(getFolivoxConfig(), { backgroundTimerArticleSelected: 0 })
  EventRegister.emit('FOLIVOX_CONFIG_CHANGE', { previousConfig: { backgroundTimerArticleSelected: 1 } })
  await expect.poll(opacity).toBe('1')
})

test('an article with an icon that opens it has no other mark', async () => {
  const place = { left: 0, top: 0 }
  const extra = new ExtraLink('openArticle', '', '', place, size, size)
  // Must come before `show`, as the icons are looked up while the component is being constructed.
  vi.spyOn(FolivoxExtraUtils, 'getExtrasForArticle').mockReturnValue([extra])
  const { mark } = await show({ current: article })
  expect(mark()).toBeUndefined()
})
