/**
 * Columns of equal width, to which items of any height are dealt in turn. It draws a little more than what is in view: how
 * many items that takes it guesses from the height of those that it has.
 */
import { Component, type ReactNode } from 'react'
import type { ScrollViewInstance } from 'react-native'
import { type LayoutRectangle, type ScrollEvent, type StyleProp, View, type ViewStyle } from 'react-native'
import { stillness } from '../../../../host/animation/stillness'
import { VelmoraScrollView, type VelmoraScrollViewProps } from '../../../shared/scroll/VelmoraScrollView'
import { AsymmetricItem } from './AsymmetricItem'
import { distinctKeys } from './distinctKeys'

export type AsymmetricGridProps<Item> = Omit<VelmoraScrollViewProps, 'ref' | 'children'> & {
  data?: readonly Item[]
  numColumns?: number
  /** In heights of the view, above and below it. */
  windowSize?: number
  /** In each column. */
  initialNumToRender?: number
  /** Of the row in which the columns stand. */
  columnStyle?: StyleProp<ViewStyle>
  /** Of each item, when its size is known. */
  itemStyle?: StyleProp<ViewStyle>
  /** Gets no item for places past the end of the list. */
  renderItem: (place: { item?: Item; index: number }) => ReactNode
  /** An item stays as it is when others come before it in its column. */
  keyOf?: (item: Item) => string
  onScrollViewRef?: (view: ScrollViewInstance | null) => void
  PlaceholderComponent?: ReactNode
  ListHeaderComponent?: ReactNode
}

type State = {
  /** So many places of the list. */
  renderedItems: number
}

