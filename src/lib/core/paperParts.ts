/**
 * What belongs to the paper that is being read. A start, the way to another paper and a check for changes only say what has
 * changed: that loads anew, and whatever needs it. All parts load side by side, each as soon as those are there that it takes
 * something from: what isn't named here may come before or after.
 */
import { delay } from 'es-toolkit'
import { patience } from '../../host/patience'
import { serialQueue } from '../../host/storage/serialQueue'
import { Analytics } from '../analytics/Analytics'
import { beginsWithNews } from '../navigation/sides'
import { Logger } from '../utils/Logger'
import { addDebugOperation } from './debugOperations'
import { EventRegister } from './EventRegister'
import { GlobalConfig } from './GlobalConfig'
import {
  getActivePSetup,
  getMainPSetup,
  getRSSActivePSetup,
  getRssIndexManager,
  getUserSettings,
  type PSetup,
} from './Services'

export type PartName =
  | 'texts'
  | 'settings'
  | 'preferences'
  | 'styles'
  | 'buttons'
  | 'menu'
  | 'news'
  | 'fonts'
  | 'advertisements'
  | 'trackers'

type Part = {
  name: PartName
  /** They stand before it, in this table too. */
  needs?: readonly PartName[]
  /** It waits for them, but doesn't load anew with them. */
  after?: readonly PartName[]
  load(paper: PSetup, isStart: boolean): unknown
}

const PARTS: readonly Part[] = [
  { name: 'texts', load: loadTexts },
  // Where the reader has chosen nothing, the paper decides.
  { name: 'settings', load: () => GlobalConfig.initUserConfig() },
  // They have the size of articles' texts from the settings, and the language that is read aloud.
  { name: 'preferences', needs: ['texts', 'settings'], load: () => GlobalConfig.initFolivoxConfig() },
  // The reader can have a theme of his own.
  { name: 'styles', needs: ['preferences'], load: () => GlobalConfig.initCustomStyles() },
  // They take icons from the styles.
  { name: 'buttons', needs: ['texts', 'styles'], load: loadButtons },
  // The reader may have folded some entries, and whether he begins with the news decides how long they are waited for.
  { name: 'menu', after: ['settings'], load: loadMenu },
  { name: 'news', needs: ['settings', 'menu'], load: loadNews },
  // The menu may name some of them.
  { name: 'fonts', needs: ['settings', 'news'], load: loadFonts },
  // Some of them stand in the menu.
  { name: 'advertisements', needs: ['news'], load: () => GlobalConfig.initAds() },
  // All of them begin with a start, and with another paper only its own.
  {
    name: 'trackers',
    load: (_, isStart) => (isStart ? Analytics.initAnalytics() : Analytics.updateAnalytics()),
  },
]

export const ALL_PARTS: readonly PartName[] = PARTS.map(({ name }) => name)

/** What couldn't be had, and why. */
export type MissingParts = ReadonlyMap<PartName, unknown>

/** Milliseconds. The issue that the reader wants can lie on the device, and the news' menu not. */
const PATIENCE_WITH_MENU = 1000

const inOrder = serialQueue()

/**
 * Never fails: a paper opens without what can't be had. Once the reader has left it nothing more loads for it, and there is
 * no answer.
 */
export function loadParts(
  { storageKey }: PSetup,
  changed: readonly PartName[],
  isStart = false,
): Promise<MissingParts | undefined> {
  return inOrder(async () => {
    const due = new Set(changed)
    const missing = new Map<PartName, unknown>()
    const loading = new Map<PartName, Promise<void>>()
    // Its setup may be read anew meanwhile.
    const isOpen = () => getActivePSetup().storageKey === storageKey
    /** The reader can be back before all else has loaded. */
    let isLeft = false
    for (const { name, needs = [], after = [], load } of PARTS) {
      if (needs.some(needed => due.has(needed))) due.add(name)
      if (!due.has(name)) continue
      const loadPart = async () => {
        await Promise.all([...needs, ...after].map(other => loading.get(other)))
        isLeft ||= !isOpen()
        if (!isLeft) await load(getActivePSetup(), isStart)
      }
      const withoutIt = (error: unknown) => {
        Logger.warn(`The paper opens without its ${name}:`, error)
        missing.set(name, error)
      }
      loading.set(name, loadPart().catch(withoutIt))
    }
    await Promise.all(loading.values())
    return isLeft || !isOpen() ? undefined : missing
  })
}

