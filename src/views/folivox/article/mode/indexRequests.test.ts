/*
 * Sends requests of an index page through followIndexRequest and reads the outcome from spies and
 * event listeners, then checks the texts and addresses of the credits. The three-page edition is
 * built once and shared, while the sample paper is opened again before each test. The last test
 * changes the shared edition, so a test placed after it would meet the changed one.
 */
import { beforeEach, expect, inject, test, vi } from 'vitest'
import type { PaperSettings } from '../../../../lib/config/settings/paperSettings'
import { EventRegister } from '../../../../lib/core/EventRegister'
import { getActivePSetup } from '../../../../lib/core/Services'
import { openPaper } from '../../../../lib/core/testPaper'
import type { Edition } from '../../../../lib/store/model/Edition'
import { NetworkUtils } from '../../../../lib/utils/NetworkUtils'
import { StringUtils } from '../../../../lib/utils/StringUtils'
import { newIssue, newPage } from '../../pages-layout-manager/testPages'
import { getCopyright } from './credits'
import { followIndexRequest } from './indexRequests'

/**
 * The ids count from 1, so "A3" is page 1, "4" is page 2 and "B5" is page 3.
 */
const pages = ['A3', '4', 'B5'].map((label, index) => {
  const page = newPage(index + 1)
  page.setPage(label)
  return page
})
const edition = newIssue(...pages).getEditionModel() as Edition

beforeEach(() => openPaper(inject('paper'), 'sample'))

// "A03" becomes "A3" and is found at once. "A04" becomes "A4", which no page has, and is found as
// "4" without its letter. "5" stays unfound, since a section is dropped from the request but not
// from the page "B5".
test.each([
  ['A03', 1],
  ['A04', 2],
  ['5', undefined],
])("a paper's own index leads to page %s", (label, pageId) => {
  const onIndexScrollToPage = vi.fn()
  const index = { edition, accessibilityEnabled: false, onIndexClose: vi.fn(), onIndexScrollToPage }
  followIndexRequest(StringUtils.segmentUrl(`local://xc_scrollToPage?pageNumber=${label}`), index)
  expect(onIndexScrollToPage.mock.lastCall?.[0]?.getPageId()).toBe(pageId)
  followIndexRequest(StringUtils.segmentUrl('local://art_closeTextArticle'), index)
  // The count shows that the callback ran even for "5", where the page is undefined; the line
  // above can't tell that from no call at all.
  expect([onIndexScrollToPage, index.onIndexClose].map(spy => spy.mock.calls.length)).toEqual([1, 1])
})

test('without a network, the way to other issues leads to those on the device', () => {
  const isOnline = vi.spyOn(NetworkUtils, 'isOnline')
  const opened: string[] = []
  const listeners = (['OPEN_OPTIONSPAGE', 'FOLIVOX_OPEN_OFFLINE_EDITION_MENU'] as const).map(name =>
    EventRegister.on(name, () => opened.push(name)),
  )
  // One listener answers for each state, so the order of the names in opened is the order of these
  // two rounds.
  for (const online of [true, false]) {
    isOnline.mockReturnValue(online)
    const index = { edition, accessibilityEnabled: false, onIndexClose() {}, onIndexScrollToPage() {} }
    followIndexRequest(StringUtils.segmentUrl('local://openOptionPage'), index)
  }
  expect(opened).toEqual(['OPEN_OPTIONSPAGE', 'FOLIVOX_OPEN_OFFLINE_EDITION_MENU'])
  listeners.forEach(EventRegister.rm)
  isOnline.mockRestore()
})

test("the credits name the edition's own year, and lead somewhere", () => {
  const setup: Partial<PaperSettings> = {
    copyright: '$$year $$edition, $$year',
    copyrightURL: '',
    poweredByURL: '',
  }
  Object.assign(getActivePSetup(), setup)
  edition.setEdition('')
  const [copyright, poweredBy] = getCopyright(edition)
  // A string pattern replaces its first occurrence only, so the second "$$year" stays as it is.
  // The year is the first four characters of the issue.
  expect(copyright.text).toBe('2024 The Ellory Tidings, $$year')
  expect([copyright.url, poweredBy.url]).toEqual([expect.stringContaining('https://'), ''])
})
