/**
 * The table of contents of the open edition, in the form that the paper or the reader has chosen: sections and what is in
 * them, all texts in one list, a tab for each section, or the paper's own page. While somebody turns from section to
 * section, the printed pages beside the index follow.
 */
import { once } from 'es-toolkit'
import { createRef, Fragment, type ReactNode } from 'react'
import { View } from 'react-native'
import { Kept } from '../../../host/webview/Kept'
import type { AdsConfig } from '../../../lib/ads/AdsConfig'
import { sendFolivoxSectionIndex } from '../../../lib/analytics/FolivoxAnalytics'
import type { Header } from '../../../lib/buttons/models/Header'
import type { Hr } from '../../../lib/buttons/models/Hr'
import { EventRegister } from '../../../lib/core/EventRegister'
import { getActivePSetup } from '../../../lib/core/Services'
import { leaveForNews } from '../../../lib/navigation/sides'
import { KEY_GROUPS, VOICE_GROUPS } from '../../../lib/shortcuts/keyGroups'
import type { ShortcutEntry } from '../../../lib/shortcuts/ShortcutManager'
import { FolivoxUtils } from '../../../lib/store/FolivoxUtils'
import { IndexLayout } from '../../../lib/store/issues/indexLayout'
import type { Edition } from '../../../lib/store/model/Edition'
import { type EPaperArticle, EPaperArticleType } from '../../../lib/store/model/EPaperArticle'
import type { EPaperImage } from '../../../lib/store/model/EPaperImage'
import { Page } from '../../../lib/store/model/Page'
import type { NewspaperIssue } from '../../../lib/store/NewspaperIssue'
import { DeviceUtils } from '../../../lib/utils/DeviceUtils'
import { PlatformUtils } from '../../../lib/utils/PlatformUtils'
import type { UrlSegments } from '../../../lib/utils/strings/addresses'
import { PaneAd } from '../../shared/ads/PaneAd'
import { Css } from '../../shared/css/Css'
import { styles } from '../../shared/css/indexList'
import { latePart } from '../../shared/late/latePart'
import { PureShortcut, type ShortcutProps } from '../../shared/shortcuts/PureShortcut'
import type { IndexLevel } from '../article/mode/ArticleModeManager'
import { articleFolders } from '../article/text/articleFiles'
import { AccessibilityListItem } from '../buttons-json-manager/AccessibilityListItem'
import type { ReaderNavigation, Size } from '../pages-layout-manager/pageTypes'
import { CustomIndex } from './html/CustomIndex'
import { IndexHeader } from './IndexHeader'
import { findSection, getAllTexts, getFirstLevel, getSecondLevel, getTexts } from './indexLists'
import { FolivoxIndex } from './lists/FolivoxIndex'
import { FolivoxSecondIndex } from './lists/FolivoxSecondIndex'
import type { IndexItem } from './lists/itemTexts'

export type FolivoxIndexLayoutManagerProps = ShortcutProps & {
  navigation: ReaderNavigation
  newspaper: NewspaperIssue
  edition?: Edition
  title: string
  indexLevel?: IndexLevel
  firstLevelModel: Header
  secondLevelModel: Header
  /** The paper's own index, in place of the app's. */
  customIndexHtml?: string
  /** Above the index. */
  topAd?: ReturnType<AdsConfig['getEpaperTopIndexAd']>
  currentArticle?: EPaperArticle
  /** The reader comes back from it. */
  startArticle?: EPaperArticle
  currentPage?: Page
  fullscreen: boolean
  size: Size
  accessibilityEnabled: boolean
  carModeEnabled: boolean
  /** The paper's other sections. */
  SpecialComponent?: ReactNode
  /** The paper's credits, at the end of the lists. */
  FooterComponent?: ReactNode
  renderHr: (line?: Hr) => ReactNode
  /** Fetches a page's small picture. */
  downloadImageMethod?: (page: Page, image: EPaperImage) => Promise<EPaperImage | undefined>

  onGoToPage?: (page: Page) => void
  /** The pages beside the index go to the section's first one. */
  onOpenSection?: (page: Page) => void
  /** The pages stay: a tab opens as soon as the index does. */
  onTurnToTab?: (firstPage: Page) => void
  onOpenArticle?: (article: EPaperArticle) => void
  /** After each drawing. */
  onIndexLevelChange?: (level: IndexLevel) => void
  /** From the sections to the issues. */
  onIndexFirstLevelClose?: () => void
  onClose?: () => void
  onToggleFullscreen?: (fullscreen: boolean) => void
  onCloseAccessibility?: () => void
  onCloseCarMode?: () => void
  /** What the paper's own index asks of the app. */
  onLocal?: (command: UrlSegments) => void
}

