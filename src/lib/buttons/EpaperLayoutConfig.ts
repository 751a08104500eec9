/** Which buttons the printed edition's bars, headers and pages have: the paper's server tells, else the app's own layout does. */
import { once } from 'es-toolkit'
import { getActivePSetup, isGenericAppConfigured, type PSetup } from '../config/loadedSetups'
import { nameOnDevice } from '../config/paperCodes'
import { FolivoxAJAX } from '../core/FolivoxAJAX'
import { getFolivoxConfig } from '../user/FolivoxConfig'
import { givenRecord, isRecord } from '../utils/json'
import { PlatformUtils } from '../utils/PlatformUtils'
import { ACTIONS } from './ACTIONS'
import { phoneLayout } from './layouts/phoneLayout'
import { tabletLayout } from './layouts/tabletLayout'
import { Footer } from './models/Footer'
import { Header } from './models/Header'
import { FooterIcon, type Icon, MoreIcon } from './models/Icon'
import { Navigation } from './models/Navigation'

export type EpaperLayoutType = 0 | 1 | 2 | 3

export class EpaperLayoutConfig {
  static readonly Type = { normal: 0, lite: 1, hybrid: 2, hybridLite: 3 } as const

  isTablet = PlatformUtils.isTablet()
  /** The layout in use, as the server or the app wrote it. */
  config: Record<string, unknown> = {}
  type?: EpaperLayoutType

  // Nothing of these is there before the first `init`.
  mainFooter!: Footer
  /** On phones the footers of article and index take the main one's place. */
  articleFooter!: Footer
  articleHeader!: Header
  firstLevelIndexHeader!: Header
  firstLevelIndexFooter!: Footer
  secondLevelIndexHeader!: Header
  secondLevelIndexFooter!: Footer
  navigationModel!: Navigation

  #latestRun = 0

  /** In an app of several papers, the way to the others. */
  _addPublicationsButton(): void {
    const { buttons, more } = this.mainFooter
    const lacks = (action: string) => !this.mainFooter.getButtonByAction(action)
    if (buttons.length > 0 && !buttons.some(({ action }) => action === ACTIONS.openMore.key)) {
      buttons.push(new FooterIcon(builtIn(tabletLayout.main.buttons, ACTIONS.openMore.key)))
    }
    if (lacks(ACTIONS.openOptionPagePublications.key)) {
      const entry = builtIn(tabletLayout.main.more, ACTIONS.openOptionPagePublications.key)
      more.push(new MoreIcon({ ...entry, id: more.length + 1 }))
    }
  }

  /** The first button that does this, wherever it stands. */
  getIconByAction(action: string): Icon | undefined {
    const places: (Footer | Header | Navigation | undefined)[] = [
      this.mainFooter,
      this.articleFooter,
      this.firstLevelIndexFooter,
      this.secondLevelIndexFooter,
      this.articleHeader,
      this.firstLevelIndexHeader,
      this.secondLevelIndexHeader,
      this.navigationModel,
    ]
    for (const place of places) {
      const button = place?.getButtonByAction(action)
      if (button) return button
    }
    return undefined
  }

  /**
   * With `remote` the paper's server is asked first, and its answer kept; otherwise the kept one serves. Tells whether
   * the paper's own layout is there. Of two calls at once the later wins.
   */
  async init(setup: PSetup, type: EpaperLayoutType, remote: boolean): Promise<boolean> {
    const name = nameOnDevice(setup)
    this.#latestRun += 1
    const run = this.#latestRun
    this.type = type
    if (remote) getFolivoxConfig().resetTranslationAvailable()
    const fetched = remote ? await fetchLayout(setup) : undefined
    if (fetched) getFolivoxConfig().setLayout(name, fetched)
    const layout = fetched ?? (await getFolivoxConfig().getLayout(name))
    if (run === this.#latestRun) this.apply(layout ?? {})
    return remote ? fetched !== undefined : layout !== undefined
  }

  /** What a layout lacks comes from the app's own, never from the paper that was open before. */
  private apply(layout: object): void {
    // The app may have started anew on a device that was folded.
    this.isTablet = PlatformUtils.isTablet()
    const own = this.isTablet ? tabletLayout : phoneLayout
    this.config = isRecord(layout) && isRecord(layout.main) ? layout : own
    const part = (name: keyof typeof own) => recordOr(this.config[name], own[name])

    this.mainFooter = barOf(this.config.main, own.main)
    const isOneOfMany = isGenericAppConfigured() && !getActivePSetup().isGenericApp
    if (isOneOfMany) this._addPublicationsButton()

    const article = part('article')
    this.articleFooter = barOf(article.footer, own.article.footer)
    this.articleHeader = new Header(article)

    const index = part('index')
    const firstLevel = recordOr(index.firstLevel, own.index.firstLevel)
    this.firstLevelIndexHeader = new Header(firstLevel)
    this.firstLevelIndexFooter = barOf(firstLevel.footer || article.footer, own.article.footer)
    const secondLevel = recordOr(index.secondLevel, own.index.secondLevel)
    this.secondLevelIndexHeader = new Header(secondLevel)
    this.secondLevelIndexFooter = barOf(secondLevel.footer || article.footer, own.article.footer)

    this.navigationModel = new Navigation(part('navigation'))
  }
}

export const getEpaperLayoutConfig = once(() => new EpaperLayoutConfig())

/** A paper can give its colours alone. */
function barOf(bar: unknown, own: object): Footer {
  const given = isRecord(bar) ? bar : {}
  return new Footer(given.buttons ? given : { ...own, ...given })
}

/** Nothing after a failure. An empty answer is a layout without any buttons of its own. */
async function fetchLayout(setup: PSetup): Promise<object | undefined> {
  try {
    const { data } = await FolivoxAJAX.getEpaperLayoutConfig(setup)
    return data ? givenRecord(data) : {}
  } catch {
    return undefined
  }
}

function builtIn<Button extends { function: string }>(buttons: readonly Button[], action: string) {
  return buttons.find(button => button.function === action)
}

function recordOr(value: unknown, fallback: Record<string, unknown>): Record<string, unknown> {
  return isRecord(value) ? value : fallback
}
