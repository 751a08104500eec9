/** The buttons above an article: what each looks like, and what a press does. `buttonRules` says when it is there. */
import type { ComponentProps, ReactNode } from 'react'
import type { ArticleIcon } from '../../../../lib/buttons/models/Icon'
import { getFolivoxConfig } from '../../../../lib/core/Services'
import { CloseFolivox } from '../../../shared/buttons/CloseFolivox'
import { SimpleButton } from '../../../shared/buttons/SimpleButton'
import { toggleArticleExtra, toggleFullscreen } from '../mode/articleActions'
import type { FolivoxArticleLayoutManager } from '../mode/FolivoxArticleLayoutManager'
import { lookOf, sourceOf } from './buttonLook'
import { type ButtonEvent, isButtonThere } from './buttonRules'
import type { ArticleAction } from './buttonSlots'
import { FlagIconComponent } from './FlagIconComponent'
import { SimpleBadgeButton } from './SimpleBadgeButton'
import { TwoStateButton } from './TwoStateButton'

/**
 * `ArticleHeader` hands the same classes to `SubHeaderButtons`, which works out a button's width
 * from them. The look of a button and the margins of its row so rest on one style.
 */
export const ICON_CLASSES = ['folivox-icon', 'folivox-article-header-icon']

type ArticleButtonProps = {
  manager: FolivoxArticleLayoutManager
  button: ArticleIcon
  /** Of what is drawn on the header. */
  color?: string
}
type TwoStates = Omit<ComponentProps<typeof TwoStateButton>, 'source'>
/**
 * It runs at each drawing of `ArticleButton`, so `active` is what the manager says at that moment
 * and not when the module was loaded. `toVisibleEvent` is also asked about in `isButtonThere`
 * before the button gets it.
 */
type Begin = (manager: FolivoxArticleLayoutManager) => TwoStates & { toVisibleEvent?: ButtonEvent }

/** The events that show and hide them. */
const always = undefined
const forSharing = 'SHARE_CHANGE_BUTTON_VISIBILITY'
const forText = 'TOGGLE_FONT_CHANGE_BUTTON_VISIBILITY'
const forGraphic = 'TOGGLE_GRAPH_CHANGE_BUTTON_VISIBILITY'

/**
 * A key counts even when its value is undefined: the action is then drawn as a simple button that
 * no event hides. A missing key sends the action on to the two-state buttons and the special
 * cases, so the `always` entries can't be dropped as empty.
 */
const SIMPLE_BUTTONS: Partial<Record<ArticleAction, ButtonEvent | undefined>> = {
  closeAccessibility: always,
  closeCarMode: always,
  goBack: always,
  goUp: always,
  goNext: always,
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
  graphZoomUnfit: 'TOGGLE_GRAPH_UNFIT_CHANGE_BUTTON_VISIBILITY',
}

const TWO_STATE_BUTTONS: Partial<Record<ArticleAction, Begin>> = {
  toggleFullScreen: manager => ({
    active: manager.props.fullscreen,
    // The manager's `onItemPress` has no part in a press here, unlike with the simple buttons.
    // `TwoStateButton` calls this with the state before the press and flips its own state
    // afterwards.
    onPress: wasActive => toggleFullscreen(manager, wasActive),
  }),
  toggleTextToSpeech: manager => ({
    active: manager.reading.isActive(),
    toActiveEvent: 'TTS_ENGINE_STARTED',
    toInactiveEvent: 'TTS_ENGINE_STOPPED',
    toVisibleEvent: 'TTS_CHANGE_BUTTON_VISIBILITY',
    onPress: wasActive => (wasActive ? manager.reading.stopTTS() : manager.reading.startTTS()),
  }),
  // Without a current list `isText()` isn't asked, and the negation makes the button start as on,
  // that is, as showing the graphic. The two events set it right once an article tells its mode.
  toggleGraphic: manager => ({
    active: !manager.list.current?.isText(),
    toActiveEvent: 'TOGGLE_ARTICLE_GRAPHIC',
    toInactiveEvent: 'TOGGLE_ARTICLE_TEXT',
    toVisibleEvent: 'TOGGLE_GRAPHIC_CHANGE_BUTTON_VISIBILITY',
    onPress: () => manager.toggleGraphic(),
  }),
  toggleArticleExtra: manager => ({
    active: getFolivoxConfig().enableArticleExtras,
    toVisibleEvent: 'TOGGLE_ARTICLE_EXTRA_CHANGE_BUTTON_VISIBILITY',
    onPress: wasActive => toggleArticleExtra(manager, wasActive),
  }),
}

