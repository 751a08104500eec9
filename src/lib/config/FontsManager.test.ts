/*
 * Checks when a start asks the server for a paper's list of fonts, which fonts the paper ends up
 * with, and what it shows while they are still on their way. Most tests go through `start`, which
 * builds a new manager, so a list passes from one start to the next through the store and not
 * through `configs`. The file time decides: the setup names one, the store holds one, and a
 * request follows when the two differ.
 */
import { afterEach, beforeAll, beforeEach, expect, inject, test, vi } from 'vitest'
import { offline } from '../../host/offline/Offline'
import { FolivoxAJAX } from '../core/FolivoxAJAX'
import { GlobalConfig } from '../core/GlobalConfig'
import { getPaperSetupManager, getRssIndexManager, type PSetup } from '../core/Services'
// It loads anew what comes late.
import '../core/paperParts'
import { openPaper } from '../core/testPaper'
import { FileUtils } from '../utils/FileUtils'
import { NetworkUtils } from '../utils/NetworkUtils'
import { losePatience } from '../utils/testPatience'
import { FontsHelper } from './FontsHelper'
import { FontsManager } from './FontsManager'
import { setupWith } from './settings/paperSettings'

const machine = inject('paper')
const regular = 'LiberationSans-Regular'
const bold = 'LiberationSans-Bold'

beforeAll(() => offline.start())
beforeEach(async () => {
  await openPaper(machine, 'sample')
  // An empty list with time -1 stands for a paper that has had no fonts yet, so a first `setup(5)`
  // differs from the store and asks. A 5 left behind by another test would suppress that request.
  for (const paper of ['smp', 'other']) await new FontsHelper(paper).replace({}, -1)
})
afterEach(() => vi.restoreAllMocks())

const setup = (customFontsFileTime: number, changes?: Partial<PSetup>): PSetup =>
  setupWith({ pSetup: 'sample.own-look', machine, paper: 'smp', customFontsFileTime, ...changes })

/** As after a start: the names of the paper's fonts, and whether the server was asked for them. */
async function start(config: PSetup) {
  // The spy lets the call through. It is restored before the result is returned, so that the next
  // start counts from zero.
  const request = vi.spyOn(FolivoxAJAX, 'customFonts')
  const manager = new FontsManager()
  await manager.init(config)
  const { dynamicFonts, fontRegular } = manager.getConfig(config.paper)
  const asked = request.mock.calls.length > 0
  request.mockRestore()
  return { asked, fonts: dynamicFonts.map(({ name }) => name), text: fontRegular?.font }
}

const own = { fonts: [regular, bold], text: regular }
const none = { fonts: [], text: 'Nunito-Light' }

test('a list of fonts is fetched when the setup announces a newer one', async () => {
  expect(await start(setup(5))).toEqual({ asked: true, ...own })
  expect(await start(setup(5))).toEqual({ asked: false, ...own })
  expect(await start(setup(6))).toEqual({ asked: true, ...own })
  // NaN differs from every number, so a bare comparison with the stored 6 would ask. `update`
  // rules it out first and takes the stored list. The -1 after it does more: it replaces the list
  // with an empty one.
  expect(await start(setup(Number.NaN))).toEqual({ asked: false, ...own })
  expect(await start(setup(-1))).toEqual({ asked: false, ...none })
  expect(await new FontsHelper('smp').dump()).toEqual({ filetime: '-1' })
})

test.each(['broken', 'nonsense', 'offline'])(
  'when the server is %s, the old fonts stay and the next start asks again',
  async fault => {
    await start(setup(5))
    if (fault === 'offline') {
      NetworkUtils.connectionInfo = { type: 'none', effectiveType: 'unknown' }
      // Offline, `update` returns the stored list before it builds a request, so the stored time
      // stays 5 and the 6 still counts as new once the connection is back.
      expect(await start(setup(6))).toEqual({ asked: false, ...own })
      await NetworkUtils.getConnectionInfo()
    } else {
      // The fault travels in the setup's name, which is part of the request. The download has to
      // reject: an object without a list would store time 6, and the last start would no longer
      // ask.
      const pSetup = `sample.own-look.fonts=${fault}`
      expect(await start(setup(6, { pSetup }))).toEqual({ asked: true, ...own })
    }
    expect(await start(setup(6))).toEqual({ asked: true, ...own })
  },
)