/** Most papers have a list instead. */
const TabIndex = latePart(async () => (await import('./tabs/TabIndex')).TabIndex)

type Lists = ReturnType<typeof listsOf>

const { EDITORIAL } = EPaperArticleType

export class FolivoxIndexLayoutManager extends PureShortcut<FolivoxIndexLayoutManagerProps> {
  #lists = listsOf(this.props)
  #level = levelOf(this.props)
  /** The section in view, by its place in the first level. */
  #section = Math.max(0, currentSection(this.props, this.#lists))
  readonly #secondIndex = createRef<FolivoxSecondIndex>()

  override shouldComponentUpdate(props: FolivoxIndexLayoutManagerProps, state: object): boolean {
    if (!super.shouldComponentUpdate(props, state)) return false
    this.#lists = listsOf(props)
    this.#level = levelOf(props)
    const section = currentSection(props, this.#lists)
    if (section >= 0) this.#section = section
    return true
  }

  override componentDidUpdate(): void {
    if (this.isSecondLevel()) this.#nameSection()
    this.props.onIndexLevelChange?.(this.#level)
  }

  // Ways through the index, also for the footer's buttons

  isSecondLevel(): boolean {
    return this.#level === 2
  }

  /** False when there are no sections to turn. */
  readonly goToNextSection = (): boolean => {
    this.#secondIndex.current?.next()
    return this.#secondIndex.current !== null
  }
  readonly goToPreviousSection = (): boolean => {
    this.#secondIndex.current?.prev()
    return this.#secondIndex.current !== null
  }

  /** From a section to all of them, and from there to the issues. */
  readonly onSwipeDown = (): void => {
    if (this.isSecondLevel()) this.#show(1, 0)
    else this.props.onIndexFirstLevelClose?.()
  }
  readonly goToTop = (): void => this.onSwipeDown()

  readonly toggleFullscreen = (active = this.props.fullscreen): void =>
    this.props.onToggleFullscreen?.(!active)

  #show(level: IndexLevel, section: number): void {
    this.#level = levelOf({ ...this.props, indexLevel: level })
    this.#section = section
    this.forceUpdate(() => this.isSecondLevel() && this.#followChoice())
  }

  /** Papers without sections have their texts in the place of these. */
  readonly #onFirstLevelPress = (item: IndexItem, index: number): void => {
    if (item instanceof AccessibilityListItem) this.#onAccessibilityPress(item)
    else if (item instanceof Page && index === -1) this.props.onGoToPage?.(item)
    else this.#show(2, index)
  }

  readonly #onSecondLevelPress = (item: IndexItem): void => {
    const { carModeEnabled, onGoToPage, onOpenArticle } = this.props
    // Who drives can't read the page.
    const article = carModeEnabled && item instanceof Page ? getTexts(item)[0] : undefined
    if (item instanceof AccessibilityListItem) this.#onAccessibilityPress(item)
    else if (article) onOpenArticle?.(article)
    else if (item instanceof Page) onGoToPage?.(item)
    else onOpenArticle?.(item)
  }

