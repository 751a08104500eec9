/** The layer over a page, or over an article as it was printed, with what can be pressed there. */
import { PureComponent } from 'react'
import { Animated, type StyleProp, View, type ViewStyle } from 'react-native'
import { URL_TYPES } from '../../../../lib/config/paperSetupConstants'
import { EventRegister, type ListenerId } from '../../../../lib/core/EventRegister'
import { getActivePSetup } from '../../../../lib/core/Services'
import { PageUtils } from '../../../../lib/store/model/PageUtils'
import { StringUtils } from '../../../../lib/utils/StringUtils'
import type { PagePoint } from '../../pages-layout-manager/pageTypes'
import { extraSupportsHighlight } from './extraKinds'
import { onExtraPress } from './extraPress'
import { type ExtrasLayout, type ExtraView, generateExtraViews, hasExtraForEvent } from './extraViews'

export type PageExtraProps = ExtrasLayout & {
  style?: StyleProp<ViewStyle>
  /** At the start only. */
  hidden?: boolean
  onLoaded?: () => void
}

type State = {
  /** How links are drawn: filled for a moment when the reader is to see where they are. */
  urlType: string
  hidden: boolean
}

export class PageExtra extends PureComponent<PageExtraProps, State> {
  /**
   * Copied from the props when the layer is built; a later change of `hidden` from outside has no
   * effect.
   */
  override state: State = { urlType: getActivePSetup().urlType, hidden: this.props.hidden ?? false }

  readonly #color = StringUtils.analyzeRGBAColor(getActivePSetup().extraLinkColor)
  /**
   * The alpha of the paper's colour lives here and not in the background, so that a fade can move
   * it without drawing the links anew.
   */
  readonly #opacity = new Animated.Value(this.#color.alpha)
  /**
   * Written by each `render` and read by `hasExtras`.
   */
  #extras: ExtraView[] = []
  #fade?: Animated.CompositeAnimation
  #fadeDelay?: ReturnType<typeof setTimeout>
  #listeners: ListenerId[] = []

  show(): void {
    this.setState({ hidden: false })
  }
  hide(): void {
    this.setState({ hidden: true })
  }

  /** Shows for a while where the links are. */
  highlight(force = false): void {
    // Unless forced, a hidden layer stays hidden, and boxes that are filled anyway need no
    // highlight.
    if (!force && (this.state.hidden || !extraSupportsHighlight(this.state.urlType))) return
    // The fade begins in the callback, when the filled boxes are already drawn.
    this.setState({ urlType: URL_TYPES.SQUARED, hidden: false }, () => this.#startFade())
  }

  toggle(highlight: boolean): void {
    // A fade that is stopped leaves the opacity wherever it had got to. It is set back here, or
    // the links would be pale when shown next.
    if (this.#fade) {
      this.#stopFade()
      this.#opacity.setValue(this.#color.alpha)
    }
    if (!this.state.hidden) this.hide()
    else if (highlight) this.highlight(true)
    else this.show()
  }

  /** Also while they are hidden. */
  hasExtras(): boolean {
    return this.#extras.length > 0
  }

  /** Whether the tap was meant for an extra, which then acts, or calls back when it leaves the tap to the page. */
  hasExtraForEvent(
    event: PagePoint & { margin?: number },
    defaultCallback?: (type: string) => void,
  ): boolean {
    // Only the places are needed for a tap, so no views are built.
    const places = this.#generate(true)
    return hasExtraForEvent(
      event,
      places,
      (type, content) => onExtraPress(type, content, this.props),
      defaultCallback,
    )
  }

  override componentDidMount(): void {
    // Events reach the layers of all pages, so each one picks out those about its own.
    const isOwn = ({ page }: { page: PageExtraProps['page'] }) =>
      PageUtils.comparePages(page, this.props.page)
    this.#listeners = [
      EventRegister.on('FOLIVOX_SHOW_EXTRA', event => {
        if (isOwn(event)) this.highlight()
      }),
      EventRegister.on('FOLIVOX_HIDE_EXTRA', event => {
        const { UNDERLINE } = URL_TYPES
        if (isOwn(event) && getActivePSetup().urlType === UNDERLINE) this.setState({ urlType: UNDERLINE })
      }),
    ]
    this.props.onLoaded?.()
  }

  override componentWillUnmount(): void {
    this.#listeners.forEach(EventRegister.rm)
    // Otherwise the timer could still start a fade for a layer that is gone.
    this.#stopFade()
  }

  /**
   * Stops what is running first, so a second highlight starts over and two fades never compete for
   * the same opacity.
   */
  #startFade(): void {
    this.#stopFade()
    this.#opacity.setValue(this.#color.alpha)
    // Used twice: with a setting of 2 seconds the boxes stand for 2 seconds, then take another 2
    // to fade.
    const duration = getActivePSetup().previewHighlightDurationSeconds * 1000
    this.#fadeDelay = setTimeout(() => {
      this.#fade = Animated.timing(this.#opacity, { toValue: 0, duration, useNativeDriver: false })
      this.#fade.start(({ finished }) => {
        // A fade that was stopped also calls back, but as not finished; it must not end the
        // highlight that may have replaced it.
        if (finished) this.#endFade()
      })
    }, duration)
  }

  #endFade(): void {
    this.#fade = undefined
    const { urlType } = getActivePSetup()
    this.setState({ urlType })
    // Boxes that are always filled have to be seen again.
    if (!extraSupportsHighlight(urlType)) this.#opacity.setValue(this.#color.alpha)
  }

  #stopFade(): void {
    // Covers both stages, the wait before the fade and the fade itself; whichever isn't there is
    // passed over.
    clearTimeout(this.#fadeDelay)
    this.#fade?.stop()
    this.#fade = undefined
  }

  #generate(skipView: boolean): ExtraView[] {
    const { red, green, blue } = this.#color
    const look = {
      urlType: this.state.urlType,
      backgroundColor: `rgba(${red},${green},${blue},1)`,
      opacity: this.#opacity,
    }
    // The look comes after the props, so its values win over any of the same name.
    return generateExtraViews({ ...this.props, ...look, skipView })
  }

  override render() {
    // Generated even when hidden, because `hasExtras` has to answer then too.
    this.#extras = this.#generate(false)
    if (this.state.hidden || this.#extras.length === 0) return null
    // The layer takes no touches itself. They go to the page below, and `hasExtraForEvent` finds
    // out whether one was meant for an extra.
    return (
      <View pointerEvents="none" style={this.props.style}>
        {this.#extras.map(({ Component }) => Component)}
      </View>
    )
  }
}