/** Of the paper that is open by then: another one may open meanwhile. */
export async function loadAtStart(parts: readonly PartName[]): Promise<MissingParts> {
  const missing = await loadParts(getActivePSetup(), parts, true)
  return missing ?? loadAtStart(parts)
}

/**
 * All that a start needs once the papers' setups are there, but for the trackers: the reader is asked first what he allows.
 * Fonts and styles must succeed; tells what else is missing.
 */
export async function initConfigurations(): Promise<MissingParts> {
  addDebugOperation('GlobalConfig', 'init configurations')
  // The start needs none of them, and their server can be silent.
  GlobalConfig.initSSLCertificates().then(() => addDebugOperation('GlobalConfig', 'init SSL certs completed'))
  const missing = await loadAtStart(ALL_PARTS.filter(name => name !== 'trackers'))
  for (const needed of ['styles', 'fonts'] as const) if (missing.has(needed)) throw missing.get(needed)
  addDebugOperation('GlobalConfig', 'init configurations completed')
  return missing
}

/** Nobody has waited for it. */
EventRegister.on('PAPER_PART_HAS_COME', name => {
  loadParts(getActivePSetup(), [name])
})

/** The main paper's texts also serve others in its language. */
async function loadTexts(paper: PSetup): Promise<void> {
  const main = getMainPSetup()
  if (main.paper !== paper.paper && main.language === paper.language) await GlobalConfig.initLocale(main)
  await GlobalConfig.initLocale(paper)
}

/** They are the printed edition's: who begins with the news doesn't wait for them. */
async function loadButtons({ foliVoxIsEnabled }: PSetup, isStart: boolean): Promise<void> {
  if (!foliVoxIsEnabled) return
  const buttons = GlobalConfig.initEpaperLayoutConfig()
  if (!isStart || !beginsWithNews()) await buttons
}

/** Only a start on the news waits for it as long as it takes: there may be nothing else to read. */
async function loadMenu(_: PSetup, isStart: boolean): Promise<void> {
  const paper = getRSSActivePSetup()
  if (!paper.rssIsEnabled) return
  const menu = GlobalConfig.initRssIndex(paper).then(({ success }) => {
    if (!success) throw new Error('There is none on the device, and none from the server')
  })
  if (isStart && beginsWithNews()) return menu
  const late = delay(PATIENCE_WITH_MENU * patience.factor)
  const isThere = await Promise.race([menu.then(() => true), late])
  if (isThere) return
  menu.then(
    () => takeMenu(paper),
    () => {},
  )
}

/** For a reader who sees that it is missing. Nothing else waits for it. Never fails. */
export async function loadMissingMenu(): Promise<void> {
  const paper = getRSSActivePSetup()
  const { success } = await getRssIndexManager()
    .init()
    .catch(() => ({ success: false }))
  if (success) await takeMenu(paper)
}

async function takeMenu({ storageKey }: PSetup): Promise<void> {
  if (getRSSActivePSetup().storageKey !== storageKey) return
  await loadParts(getActivePSetup(), ['news'])
  EventRegister.emit('RSS_MENU_HAS_COME')
}

/** What the menu offers, and what the reader keeps of it. */
async function loadNews(): Promise<void> {
  getUserSettings().initLayouts()
  await GlobalConfig.initRssConfig()
}

/** Other papers also have those of the main one. */
async function loadFonts(paper: PSetup): Promise<void> {
  const main = getMainPSetup()
  if (main.paper !== paper.paper) await GlobalConfig.initCustomFonts(main)
  await GlobalConfig.initCustomFonts(paper)
  GlobalConfig.initContext()
}
