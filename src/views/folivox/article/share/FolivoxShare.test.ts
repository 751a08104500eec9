/*
 * Follows shares from the chosen target to the report on the server, with spies in place of the
 * share sheet and the opening of links. Server requests go through to the sample paper unless a
 * test queues an answer. openWith must run first, because it opens the paper whose setup the
 * sharing code reads; shareBy then runs one share, and reportedTargets tells what the server
 * heard. Spies and toasts live at module level, so the hooks reset them around each test.
 */
import { afterEach, beforeEach, describe, expect, inject, test, vi } from 'vitest'
import { back } from '../../../../host/back/Back'
import { setLaunchSettings } from '../../../../host/launch/LaunchSettings'
import { links } from '../../../../host/links/Links'
import { share } from '../../../../host/share/Share'
import type { PaperSettings } from '../../../../lib/config/settings/paperSettings'
import { EventRegister } from '../../../../lib/core/EventRegister'
import { FolivoxAJAX } from '../../../../lib/core/FolivoxAJAX'
import { getActivePSetup, getUserSettings } from '../../../../lib/core/Services'
import { openPaper } from '../../../../lib/core/testPaper'
import type { Edition } from '../../../../lib/store/model/Edition'
import { NetworkUtils } from '../../../../lib/utils/NetworkUtils'
import { LoadingOverlay } from '../../../shared/progress/LoadingOverlay'
import { newArticle, newIssue, newPage } from '../../pages-layout-manager/testPages'
import type { ArticlePane } from '../pane/ArticlePane'
import { FolivoxShare } from './FolivoxShare'
import { printArticle, shareArticle } from './passOn'

const page = newPage(1)
const article = newArticle(page, 7, [0, 0, 100, 100])
// An HTML entity, a percent sign that starts no valid escape, and a #: wrong decoding or missing
// encoding shows up in the expected texts.
article.setTitle('Cost &amp; care: 5% off #1')
const newspaper = newIssue(page)
const editionModel = newspaper.getEditionModel() as Edition
// Articles are counted under the edition model's edition, while sharePDF checks the newspaper's.
// They must agree for one daily limit to cover both.
editionModel.setEdition(newspaper.getEdition())

const sheet = vi.spyOn(share, 'share')
const open = vi.spyOn(links, 'open')
const server = vi.spyOn(FolivoxAJAX, 'share')
const toasts: string[] = []

async function openWith(setup: Partial<PaperSettings> = {}, switches = ''): Promise<void> {
  await openPaper(inject('paper'), `sample.sharing${switches}`)
  Object.assign(getActivePSetup(), setup)
  await getUserSettings().init()
}

const shareBy = (shareType: string): Promise<void> =>
  Object.assign(new FolivoxShare(), { article, page, editionModel, shareType }).share()

/**
 * The first call asks for the link and names no target, so it is dropped: ask, then report 'all',
 * gives ['all'], and a refused share gives an empty list.
 */
const reportedTargets = () => server.mock.calls.slice(1).map(([, { shareType }]) => shareType)

beforeEach(() => {
  // Clearing a spy keeps its implementation, so without this a 'dismissed' or a rejection set by
  // one test would carry over to the next.
  sheet.mockResolvedValue('shared')
  open.mockResolvedValue()
  const listener = EventRegister.on('SHOW_TOAST', ({ text }) => toasts.push(text))
  return () => EventRegister.rm(listener)
})
afterEach(() => {
  vi.clearAllMocks()
  setLaunchSettings()
  toasts.length = 0
})

