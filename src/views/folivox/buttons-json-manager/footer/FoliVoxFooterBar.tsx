/**
 * The bar with the buttons that the paper's layout names. It acts on those that lead out of the pages; the others are
 * for whoever shows it.
 */
import { View, type ViewStyle } from 'react-native'
import { CommonSize } from '../../../../host/react-native/texts/CommonSize'
import { ACTIONS, ACTIONS_TYPE, actionOf } from '../../../../lib/buttons/ACTIONS'
import { getEpaperLayoutConfig } from '../../../../lib/buttons/EpaperLayoutConfig'
import type { Footer } from '../../../../lib/buttons/models/Footer'
import type { Icon } from '../../../../lib/buttons/models/Icon'
import { EventRegister, type ListenerId } from '../../../../lib/core/EventRegister'
import { getActivePSetup, getFolivoxConfig, strings } from '../../../../lib/core/Services'
import type { NewspaperManager } from '../../../../lib/issues/newspaper/NewspaperManager'
import { KEY_GROUPS } from '../../../../lib/shortcuts/keyGroups'
import type { ShortcutEntry } from '../../../../lib/shortcuts/ShortcutManager'
import { DateUtils } from '../../../../lib/utils/DateUtils'
import { DeviceUtils } from '../../../../lib/utils/DeviceUtils'
import { Css } from '../../../shared/css/Css'
import { Shortcut, type ShortcutProps } from '../../../shared/shortcuts/Shortcut'
import type { ReaderNavigation } from '../../pages-layout-manager/pageTypes'
import { type Edge, HidingAnimationView } from '../HidingAnimationView'
import { sectionLabel } from '../sectionLabel'
import { FoliVoxDownloadIcon } from './FoliVoxDownloadIcon'
import { FoliVoxFooterIcon } from './FoliVoxFooterIcon'
import { footerActionOf } from './footerActions'
import { showMoreMenu } from './moreMenu'

export type FoliVoxFooterBarProps = ShortcutProps & {
  model?: Footer
  navigation?: ReaderNavigation
  /**
   * Asked for one thing only: how far the download has come when its button is first rendered.
   */
  currentNewspaperManager?: Pick<NewspaperManager, 'getDownloadProgress'>
  /** Such as "20240305"; its day stands in the calendar. */
  issue?: string
  /** The bar's thickness. */
  size?: number
  /** It lies over the pages, and slides away. */
  animated?: boolean
  /**
   * The bottom edge if not given.
   */
  stylePropToAnimate?: Edge
  /** The paper's styles can show single labels nevertheless. */
  hideText?: boolean
  style: Pick<ViewStyle, 'flexDirection'>
  /** For all that the bar doesn't do itself. */
  onItemPress: (item: Icon) => void
  /** Escape has led from the buttons to what is open. */
  onLeave?: () => void
  /** Otherwise the others share its room. */
  isItemPresent: (item: Icon) => boolean
  /** Otherwise its place stays empty. */
  isItemVisible: (item: Icon) => boolean
  /**
   * Not asked for links, the editions or the download, which are never drawn as active.
   */
  isItemActive: (item: Icon) => boolean
  /**
   * Applied to forced texts only; other labels are shown as they are.
   */
  replaceIconTextPlaceholder: (text: string) => string
}

/** Milliseconds. */
const SLIDE_DURATION = 500
/**
 * The value findIndex gives when nothing matches.
 */
const NONE = -1

/** In the list of a section, the buttons for articles turn to its neighbours. */
const SECTION_WAYS = new Map<string, 'back' | 'next'>([
  [ACTIONS.previousArticle.key, 'back'],
  [ACTIONS.nextArticle.key, 'next'],
])

/**
 * Holds no mark of its own: each icon knows whether it is highlighted, and the bar finds out
 * through the refs in #buttons. Presses from the bar and from the menu both go through
 * onItemPress, and both places filter their items with #isVisible, so a change to either shows up
 * in both.
 */