test('a start waits but a moment for fonts, and has them as soon as they come', async () => {
  losePatience()
  const { fetch } = FileUtils
  let bringFonts = () => {}
  const isFast = new Promise<void>(resolve => (bringFonts = resolve))
  // Font files hang here until `bringFonts` is called. The original `fetch` was taken out
  // beforehand, because `FileUtils.fetch` is now this mock and would call itself.
  vi.spyOn(FileUtils, 'fetch').mockImplementation(async (...request) => {
    await isFast
    return fetch(...request)
  })
  const late = setup(5, { paper: 'late' })
  const font = { name: 'Late', path: `${inject('pages')}/fonts/${bold}.ttf?late` }
  // The stored time equals that of `late`, so no list is requested and just the font file is
  // outstanding. Until it comes, the name 'Late' matches nothing and the text falls back to
  // Nunito-Light.
  await FontsManager.preloadFonts('late', JSON.stringify({ fonts: [font], regular: 'Late' }), 5)
  expect(await start(late)).toMatchObject(none)
  // Must be in place before the fonts are released, or the reload set off by their arrival could
  // go unseen.
  const load = vi.spyOn(GlobalConfig, 'initCustomFonts')
  bringFonts()
  await expect.poll(() => load).toHaveBeenCalled()
  expect(await start(late)).toMatchObject({ fonts: ['Late'], text: 'Late' })
})

test('two papers with the same fonts keep them when one of them has a new list', async () => {
  const request = vi.spyOn(FileUtils, 'fetch')
  await start(setup(5))
  await start(setup(6, { paper: 'other' }))
  // Forgets the downloads of the first two starts but keeps watching. Each font's path contains
  // paper and time, so the files of 'smp' at 5 and 'other' at 6 lie apart and both still count as
  // current.
  request.mockClear()
  expect(await start(setup(5))).toEqual({ asked: false, ...own })
  expect(await start(setup(6, { paper: 'other' }))).toEqual({ asked: false, ...own })
  expect(request).not.toHaveBeenCalled()
})

test('fonts inside the setup need no request', async () => {
  const fonts = [{ name: bold, path: `${inject('pages')}/fonts/${bold}.ttf` }]
  await FontsManager.preloadFonts('smp', JSON.stringify({ fonts, regular: bold, medium: null }), 5)
  // Had this text stored its time 7, the start with 5 would differ and ask.
  await FontsManager.preloadFonts('smp', 'no JSON', 7)
  expect(await start(setup(5))).toEqual({ asked: false, fonts: [bold], text: bold })
})

test('another paper also has the main paper’s fonts', async () => {
  const main = getPaperSetupManager().getMainPSetupConfig()
  const manager = new FontsManager()
  // The main paper has to come first, in the same manager: its list is read from `configs` when
  // 'other' is initialised. The empty `fonts` of 'other' then doesn't hide the main paper's two,
  // while its own `bold` wins.
  await manager.init({ ...main, ...setup(5) })
  await FontsManager.preloadFonts('other', JSON.stringify({ fonts: [], bold: 'OpenSans-Bold' }), 5)
  await manager.init(setup(5, { paper: 'other' }))
  expect(manager.getConfig('other')).toMatchObject({
    dynamicFonts: [{ name: regular }, { name: bold }],
    fontRegular: { font: regular },
    fontBold: { font: 'OpenSans-Bold' },
  })
  expect(manager.getConfig('unknown').fontRegular).toBeUndefined()
})

test('a paper without fonts has those of its news feed', async () => {
  const index = getRssIndexManager().getIndex()
  Object.assign(index, { fontRegular: 'OpenSans-Light', fontBold: 'unknown' })
  vi.spyOn(getRssIndexManager(), 'getIndex').mockReturnValue(index)
  const manager = new FontsManager()
  // With time -1 the paper's list is empty, so the names in the index count. 'unknown' matches no
  // font and ends at the role's own, Nunito-Bold.
  await manager.init(setup(-1))
  const { fontRegular, fontMedium, fontBold } = manager.getConfig('smp')
  expect([fontRegular, fontMedium, fontBold].map(mapping => mapping?.font)).toEqual([
    'OpenSans-Light',
    'Nunito-Regular',
    'Nunito-Bold',
  ])
})