describe('an article', () => {
  test('goes out with its title once and a link that others can open', async () => {
    await openWith({ emailSubject: '<papername>: <title>, <title>', emailContent: '' })
    await shareBy('all')
    const { title, text = '' } = sheet.mock.calls[0]?.[0] ?? {}
    expect(title).toBe('The Ellory Tidings: Cost & care: 5% off #1, <title>')
    // The template doesn't name the article, so shareMessage puts the title on a line of its own,
    // between the blank line and the link.
    const [blank, name, link = '', ...more] = text.split('\n')
    expect([blank, name, more]).toEqual(['', 'Cost & care: 5% off #1', []])
    expect((await fetch(link)).ok).toBe(true)
    expect(reportedTargets()).toEqual(['all'])

    // The %20 is decoded and the placeholder filled, so the text already holds the title and no
    // extra line is added. The second share must get the same link.
    await openWith({ emailContent: 'Read%20##title##!' })
    await shareBy('all')
    expect(sheet.mock.lastCall?.[0].text).toBe(`Read Cost & care: 5% off #1!\n${link}`)
  })

  test.each([
    ['facebook', 'u', 't'],
    ['twitter', 'url', 'text'],
    ['reddit', 'url', 'title'],
  ])('reaches %s whole, whatever stands in its title', async (network, linkKey, titleKey) => {
    await openWith({ emailSubject: '<title>', twitterText: '<title>' })
    await shareBy(network)
    // Parsing undoes the encoding. A bare & or # from the title would cut the value short here.
    const { searchParams } = new URL(open.mock.calls[0]?.[0] ?? '')
    expect(searchParams.get(titleKey)).toBe('Cost & care: 5% off #1')
    expect(searchParams.get(linkKey)).toContain('publink.html?shareid=')
    expect(reportedTargets()).toEqual([network])
  })

  test('becomes a mail with its lines', async () => {
    await openWith({ emailSubject: '<title>' })
    await shareBy('email')
    const [, subject = '', body = ''] =
      open.mock.calls[0]?.[0].match(/^mailto:\?subject=(.*)&body=(.*)$/) ?? []
    expect(decodeURIComponent(subject)).toBe('Cost & care: 5% off #1')
    expect(decodeURIComponent(body)).toMatch(/^\r\nCost & care: 5% off #1\r\nhttp/)
  })

  test('has a link also when the server gives none, or its own address without a scheme', async () => {
    // The server gives an id but no link, so getPublink builds the address from the paper's
    // machine and the id; fetching it shows that it leads to the article.
    await openWith({}, '.bare-shares')
    await shareBy('all')
    const link = sheet.mock.calls[0]?.[0].text?.split('\n').at(-1) ?? ''
    expect(await (await fetch(link)).text()).toContain('shared article')

    getActivePSetup().machine = 'paper.example'
    expect(new FolivoxShare().getPublink('', 'A 1')).toBe('https://paper.example/publink.php?shareid=A%201')
  })

  test.each([
    ['.shared-out', 'You reached the daily sharing limit for this edition'],
    ['.share-fails', 'An error occurred'],
    ['.share=down', 'An error occurred'],
  ])('stays when the server refuses (%s)', async (switches, message) => {
    await openWith({}, switches)
    await shareBy('all')
    expect(toasts).toEqual([message])
    expect(sheet).not.toHaveBeenCalled()
    expect(reportedTargets()).toEqual([])
  })

  test.each(['all', 'facebook'])('that did not reach %s after all does not count', async target => {
    // With a limit of 1, a single counted share would already make canShare false.
    await openWith({ maxShares: 1 })
    sheet.mockResolvedValue('dismissed')
    open.mockRejectedValue(new Error('The browser blocked the new window'))
    await expect(shareBy(target)).rejects.toThrow()
    expect(reportedTargets()).toEqual([])
    expect(FolivoxShare.canShare(editionModel.getIssue(), editionModel.getEdition())).toBe(true)
  })
})

test('who can’t share because the browser refuses is told', async () => {
  await openWith()
  sheet.mockRejectedValue(new DOMException('The tap lies too far back', 'NotAllowedError'))
  await expect(shareBy('all')).rejects.toThrow()
  expect(toasts).toEqual(['An error occurred'])
})

test('what was printed or saved needs no answer to its report', async () => {
  await openWith()
  vi.spyOn(LoadingOverlay, 'show').mockImplementation(wait => wait?.callback?.())
  vi.spyOn(FolivoxAJAX, 'downloadPDF').mockResolvedValue({ path: '/page.pdf' } as never)
  // Answers are used up in order: this one goes to the print's request for an id, the next two to
  // the reports of print and PDF. Those two never settle, so the test would hang if either were
  // awaited.
  server.mockResolvedValueOnce({ error: 0, shareid: '7' })
  const isSilent = () => new Promise<never>(() => {})
  server.mockImplementationOnce(isSilent).mockImplementationOnce(isSilent)
  await printArticle({ article, page, editionModel }, { print: async () => 'job' } as ArticlePane)
  await FolivoxShare.sharePDF(newspaper, page)
  expect(reportedTargets()).toEqual(['print', 'pdf'])
})

test('Back ends the wait for a silent server, and an answer that comes later opens nothing', async () => {
  await openWith()
  vi.spyOn(LoadingOverlay, 'show').mockImplementation(wait => wait?.callback?.())
  const hide = vi.spyOn(LoadingOverlay, 'hide')
  const print = vi.fn(async () => 'job')
  for (const begin of [
    () => shareArticle({ article, page, editionModel }, undefined, 'all'),
    () => printArticle({ article, page, editionModel }, { print } as unknown as ArticlePane),
  ]) {
    // The counts below are for one round. The calls of sheet and print are kept, for the check
    // after the loop.
    hide.mockClear()
    server.mockClear()
    let answer = (_: object) => {}
    server.mockReturnValueOnce(new Promise(resolve => (answer = resolve)) as never)
    const end = begin()
    // Back has to come after the request has left. Pressed earlier, it would end the wait before
    // there is an answer to be late.
    await expect.poll(() => server.mock.calls.length).toBeGreaterThan(0)
    back.press()
    expect(hide).toHaveBeenCalledOnce()
    answer({ error: 0, shareid: '7' })
    await end
    // Another one may be under way.
    expect(hide).toHaveBeenCalledOnce()
  }
  expect([sheet.mock.calls, print.mock.calls]).toEqual([[], []])
})

test('after as many shares as the paper allows in a day, the issue is not shared any more, but others are', async () => {
  await openWith({ maxShares: 2, messageMaxShare: 'Enough for today' })
  await shareBy('all')
  await shareBy('reddit')
  const [issue, edition] = [editionModel.getIssue(), editionModel.getEdition()]
  // Both shares went to the same counter, so 2 < 2 is false, while the other issue is still below
  // its limit.
  expect([FolivoxShare.canShare(issue, edition), FolivoxShare.canShare('20000101', edition)]).toEqual([
    false,
    true,
  ])
  await FolivoxShare.sharePDF(newspaper, page)
  expect(toasts).toEqual(['Enough for today'])
})

test('where the server counts, nobody shares without a network', async () => {
  await openWith({ maxSharesCheckType: 2 })
  const isOnline = vi.spyOn(NetworkUtils, 'isOnline').mockReturnValue(false)
  expect(FolivoxShare.canShare('20000101', 'Main')).toBe(false)
  isOnline.mockReturnValue(true)
  expect(FolivoxShare.canShare('20000101', 'Main')).toBe(true)
  // afterEach clears only the calls, so the mocked network would otherwise outlast this test.
  isOnline.mockRestore()
})
