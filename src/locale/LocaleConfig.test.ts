/*
 * Starts `LocaleConfig` with various setups and checks the language it settles on, the texts that
 * `strings` finds and when a language pack is fetched. Most cases use the test server, and some
 * replace `API.customLanguagePack` to decide what comes and when. Packs stay on the device under
 * the paper's name, and the current texts are shared by all instances, so the starts within a test
 * build on each other.
 */
import { delay } from 'es-toolkit'
import { afterEach, beforeEach, expect, inject, test, vi } from 'vitest'
import { setupWith } from '../lib/config/settings/paperSettings'
import { API } from '../lib/core/API'
import { app } from '../lib/core/AppValues'
import { getActivePSetup, getLocaleConfig, getMainPSetup, type PSetup } from '../lib/core/Services'
import { openPaper } from '../lib/core/testPaper'
// It loads anew what comes late.
import '../lib/core/paperParts'
import { DateUtils } from '../lib/utils/DateUtils'
import { NetworkUtils } from '../lib/utils/NetworkUtils'
import { losePatience } from '../lib/utils/testPatience'
import type { TextName } from './english'
import { LocaleConfig } from './LocaleConfig'
import { LocaleHelper } from './LocaleHelper'
import { type Texts, translations } from './translations'

const machine = inject('paper')
const own: Texts = {
  btn_thumbnail: 'Sheets',
  msg_search_not_found: 'Nothing about {{text}}',
  paper_slogan: 'Good morning',
}

beforeEach(() => openPaper(machine, 'sample'))
// `app.locale` is shared, and a device language left over from one case would decide the language
// of the next.
afterEach(() => {
  vi.restoreAllMocks()
  app.locale = ''
})

const setup = (customLanguagePackFileTime: number, changes?: Partial<PSetup>): PSetup =>
  setupWith({
    pSetup: 'sample.own-look',
    machine,
    paper: 'smp',
    language: '0',
    customLanguagePackFileTime,
    ...changes,
  })

/** As after a start: whether the server was asked, and the paper's own texts. */
async function start(config: PSetup) {
  // The spy lets the call through to the server and just counts it. It is taken off again so that
  // the next start counts from zero.
  const request = vi.spyOn(API, 'customLanguagePack')
  const locale = new LocaleConfig()
  await locale.init(config)
  const asked = request.mock.calls.length > 0
  request.mockRestore()
  return { asked, texts: locale.locale }
}

// The paper's language is the position in `supportedLanguages`, compared as text. "16" and "01"
// match no position, so the device's language is used, and English when there is none either.
test.each([
  ['0', 'de', 'en', 'Yes'],
  ['3', '', 'fr-FR', 'Oui'],
  ['15', 'it', 'sl', 'Da'],
  ['', 'de-AT', 'de-AT', 'Ja'],
  ['', 'fr', 'fr', 'Oui'],
  ['16', 'it', 'it', 'Sì'],
  ['01', 'it', 'it', 'Sì'],
  ['', '', 'en', 'Yes'],
])('a paper in language %o on a device in %o speaks %o', async (language, device, tag, yes) => {
  app.locale = device
  const locale = new LocaleConfig()
  await locale.init(setup(-1, { language }))
  expect(locale.getCurrentLocale()).toBe(tag)
  expect(translations.locale).toBe(tag)
  expect(locale.audioMgr.tts.locale).toBe(tag)
  expect(locale.strings('btn_yes')).toBe(yes)
})

test('texts come from the paper, the language, the language without its region, and English', () => {
  const locale = new LocaleConfig()
  locale.locale = { paper: 'paper', empty: '' }
  // The constructor sets tables and language itself, so both have to be replaced after it. An
  // empty text of the paper falls through to the language's "at", while an empty one in a language
  // table counts as a text and stays.
  translations.tables = {
    'de-AT': { paper: 'at', empty: 'at', region: '' },
    de: { region: 'de', language: 'de' },
    en: { region: 'en', language: 'en', english: 'en' },
  }
  translations.locale = 'de-AT'
  const texts = ['paper', 'empty', 'region', 'language', 'english', 'missing'].map(name =>
    locale.strings(name as TextName),
  )
  expect(texts).toEqual(['paper', 'at', '', 'de', 'en', '[missing]'])
})

// Built-in texts show a missing parameter as its name in brackets and choose between singular and
// plural. In the paper's own texts the first place of a parameter is filled, and unknown ones stay
// as they are. "$&" must come out literally, though `String.replace` would read it as a pattern.
test.each([
  ['built in: {{a}}, {{b}}, {{c}}', 'built in: 0, , [c]'],
  ['built in: {{a}} {{a:text|texts}}, {{one}} {{one:text|texts}}', 'built in: 0 texts, 1 text'],
  ['own: {{a}}, {{a}}, {{b}}, {{c}}', 'own: 0, {{a}}, , {{c}}'],
  ['own: {{dollars}}', 'own: $&'],
])('parameters are filled in: %s', (text, filled) => {
  const locale = new LocaleConfig()
  if (text.startsWith('own')) locale.locale = { text }
  else translations.tables = { en: { text } }
  expect(locale.strings('text' as TextName, { a: 0, b: '', one: 1, dollars: '$&' })).toBe(filled)
})

test('a language pack is fetched when the setup announces a newer one', async () => {
  expect(await start(setup(5))).toEqual({ asked: true, texts: own })
  // The time 5 is already stored with the pack, so nothing is fetched, and the texts come from the
  // device.
  expect(await start(setup(5))).toEqual({ asked: false, texts: own })
  expect(await start(setup(6))).toEqual({ asked: true, texts: own })
  // With -1 the paper has no pack: the stored texts go without a request.
  expect(await start(setup(-1))).toEqual({ asked: false, texts: {} })
  expect(await start(setup(0))).toEqual({ asked: true, texts: own })
  expect(await start(setup(1, { pSetup: 'sample.locale=empty' }))).toEqual({ asked: true, texts: {} })
})

