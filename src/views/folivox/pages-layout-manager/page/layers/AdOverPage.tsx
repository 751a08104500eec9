/** A notice of the paper that lies over a page until the reader flings it away. */
import { PureComponent, type ReactElement } from 'react'
import { type StyleProp, View, type ViewStyle } from 'react-native'
import { SwipeAway } from '../../../../../host/touch/SwipeAway'
import { InterstitialsHelper } from '../../../../../lib/ads/InterstitialsHelper'
import type { Page } from '../../../../../lib/store/model/Page'
import type { Size } from '../../pageTypes'
import type { PageArea } from './Pdf'

type AdOverPageProps = { page: Page; style?: StyleProp<ViewStyle> }
type State = { view?: ReactElement; isOpen: boolean }

export class AdOverPage extends PureComponent<AdOverPageProps, State> {
  override state: State = { isOpen: false }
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
    this.setState({ isOpen: true })
  }

  readonly _onHide = (): void => {
    InterstitialsHelper.endAdOverPage(this.props.page)
    this.setState({ view: undefined })
  }

  override render() {
    const { view, isOpen } = this.state
    if (!view) return null
    return (
      <View style={[this.props.style, { overflow: 'hidden' }, !isOpen && { height: 0 }]}>
        <SwipeAway onAway={this._onHide}>{view}</SwipeAway>
      </View>
    )
  }
}

/**
 * All that the reader sees of a page, in its natural size: he has come nearer, and would else find neither its words nor the
 * button that closes it.
 */
export function placeOverPage(page: Size, zoom: number, seen: PageArea): ViewStyle {
  const [left, top] = [Math.max(seen.left, 0), Math.max(seen.top, 0)]
  const right = Math.min(seen.left + seen.width, page.width)
  const bottom = Math.min(seen.top + seen.height, page.height)
  return {
    position: 'absolute',
    left,
    top,
    width: Math.ceil((right - left) * zoom),
    height: Math.ceil((bottom - top) * zoom),
    transform: [{ scale: 1 / zoom }],
    transformOrigin: '0 0',
  }
}
