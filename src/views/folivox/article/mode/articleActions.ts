/** What the buttons of the header and the footer do to the open article. */
import { FolivoxShareType } from '../../../../lib/analytics/analyticsNames'
import {
  sendFolivoxFontSizeChangeEvent,
  sendFolivoxGraphSizeChangeEvent,
  sendFolivoxToggleFullscreenEvent,
} from '../../../../lib/analytics/FolivoxAnalytics'
import type { ActionName } from '../../../../lib/buttons/ACTIONS'
import { EventRegister } from '../../../../lib/core/EventRegister'
import { getAudio, getFolivoxConfig, getUserSettings } from '../../../../lib/core/Services'
import { chooseLanguage } from '../header/chooseLanguage'
import { printArticle, shareArticle } from '../share/passOn'
import type { FolivoxArticleLayoutManager } from './FolivoxArticleLayoutManager'

/**
 * It gets the manager when the button is pressed, so the table below holds nothing of any one
 * article.
 */
type Effect = (manager: FolivoxArticleLayoutManager) => void

/**
 * Partial, since a name of ActionName may have no effect here; looking such a name up gives
 * undefined.
 */
const EFFECTS: Partial<Record<ActionName, Effect>> = {
  closeAccessibility: ({ props }) => props.onCloseAccessibility?.(),
  closeCarMode: ({ props }) => props.onCloseCarMode?.(),
  closeArticle: ({ props }) => props.onClose?.(),
  goBack: manager => manager.goPrev(),
  goUp: ({ props }) => props.onOpenIndex?.(),
  goNext: manager => manager.goNext(),

  share: shareWith(FolivoxShareType.ALL),
  shareFacebook: shareWith(FolivoxShareType.FACEBOOK),
  shareTwitter: shareWith(FolivoxShareType.TWITTER),
  shareReddit: shareWith(FolivoxShareType.REDDIT),
  shareEmail: shareWith(FolivoxShareType.EMAIL),
  // Printing needs both the article and its pane, and without either the press does nothing.
  // Sharing, further up, makes do with the article alone.
  print(manager) {
    const [shared, pane] = [manager.getSharedArticle(manager.list.current), manager.getCurrentPane()]
    if (shared && pane) printArticle(shared, pane)
  },

  toggleFont: changeFontSize('toggle_font_size', false, true),
  fontIncrease: changeFontSize('increase_font_size', false),
  fontDecrease: changeFontSize('decrease_font_size', true),
  toggleGraphZoom: changeGraphSize('toggle_graph_size', false, true),
  graphIncrease: changeGraphSize('increase_graph_size', false),
  graphDecrease: changeGraphSize('decrease_graph_size', true),
  // The event goes out in any case, and only the report depends on the parameters. No size is
  // chosen here, so the report carries undefined in its place.
  graphZoomUnfit(manager) {
    EventRegister.emit('ARTICLE_GRAPH_ZOOM_UNFIT')
    const params = manager.getEventParams()
    if (params) sendFolivoxGraphSizeChangeEvent('unfit_graph', undefined, ...params)
  },

  translate: chooseLanguage,
  toggleFullScreen: manager => toggleFullscreen(manager),
  toggleTextToSpeech: ({ reading }) => reading.toggleTTS(),
  toggleGraphic(manager) {
    const pane = manager.getCurrentPane()
    // The mode has to be asked before toggleMode changes it: speech stops when the reader leaves
    // the text, not when they come back to it.
    if (pane?.isTextMode() && getAudio().ttsIsSpeaking()) getAudio().ttsStop()
    pane?.toggleMode()
  },
  toggleArticleExtra: manager => toggleArticleExtra(manager),
}

/** Layouts may name actions that nobody knows. */
export const articleActions: ReadonlyMap<string, Effect> = new Map(Object.entries(EFFECTS))

/** The whole pane becomes larger or smaller. */
export function toggleFullscreen(
  manager: FolivoxArticleLayoutManager,
  active = manager.props.fullscreen,
): void {
  // The owner of the pane holds the state, so without its callback there is nothing to switch or
  // report. Both the report and the callback get the new state: with active true, both receive
  // false.
  const { onToggleFullscreen } = manager.props
  if (!onToggleFullscreen) return
  const params = manager.getEventParams()
  if (params) sendFolivoxToggleFullscreenEvent(!active, ...params)
  onToggleFullscreen(!active)
}

/**
 * Every pane in articleRefs is told to flip, not just the current one, and the setting then takes
 * the opposite of previousActive. The default is read at the time of the call, before any pane has
 * changed.
 */
export function toggleArticleExtra(
  { articleRefs }: FolivoxArticleLayoutManager,
  previousActive = getFolivoxConfig().enableArticleExtras,
): void {
  for (const pane of articleRefs.values()) pane.toggleArticleExtra()
  getFolivoxConfig().setEnableArticleExtras(!previousActive)
}

/** A text by its letters, a printed article as a whole. */
export function zoom(manager: FolivoxArticleLayoutManager, step: 'Increase' | 'Decrease'): void {
  // The name is put together from mode and step, so "Increase" in text mode presses "fontIncrease"
  // and otherwise "graphIncrease". These have to match keys of EFFECTS. Without a pane nothing is
  // pressed.
  const pane = manager.getCurrentPane()
  if (pane) manager.onItemPress(`${pane.isTextMode() ? 'font' : 'graph'}${step}`)
}

/** At the largest size, who cycles begins again with the smallest. */
function changeFontSize(name: string, reverse: boolean, cycle = false): Effect {
  return manager => {
    // The change comes first because the report carries the size that it returns. It also holds
    // when there are no parameters to report with.
    const size = getUserSettings().toggleFontSize(reverse, cycle)
    const params = manager.getEventParams()
    if (params) sendFolivoxFontSizeChangeEvent(name, size, ...params)
  }
}

/**
 * Works like changeFontSize, but the size is kept in the Folivox configuration and not in the
 * user's settings.
 */
function changeGraphSize(name: string, reverse: boolean, cycle = false): Effect {
  return manager => {
    const size = getFolivoxConfig().toggleGraphSize(reverse, cycle)
    const params = manager.getEventParams()
    if (params) sendFolivoxGraphSizeChangeEvent(name, size, ...params)
  }
}

function shareWith(type: string): Effect {
  return manager => {
    // Looked up at each press, as the effect itself is made only once, when the module loads.
    // Without an article nothing is shared.
    const shared = manager.getSharedArticle(manager.list.current)
    if (shared) shareArticle(shared, manager.getCurrentPane(), type)
  }
}
