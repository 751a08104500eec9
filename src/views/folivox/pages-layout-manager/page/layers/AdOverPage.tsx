/** A notice of the paper that lies over a page until the reader flings it away. */
import { type ComponentRef, createRef, PureComponent, type ReactElement } from 'react'
import { type LayoutRectangle, type StyleProp, View, type ViewStyle } from 'react-native'
import { transition } from '../../../../../host/animation/transition'
import type { PanRecord } from '../../../../../host/touch/gestures'
import { watchOwnGestures } from '../../../../../host/touch/ownGestures'
import { InterstitialsHelper } from '../../../../../lib/ads/InterstitialsHelper'
import type { Page } from '../../../../../lib/store/model/Page'
import { CssUtils } from '../../../../../lib/utils/CssUtils'
import { OurBridge } from '../../../../../lib/utils/OurBridge'

type AdOverPageProps = { page: Page; style?: StyleProp<ViewStyle> }
type Height = ViewStyle['height']

/** Milliseconds. */
const ANIMATION_DURATION = 500
/** Layout units a second: slower moves are none. */
const FLING_VELOCITYX = 600

export class AdOverPage extends PureComponent<AdOverPageProps, { view?: ReactElement; height: Height }> {
  /** It takes no room until it has opened. */
  override state: { view?: ReactElement; height: Height } = { height: 0 }
  readonly #slider = createRef<ComponentRef<typeof View>>()
  #isMounted = false
  #isSliding = false
  #layout?: LayoutRectangle
  #webView: unknown
  #unwatch?: () => void

  override async componentDidMount(): Promise<void> {
    this.#isMounted = true
    const { _onShow, _onHide, _onInterstitialWebViewRef } = this
    const view = await InterstitialsHelper.getAdOverPage(
      this.props.page,
      _onShow,
      _onHide,
      _onInterstitialWebViewRef,
      () => this.#isMounted,
    )
    if (this.#isMounted) this.setState({ view })
  }

  override componentDidUpdate(): void {
    const slider = this.#slider.current
    if (slider && !this.#unwatch) {
      this.#unwatch = watchOwnGestures(slider, { onPan: this.#onPan, onSingleTap: this._onTapGestureHandler })
    } else if (!slider) this.#endWatch()
  }

  override componentWillUnmount(): void {
    this.#isMounted = false
    this.#endWatch()
  }

  #endWatch(): void {
    this.#unwatch?.()
    this.#unwatch = undefined
  }

  readonly _onShow = (): void => {
    this.setState({ height: CssUtils.getAttributeFromStyle<Height>('height', this.props.style, '100%') })
  }

  readonly _onHide = (): void => {
    this.setState({ view: undefined })
  }

  readonly _onInterstitialWebViewRef = (webView: unknown): void => {
    this.#webView = webView
  }

  readonly #onPan = ({ velocityX }: PanRecord): void => {
    if (Math.abs(velocityX) > FLING_VELOCITYX) this._startOffscreenAnimation(Math.sign(velocityX))
  }

  /** It leaves the way that the finger went. */
  _startOffscreenAnimation(direction: number): void {
    if (this.#isSliding) return
    if (!this.#layout) {
      this._onHide()
      return
    }
    this.#isSliding = true
    const translate = `${direction * this.#layout.width}px 0`
    transition(this.#slider.current, { translate }, ANIMATION_DURATION, 'ease-in-out', () => {
      this.#isSliding = false
      this._onHide()
    })
  }

  readonly _onTapGestureHandler = ({ x, y }: { x: number; y: number }): void => {
    if (this.#webView) OurBridge.dispatchTap(this.#webView, x, y).catch(() => {})
  }

  override render() {
    const { style } = this.props
    const { view, height } = this.state
    if (!view) return null
    return (
      <View style={[style, { overflow: 'hidden', height }]}>
        <View
          ref={this.#slider}
          style={style}
          onLayout={({ nativeEvent }) => {
            this.#layout = nativeEvent.layout
          }}
        >
          {view}
        </View>
      </View>
    )
  }
}
