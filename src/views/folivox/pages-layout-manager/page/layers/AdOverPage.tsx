/** A notice of the paper that lies over a page until the reader flings it away. */
import { PureComponent, type ReactElement } from 'react'
import { type StyleProp, View, type ViewStyle } from 'react-native'
import { SwipeAway } from '../../../../../host/touch/SwipeAway'
import { InterstitialsHelper } from '../../../../../lib/ads/InterstitialsHelper'
import type { Page } from '../../../../../lib/store/model/Page'
import { CssUtils } from '../../../../../lib/utils/CssUtils'

type AdOverPageProps = { page: Page; style?: StyleProp<ViewStyle> }
type Height = ViewStyle['height']

export class AdOverPage extends PureComponent<AdOverPageProps, { view?: ReactElement; height: Height }> {
  /** It takes no room until it has opened. */
  override state: { view?: ReactElement; height: Height } = { height: 0 }
  #isMounted = false

  override async componentDidMount(): Promise<void> {
    this.#isMounted = true
    const { page } = this.props
    const isWanted = () => this.#isMounted
    const view = await InterstitialsHelper.getAdOverPage(page, this._onShow, this._onHide, isWanted)
    if (this.#isMounted) this.setState({ view })
  }

  override componentWillUnmount(): void {
    this.#isMounted = false
  }

  readonly _onShow = (): void => {
    this.setState({ height: CssUtils.getAttributeFromStyle<Height>('height', this.props.style, '100%') })
  }

  readonly _onHide = (): void => {
    InterstitialsHelper.endAdOverPage(this.props.page)
    this.setState({ view: undefined })
  }

  override render() {
    const { style } = this.props
    const { view, height } = this.state
    if (!view) return null
    return (
      <View style={[style, { overflow: 'hidden', height }]}>
        <SwipeAway onAway={this._onHide}>
          <View style={style}>{view}</View>
        </SwipeAway>
      </View>
    )
  }
}
