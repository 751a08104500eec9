/*
 * Plays several starts of the app in a row and checks at which of them the landing page is due.
 * Each start loads the settings anew, so what one check has stored decides the next.
 */
import { expect, inject, test } from 'vitest'
import { getMainPSetup, getUserSettings } from '../../lib/core/Services'
import { openPaper } from '../../lib/core/testPaper'
import { _checkLandingPageRules } from './landingPage'

const paper = inject('paper')
const PAGE = 'https://www.example.org/news.html'

/** A start of the app. */
async function start(setup: object): Promise<boolean> {
  await openPaper(paper, 'sample')
  // Done after the paper is opened, since it changes the loaded setup. The test's own values come
  // last and win.
  Object.assign(getMainPSetup(), { landingPageURL: PAGE, landingPageVersion: 0, ...setup })
  await getUserSettings().init()
  return _checkLandingPageRules()
}

const stopShowing = () => getUserSettings().setValue('landingPageDontShowAgain', '1')

test('a paper that shows its page once shows it again with a newer version', async () => {
  const once = { showLandingPageOnce: true }
  expect(await start({ ...once, landingPageURL: '', landingPageVersion: 3 })).toBe(false)
  expect(await start({ ...once, landingPageVersion: 3 })).toBe(true)
  // The same start gives the same answer; the stored 3 counts only from the next one.
  expect(_checkLandingPageRules()).toBe(true)
  expect(await start({ ...once, landingPageVersion: 3 })).toBe(false)
  expect(await start({ ...once, landingPageVersion: 4 })).toBe(true)
})

test('other papers show it at every start, until the reader has had enough of this version', async () => {
  const always = { showLandingPageOnce: false, landingPageVersion: 5 }
  expect(await start(always)).toBe(true)
  expect(await start(always)).toBe(true)
  await stopShowing()
  expect(await start(always)).toBe(false)
  expect(await start({ ...always, landingPageVersion: 6 })).toBe(true)
  // Version 6 is no longer newer, but showing it has cleared the reader's refusal.
  expect(await start({ ...always, landingPageVersion: 6 })).toBe(true)
})