/**
 * Maps, because an action is looked up by whatever string the button gives: a plain object would
 * also answer to inherited names such as `toString`. `has` can also tell an entry that holds
 * undefined from no entry at all.
 */
const simpleButtons: ReadonlyMap<string, ButtonEvent | undefined> = new Map(Object.entries(SIMPLE_BUTTONS))
const twoStateButtons: ReadonlyMap<string, Begin> = new Map(Object.entries(TWO_STATE_BUTTONS))

/**
 * Looks the action up in the simple buttons, then in the two-state ones, then tries `closeArticle`
 * and `translate`. The first match wins, so an action listed in both tables would be drawn as a
 * simple button.
 */
export function ArticleButton({ manager, button, color }: ArticleButtonProps): ReactNode {
  const action = button.getAction()
  const look = lookOf(button, ICON_CLASSES, color)
  const press = () => manager.onItemPress(action)
  const isThere = (event?: ButtonEvent) => !event || isButtonThere(event, manager)
  if (simpleButtons.has(action)) {
    // Buttons for sharing are the ones that pass `ifHiddenRemove` as false; the rest of this table
    // asks to be removed while hidden.
    const event = simpleButtons.get(action)
    return (
      <SimpleButton
        {...look}
        visible={isThere(event)}
        toVisibleEvent={event}
        ifHiddenRemove={event !== forSharing}
        onPress={press}
      />
    )
  }
  // The function of the table is called only if there is one for the action; otherwise this is
  // undefined and the special cases below get their turn.
  const twoStates = twoStateButtons.get(action)?.(manager)
  if (twoStates) {
    return (
      <TwoStateButton
        {...look}
        {...twoStates}
        visible={isThere(twoStates.toVisibleEvent)}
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
        visible={isThere('TRANSLATE_CHANGE_BUTTON_VISIBILITY')}
        toVisibleEvent="TRANSLATE_CHANGE_BUTTON_VISIBILITY"
        ifHiddenRemove
        badgeEvent="TRANSLATE_CHANGE_BUTTON_BADGE"
        getBadgeComponent={drawFlag}
        onPress={press}
      />
    )
  }
  // An action that nothing above knows draws nothing and raises no error.
  return null
}

/** For who came from the results of a search. */
export function SearchButton({ manager, button, color }: ArticleButtonProps): ReactNode {
  const { searchText, onOpenSearch, onClearSearch } = manager.props
  // Whatever isn't `search` clears the search, so callers must pick the buttons first, as
  // `ArticleHeader` does with `isForSearch`. Without the callback in the props a press does
  // nothing.
  const press = button.getAction() === 'search' ? () => onOpenSearch?.(searchText) : () => onClearSearch?.()
  return <SimpleButton {...lookOf(button, ICON_CLASSES, color)} onPress={press} />
}

/**
 * The language is read when the badge is drawn, not handed over as a prop. That is why the badge
 * event must force a new drawing: no prop of the button tells that the language has changed.
 */
function drawFlag({ style }: { style: ComponentProps<typeof FlagIconComponent>['style'] }): ReactNode {
  const { currentTranslationLanguage } = getFolivoxConfig()
  const cssClasses = ['folivox-translate-icon-badge']
  return <FlagIconComponent language={currentTranslationLanguage} style={style} cssClasses={cssClasses} />
}