test.each(['broken', 'nonsense', 'offline'])(
  'when the server is %s, the old texts stay and the next start asks again',
  async fault => {
    // Stores a pack with the time 5. A failed attempt at 6 must not store 6, or the last start
    // would take the old texts for the new ones and not ask.
    await start(setup(5))
    if (fault === 'offline') {
      NetworkUtils.connectionInfo = { type: 'none', effectiveType: 'unknown' }
      // `fetchPack` gives up before it calls `API` when the device is offline, hence no request.
      expect(await start(setup(6))).toEqual({ asked: false, texts: own })
      await NetworkUtils.getConnectionInfo()
    } else {
      const pSetup = `sample.own-look.locale=${fault}`
      expect(await start(setup(6, { pSetup }))).toEqual({ asked: true, texts: own })
    }
    expect(await start(setup(6))).toEqual({ asked: true, texts: own })
  },
)

test.each(['has room', 'is full'])(
  'nobody waits for a server that is slow, and its texts come in once, on a device that %s',
  async device => {
    losePatience()
    await openPaper(machine, 'sample.own-look')
    // The pack is stored under the paper's name, so a name for each case keeps the two from
    // finding each other's texts.
    Object.assign(getActivePSetup(), { paper: `on a device that ${device}` })
    let answer = (_: unknown): void => {}
    // The answer stays open until the test gives it, so `init` has to end by its time limit, with
    // no texts yet.
    const pack = new Promise(resolve => (answer = resolve))
    const request = vi.spyOn(API, 'customLanguagePack').mockReturnValue(pack as never)
    const isFull = () => {
      throw new Error('The device is full')
    }
    // The pack can't be stored then, but its texts must still arrive, and the next `init` must
    // neither lose them nor ask again.
    if (device === 'is full') vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementation(isFull)
    await getLocaleConfig().init()
    expect(getLocaleConfig().locale).toEqual({})
    answer({ data: own })
    await expect.poll(() => getLocaleConfig().locale).toEqual(own)
    await getLocaleConfig().init()
    expect(getLocaleConfig().locale).toEqual(own)
    expect(request).toHaveBeenCalledTimes(1)
  },
)

test('texts that come while the rest of the start takes longer aren’t lost', async () => {
  losePatience()
  const locale = new LocaleConfig()
  await locale.init(setup(5, { paper: 'late' }))
  const later = { ...own, btn_thumbnail: 'Leaves' }
  const request = vi.spyOn(API, 'customLanguagePack')
  // 1200 milliseconds are more than the 1000 that `renewSoon` waits, so the start stops waiting
  // before the pack is there.
  request.mockImplementation(() => delay(1200).then(() => ({ data: later })) as never)
  const hasCome = () => expect.poll(() => LocaleHelper.getFiletime('late_languagePack')).toBe(6)
  // Holds the start open until the pack's time is stored. `open` reads the pack after everything
  // it waits for, so it finds the late texts; if it read them earlier, it would set the old ones.
  vi.spyOn(locale.audioMgr, 'init').mockImplementation(hasCome)
  await locale.init(setup(6, { paper: 'late' }))
  expect(locale.locale).toEqual(later)
  // `start` spies on the same method and would otherwise count the request made above.
  request.mockClear()
  expect(await start(setup(6, { paper: 'late' }))).toEqual({ asked: false, texts: later })
})

test('papers in the language of the main one share its texts, also when both are opened at once', async () => {
  Object.assign(getMainPSetup(), { paper: 'smp', language: '0' })
  // With -1 it has no pack of its own, so its texts can come from the main paper alone.
  const second = setup(-1, { paper: 'north' })
  const locale = new LocaleConfig()
  // `init` puts the second start behind the first, so the main paper's pack is stored before the
  // second one reads it.
  await Promise.all([locale.init(setup(5)), locale.init(second)])
  expect(locale.locale).toEqual(own)

  await locale.init({ ...second, language: '2' })
  expect(locale.locale).toEqual({})
  expect((await start(setup(5))).texts).toEqual(own)
})

test('a paper’s own texts go before those of the main paper', async () => {
  Object.assign(getMainPSetup(), { paper: 'smp', language: '0' })
  const locale = new LocaleConfig()
  await locale.init(setup(5))
  // The second paper's pack has one text. It replaces that text of the main paper, and the others
  // shine through.
  vi.spyOn(API, 'customLanguagePack').mockResolvedValue({ data: { btn_thumbnail: 'Leaves' } } as never)
  await locale.init(setup(5, { paper: 'north' }))
  expect(locale.locale).toEqual({ ...own, btn_thumbnail: 'Leaves' })
})

test('after a failed start the next one works', async () => {
  const locale = new LocaleConfig()
  // The caller gets the error, but the queue in `init` swallows it, so the next start isn't held
  // up.
  vi.spyOn(locale.audioMgr, 'init').mockRejectedValueOnce(new Error('No speech'))
  await expect(locale.init(setup(5))).rejects.toThrow('No speech')
  await locale.init(setup(5))
  expect(locale.strings('btn_thumbnail')).toBe('Sheets')
})

test('dates are told in the language of the paper', async () => {
  const locale = new LocaleConfig()
  await locale.init(setup(-1, { language: '2' }))
  // The time is in seconds: 7200 of them are the two hours.
  expect(DateUtils.fromNow(Date.now() / 1000 - 7200)).toBe('vor 2 Stunden')
})
