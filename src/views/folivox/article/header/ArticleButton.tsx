/**
 * The buttons above an article. How each begins depends on the article that is open at its first drawing; afterwards events
 * show it, hide it and switch it.
 */
import type { ComponentProps, ReactNode } from 'react'
import type { ArticleIcon } from '../../../../lib/buttons/models/Icon'
import { getActivePSetup, getFolivoxConfig } from '../../../../lib/core/Services'
import { NetworkUtils } from '../../../../lib/utils/NetworkUtils'
import { CloseFolivox } from '../../../shared/buttons/CloseFolivox'
import { SimpleButton, type SimpleButtonProps } from '../../../shared/buttons/SimpleButton'
import { toggleArticleExtra, toggleFullscreen } from '../mode/articleActions'
import type { FolivoxArticleLayoutManager } from '../mode/FolivoxArticleLayoutManager'
import { FolivoxShare } from '../share/FolivoxShare'
import { lookOf, sourceOf } from './buttonLook'
import type { ArticleAction } from './buttonSlots'
import { FlagIconComponent } from './FlagIconComponent'
import { SimpleBadgeButton } from './SimpleBadgeButton'
import { TwoStateButton } from './TwoStateButton'

export const ICON_CLASSES = ['folivox-icon', 'folivox-article-header-icon']

type ArticleButtonProps = {
  manager: FolivoxArticleLayoutManager
  button: ArticleIcon
  /** Of what is drawn on the header. */
  color?: string
}
type TwoStates = Omit<ComponentProps<typeof TwoStateButton>, 'source'>
type Begin = (manager: FolivoxArticleLayoutManager) => TwoStates
type Start = Pick<SimpleButtonProps, 'toVisibleEvent' | 'ifHiddenRemove'> & {
  visible?: (manager: FolivoxArticleLayoutManager) => boolean
}

const isText = ({ list }: FolivoxArticleLayoutManager) => !!list.current?.isText()
const isAd = ({ list }: FolivoxArticleLayoutManager) => !!list.current?.isAd()

const plain: Start = {}
const forSharing: Start = {
  visible: () => !FolivoxShare.checkSharesRemotely() || NetworkUtils.isOnline(),
  toVisibleEvent: 'SHARE_CHANGE_BUTTON_VISIBILITY',
}
const forText: Start = {
  visible: isText,
  toVisibleEvent: 'TOGGLE_FONT_CHANGE_BUTTON_VISIBILITY',
  ifHiddenRemove: true,
}
const forGraphic: Start = {
  visible: isAd,
  toVisibleEvent: 'TOGGLE_GRAPH_CHANGE_BUTTON_VISIBILITY',
  ifHiddenRemove: true,
}

const SIMPLE_BUTTONS: Partial<Record<ArticleAction, Start>> = {
  closeAccessibility: plain,
  closeCarMode: plain,
  goBack: plain,
  goUp: plain,
  goNext: plain,
  share: forSharing,
  shareFacebook: forSharing,
  shareTwitter: forSharing,
  shareReddit: forSharing,
  shareEmail: forSharing,
  print: forSharing,
  toggleFont: forText,
  fontIncrease: forText,
  fontDecrease: forText,
  toggleGraphZoom: forGraphic,
  graphIncrease: forGraphic,
  graphDecrease: forGraphic,
  graphZoomUnfit: { ...forGraphic, toVisibleEvent: 'TOGGLE_GRAPH_UNFIT_CHANGE_BUTTON_VISIBILITY' },
}

const TWO_STATE_BUTTONS: Partial<Record<ArticleAction, Begin>> = {
  toggleFullScreen: manager => ({
    active: manager.props.fullscreen,
    onPress: wasActive => toggleFullscreen(manager, wasActive),
  }),
  toggleTextToSpeech: manager => ({
    active: manager.reading.isActive(),
    toActiveEvent: 'TTS_ENGINE_STARTED',
    toInactiveEvent: 'TTS_ENGINE_STOPPED',
    visible: !isAd(manager),
    toVisibleEvent: 'TTS_CHANGE_BUTTON_VISIBILITY',
    onPress: wasActive => (wasActive ? manager.reading.stopTTS() : manager.reading.startTTS()),
  }),
  toggleGraphic: manager => ({
    active: !isText(manager),
    toActiveEvent: 'TOGGLE_ARTICLE_GRAPHIC',
    toInactiveEvent: 'TOGGLE_ARTICLE_TEXT',
    visible: !isAd(manager),
    toVisibleEvent: 'TOGGLE_GRAPHIC_CHANGE_BUTTON_VISIBILITY',
    onPress: () => manager.toggleGraphic(),
  }),
  toggleArticleExtra: manager => ({
    active: getFolivoxConfig().enableArticleExtras,
    visible: getActivePSetup().showExtrasInArticleGraphicMode && !isText(manager),
    toVisibleEvent: 'TOGGLE_ARTICLE_EXTRA_CHANGE_BUTTON_VISIBILITY',
    onPress: wasActive => toggleArticleExtra(manager, wasActive),
  }),
}

const simpleButtons: ReadonlyMap<string, Start> = new Map(Object.entries(SIMPLE_BUTTONS))
const twoStateButtons: ReadonlyMap<string, Begin> = new Map(Object.entries(TWO_STATE_BUTTONS))

export function ArticleButton({ manager, button, color }: ArticleButtonProps): ReactNode {
  const action = button.getAction()
  const look = lookOf(button, ICON_CLASSES, color)
  const press = () => manager.onItemPress(action)
  const simple = simpleButtons.get(action)
  if (simple) {
    return <SimpleButton {...look} {...simple} visible={simple.visible?.(manager)} onPress={press} />
  }
  const twoStates = twoStateButtons.get(action)?.(manager)
  if (twoStates) {
    return (
      <TwoStateButton
        {...look}
        {...twoStates}
        activeSource={sourceOf(button.getActiveIcon())}
        ifHiddenRemove
      />
    )
  }
  if (action === 'closeArticle') {
    // Papers that bring a picture for it get the app's own all the same.
    return <CloseFolivox {...look} source={look.library ? look.source : undefined} onPress={press} />
  }
  if (action === 'translate') {
    return (
      <SimpleBadgeButton
        {...look}
        visible={!isAd(manager) && getFolivoxConfig().isTranslationAvailable()}
        toVisibleEvent="TRANSLATE_CHANGE_BUTTON_VISIBILITY"
        ifHiddenRemove
        badgeEvent="TRANSLATE_CHANGE_BUTTON_BADGE"
        getBadgeComponent={drawFlag}
        onPress={press}
      />
    )
  }
  return null
}

/** For who came from the results of a search. */
export function SearchButton({ manager, button, color }: ArticleButtonProps): ReactNode {
  const { searchText, onOpenSearch, onClearSearch } = manager.props
  const press = button.getAction() === 'search' ? () => onOpenSearch?.(searchText) : () => onClearSearch?.()
  return <SimpleButton {...lookOf(button, ICON_CLASSES, color)} onPress={press} />
}

function drawFlag({ style }: { style: ComponentProps<typeof FlagIconComponent>['style'] }): ReactNode {
  const { currentTranslationLanguage } = getFolivoxConfig()
  const cssClasses = ['folivox-translate-icon-badge']
  return <FlagIconComponent language={currentTranslationLanguage} style={style} cssClasses={cssClasses} />
}
