/**
 * The paper's settings for the newsstand. The server gives them all as texts, lists and records as JSON; the last ones
 * stay on the device for starts without a network.
 */
import { pickBy } from 'es-toolkit'
import { paperCopies } from '../../lib/config/paperCopies'
import { JSUtils } from '../../lib/utils/JSUtils'
import { isList, isRecord, isYes, listOf, parseJson } from '../../lib/utils/json'
import { messageOf } from '../../lib/utils/messageOf'
import { StorageUtils } from '../../lib/utils/StorageUtils'
import { parseTexts } from '../../locale/LocaleHelper'
import { getPSetup } from '../api/API'
import { TABS } from '../navigation/TABS'
import { log } from '../utils/log'
import { mainPSetupOf } from './UserConfig'

/** One tab of the drawer or of the newsstand, by the name of its route. */
export type TabEntry = {
  /** Something that the host does. */
  action?: string
  /** A page of the paper's server, or one anywhere. */
  php?: string
  customUrl?: string
  /** Set: it opens outside the newsstand. */
  customUrlTarget?: unknown
  label?: string
  icon?: string
  /** Set: it is a tab of the newsstand. */
  isTabElement?: unknown
}

export class PaperSetupConfig {
  /** The paper's code on this device. */
  paper = ''
  machine = ''
  /** Separated by commas. */
  defaultSelectedEditions = ''
  /** A number of the supported languages, as text. */
  language = ''
  pSetupFileTime = -1
  /** With more editions than this the newsstand has one tab for all but the main ones; -1 = never. */
  maxEditionsNotGrouped = 1
  /** -1 = the paper has no texts of its own. Unknown as long as its settings can't be had. */
  customLanguagePackFileTime?: number
  showThemesCustomization = false
  disableRnStyles = true
  showEntireMainIssue = false
  /** All issues below an edition in one list. */
  showMultiEditionsFlat = false
  hideFavoritesModal = false
  /** Styles by class names. */
  rnStyles: Record<string, unknown> = {}
  optionsPageTabPath = ''
  tabs: Record<string, TabEntry> = {}
  orderEditions: string[] = []
  loggedInTabs: unknown = []
  sortingTabs: unknown = []
  newsstandTabs: string[] = []
  orderNewsstandTabs: string[] = []
  showSearchArchiveIcon = false
  /** Links in place of other papers' issues, by the name of their setup. */
  xpaperUniversalLinks: Record<string, string> = {}
  /** Names that editions have on the server, by those that the app knows. */
  remapEdition: Record<string, string> = {}
  logoUrl = ''

  private json: Record<string, string> = {}
  private readonly name: string

  constructor(
    private readonly pSetup: string,
    private readonly paperMark = '',
  ) {
    this.name = pSetup + paperMark
  }

  /** Without an answer the stored settings count, and for another edition of a paper also those of the paper. */
  async download(
    pSetupOverride: Record<string, unknown> = {},
    asked = getPSetup({ pSetup: this.pSetup }),
  ): Promise<void> {
    log.debug(`Loading pSetup ${this.pSetup}`)
    const answer = await asked
    if (!answer) {
      const own = await paperCopies.newsstand.get<string>(this.name)
      const ofPaper = () => paperCopies.newsstand.get<string>(mainPSetupOf(this.pSetup) + this.paperMark)
      this.json = JSUtils.isEmpty(own) ? await ofPaper() : own
      return
    }
    this.json = textsOf({ ...answer, ...pSetupOverride })
    paperCopies.newsstand.replace(this.name, this.json)
  }

  /** By which the rest of the app knows an edition that the newsstand lists under this name. */
  nameInApp(listedName: string): string {
    let name = listedName
    for (const [known, listed] of Object.entries(this.remapEdition)) if (name === listed) name = known
    return name
  }

  /** Whether all could be read. */
  async init(): Promise<boolean> {
    log.debug(`Initializing pSetup ${this.pSetup}`)
    try {
      Object.assign(this, this.read())
      return true
    } catch (error) {
      log.warning(messageOf(error))
      return false
    }
  }

  private read(): Partial<PaperSetupConfig> {
    const text = (key: string) => this.json[key] ?? ''
    const flag = (key: string) => isYes(text(key))
    const number = (key: string, fallback: number) => (text(key) ? Number.parseInt(text(key), 10) : fallback)
    const names = (key: string) => (text(key) ? text(key).split(',') : [])
    return {
      paper: text('paper') + this.paperMark,
      machine: text('machine'),
      defaultSelectedEditions: text('defaultSelectedEditions'),
      customLanguagePackFileTime: JSUtils.isEmpty(this.json)
        ? undefined
        : number('customLanguagePackFileTimestamp', -1),
      pSetupFileTime: number('pSetupTime', -1),
      language: text('language'),
      disableRnStyles: flag('disableRnStyles'),
      showEntireMainIssue: flag('showEntireMainIssue'),
      showMultiEditionsFlat: flag('showMultiEditionsFlat'),
      hideFavoritesModal: flag('hideFavoritesModal'),
      showThemesCustomization: flag('showThemesCustomization'),
      logoUrl: text('logoUrl'),
      optionsPageTabPath: text('optionsPageTabPath'),
      maxEditionsNotGrouped: number('maxEditionsNotGrouped', 1),
      tabs: this.parse('tabs', readTabs) ?? {},
      orderEditions: names('orderEditions'),
      loggedInTabs: this.parse('loggedInTabs', asItIs) ?? this.loggedInTabs,
      sortingTabs: this.parse('sortingTabs', asItIs) ?? this.sortingTabs,
      newsstandTabs: this.parse('newsstandTabs', readNames) ?? DEFAULT_NEWSSTAND_TABS,
      orderNewsstandTabs: names('orderNewsstandTabs'),
      rnStyles: this.parse('rnStyles', readRecord) ?? this.rnStyles,
      xpaperUniversalLinks: this.parse('xpaperUniversalLinks', parseTexts) ?? this.xpaperUniversalLinks,
      remapEdition: this.parse('remapEdition', parseTexts) ?? this.remapEdition,
      showSearchArchiveIcon: flag('showSearchArchiveIcon'),
    }
  }

  /** Nothing for what isn't there, or has another form. */
  private parse<Value>(key: string, read: (value: unknown) => Value | undefined): Value | undefined {
    const text = this.json[key]
    const value = text ? read(parseJson(text)) : undefined
    if (text && value === undefined) log.warning(`failed to parse ${key} from action message`)
    return value
  }
}

const DEFAULT_NEWSSTAND_TABS: string[] = [
  TABS.CUSTOM_EDITIONS,
  TABS.OTHER_EDITIONS,
  TABS.ARCHIVE_EDITIONS,
  TABS.DOWNLOADED_EDITIONS,
]

/** What has no value is left out, as if the server hadn't named it. */
function textsOf(values: Record<string, unknown>): Record<string, string> {
  const known = Object.entries(values).filter(([, value]) => value !== null && value !== undefined)
  return Object.fromEntries(known.map(([key, value]) => [key, StorageUtils.formatValue(value)]))
}

const asItIs = (value: unknown) => value
const readRecord = (value: unknown) => (isRecord(value) ? value : undefined)
const readTabs = (value: unknown): Record<string, TabEntry> | undefined =>
  isRecord(value) ? (pickBy(value, isRecord) as Record<string, TabEntry>) : undefined
const readNames = (value: unknown) =>
  isList(value) ? listOf(value).filter(name => typeof name === 'string') : undefined
