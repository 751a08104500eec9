/**
 * Which of the buttons in the paper's layout the footer shows. One that is not present leaves its room to the others;
 * one that is not visible leaves it empty.
 */
import type { ActionName } from '../../../lib/buttons/ACTIONS'
import { getEpaperLayoutConfig } from '../../../lib/buttons/EpaperLayoutConfig'
import { isGenericAppConfigured } from '../../../lib/config/loadedSetups'
import { getActivePSetup } from '../../../lib/core/Services'
import { canLeaveForNews } from '../../../lib/navigation/sides'
import { DBStatus } from '../../../lib/store/NewspaperIssue'
import { FIT_PAGE, getCurrentOrientationFitModeKey, isFitOffered } from './FitMode'
import type { FolivoxLayoutManager } from './FolivoxLayoutManager'
import { isArticleFullscreen } from './ReaderModes'

type Button = { action: string; actionValue?: string }

/** A first page that fills so much of the width looks the same when it is fitted. */
const WIDE_PAGE = 0.95

export class FooterButtons {
  constructor(private readonly reader: FolivoxLayoutManager) {}

  // Present

  readonly isItemPresent = ({ action, actionValue }: Button): boolean => {
    const { isTablet, modes } = this.reader
    if (action === 'showWith') return !actionValue || this.isItemPresent({ action: actionValue })
    if (isTablet) return !['openRead', 'openSwipe'].includes(action) || modes.canEnableReadMode()
    if (action === 'fitPageToggle') return this.#isFitPresent()
    if (action === 'openBrowse') return modes.isTextModeOpen() || this.#isBrowsePresent()
    return action !== 'openFeedora' || canLeaveForNews()
  }

  // Phones have one place for the fit button and the browse button.

  #isFitPresent(): boolean {
    const hasRoom = !canLeaveForNews() && !this.#hasPagesButton('openOptionPageEditions')
    return hasRoom || this.shouldShowFitButton()
  }

  #isBrowsePresent(): boolean {
    const hasEditions = this.#hasPagesButton('openOptionPageEditions')
    if (!canLeaveForNews() && !hasEditions) return true
    if (this.#hasPagesButton('fitPageToggle')) return !this.shouldShowFitButton()
    return !canLeaveForNews() || !hasEditions
  }

  /** Over an open text there is another footer. */
  #hasPagesButton(action: string): boolean {
    const { buttons = [] } = getEpaperLayoutConfig().mainFooter ?? {}
    return !this.reader.modes.isTextModeOpen() && buttons.some(button => button.action === action)
  }

  shouldShowFitButton(): boolean {
    const { fit, layoutFlexManager, modes } = this.reader
    const isTextOpen = modes.isTextModeOpen()
    // Over these there are no pages to fit.
    if (layoutFlexManager.isThumbnail() || layoutFlexManager.isSearch()) return false
    if (isTextOpen && isArticleFullscreen()) return false
    const isAlwaysFitted = !isTextOpen && fit.getNumberOfPagesToShow() === 1
    if (isAlwaysFitted && fit.getFirstPageWidthScreenRatio() >= WIDE_PAGE) return false
    const { enableVmodeAndFitOrientation, fitPageType } = getActivePSetup()
    return !!enableVmodeAndFitOrientation || fitPageType === FIT_PAGE.AT_START || isFitOffered()
  }

  // Visible

  readonly isItemVisible = ({ action }: Button): boolean => this.#visible.get(action)?.() ?? true

  readonly #visible = tests({
    openBrowse: () => !this.reader.modes.canEnableReadMode(),
    openSpecialSections: () => this.reader.getCurrentEdition()?.hasSpecialSections ?? false,
    openFeedora: canLeaveForNews,
    openSearch: () => !this.reader.modes.isLite(),
    openIndex: () => !this.reader.modes.isLite(),
    fitPageToggle: () => this.shouldShowFitButton(),
    downloadEdition: () => {
      const newspaper = this.reader.getCurrentNewspaper()
      return !!newspaper && newspaper.getStatus() < DBStatus.HIGH_RES_DOWNLOADED
    },
    nextArticle: () => !this.#isFirstIndexLevel(),
    previousArticle: () => !this.#isFirstIndexLevel(),
    shareAlt: () => !!getActivePSetup().enableShare && !this.reader.layoutFlexManager.isIndex(),
    openOptionPageLogin: () => getActivePSetup().protectSite > 0,
    openOptionPagePublications: isGenericAppConfigured,
  })

  #isFirstIndexLevel(): boolean {
    return this.reader.layoutFlexManager.isIndex() && this.reader.place.indexLevel === 1
  }

  // Active

  readonly isItemActive = ({ action }: Button): boolean => this.#active.get(action)?.() ?? false

  readonly #active = tests({
    openRead: () => this.reader.modes.shouldEnableReadMode(),
    openSwipe: () => this.reader.modes.shouldEnableBrowseMode(),
    openBrowse: () => this.reader.layoutFlexManager.isBrowse(),
    // Else the button for reading or for swiping is active, too.
    openIndex: () => this.reader.modes.isTextModeOpen() && !this.reader.modes.canEnableReadMode(),
    openThumbnail: () => this.reader.layoutFlexManager.isThumbnail(),
    openSearch: () => this.reader.layoutFlexManager.isSearch(),
    fitPageToggle: () => !!this.reader.state[getCurrentOrientationFitModeKey()],
  })
}

/** By the buttons' actions. Papers may name actions that nobody knows. */
function tests(byAction: Partial<Record<ActionName, () => boolean>>): ReadonlyMap<string, () => boolean> {
  return new Map(Object.entries(byAction))
}
