/** An item in a column. Far above the part in view it makes way for an empty one of the same size. */
import { Component, type ReactNode } from 'react'
import { type LayoutRectangle, View, type ViewProps } from 'react-native'
import { stillness } from '../../../../host/animation/stillness'

export const AsymmetricVisibility = { VISIBLE: 1, INVISIBLE: 0 } as const
export type Visibility = (typeof AsymmetricVisibility)[keyof typeof AsymmetricVisibility]

type AsymmetricItemProps = ViewProps & { visibility?: Visibility; PlaceholderComponent?: ReactNode }

/** From the item's upper edge, in points. */
export type Area = { top: number; bottom: number }

const { VISIBLE, INVISIBLE } = AsymmetricVisibility

export class AsymmetricItem extends Component<AsymmetricItemProps, { visibility: Visibility }> {
  override state = { visibility: this.props.visibility ?? VISIBLE }
  #layout?: LayoutRectangle
  #isMounted = false

  override componentDidMount(): void {
    this.#isMounted = true
  }
  override componentWillUnmount(): void {
    this.#isMounted = false
  }

  /** In points, once it is known. */
  getHeight(): number {
    return this.#layout?.height ?? Number.NaN
  }

  /** It is back as soon as any of it lies in the area; it goes when nothing moves any more. */
  updateVisibility({ top, bottom }: Area): void {
    if (!this.#layout) return
    if (this.#layout.height < top) this.#hideLater()
    else if (bottom > 0) this.#setVisibility(VISIBLE)
  }

  #wanted: Visibility = VISIBLE

  async #hideLater(): Promise<void> {
    if (this.#wanted === INVISIBLE) return
    this.#wanted = INVISIBLE
    await stillness.wait()
    if (this.#isMounted && this.#wanted === INVISIBLE) this.setState({ visibility: INVISIBLE })
  }

  #setVisibility(visibility: Visibility): void {
    this.#wanted = visibility
    if (visibility !== this.state.visibility) this.setState({ visibility })
  }

  override render(): ReactNode {
    const { visibility: _atFirst, PlaceholderComponent, children, style, ...props } = this.props
    const isHidden = this.state.visibility === INVISIBLE && this.#layout
    // What its list says of its size holds on when the device is turned.
    const size = isHidden && !style && { width: this.#layout?.width, height: this.#layout?.height }
    return (
      <View
        {...props}
        style={[style, size]}
        onLayout={({ nativeEvent }) => {
          this.#layout = nativeEvent.layout
        }}
      >
        {isHidden ? PlaceholderComponent : children}
      </View>
    )
  }
}
