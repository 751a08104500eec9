/*
 * Checks how init builds the bars and headers from three sources: the server's answer, the layout
 * kept on the device and the app's own. Where a test needs a certain answer, a spy on FolivoxAJAX
 * gives it, and the spy has to stand before init runs, because init asks at once. Every test
 * starts with the sample paper open, and spies and launch settings are undone afterwards.
 */
import { afterEach, beforeEach, expect, inject, test, vi } from 'vitest'
import { setLaunchSettings } from '../../host/launch/LaunchSettings'
import { setupWith } from '../config/settings/paperSettings'
import { FolivoxAJAX } from '../core/FolivoxAJAX'
import { getActivePSetup, getPaperSetupManager } from '../core/Services'
import { openPaper } from '../core/testPaper'
import { EpaperLayoutConfig } from './EpaperLayoutConfig'
import type { Footer } from './models/Footer'

const paper = inject('paper')

beforeEach(() => openPaper(paper, 'sample.buttonLayout'))

afterEach(() => {
  vi.restoreAllMocks()
  setLaunchSettings()
})

/**
 * A copy, so the open paper keeps its own name. Under another name the sample's kept layout isn't
 * found.
 */
const paperNamed = (pSetup: string) => ({ ...getActivePSetup(), pSetup })

const actions = (buttons: readonly { action: string }[] = []) => buttons.map(({ action }) => action)

/** The paper's server answers with this. */
const answer = (data: unknown) =>
  vi.spyOn(FolivoxAJAX, 'getEpaperLayoutConfig').mockResolvedValue({ data } as never)

async function layoutOf(data: unknown): Promise<EpaperLayoutConfig> {
  answer(data)
  const config = new EpaperLayoutConfig()
  await config.init(paperNamed('any'), 0, true)
  return config
}

test('the paper’s buttons stay when its server fails, and at starts that don’t ask it', async () => {
  const config = new EpaperLayoutConfig()
  // No spy stands yet, so this gets the sample paper's own layout and keeps it. The calls on
  // `later` depend on that.
  expect(await config.init(getActivePSetup(), 0, true)).toBe(true)
  expect(config.mainFooter.backgroundColor).toBe('#1d2a35')

  const later = new EpaperLayoutConfig()
  vi.spyOn(FolivoxAJAX, 'getEpaperLayoutConfig').mockRejectedValue(new Error('No network'))
  // fetchLayout turns the error into undefined, so init applies the kept layout but still returns
  // false: with `remote` the result tells whether an answer came, not whether a kept layout was
  // found.
  expect(await later.init(getActivePSetup(), 0, true)).toBe(false)
  expect(later.mainFooter).toEqual(config.mainFooter)
  expect(await later.init(getActivePSetup(), 0, false)).toBe(true)
  expect(later.mainFooter).toEqual(config.mainFooter)
  // another paper has none of them
  await later.init(paperNamed('other'), 0, false)
  // Nothing is kept under this name, so init applies {} and the colour comes from the app, not
  // from the call before.
  expect(later.mainFooter.backgroundColor).toBe('#000000')
})

// An empty text counts as an answer, since fetchLayout makes {} of it. The layout without a main
// bar has come as well, but apply then takes the app's layout as a whole, so even the article
// footer that was sent isn't used.
test.each([
  [false, 'an empty answer', '', true],
  [true, 'an empty answer', '', true],
  [false, 'an empty layout that came as a list', [], true],
  [false, 'a layout without a main bar', { article: { hr: {}, footer: { buttons: [{}] } } }, true],
  [false, 'an error page', '<h1>Oh</h1>', false],
])('with tablet %s, %s leaves the app’s own buttons', async (tablet, _, data, hasCome) => {
  // Has to come before init, as apply asks anew whether this is a tablet.
  setLaunchSettings({ tablet })
  answer(data)
  const config = new EpaperLayoutConfig()
  expect(await config.init(paperNamed('any'), 0, true)).toBe(hasCome)
  const { mainFooter, articleFooter, firstLevelIndexHeader, firstLevelIndexFooter } = config
  expect(mainFooter.buttons).toHaveLength(tablet ? 11 : 6)
  expect(actions(articleFooter.buttons)).toEqual(
    tablet ? [] : ['openBrowse', 'previousArticle', 'openIndexAlt', 'nextArticle', 'openMore'],
  )
  // On phones both are the same built-in footer; on tablets the index has none and takes the
  // article's.
  expect(firstLevelIndexFooter).toEqual(articleFooter)
  expect(actions(firstLevelIndexHeader.right.buttons)).toEqual(
    tablet ? ['goUp', 'toggleFullScreen', 'closeArticle'] : [],
  )
})

