/** What lies over the pager: page numbers, the ways to other pages, the way out of an extra paper, and a warning. */
import { Component, type ComponentProps } from 'react'
import { View } from 'react-native'
import { ACTIONS } from '../../../../lib/buttons/ACTIONS'
import type { Navigation } from '../../../../lib/buttons/models/Navigation'
import { CustomAlert } from '../../../../lib/core/CustomAlert'
import { EventRegister, type ListenerId } from '../../../../lib/core/EventRegister'
import { getActivePSetup, strings } from '../../../../lib/core/Services'
import { FolivoxUtils } from '../../../../lib/store/FolivoxUtils'
import type { Edition } from '../../../../lib/store/model/Edition'
import { colors } from '../../../../lib/utils/colors'
import { PlatformUtils } from '../../../../lib/utils/PlatformUtils'
import { VelmoraButton } from '../../../shared/buttons/VelmoraButton'
import { ImageIconChooser } from '../../../shared/icon/ImageIconChooser'
import { VelmoraIconType } from '../../../shared/icon/VelmoraIcon'
import { FolivoxIcon } from '../../buttons-json-manager/footer/FolivoxIcon'
import type { Size } from '../pageTypes'
import { navigationStyles, PagesNavigationButtonsPosition } from './navigationStyles'
import { PagesBackToPaperButton } from './PagesBackToPaperButton'
import { PagesNavigationButtons } from './PagesNavigationButtons'
import { PagesTextInfo } from './PagesTextInfo'

/** What the pager reports of the pages that are seen. */
export type NavigationState = {
  leftPageNumber?: string
  rightPageNumber?: string
  /**
   * Apart from the flags for the buttons: a number can stay while the buttons of its side are
   * gone.
   */
  leftPageNumberIsHidden: boolean
  rightPageNumberIsHidden: boolean
  /**
   * Takes away the whole column of that side, page and section arrows alike.
   */
  leftNavigationIsHidden: boolean
  rightNavigationIsHidden: boolean
  /** Numbers and buttons may hide. */
  animateButtons: boolean
}

export type PagesNavigationProps = {
  /**
   * Says which buttons each side gets; without it the columns are drawn empty.
   */
  model?: Navigation
  /**
   * Only asked for the name of a special section, for the close strip.
   */
  edition?: Edition
  /** At the top; otherwise the numbers stand at the bottom. */
  pageNumberTop: boolean
  /** The open paper is a part of another one. */
  isSpecialSection?: boolean
  /** Of the pager. */
  width: number
  height: number
  /** Of the pages in it. */
  pagesAreaSize?: Size
  onGoToLeftPagePress: () => void
  onGoToLeftSectionPress: () => void
  onGoToFirstPage: () => void
  onGoToRightPagePress: () => void
  onGoToRightSectionPress: () => void
  onGoToLastPage: () => void
  onGoToMainEdition: () => void
  /**
   * Replaces the black behind the numbers and the strip; the status icon keeps its own red or
   * orange.
   */
  bgColor?: string
  textColor?: string
  /** At the start only. */
  defaultState?: Partial<NavigationState>
}

/**
 * The pager's report, merged flat with what this component keeps for itself. At most one of error
 * and warning is true, since #setStatus writes both each time.
 */
type State = NavigationState & {
  visible: boolean
  /** Sharp pictures could not be fetched. */
  error: boolean
  /** They are missing, and there is no connection. */
  warning: boolean
}

/**
 * Hidden until the pager reports, so no number or arrow shows before it is known which pages are
 * seen.
 */
const START: State = {
  leftPageNumberIsHidden: true,
  rightPageNumberIsHidden: true,
  leftNavigationIsHidden: true,
  rightNavigationIsHidden: true,
  animateButtons: false,
  error: false,
  warning: false,
  visible: true,
}

/**
 * The owner drives this through a ref: it calls updateVisibility and updateNavigationLayout
 * instead of passing new props, so frequent reports redraw only this overlay. Downloads and
 * connectivity come in as events. Presses go straight out through the handlers in the props; no
 * page is turned here.
 */
export class PagesNavigation extends Component<PagesNavigationProps, State> {
  /**
   * Read once, when the component is made; a later defaultState has no effect.
   */
  override state: State = { ...START, ...this.props.defaultState, visible: true }
  /**
   * Stays empty on tablets, which makes unmounting there a no-op.
   */
  #listeners: ListenerId[] = []

  /**
   * Hides numbers, buttons and close strip together. A failure or a warning remains as a lone
   * icon.
   */
  updateVisibility(visible: boolean): void {
    this.setState(state => (state.visible === visible ? null : { ...state, visible }))
  }

