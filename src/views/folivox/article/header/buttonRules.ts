/**
 * When the buttons above an article are there, by the events that show and hide them. Each rule looks at the open article, so
 * whatever has changed, all of them are asked.
 */
import type { AppEventName } from '../../../../lib/core/AppEvents'
import { EventRegister } from '../../../../lib/core/EventRegister'
import { getFolivoxConfig } from '../../../../lib/core/Services'
import { NetworkUtils } from '../../../../lib/utils/NetworkUtils'
import type { FolivoxArticleLayoutManager } from '../mode/FolivoxArticleLayoutManager'
import { FolivoxShare } from '../share/FolivoxShare'

export type ButtonEvent = Extract<AppEventName, `${string}_BUTTON_VISIBILITY`>
type Rule = (manager: FolivoxArticleLayoutManager) => boolean

/** Before the first drawing nothing is known of an article but its kind. */
const isText: Rule = manager => {
  const { current } = manager.list
  return !!current && !current.isAd() && (manager.getCurrentPane()?.isTextMode() ?? current.isText())
}

const graphOf = (manager: FolivoxArticleLayoutManager) => manager.getCurrentPane()?.graphArticle

const RULES: Record<ButtonEvent, Rule> = {
  SHARE_CHANGE_BUTTON_VISIBILITY: () => !FolivoxShare.checkSharesRemotely() || NetworkUtils.isOnline(),
  TOGGLE_FONT_CHANGE_BUTTON_VISIBILITY: isText,
  TRANSLATE_CHANGE_BUTTON_VISIBILITY: manager =>
    isText(manager) && getFolivoxConfig().isTranslationAvailable(),
  TTS_CHANGE_BUTTON_VISIBILITY: manager => isText(manager) && !!manager.getCurrentPane()?.getText().trim(),
  TOGGLE_GRAPHIC_CHANGE_BUTTON_VISIBILITY: ({ list }) => !list.current?.isAd(),
  TOGGLE_GRAPH_CHANGE_BUTTON_VISIBILITY: manager => graphOf(manager)?.isFitScale() === false,
  TOGGLE_GRAPH_UNFIT_CHANGE_BUTTON_VISIBILITY: manager => graphOf(manager)?.isFitScale() === true,
  TOGGLE_ARTICLE_EXTRA_CHANGE_BUTTON_VISIBILITY: manager => graphOf(manager)?.hasExtras() === true,
}

export const isButtonThere = (event: ButtonEvent, manager: FolivoxArticleLayoutManager): boolean =>
  RULES[event](manager)

export function showButtons(manager: FolivoxArticleLayoutManager): void {
  for (const event of Object.keys(RULES) as ButtonEvent[])
    EventRegister.emit(event, { visible: isButtonThere(event, manager) })
}
