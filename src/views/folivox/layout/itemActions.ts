/** What the buttons of the footer and of the headers do to the layout, and the keys that stand for them. */
import type { ActionName } from '../../../lib/buttons/ACTIONS'
import { tabs } from '../../../lib/config/OptionspageUtils'
import { EventRegister } from '../../../lib/core/EventRegister'
import { getFolivoxConfig } from '../../../lib/core/Services'
import { isOptionsPageReachable } from '../screen/optionsPage'
import { getCurrentOrientationFitModeKey } from './FitMode'
import type { FolivoxLayoutManager } from './FolivoxLayoutManager'
import { openAccessibility, openCloseCarMode } from './specialModes'

export type ItemPressOptions = {
  /** Reading begins without another look at how pages fit. */
  maintainFit?: boolean
  /**
   * Makes openIndex begin at the first level, even from an article.
   */
  fromFooter?: boolean
  /** Runs when the new layout has been drawn. */
  stateCallback?: () => void
}

/** Who reads what he has found goes to and fro between the results and the articles. */
const KEEPS_SEARCH: ReadonlySet<string> = new Set<ActionName>([
  'openSearch',
  'openArticle',
  'nextArticle',
  'previousArticle',
  'openBack',
  'shareAlt',
])

/**
 * Most effects first change place and layoutFlexManager and then call showLayout, which draws from
 * both; an effect that draws earlier would show the old layout.
 */
type Effect = (reader: FolivoxLayoutManager, options: ItemPressOptions) => void

/**
 * The open article has the first say. If its pane takes the press, neither the search is forgotten
 * nor an effect run, and stateCallback isn't called from here.
 */
export function dispatchItem(reader: FolivoxLayoutManager, action: string, options: ItemPressOptions): void {
  const { layoutFlexManager, articleLayoutManager, place } = reader
  getFolivoxConfig().setLastOperationTimestamp()
  // Sent for every action, before it is known who handles it. Of the effects below only
  // openArticle resumes the queue.
  EventRegister.emit('FOLIVOX_PAUSE_HIGH_RES_QUEUE')
  if (layoutFlexManager.isArticle() && articleLayoutManager?.onItemPress(action)) return
  const isInSearch = layoutFlexManager.isArticle() || layoutFlexManager.isSearch()
  // Both conditions must hold to keep the search. "openArticle" keeps it among the results but
  // drops it when pressed on the pages; "openIndex" drops it everywhere. This precedes the effect,
  // so that what the effect draws already goes by it.
  if (!isInSearch || !KEEPS_SEARCH.has(action)) place.forgetSearch()
  // The action is any string. hasOwn keeps a name such as "toString" from finding an inherited
  // method, and an unknown action ends here without effect.
  if (Object.hasOwn(EFFECTS, action)) EFFECTS[action as ActionName]?.(reader, options)
}