export class AsymmetricGrid<Item> extends Component<AsymmetricGridProps<Item>, State> {
  override state: State = { renderedItems: this.#initialCount() }
  #scroller?: ScrollViewInstance | null
  readonly #items = new Map<string, AsymmetricItem>()
  /** Of the items, in their order. */
  #keys: string[] = []
  #viewport?: LayoutRectangle
  #offset = 0
  /** Of a row of items, in points; 0 until the content has been measured. */
  #averageHeight = 0
  #isMounted = false

  #columns(): number {
    return this.props.numColumns ?? 2
  }
  #windowSize(): number {
    return this.props.windowSize ?? 2
  }
  #initialCount(): number {
    return (this.props.initialNumToRender ?? 6) * this.#columns()
  }

  override componentDidMount(): void {
    this.#isMounted = true
  }
  override componentWillUnmount(): void {
    this.#isMounted = false
  }
  override componentDidUpdate({ data }: AsymmetricGridProps<Item>, { renderedItems }: State): void {
    // Items without a height leave the content as high as it was: nothing else tells of them.
    if (data !== this.props.data || renderedItems < this.state.renderedItems)
      this.#measure(this.#scroller?.scrollHeight)
    this.#updateVisibility()
  }

  #measure(contentHeight = 0): void {
    // Out of sight it has none.
    if (contentHeight === 0) return
    this.#averageHeight = contentHeight / (this.state.renderedItems / this.#columns())
    this.#grow()
  }

  /** Whole rows, as far as there are items. */
  #fixRenderedItems(count: number): number {
    const columns = this.#columns()
    const whole = Math.ceil(count / columns) * columns
    return Math.max(this.#initialCount(), Math.min(whole, this.props.data?.length ?? 0))
  }

  /** How much the window has left below the items that are drawn; below 0 they reach further. */
  #freeHeight(): number {
    const drawn = (this.state.renderedItems / this.#columns()) * this.#averageHeight
    return this.#offset + (this.#viewport?.height ?? 0) * (this.#windowSize() + 1) - drawn
  }

  /** At once, also while the reader scrolls: else the list would end under his finger. */
  #grow(): void {
    const free = this.#freeHeight()
    if (!this.#averageHeight || !this.#viewport || free <= 0) return
    const missing = Math.ceil(free / this.#averageHeight) * this.#columns()
    this.#setCount(this.#fixRenderedItems(this.state.renderedItems + missing))
  }

  async #shrinkWhenStill(): Promise<void> {
    await stillness.wait()
    const free = this.#freeHeight()
    if (!this.#isMounted || !this.#averageHeight || free >= 0) return
    const spare = Math.floor(-free / this.#averageHeight) * this.#columns()
    this.#setCount(this.#fixRenderedItems(this.state.renderedItems - spare))
  }

  #setCount(renderedItems: number): void {
    if (renderedItems !== this.state.renderedItems) this.setState({ renderedItems })
  }

  #updateVisibility(): void {
    if (!this.#viewport) return
    const { height } = this.#viewport
    // The list may have been scrolled by the app, which tells of it only later.
    const offset = this.#scroller?.scrollTop ?? this.#offset
    const top = offset - this.#windowSize() * height
    const bottom = offset + (this.#windowSize() + 1) * height
    /** Of each column, as far as its items are passed. Behind one that has yet to be measured, all stay as they are. */
    const ends = Array(this.#columns()).fill(0)
    for (const [place, key] of this.#keys.entries()) {
      const column = place % ends.length
      const item = this.#items.get(key)
      item?.updateVisibility({ top: top - ends[column], bottom: bottom - ends[column] })
      ends[column] += item?.getHeight() ?? 0
    }
  }

  readonly #onScroll = (event: ScrollEvent): void => {
    const { y } = event.nativeEvent.contentOffset
    const isDown = y > this.#offset
    this.#offset = y
    if (isDown) this.#grow()
    else this.#updateVisibility()
    this.props.onScroll?.(event)
  }

  readonly #onMomentumScrollEnd = (event: ScrollEvent): void => {
    this.#offset = event.nativeEvent.contentOffset.y
    this.#grow()
    this.#updateVisibility()
    this.#shrinkWhenStill()
    this.props.onMomentumScrollEnd?.(event)
  }

  readonly #onContentSizeChange = (width: number, height: number): void => {
    this.#measure(height)
    this.props.onContentSizeChange?.(width, height)
  }

  override render(): ReactNode {
    const {
      data = [],
      columnStyle,
      itemStyle,
      style,
      renderItem,
      keyOf,
      onScrollViewRef: _onScrollViewRef,
      PlaceholderComponent,
      ListHeaderComponent,
      initialNumToRender: _initialNumToRender,
      windowSize: _windowSize,
      numColumns: _numColumns,
      ...props
    } = this.props
    const columns = this.#columns()
    const places = [...Array(Math.max(this.state.renderedItems, this.#initialCount())).keys()]
    const keys = distinctKeys(
      places.map(index => (keyOf && data[index] ? keyOf(data[index]) : `place_${index}`)),
    )
    this.#keys = keys
    return (
      <VelmoraScrollView
        {...props}
        ref={this.#setScroller}
        style={[{ flex: 1 }, style]}
        scrollEventThrottle={EVERY_FRAME}
        keyboardShouldPersistTaps="never"
        onScroll={this.#onScroll}
        onMomentumScrollEnd={this.#onMomentumScrollEnd}
        onContentSizeChange={this.#onContentSizeChange}
        onLayout={event => {
          this.#viewport = event.nativeEvent.layout
          this.#grow()
          this.props.onLayout?.(event)
        }}
      >
        {ListHeaderComponent}
        <View style={[{ flexDirection: 'row' }, columnStyle]}>
          {[...Array(columns).keys()].map(column => (
            <View key={`asymmetric_column_${column}`} style={{ flex: 1, alignItems: 'center' }}>
              {places
                .filter(index => index % columns === column)
                .map(index => {
                  const key = keys[index] as string
                  return (
                    <AsymmetricItem
                      key={key}
                      ref={view => this.#register(key, view)}
                      style={itemStyle}
                      PlaceholderComponent={PlaceholderComponent}
                    >
                      {renderItem({ item: data[index], index })}
                    </AsymmetricItem>
                  )
                })}
            </View>
          ))}
        </View>
      </VelmoraScrollView>
    )
  }

  readonly #setScroller = (view: ScrollViewInstance | null): void => {
    this.#scroller = view
    this.props.onScrollViewRef?.(view)
  }

  #register(key: string, view: AsymmetricItem | null): void {
    if (view) this.#items.set(key, view)
    else this.#items.delete(key)
  }
}

const EVERY_FRAME = 16