export class FoliVoxFooterBar extends Shortcut<FoliVoxFooterBarProps> {
  /**
   * The last value seen, so that changes to other settings don't render the bar again.
   */
  #twoFingersTapToArticle = getFolivoxConfig().twoFingersTapToArticle
  #listener?: ListenerId
  /** By their places in the layout. */
  readonly #buttons: (FoliVoxFooterIcon | null)[] = []

  override componentDidMount(): void {
    super.componentDidMount()
    this.#listener = EventRegister.on('FOLIVOX_CONFIG_CHANGE', () => {
      const { twoFingersTapToArticle } = getFolivoxConfig()
      if (twoFingersTapToArticle === this.#twoFingersTapToArticle) return
      // The buttons for reading depend on it.
      this.#twoFingersTapToArticle = twoFingersTapToArticle
      this.update()
    })
  }

  override componentWillUnmount(): void {
    super.componentWillUnmount()
    EventRegister.rm(this.#listener)
  }

  update(): void {
    // Rendering anew asks isItemPresent, isItemVisible and isItemActive again, which is how the
    // bar catches up with a state that the caller holds.
    this.forceUpdate()
  }

  // Keys. Tab leads into the bar and out of it, as everywhere.

  override handleShortcut(): ShortcutEntry[] {
    // Without a marked button the bar claims no keys at all, so arrows and Escape stay with
    // whatever else is open.
    if (this.#getHighlighted() === NONE) return []
    // In landscape the bar stands beside the pages and is walked through up and down, unless the
    // setup fixes it to the bottom.
    const isBesidePages = !DeviceUtils.isPortrait() && !getActivePSetup().fixButtonsBarToBottom
    const { LEFT, RIGHT, UP, DOWN, CLOSE } = KEY_GROUPS
    // The arrows across the bar's direction are caught as well and do nothing; otherwise they
    // would act on something else while a button is marked.
    const [back, forward, others] = isBesidePages
      ? [UP, DOWN, [...LEFT, ...RIGHT]]
      : [LEFT, RIGHT, [...UP, ...DOWN]]
    return [
      { keys: CLOSE, callback: this.#leave, stopPropagation: true },
      { keys: back, callbackRepeat: () => this.#moveHighlight(-1), stopPropagation: true },
      { keys: forward, callbackRepeat: () => this.#moveHighlight(1), stopPropagation: true },
      { keys: others, callback: this.noop, stopPropagation: true },
    ]
  }

  /**
   * The mark goes first, so by the time onLeave runs the bar no longer claims the keys.
   */
  readonly #leave = (): void => {
    this.removeButtonHighlight()
    this.props.onLeave?.()
  }

  #moveHighlight(step: 1 | -1): Promise<void> {
    const buttons = this.#getVisibleButtons()
    const highlighted = this.#getHighlighted()
    buttons[highlighted]?.highlight(false)
    // The length is added because a remainder in JavaScript keeps its sign: from place 0 of 3, a
    // step back gives (0 - 1 + 3) % 3 = 2 instead of -1. With no buttons the index is NaN and
    // nothing happens.
    buttons[(highlighted + step + buttons.length) % buttons.length]?.highlight(true)
    return this.getCallbackRepeatPromise()
  }

  /** From now on the keys that move the mark are for others. */
  readonly removeButtonHighlight = (): void =>
    this.#getVisibleButtons()[this.#getHighlighted()]?.highlight(false)

  /** Among the visible buttons, the one that keys have marked. */
  #getHighlighted(): number {
    // The result counts visible buttons only, so it fits #getVisibleButtons and not the places in
    // #buttons.
    return this.#getVisibleButtons().findIndex(button => button.isHighlighted())
  }

  #getVisibleButtons(): FoliVoxFooterIcon[] {
    // Drops places whose icon is unmounted or was never rendered, and icons that have hidden
    // themselves, as the download button does when it is done.
    return this.#buttons.filter(button => button?.isVisible()) as FoliVoxFooterIcon[]
  }

  // Labels

  /** Nothing where labels are hidden, unless the caller wants one all the same. */
  onRelabel(icon: Icon, disableHideText: true): string
  onRelabel(icon: Icon, disableHideText?: boolean): string | undefined
  /**
   * The first that applies wins: forced text (for logged-in readers their own), the neighbour's
   * name in a section list, the setup's relabelling, the action's default label, the button's own
   * text. So a text from the layout normally shows only where an action has no default, unless it
   * is forced.
   */
  onRelabel(icon: Icon, disableHideText = false): string | undefined {
    const { hideText, replaceIconTextPlaceholder } = this.props
    // A display value in the paper's styles for this button wins; hideText merely supplies the
    // default.
    const { display = hideText ? 'none' : 'flex' } = Css.getStyleObjByCssClasses(['folivox-footer-text'], {
      cssKey: icon.action,
    })
    if (display === 'none' && !disableHideText) return undefined
    const { loginStatus, relabel } = getActivePSetup()
    if (icon.isForceText()) {
      if (loginStatus?.isLoggedIn() && icon.getLoggedInText()) return icon.getLoggedInText()
      if (icon.getText()) return replaceIconTextPlaceholder(icon.getText())
    }
    // False outside a section's list, so the article buttons fall through to their usual labels
    // there.
    const way = this.#isOfSections() && SECTION_WAYS.get(icon.action)
    if (way) return sectionLabel(way)
    const { pSetupRelabel = '', defaultLabelKey } = actionOf(icon.action) ?? {}
    const ownLabel = (relabel as Record<string, string | undefined> | undefined)?.[pSetupRelabel]
    // An empty relabelling counts as none, hence || and not ??.
    return ownLabel || (defaultLabelKey ? strings(defaultLabelKey) : icon.getText())
  }

  #isOfSections(): boolean {
    const { firstLevelIndexFooter, secondLevelIndexFooter } = getEpaperLayoutConfig()
    // Where the two are alike, the bar keeps the first one.
    return [firstLevelIndexFooter, secondLevelIndexFooter].some(model => model && model === this.props.model)
  }

  // Presses

  readonly onItemPress = (item: Icon): void => {
    const { navigation, onItemPress } = this.props
    const action = footerActionOf(item.action)
    // The menu belongs to the bar itself and is tested first. Actions of the bar run only if
    // something answers them; all the rest goes to the caller, including editions without an
    // options page.
    if (item.action === ACTIONS.openMore.key) {
      this.#displayMoreMenu()
    } else if (action && isAnswered(action, navigation)) {
      action.press(item, navigation)
    } else {
      // Comes before the update, so the new render already sees what the caller has changed, such
      // as which button is active.
      onItemPress(item)
      // The keys are now for what has opened.
      if (actionOf(item.action)?.type === ACTIONS_TYPE.layout) this.removeButtonHighlight()
      this.update()
    }
  }

  #displayMoreMenu(): void {
    const { model } = this.props
    if (!model) return
    // isItemPresent isn't asked, so the menu can offer what the bar leaves out. Titles are
    // requested with the override, because entries need a name even where the bar hides its
    // labels.
    showMoreMenu({
      model,
      entries: model.more.filter(this.#isVisible),
      titleOf: item => this.onRelabel(item, true),
      onPress: this.onItemPress,
    })
    this.removeButtonHighlight()
  }

  readonly #isVisible = (item: Icon): boolean => {
    const { navigation, isItemVisible } = this.props
    const action = footerActionOf(item.action)
    // Without the options page, the issues on the device are still there to choose from.
    const hasEffect =
      !action || item.action === ACTIONS.openOptionPageEditions.key || isAnswered(action, navigation)
    // Both must agree: the press has to lead somewhere, and the caller has to allow it.
    return hasEffect && isItemVisible(item)
  }

  override render() {
    const { model, animated, stylePropToAnimate = 'bottom', style } = this.props
    // A model without buttons draws nothing at all, not even the bar's background.
    if (!model?.buttons) return null
    return (
      <HidingAnimationView
        stylePropToAnimate={stylePropToAnimate}
        style={{ flex: 1 }}
        enabled={animated ?? false}
        duration={SLIDE_DURATION}
        hidesByItself={false}
        eventToHide="FOLIVOX_FOOTER_BUTTON_HIDE"
        eventToHideAfter="FOLIVOX_FOOTER_BUTTON_HIDE_STARTUP"
        eventToToggle="FOLIVOX_FOOTER_TOGGLE_VISIBILITY"
      >
        <Css classes={['folivox-footer']}>
          <View style={[{ flex: 1, flexDirection: 'row', backgroundColor: model.backgroundColor }, style]}>
            <CommonSize>
              {model.buttons.map((button, place) => this.#renderCell(button, place, model))}
            </CommonSize>
          </View>
        </Css>
      </HidingAnimationView>
    )
  }

  #renderCell(button: Icon, place: number, model: Footer) {
    // No cell at all, so the flexible cells that are left grow into the room.
    if (!this.props.isItemPresent(button)) return null
    // The place is part of the key, because a layout may name the same action twice. A button with
    // an empty action still gets its cell and so works as a gap.
    return (
      <Css
        key={`${button.action}_${place}`}
        classes={['folivox-footer-element-container']}
        cssKey={button.action}
      >
        <View style={{ flex: 1 }}>
          {button.action !== '' && this.#isVisible(button) && this.#renderButton(button, place, model)}
        </View>
      </Css>
    )
  }

  #renderButton(button: Icon, place: number, { textColor, backgroundColor }: Footer) {
    const { size, style, currentNewspaperManager } = this.props
    const shared = {
      ref: (icon: FoliVoxFooterIcon | FoliVoxDownloadIcon | null) => {
        // React passes null when the icon goes away, which empties its place, so keys can't land
        // on a button that is gone.
        this.#buttons[place] = icon as FoliVoxFooterIcon | null
      },
      item: button,
      text: this.onRelabel(button),
      accessibilityLabel: this.onRelabel(button, true),
      foregroundColor: textColor,
      onItemClick: this.onItemPress,
      maxSize: size,
      parentStyle: { flexDirection: style.flexDirection },
    }
    // The download button keeps its own state after mounting, so the progress given here counts
    // only the first time.
    if (button.action === ACTIONS.downloadEdition.key) {
      return (
        <FoliVoxDownloadIcon
          {...shared}
          startProgress={currentNewspaperManager?.getDownloadProgress() ?? 0}
        />
      )
    }
    // Returns before the check for active buttons, so the calendar keeps its normal colours.
    if (button.action === ACTIONS.openOptionPageEditions.key) {
      return <FoliVoxFooterIcon {...shared} iconText={this.#getDay(button)} />
    }
    const canBeActive = actionOf(button.action)?.type !== ACTIONS_TYPE.link
    if (!canBeActive || !this.props.isItemActive(button)) return <FoliVoxFooterIcon {...shared} />
    // Active means that the model's text and background colours change places; these props must
    // follow the spread to override the shared foreground colour.
    return (
      <FoliVoxFooterIcon {...shared} active backgroundColor={textColor} foregroundColor={backgroundColor} />
    )
  }

  #getDay(button: Icon): string | undefined {
    const { issue } = this.props
    // Without an issue, or with an icon that has no room for text inside, the icon is drawn
    // without a day.
    if (!issue || !button.supportInnerText()) return undefined
    return DateUtils.getCalendarText(issue, getActivePSetup().dateFormat)
  }
}

function isAnswered(
  { isAnswered = () => true }: NonNullable<ReturnType<typeof footerActionOf>>,
  navigation: ReaderNavigation | undefined,
): boolean {
  // This calls the action's own check, since the destructured parameter shadows the function's
  // name; it is no recursion. An action without such a check counts as answered.
  return isAnswered(navigation)
}
