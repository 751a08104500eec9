/** What the newsstand has after an opening, by what the paper's server answers. */
import { afterEach, beforeEach, expect, inject, test, vi } from 'vitest'
import { http } from '../../host/http/Http'
import { paperCopies } from '../../lib/config/paperCopies'
import { LocaleHelper } from '../../locale/LocaleHelper'
import { LiveConfig } from '../settings/LiveConfig'
import { hostProps } from '../testNewsstand'
import { Network } from '../utils/Network'
import { loadConfiguration } from './loadConfiguration'
import { loadData } from './loadEditions'

const server = inject('paper')
const open = new AbortController().signal

/** The paper's name stays the same while its server changes its mind. */
const post = (name: string, switches: string) =>
  fetch(`${server}/switches/${name}`, { method: 'POST', body: switches })

/**
 * Plain names and texts come back instead of the objects, so that two openings can be compared
 * with toEqual. The settings are loaded before the editions, and the tabs are those of the first
 * drawer entry.
 */
async function load(pSetup: string) {
  await loadConfiguration({ ...hostProps, pSetup, server }, open)
  const data = await loadData({}, open)
  return {
    editions: data?.editions.map(edition => edition.getName()),
    drawer: data?.drawerRoutes.map(route => route.getText()),
    tabs: data?.drawerRoutes[0]?.getRoutes().map(route => route.getText()),
    ratio: data?.aspectRatio,
  }
}

beforeEach(() => Network.addConnectionChangeEventListener(() => {}))
afterEach(() => {
  vi.restoreAllMocks()
  Network.removeConnectionChangeEventListener()
})

// Each fault gets a paper name of its own, so what one case has stored can't help the next. The
// first opening has to succeed, because its result is what the later ones are measured against.
test.each(['down', 'empty', 'nonsense'])('a server that is %s takes nothing away', async fault => {
  const paper = `sample.${fault}-newsstand`
  await post(paper, 'own-look')
  const good = await load(paper)
  expect(good.editions).toContain('Harbour')
  expect(good.drawer).toEqual(['Newsstand', 'Account', 'Downloads', 'Search', 'On the web', 'Settings'])
  expect(good.ratio).toBeCloseTo(0.7, 1)
  const { name } = LocaleHelper.SP
  // The texts may reach the storage after the opening has finished, so the test asks again until
  // the pack is no longer empty.
  const texts = await vi.waitFor(async () => {
    const pack = await LocaleHelper.getLanguagePack(name)
    expect(pack).not.toEqual({})
    return pack
  })

  const actions = ['message', 'locale', 'editionsList', 'issueImage']
  // This time is larger than the 1704412800 stored with the first texts, so the next opening has a
  // reason to ask for the language pack again.
  const newer = 'own-look customLanguagePackFileTimestamp=1804412800'
  await post(paper, [newer, ...actions.map(action => `${action}=${fault}`)].join(' '))
  expect(await load(paper)).toEqual(good)

  // With newer texts that can't be had, the old ones stay, and stay due.
  await post(paper, `${newer} locale=${fault}`)
  await load(paper)
  expect(await LocaleHelper.getLanguagePack(name)).toEqual(texts)
  // The old time must stay beside the old texts: with 1804412800 stored, the pack would pass for
  // the newer one though its texts had not come.
  expect(await LocaleHelper.getFiletime(name)).toBe(1704412800)
})

test('without the paper’s settings the app’s own texts stay', async () => {
  const paper = 'sample.first-morning'
  await post(paper, 'message=down')
  LocaleHelper.setStorageName()
  await LocaleHelper.setLanguagePack({ paper_slogan: 'Good evening' })
  await load(paper)
  // Both would be stored by now.
  await LocaleHelper.setItem('later', '')
  expect(await LocaleHelper.getLanguagePack()).toEqual({ paper_slogan: 'Good evening' })
})

test('a paper of another server leaves alone the texts and settings of one with its name', async () => {
  const paper = 'sample.namesake'
  await post(paper, 'own-look')
  await load(paper)
  const { name } = LocaleHelper.SP
  const stored = async () => ({
    texts: await LocaleHelper.getLanguagePack(name),
    settings: await paperCopies.newsstand.get(paper),
  })
  await vi.waitFor(async () => expect((await stored()).texts).not.toEqual({}))
  // Taken once the texts have arrived; an earlier copy would differ from the later one merely
  // because the first opening was still storing.
  const before = await stored()

  // Without the switches the server answers differently, so a second opening that wrote under the
  // plain name would show in the comparison.
  await post(paper, '')
  await loadConfiguration({ ...hostProps, pSetup: paper, server, paperMark: '@1a2b3c4d' }, open)
  // The second paper's settings lie under its name with the mark added. Waiting for them shows
  // that this opening did store something, without which the comparison below would prove little.
  const hasOwn = async () => expect(await paperCopies.newsstand.get(`${paper}@1a2b3c4d`)).not.toEqual({})
  await vi.waitFor(hasOwn)
  await LocaleHelper.setItem('later', '')
  expect(await stored()).toEqual(before)
})

test('settings that the paper no longer has are gone from the device too', async () => {
  const paper = 'sample.fewer-settings'
  await post(paper, 'hideFavoritesModal=1')
  await load(paper)
  const stored = () => paperCopies.newsstand.get(paper)
  // The setting must have been stored first, or its absence further down would be true from the
  // start.
  await vi.waitFor(async () =>
    expect(await stored()).toMatchObject({ hideFavoritesModal: '1', language: '0' }),
  )
  await post(paper, '')
  await load(paper)
  await vi.waitFor(async () => expect(await stored()).not.toHaveProperty('hideFavoritesModal'))
  // The language is still there, so the copy was renewed and not just emptied.
  expect(await stored()).toMatchObject({ language: '0' })
})

test('a newsstand that was closed while it loaded changes nothing in the next one', async () => {
  // Kept from before the spy takes its place, so that the delayed request still goes out through
  // the real function.
  const send = http.request
  let answer = () => {}
  const isAnswered = new Promise<void>(resolve => {
    answer = resolve
  })
  // Just one request is held back, until `answer` is called; those after it go through at once, so
  // the second newsstand can finish while the first one waits.
  vi.spyOn(http, 'request').mockImplementationOnce(async request => {
    await isAnswered
    return send(request)
  })
  const closing = new AbortController()
  const first = loadConfiguration({ ...hostProps, pSetup: 'sample.logoUrl=first', server }, closing.signal)
  closing.abort()
  await loadConfiguration({ ...hostProps, pSetup: 'sample.logoUrl=second', server }, open)
  answer()
  // The late answer has to be dealt with completely before the settings are read, else an
  // overwritten logoUrl could go unnoticed.
  await first
  expect(LiveConfig.getPSetup().logoUrl).toBe('second')
})
