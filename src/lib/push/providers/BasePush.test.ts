/*
 * Checks where `BasePush.openNotification()` leads: it turns a notice's data into a pending
 * action, resets the main navigator to the news or the printed edition, and tells the caller which
 * one. One provider serves all the tests. The paper's setup is replaced before each of them, so
 * that `hasNews` decides whether there is news.
 */
import { afterEach, beforeEach, expect, inject, test, vi } from 'vitest'
import { PaperSetupConfig } from '../../config/PaperSetupConfig'
import { getPaperSetupManager } from '../../core/Services'
import { openPaper } from '../../core/testPaper'
import { NavigationService } from '../../navigation/NavigationService'
import { takeLogs } from '../../utils/testLogs'
import { BasePush } from './BasePush'

const push = new BasePush('test')

let hasNews: () => Promise<boolean>

beforeEach(() => {
  hasNews = async () => true
  const setup = new PaperSetupConfig('sample', 'https://paper.example')
  // Asks `hasNews` only when called, so a test can still exchange the answer after this setup.
  setup.checkIfRssIsEnabled = () => hasNews()
  vi.spyOn(getPaperSetupManager(), 'getMainPSetupConfig').mockReturnValue(setup as never)
})
afterEach(() => {
  vi.restoreAllMocks()
})

// Several fields at once show which one wins: breaking news over `feedId`, `feedId` over `url`,
// and `issue` over `feedId`. The page '0' must come through as it is.
test.each([
  [{ type: 'breakingnews', feedId: '7' }, 'openRss', '', 'RssNavigator'],
  [{ feedId: '7', url: 'https://a.example' }, 'openArticle', '7', 'RssNavigator'],
  [{ source: 's#1' }, 'openArticleBySource', 's#1', 'RssNavigator'],
  [{ category: 'sport' }, 'openCategory', 'sport', 'RssNavigator'],
  [{ url: 'https://a.example' }, 'openUrl', 'https://a.example', 'RssNavigator'],
  [
    { issue: '20240305', page: '0', feedId: 7 },
    'openEpaperCoordinates',
    { issue: '20240305', page: '0' },
    'FolivoxNavigator',
  ],
  [{}, 'openEpaper', '', 'FolivoxNavigator'],
])('a notice with %j asks for %s', async (data, action, value, navigator) => {
  // The check sits inside the reset to prove the order: the action has to be pending before the
  // navigation starts.
  const reset = vi.spyOn(NavigationService.main, 'reset').mockImplementation(() => {
    // The first screen looks for it as soon as it opens.
    expect(push.getPush()).toEqual({ action, value })
  })
  const onOpen = vi.fn()
  await push.openNotification('1', data, onOpen)
  expect(reset).toHaveBeenCalledWith(navigator)
  expect(onOpen).toHaveBeenCalledWith(navigator)
})

// A question that fails counts like a "no", and the notice still opens.
test.each([
  ['has no news', async () => false],
  ['can’t be asked', () => Promise.reject(new Error('No store'))],
])('a page opens on the printed edition’s side when the paper %s', async (_, answer) => {
  takeLogs(/Whether the paper has news can’t be read/)
  hasNews = answer
  const reset = vi.spyOn(NavigationService.main, 'reset').mockReturnValue()
  await push.openNotification('1', { url: 'https://a.example' })
  expect(reset).toHaveBeenCalledWith('FolivoxNavigator')
})

test('a notice that names no place opens the news of a paper that has nothing else', async () => {
  // Takes back the setup from `beforeEach`, so that the paper opened next answers for itself.
  vi.restoreAllMocks()
  await openPaper(inject('paper'), 'sample.news-only')
  const reset = vi.spyOn(NavigationService.main, 'reset').mockReturnValue()
  await push.openNotification('1', {})
  expect(reset).toHaveBeenCalledWith('RssNavigator')
})
