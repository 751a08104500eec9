/*
 * Checks when `TranslationManager` asks the server for an article's text and when it answers from
 * what it has, with `translateArticle` watched or replaced. All tests share one issue, page and
 * article, and the manager keeps its state between them, so those that depend on a fresh start
 * call `init` first. The new modify time set in the first test stays on the page afterwards.
 */
import { afterEach, beforeEach, expect, inject, test, vi } from 'vitest'
import { newStory } from '../../../views/folivox/article/text/testStory'
import { FolivoxAJAX } from '../../core/FolivoxAJAX'
import { openPaper } from '../../core/testPaper'
import { FolivoxDatabasesManager } from '../../store/FolivoxDatabasesManager'
import { NewspaperIssue } from '../../store/NewspaperIssue'
import { VelmoraFileUtils } from '../../store/VelmoraFileUtils'
import { flags } from '../../style/icons/flags'
import { NetworkUtils } from '../../utils/NetworkUtils'
import { TranslationManager } from './TranslationManager'

const { edition, first: article } = newStory()
const page = edition.getPages()[0] ?? expect.fail()
const newspaper = new NewspaperIssue({ db_paper: 'smp', db_issue: edition.getIssue(), db_edition: 'Main' })
newspaper.setEditionModel(edition)

beforeEach(() => openPaper(inject('paper'), 'sample'))
afterEach(() => {
  vi.restoreAllMocks()
})

test('what was translated once needs no network, until its page has a new version', async () => {
  const issue = FolivoxDatabasesManager.getNewspaperIssueDirectory('smp', edition.getIssue())
  // No page was downloaded here, so the folder that takes the translation has to be made first.
  await VelmoraFileUtils.mkdir(issue + page.getFilename())
  const ask = vi.spyOn(FolivoxAJAX, 'translateArticle').mockResolvedValue({ text: 'Eine Brücke' })
  const translate = (language: string) => TranslationManager.translate(newspaper, page, article, language)
  TranslationManager.init()
  expect(await translate('de')).toBe('Eine Brücke')
  expect(await translate('de')).toBe('Eine Brücke')
  const file = `${issue}${page.getFilename()}/1_de_${page.getModifyTime()}.translate`
  // The text may be returned before its file is written, so the test waits for the file.
  await vi.waitFor(async () => expect(await VelmoraFileUtils.readFile(file)).toBe('Eine Brücke'))
  expect(ask).toHaveBeenCalledTimes(1)

  // Offline after a new `init`, German can only come from the file. Italian has none and yields
  // undefined without a request.
  const isOnline = vi.spyOn(NetworkUtils, 'isOnline').mockReturnValue(false)
  // As after a start.
  TranslationManager.init()
  expect(await translate('de')).toBe('Eine Brücke')
  expect(await translate('it')).toBeUndefined()
  expect(ask).toHaveBeenCalledTimes(1)

  isOnline.mockReturnValue(true)
  // The modify time is part of the file's name, so the old translation no longer matches and the
  // server is asked again.
  page.setModifyTime('1809630280')
  ask.mockResolvedValue({ text: 'Eine neue Brücke' })
  expect(await translate('de')).toBe('Eine neue Brücke')
  // With the page reset and the folder gone, no earlier text can hide that an answer without
  // `text` yields undefined.
  TranslationManager.resetTranslationsForPage(newspaper, page)
  await VelmoraFileUtils.unlink(issue)
  ask.mockResolvedValue({})
  expect(await translate('de')).toBeUndefined()
})

test('an article that could not be translated is asked for again once the reader chooses a language', async () => {
  const ask = vi.spyOn(FolivoxAJAX, 'translateArticle').mockRejectedValue(new Error('Timeout'))
  const translate = () => TranslationManager.translate(newspaper, page, article, 'it')
  TranslationManager.init()
  // The calls run one after the other: the second finds the failure remembered and sends no
  // request. Neither of them throws.
  expect([await translate(), await translate()]).toEqual([undefined, undefined])
  expect(ask).toHaveBeenCalledTimes(1)
  ask.mockResolvedValue({ text: 'Un ponte' })
  TranslationManager.forgetFailures()
  expect(await translate()).toBe('Un ponte')
})

test.each(['', 'disabled'])('with the language "%s" nobody is asked', async language => {
  const ask = vi.spyOn(FolivoxAJAX, 'translateArticle')
  expect(await TranslationManager.translate(newspaper, page, article, language)).toBeUndefined()
  expect(ask).not.toHaveBeenCalled()
  expect(TranslationManager.getTranslationBadgeIcon(language)).toBeUndefined()
})

// A language with a region can share a flag, as `zh-TW` does with `cnIcon`. An unknown one gives
// the word `none`, unlike a disabled translation, which gives undefined.
test.each([
  ['de', flags.deIcon],
  ['zh-TW', flags.cnIcon],
  ['xx', 'none'],
])('the language "%s" has its flag', (language, icon) => {
  expect(TranslationManager.getTranslationBadgeIcon(language)).toBe(icon)
})