test('what a layout lacks comes from the app, not from the paper before', async () => {
  const section = { buttons: [{ function: 'print' }] }
  const main = { buttons: [{ function: 'openIndex' }] }
  const config = await layoutOf({
    main,
    article: { left: section, footer: main },
    index: { firstLevel: { hr: {} } },
    navigation: { back: section },
  })
  // The article was sent without lines, so these values are the defaults of Hr itself.
  expect(config.articleHeader.getHrTop()).toMatchObject({ color: '#000000', height: 1 })
  expect(actions(config.firstLevelIndexFooter.buttons)).toEqual(['openIndex'])
  // Both the article header and the navigation have this button; the header is searched first.
  expect(config.getIconByAction('print')).toBe(config.articleHeader.left.buttons[0])

  answer({ main })
  await config.init(paperNamed('next'), 0, true)
  expect(actions(config.articleFooter.buttons)).toContain('previousArticle')
  expect(actions(config.navigationModel.back.buttons)).toEqual(['backPage', 'backSection'])
})

test('a bar with nothing but colours has the app’s buttons', async () => {
  // Without buttons of its own the bar is laid over the app's: the colour sent wins, buttons and
  // menu stay.
  const { mainFooter, articleFooter } = await layoutOf({ main: { backgroundColor: '#7a2e1d' } })
  expect(mainFooter.backgroundColor).toBe('#7a2e1d')
  expect(actions(mainFooter.buttons)).toContain('openIndex')
  expect(actions(mainFooter.more)).toContain('openSearch')
  expect(articleFooter.backgroundColor).toBe('#000000')
})

test('of two papers at once, the later one gets its buttons', async () => {
  const answers: ((buttons: string) => void)[] = []
  vi.spyOn(FolivoxAJAX, 'getEpaperLayoutConfig').mockImplementation(
    () =>
      new Promise(resolve => {
        answers.push(action => resolve({ data: { main: { buttons: [{ function: action }] } } } as never))
      }),
  )
  const config = new EpaperLayoutConfig()
  // Each init asks the server before its first pause, so both entries of `answers` are there
  // without waiting.
  const runs = [config.init(paperNamed('first'), 0, true), config.init(paperNamed('second'), 0, true)]
  answers[1]?.('openSearch')
  await runs[1]
  // The first run is now 1 while the latest is 2, so its layout is kept for its own paper but not
  // applied.
  answers[0]?.('openIndex')
  await runs[0]
  expect(actions(config.mainFooter.buttons)).toEqual(['openSearch'])
})

type Bar = { buttons?: string[]; more?: string[] }

test.each<[string, boolean, Bar, Bar]>([
  [
    'a paper leads to the others',
    false,
    { buttons: ['openIndex'], more: ['openSearch'] },
    { buttons: ['openIndex', 'openMore'], more: ['openSearch', 'openOptionPagePublications'] },
  ],
  [
    'a way to them in the bar stays there',
    false,
    { buttons: ['openOptionPagePublications'] },
    { buttons: ['openOptionPagePublications', 'openMore'], more: [] },
  ],
  [
    'the paper that only offers others leads nowhere',
    true,
    { buttons: ['openIndex'] },
    { buttons: ['openIndex'], more: [] },
  ],
])('in an app of several papers, %s', async (_, isChoice, sent, shown) => {
  const choice = setupWith({ isGenericApp: true, publicationsPageURL: 'https://papers.example' })
  vi.spyOn(getPaperSetupManager(), 'getMainPSetupConfig').mockReturnValue(choice)
  // Set on the active setup itself, because apply looks there and not at the setup that init was
  // given.
  getActivePSetup().isGenericApp = isChoice
  const buttons = (names: string[] = []) => names.map(name => ({ function: name }))
  const { mainFooter } = await layoutOf({
    main: { buttons: buttons(sent.buttons), more: buttons(sent.more) },
  })
  const bar = ({ buttons, more }: Footer) => ({ buttons: actions(buttons), more: actions(more) })
  expect(bar(mainFooter)).toEqual(shown)
  const added = mainFooter.more.find(({ action }) => action === 'openOptionPagePublications')
  // Menu entries count from 1 and this one is pushed last: after openSearch alone it gets 1 + 1 =
  // 2, the new length.
  if (added) expect(added.id).toBe(mainFooter.more.length)
})