const EFFECTS: Partial<Record<ActionName, Effect>> = {
  // Layouts
  openRead(reader, { maintainFit, stateCallback }) {
    EventRegister.emit('FOLIVOX_RESET_NAVIGATION_BUTTONS_POSITION', { enabled: true })
    reader.place.closeArticle()
    reader.layoutFlexManager.openArticle(true)
    getFolivoxConfig().setReadMode(true)
    reader.showLayout(maintainFit ? {} : startFit(reader), stateCallback)
  },
  openSwipe(reader, { stateCallback }) {
    EventRegister.emit('FOLIVOX_RESET_NAVIGATION_BUTTONS_POSITION', { enabled: false })
    reader.place.closeArticle()
    reader.layoutFlexManager.openBrowse()
    getFolivoxConfig().setReadMode(false)
    // Asked after read mode has been written, so that an answer depending on the mode is the new
    // one.
    reader.layoutFlexManager.setIsFooterAbsolute(reader.modes.canHideFooter())
    reader.showLayout(startFit(reader), stateCallback)
  },
  // Unlike openSwipe it leaves the read mode preference, the fit and the footer's position as they
  // are.
  openBrowse(reader, { stateCallback }) {
    reader.place.closeArticle()
    reader.layoutFlexManager.openBrowse()
    reader.showLayout({}, stateCallback)
  },
  openArticle(reader, { stateCallback }) {
    // Leaves before anything is drawn, so stateCallback doesn't run either.
    if (reader.modes.isLite()) return
    EventRegister.emit('FOLIVOX_RESUME_HIGH_RES_QUEUE')
    // An article pane that is already there is told to update; from any other layout the pane
    // appears with the drawing below.
    if (reader.layoutFlexManager.isArticle()) reader.articleLayoutManager?.update()
    else reader.layoutFlexManager.openArticle()
    reader.showLayout({}, stateCallback)
  },
  openIndex(reader, { fromFooter, stateCallback }) {
    // Pressed while the first level is already open, nothing changes that would be announced, so
    // the announcement is asked for. The level must be looked at before openIndex sets it.
    if (reader.layoutFlexManager.isIndex() && reader.place.indexLevel === 1) reader.spokenPlace.tellAgain()
    // From a header inside an article the index opens at the article's section, level 2; otherwise
    // at level 1. isArticle has to be asked before the next line changes the layout.
    reader.place.openIndex(!fromFooter && reader.layoutFlexManager.isArticle() ? 2 : 1)
    reader.layoutFlexManager.openIndex()
    reader.showLayout({}, stateCallback)
  },
  openThumbnail(reader, { stateCallback }) {
    reader.place.openSmallPages()
    reader.layoutFlexManager.openThumbnail()
    reader.showLayout({}, stateCallback)
  },
  openSearch(reader, { stateCallback }) {
    reader.layoutFlexManager.openSearch()
    reader.showLayout({}, stateCallback)
  },
  /** One step up: from the article to its section, from there to all sections. */
  openIndexAlt(reader, { stateCallback }) {
    if (reader.layoutFlexManager.isArticle()) {
      // A paper without sections keeps the level it had.
      reader.place.openIndex(reader.modes.hasSections() ? 2 : reader.place.indexLevel)
      reader.layoutFlexManager.openIndex()
      reader.showLayout({}, stateCallback)
    } else if (reader.layoutFlexManager.isIndex()) {
      // Already in the index, it only goes to the top: nothing is redrawn and stateCallback isn't
      // called. In other layouts the button does nothing.
      reader.indexLayoutRef?.goToTop()
    }
  },
  fitPageToggle(reader, { stateCallback }) {
    const key = getCurrentOrientationFitModeKey()
    openPages(reader)
    // A fit that was never set counts as off, so the first press turns it on. Only the value for
    // the present orientation changes.
    reader.showLayout({ [key]: !reader.state[key] }, stateCallback)
  },
  openBack(reader) {
    if (!reader.handleBack()) openEditions()
  },

  // Modes
  openCarMode: reader => openCloseCarMode(reader, true),
  openAccessibility: reader => openAccessibility(reader, true),
  openOptionPageAccessibility: reader => openAccessibility(reader, true),

  // In the open pane
  nextArticle(reader) {
    // Reached in an article only if its pane hasn't taken the press in dispatchItem. In the index
    // it turns whole sections, and on the first level it does nothing.
    if (reader.layoutFlexManager.isArticle()) reader.articleLayoutManager?.goNext()
    else if (isInSection(reader)) reader.indexLayoutRef?.goToNextSection()
  },
  previousArticle(reader) {
    if (reader.layoutFlexManager.isArticle()) reader.articleLayoutManager?.goPrev()
    else if (isInSection(reader)) reader.indexLayoutRef?.goToPreviousSection()
  },
  shareAlt: reader => reader.articleLayoutManager?.share(),
  toggleGraphic: reader => reader.articleLayoutManager?.toggleGraphic(),

  openOptionPageEditions: () => EventRegister.emit('FOLIVOX_OPEN_OFFLINE_EDITION_MENU'),
}

/** The pager's pages have left their fitted state by themselves. */
export function leaveFit(reader: FolivoxLayoutManager): void {
  const key = getCurrentOrientationFitModeKey()
  // Makes repeated reports harmless: once the fit is off, nothing is opened or drawn again.
  if (!reader.state[key]) return
  openPages(reader)
  reader.showLayout({ [key]: false })
}

/** All issues of the paper, or those on the device. */
function openEditions(): void {
  if (isOptionsPageReachable()) EventRegister.emit('OPEN_OPTIONSPAGE', { tab: tabs.home })
  else EventRegister.emit('FOLIVOX_OPEN_OFFLINE_EDITION_MENU')
}

function openPages({ layoutFlexManager, modes }: FolivoxLayoutManager): void {
  // Keeps those who read in read mode there when the fit changes, instead of sending them to the
  // plain pages.
  if (modes.shouldEnableReadMode()) layoutFlexManager.openArticle(true)
  else layoutFlexManager.openBrowse()
}

function startFit({ fit }: FolivoxLayoutManager) {
  // Holds a single entry, for the present orientation; the fit of the other one isn't mentioned.
  return { [getCurrentOrientationFitModeKey()]: fit.startInFitMode() }
}

function isInSection({ layoutFlexManager, place }: FolivoxLayoutManager): boolean {
  return layoutFlexManager.isIndex() && place.indexLevel === 2
}