  #onAccessibilityPress(item: AccessibilityListItem): void {
    const ways = new Map<string | undefined, () => unknown>([
      ['openFeedora', leaveForNews],
      ['closeAccessibility', () => this.props.onCloseAccessibility?.()],
      ['goUp', this.onSwipeDown],
      ['goBack', this.goToPreviousSection],
      ['goNext', this.goToNextSection],
    ])
    ways.get(item.getKey())?.()
  }

  readonly #onSecondLevelChange = (section: number, firstPage?: Page): void => {
    const { edition } = this.props
    if (edition && firstPage) sendFolivoxSectionIndex(edition, firstPage)
    if (section === this.#section) return
    this.#section = section
    this.#nameSection()
    this.#followChoice()
  }

  /** In the header. */
  #nameSection(): void {
    const page = this.#lists.firstLevel[this.#section]
    if (page) EventRegister.emit('FOLIVOX_INDEX_CHANGE', { leftText: page.getSection() })
  }

  /** Only when the reader has chosen a section: otherwise the pages stay where he has turned them. */
  #followChoice(): void {
    const page = this.#lists.firstLevel[this.#section]
    if (page) this.props.onOpenSection?.(page)
  }

  // Keys and spoken words

  override handleShortcut(): readonly ShortcutEntry[] {
    const { onClose, onCloseCarMode } = this.props
    const stopPropagation = true
    const everywhere: ShortcutEntry[] = [
      { keys: ['SPACE'], callback: () => this.toggleFullscreen(), stopPropagation },
      // From a section, the system's Back leads to the list of them.
      { keys: KEY_GROUPS.CLOSE, callback: () => !this.isSecondLevel() && onClose?.(), stopPropagation },
      { keys: VOICE_GROUPS.CLOSE_APP(), callback: () => onCloseCarMode?.(), stopPropagation },
    ]
    if (!this.isSecondLevel()) return everywhere
    // The keys lead to what lies on their side.
    const [goLeft, goRight] = PlatformUtils.isRTL()
      ? [this.goToNextSection, this.goToPreviousSection]
      : [this.goToPreviousSection, this.goToNextSection]
    return [
      ...everywhere,
      { keys: KEY_GROUPS.LEFT, callbackRepeat: () => this.#repeat(goLeft) },
      { keys: VOICE_GROUPS.PREVIOUS(), callback: this.goToPreviousSection },
      { keys: KEY_GROUPS.RIGHT, callbackRepeat: () => this.#repeat(goRight) },
      { keys: VOICE_GROUPS.NEXT(), callback: this.goToNextSection },
      { keys: KEY_GROUPS.OPEN, callback: this.onSwipeDown, stopPropagation },
      { keys: VOICE_GROUPS.GO_UP(), callback: this.onSwipeDown, stopPropagation },
    ]
  }

  #repeat(turn: () => boolean): Promise<void> {
    return turn()
      ? this.getCallbackRepeatPromise()
      : Promise.reject(new Error('There are no sections to turn'))
  }

  // Drawing

  override render() {
    const { edition, customIndexHtml, accessibilityEnabled, topAd, size } = this.props
    // For another size all is built anew but the advertisement: each view of it is paid for once.
    const key = `${size.width}_${size.height}`
    if (customIndexHtml && !accessibilityEnabled)
      return <Fragment key={key}>{this.#renderCustomIndex(customIndexHtml)}</Fragment>
    const layout = FolivoxUtils.getIndexLayout(edition, accessibilityEnabled)
    if (layout === IndexLayout.TABS) return <Fragment key={key}>{this.#renderTabs()}</Fragment>
    return (
      <>
        <IndexHeader index={this} />
        <Kept name="above the index">
          <PaneAd ad={topAd} width={size.width} />
        </Kept>
        <Css classes={['folivox-index']}>
          <View key={key} style={styles.container}>
            {this.#renderLists(layout)}
          </View>
        </Css>
      </>
    )
  }

  #renderCustomIndex(html: string) {
    const { newspaper, SpecialComponent, onLocal } = this.props
    return (
      <CustomIndex
        customIndexHtml={html}
        folders={articleFolders(newspaper)}
        specialPosition={this.#specialPosition()}
        {...{ SpecialComponent, onLocal }}
      />
    )
  }

  /** Sections of advertisements only have no tab. */
  #renderTabs() {
    const { edition, newspaper, size, onOpenArticle, onTurnToTab } = this.props
    const firstLevel = getFirstLevel(edition, EDITORIAL)
    return (
      <TabIndex
        firstLevel={firstLevel}
        secondLevels={getSecondLevel(firstLevel, edition)}
        initialRouteIndex={findSection(firstLevel, this.#lists.firstLevel[this.#section])}
        {...{ newspaper, size, onOpenArticle, onTurnToTab }}
      />
    )
  }

  #renderLists(layout: IndexLayout) {
    const { edition, customIndexHtml, title, secondLevelModel, renderHr } = this.props
    const { FooterComponent, SpecialComponent, downloadImageMethod, shortcutPriority = 0 } = this.props
    const { fullscreen, accessibilityEnabled, carModeEnabled, startArticle } = this.props
    const { firstLevel, secondLevels, allArticles } = this.#lists
    const list = {
      layout,
      startItem: startArticle,
      ComponentFooter: FooterComponent,
      shortcutPriority: shortcutPriority + 1,
      onSwipeDown: this.onSwipeDown,
      ...{ fullscreen, accessibilityEnabled, carModeEnabled },
    }
    const special = { SpecialComponent, specialPosition: this.#specialPosition() }
    if (FolivoxUtils.oneLevelIndex(edition) || customIndexHtml) {
      return (
        <FolivoxIndex
          key="texts"
          {...{ ...list, ...special, title }}
          data={allArticles()}
          onItemPress={this.#onSecondLevelPress}
        />
      )
    }
    if (!this.isSecondLevel()) {
      return (
        <FolivoxIndex
          key="sections"
          {...{ ...list, ...special, title, downloadImageMethod }}
          data={firstLevel}
          onItemPress={this.#onFirstLevelPress}
        />
      )
    }
    return (
      <FolivoxSecondIndex
        ref={this.#secondIndex}
        {...{ ...list, downloadImageMethod }}
        data={secondLevels()}
        secondLevelIndex={this.#section}
        enableSeparator={accessibilityEnabled}
        HrComponent={renderHr(secondLevelModel.getHrTop())}
        onItemPress={this.#onSecondLevelPress}
        onSecondLevelChange={this.#onSecondLevelChange}
      />
    )
  }

  #specialPosition(): string {
    const { specialBeforeIndexTablet, specialBeforeIndexPhone } = getActivePSetup()
    const hasRoom = PlatformUtils.isTablet() && (DeviceUtils.isPortrait() || this.props.fullscreen)
    return hasRoom ? specialBeforeIndexTablet : specialBeforeIndexPhone
  }
}

/** The long ones are put together when they are first shown. */
function listsOf({ edition, accessibilityEnabled }: FolivoxIndexLayoutManagerProps) {
  const firstLevel = getFirstLevel(edition)
  return {
    firstLevel,
    secondLevels: once(() =>
      getSecondLevel(firstLevel, edition, accessibilityEnabled ? EDITORIAL : undefined),
    ),
    allArticles: once(() => getAllTexts(edition)),
  }
}

function levelOf({ edition, indexLevel = 1 }: FolivoxIndexLayoutManagerProps): IndexLevel {
  return FolivoxUtils.oneLevelIndex(edition) ? 1 : indexLevel
}

/** That of the article that was read last, or else of the page. */
function currentSection(
  { edition, currentArticle, currentPage }: FolivoxIndexLayoutManagerProps,
  { firstLevel }: Lists,
): number {
  return findSection(firstLevel, currentArticle ? edition?.getPageByArticle(currentArticle) : currentPage)
}