  /** Comes often, also while the pager moves. */
  updateNavigationLayout(news: Partial<NavigationState>): void {
    // The updater compares with the newest state, including updates still queued, where this.state
    // could lag behind. Returning null spares the redraw.
    this.setState(state => {
      const names = Object.keys(news) as (keyof NavigationState)[]
      // Compares only the names that were sent: with A1 and A2 shown, { leftPageNumber: 'A1' }
      // changes nothing, while 'A7' is merged and A2 stays. An empty report counts as no change. A
      // name sent as undefined does count and clears the number.
      return names.every(name => news[name] === state[name]) ? null : { ...state, ...news }
    })
  }

  override componentDidMount(): void {
    // Tablets never show the status icon, since nothing else sets error or warning.
    if (PlatformUtils.isTablet()) return
    // A failure outranks a warning: it replaces one, and a warning that comes during a failure is
    // dropped. Success clears only a failure, and coming online only a warning, so a failure
    // outlasts a new connection. The hide event clears whichever is set.
    this.#listeners = [
      EventRegister.on('FOLIVOX_HR_DOWNLOAD_ERROR', () =>
        this.#setStatus(!this.state.error, { error: true }),
      ),
      EventRegister.on('FOLIVOX_HR_DOWNLOAD_SUCCESS', () => this.#setStatus(this.state.error)),
      EventRegister.on('FOLIVOX_MISSING_HR_WARNING_SHOW', () =>
        this.#setStatus(!this.state.error, { warning: true }),
      ),
      EventRegister.on('FOLIVOX_MISSING_HR_WARNING_HIDE', () => this.#setStatus(true)),
      EventRegister.on('ON_CONNECTIVITY_CHANGE', ({ online }) =>
        this.#setStatus(online && this.state.warning),
      ),
    ]
  }

  /**
   * The register outlives this component, so listeners left behind would go on calling setState
   * after it is gone.
   */
  override componentWillUnmount(): void {
    this.#listeners.forEach(EventRegister.rm)
  }

  /**
   * isNew is the caller's condition for acting at all. Whatever is not named becomes false, so
   * setting one status drops the other and a call without the second argument clears both.
   */
  #setStatus(isNew: boolean, { error = false, warning = false } = {}): void {
    const isSame = error === this.state.error && warning === this.state.warning
    // Only these two fields are passed, so React's merge leaves page numbers and visibility alone.
    if (isNew && !isSame) this.setState({ error, warning })
  }

