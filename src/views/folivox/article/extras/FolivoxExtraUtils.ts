/** The rules for what can be pressed on a page; each subject has a module of its own. */
import {
  canShowExtras,
  extraSupportsHighlight,
  getExtraIconByType,
  getExtraImageUrl,
  isExtraValid,
} from './extraKinds'
import { navigate, onExtraPress } from './extraPress'
import {
  extraIntersectsRect,
  getExtrasForArticle,
  getTitleBoxExtras,
  getTitleBoxExtrasForArticle,
  isExtraForArticle,
} from './extrasOfArticles'
import { generateExtraViews, getBoxStyle, hasExtraForEvent } from './extraViews'

export const FolivoxExtraUtils = {
  getExtraIconByType,
  getExtraImageUrl,
  extraSupportsHighlight,
  canShowExtras,
  isExtraValid,
  extraIntersectsRect,
  getExtrasForArticle,
  getTitleBoxExtrasForArticle,
  getTitleBoxExtras,
  isExtraForArticle,
  getBoxStyle,
  hasExtraForEvent,
  generateExtraViews,
  onExtraPress,
  navigate,
}