  override render() {
    const { visible, error, warning, leftNavigationIsHidden, rightNavigationIsHidden } = this.state
    // A hidden navigation still shows its status. The warning is drawn only here; a failure is
    // also drawn while the rest is visible.
    if (!visible) return error || warning ? this._getErrorIcon(error) : null
    const { props } = this
    return (
      <>
        {this._getTopCenterComponent()}
        {this._getTopLeftComponent()}
        {this._getTopRightComponent()}
        {this._getBackButton()}
        {error && this._getErrorIcon(true)}
        {!leftNavigationIsHidden && (
          <PagesNavigationButtons
            {...this.#standing()}
            model={props.model}
            position={PagesNavigationButtonsPosition.left}
            onPagePress={props.onGoToLeftPagePress}
            onSectionPress={props.onGoToLeftSectionPress}
            onSectionDoublePress={props.onGoToFirstPage}
          />
        )}
        {!rightNavigationIsHidden && (
          <PagesNavigationButtons
            {...this.#standing()}
            model={props.model}
            position={PagesNavigationButtonsPosition.right}
            onPagePress={props.onGoToRightPagePress}
            onSectionPress={props.onGoToRightSectionPress}
            onSectionDoublePress={props.onGoToLastPage}
          />
        )}
      </>
    )
  }

  /**
   * One set of measures for numbers, strip and buttons, so that all judge by the same pager and
   * pages whether they would cover something. Each may then stop its own hiding; animated is only
   * the wish of the pager.
   */
  #standing() {
    const { width, height, pagesAreaSize } = this.props
    return { width, height, pagesAreaSize, animated: this.state.animateButtons }
  }

  _getTopLeftComponent() {
    const { leftPageNumberIsHidden, leftPageNumber } = this.state
    const { pageNumberContainerLeft, pageNumberContainerLeftTop, pageNumberContainerLeftBottom } =
      navigationStyles
    const corner = this.props.pageNumberTop ? pageNumberContainerLeftTop : pageNumberContainerLeftBottom
    if (leftPageNumberIsHidden) return null
    // The sheet has a different rounded corner for top and bottom, so it is chosen together with
    // the edge that #edge() gives.
    return this.#drawPageNumber(leftPageNumber, 'start', [pageNumberContainerLeft, corner])
  }

  _getTopRightComponent() {
    const { rightPageNumberIsHidden, rightPageNumber } = this.state
    const { pageNumberContainerRight, pageNumberContainerRightTop, pageNumberContainerRightBottom } =
      navigationStyles
    const corner = this.props.pageNumberTop ? pageNumberContainerRightTop : pageNumberContainerRightBottom
    if (rightPageNumberIsHidden) return null
    return this.#drawPageNumber(rightPageNumber, 'end', [pageNumberContainerRight, corner])
  }

  /**
   * The edge decides both the position in the style classes and the side across which the number
   * hides. In the style list the later entry wins, so #ground() has to follow the container with
   * its black.
   */
  #drawPageNumber(
    text: string | undefined,
    edge: 'start' | 'end',
    place: ComponentProps<typeof PagesTextInfo>['style'],
  ) {
    const { left, right } = PagesNavigationButtonsPosition
    return (
      <PagesTextInfo
        {...this.#standing()}
        text={text}
        position={edge === 'start' ? left : right}
        stylePropToAnimate={edge}
        style={[navigationStyles.pageNumberContainer, this.#edge(), place, this.#ground()]}
        textStyle={[navigationStyles.pageText, this.#textColor()]}
      />
    )
  }

  _shouldXPaperNavigationCloseButton(): boolean {
    // The setup has to allow the strip and an extra paper has to be open. This also decides
    // against the round button in _getBackButton, so the two exclude each other.
    return Boolean(getActivePSetup().showXPaperNavigationCloseButton) && FolivoxUtils.isXPaperActive()
  }

  /**
   * The strip spans the whole width and is drawn before the page numbers, which therefore lie on
   * top of its ends.
   */
  _getTopCenterComponent() {
    if (!this._shouldXPaperNavigationCloseButton()) return null
    const { isSpecialSection, edition, onGoToMainEdition } = this.props
    const { rightPageNumberIsHidden, error } = this.state
    // Only a special section is named by its edition. If that gives no name, the paper's name from
    // the setup is used.
    const section = isSpecialSection ? edition?.getEdition() : undefined
    // With neither a page number nor a failure icon in the end corner, the text moves there;
    // otherwise it stays centred, clear of both.
    const isAtEnd = rightPageNumberIsHidden && !error
    const textStyle = [navigationStyles.pageText, navigationStyles.xpaperInfoText, this.#textColor()]
    return (
      <PagesTextInfo
        {...this.#standing()}
        text={`${strings('btn_close')} ${section || getActivePSetup().paperName}`}
        position={PagesNavigationButtonsPosition.center}
        stylePropToAnimate="end"
        style={[
          navigationStyles.paperInfoContainer,
          this.#edge(),
          this.#ground(),
          isAtEnd && { alignItems: 'flex-end' },
        ]}
        textStyle={textStyle}
        IconComponent={
          <ImageIconChooser
            type={VelmoraIconType.MATERIAL_COMMUNITY_ICONS}
            name="close"
            style={[textStyle, navigationStyles.xpaperInfoCloseIcon]}
          />
        }
        onPress={onGoToMainEdition}
      />
    )
  }

  /**
   * For a special section whose setup has no close strip.
   */
  _getBackButton() {
    const { isSpecialSection, onGoToMainEdition } = this.props
    if (!isSpecialSection || this._shouldXPaperNavigationCloseButton()) return null
    return <PagesBackToPaperButton onPress={onGoToMainEdition} />
  }

  /**
   * Stands in the top end corner even when the numbers are at the bottom. The parameter chooses
   * red with a title for a failure, or orange for a warning.
   */
  _getErrorIcon(error: boolean) {
    // Both cases share the message. A title, where there is one, also becomes the button's label,
    // which is how a failure is told from a warning without seeing the colour.
    const title = error ? strings('err_download_edition') : ''
    const message = strings('offline_download_warning')
    const { errorContainer, warningContainer } = navigationStyles
    return (
      <View
        style={[
          navigationStyles.pageNumberContainer,
          navigationStyles.pageNumberContainerRight,
          navigationStyles.pageNumberContainerTop,
          navigationStyles.pageNumberContainerRightTop,
          error ? errorContainer : warningContainer,
        ]}
      >
        <VelmoraButton
          accessibilityLabel={title || message}
          onPress={() => CustomAlert.alert(title, message)}
        >
          <View style={navigationStyles.warningIcon}>
            <FolivoxIcon icon={ACTIONS.warning.icon} center foregroundColor={colors.white} />
          </View>
        </VelmoraButton>
      </View>
    )
  }

  #edge() {
    const { pageNumberContainerTop, pageNumberContainerBottom } = navigationStyles
    return this.props.pageNumberTop ? pageNumberContainerTop : pageNumberContainerBottom
  }
  /**
   * Undefined leaves the colour of the style sheet in force; #textColor() works the same way.
   */
  #ground() {
    const { bgColor } = this.props
    return bgColor ? { backgroundColor: bgColor } : undefined
  }
  #textColor() {
    const { textColor } = this.props
    return textColor ? { color: textColor } : undefined
  }
}
