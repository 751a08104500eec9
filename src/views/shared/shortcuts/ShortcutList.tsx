/**
 * A list whose items can be walked with keys and spoken words, and read aloud. In the app's accessibility mode, unless a
 * screen reader runs, it imitates one: a finger moves the focus over the rows, two fingers scroll by whole screens.
 */
import type { ReactElement, ReactNode } from 'react'
import type {
  FlatList,
  FlatListProps,
  LayoutChangeEvent,
  NativeScrollEvent,
  NativeSyntheticEvent,
} from 'react-native'
import { getAudio } from '../../../lib/core/Services'
import { KEY_GROUPS, VOICE_GROUPS } from '../../../lib/shortcuts/keyGroups'
import type { ShortcutEntry } from '../../../lib/shortcuts/ShortcutManager'
import { JSUtils } from '../../../lib/utils/JSUtils'
import { PlatformUtils } from '../../../lib/utils/PlatformUtils'
import { VelmoraFlatList } from '../scroll/VelmoraFlatList'
import { VelmoraScrollView } from '../scroll/VelmoraScrollView'
import { ExploredList } from './ExploredList'
import { Shortcut, type ShortcutProps } from './Shortcut'

type RowOf<Item> = Item | readonly Item[]

export type ShortcutRow<Item, Row = Item> = {
  item: Row
  index: number
  focusedItem?: Item
  /** For `useRowFocus`: the item has got the focus without the list, or lost it. */
  onFocusChange: (item: Item, isFocused: boolean) => void
}

type OwnProps<Item, Row> = ShortcutProps & {
  /** The rows: items, or lists of items that are drawn together. */
  data: readonly Row[]
  /** All items in their order. */
  plainData: readonly Item[]
  renderItem: (row: ShortcutRow<Item, Row>) => ReactElement | null
  /** Also gets the item's place in `plainData`. */
  onPress?: (item: Item, position: number) => void
  /** The reader comes back to it: the list begins there, with some rows above. */
  startItem?: Item
  /** Whenever the focus changes. */
  readFocusedItem?: boolean
  /** The text to read for an item that is no text itself. */
  onRead?: (item: Item) => string | undefined
  /** Keys and words are taken only while it answers true. */
  isActive?: () => boolean
  /** After scrolling by whole screens; gives a text to read. */
  onPageRead?: (page: number) => string | undefined
  onPageChange?: (page: number) => void
  /** The app's accessibility mode. */
  accessibilityEnabled?: boolean
  ListHeaderComponent?: ReactElement
}

export type ShortcutListProps<Item, Row = Item> = OwnProps<Item, Row> &
  Omit<FlatListProps<Row>, keyof OwnProps<Item, Row>>

type State<Item> = { focusedItem?: Item }

/** In points, and in rows: what is seen around the one with which a list begins. */
const ROOM_ABOVE = 100
const ROWS_BELOW = 10

export class ShortcutList<Item, Row extends RowOf<Item> = Item> extends Shortcut<
  ShortcutListProps<Item, Row>,
  State<Item>
> {
  static override defaultProps: ShortcutProps = { ...Shortcut.defaultProps, shortcutEnabled: true }

  override state: State<Item> = {}
  #list: FlatList<Row> | null = null
  #offset = 0
  #height = 0
  /** The row that the list is on its way to. */
  #missedRow?: number
  #startRow = this.#rowOf(this.props.startItem)

  override componentDidUpdate(_: unknown, { focusedItem }: State<Item>): void {
    if (focusedItem !== this.state.focusedItem) this.what()
  }

  override handleShortcut(): readonly ShortcutEntry[] {
    const { isActive = () => true } = this.props
    if (!isActive()) return []
    const stopPropagation = this.state.focusedItem !== undefined
    return [
      { keys: KEY_GROUPS.UP, callbackRepeat: this.focusUpItem },
      { keys: VOICE_GROUPS.ITEM_UP(), callback: this.focusUpItem },
      { keys: VOICE_GROUPS.WHAT(), callback: this.what },
      { keys: KEY_GROUPS.DOWN, callbackRepeat: this.focusDownItem },
      { keys: VOICE_GROUPS.ITEM_DOWN(), callback: this.focusDownItem },
      { keys: KEY_GROUPS.SELECT, callback: this.selectFocusedItem, stopPropagation },
      { keys: VOICE_GROUPS.ITEM_SELECT(), callback: this.selectFocusedItem, stopPropagation },
    ]
  }

  /** Reads the focused item aloud. */
  readonly what = (): void => {
    const { readFocusedItem, onRead } = this.props
    const { focusedItem } = this.state
    if (!readFocusedItem || focusedItem === undefined) return
    const text = typeof focusedItem === 'string' ? focusedItem : onRead?.(focusedItem)
    if (text) getAudio().ttsStart(text)
  }

  readonly focusUpItem = (): Promise<void> => {
    const position = this.#position()
    return this.#focus(position > 0 ? position - 1 : this.props.plainData.length - 1)
  }

  readonly focusDownItem = (): Promise<void> => {
    const position = this.#position()
    return this.#focus(position < this.props.plainData.length - 1 ? position + 1 : 0)
  }

  /** False when there is nothing to select. */
  readonly selectFocusedItem = (): boolean => {
    const { focusedItem } = this.state
    const { onPress } = this.props
    if (focusedItem === undefined || !onPress) return false
    onPress(focusedItem, Math.max(0, this.#position()))
    return true
  }

  scrollUp(): void {
    this.#scrollTo(this.#offset - this.#height)
  }

  scrollDown(): void {
    this.#scrollTo(this.#offset + this.#height)
  }

  resetFocusedItem(): void {
    if (this.state.focusedItem === undefined) return
    this.setState({ focusedItem: undefined }, () => this.#scrollToRow(0))
  }

  override render(): ReactNode {
    const { renderItem, accessibilityEnabled, refreshControl, plainData: _, ...props } = this.props
    const list = {
      ...(this.#startRow > 0 && { initialNumToRender: this.#startRow + ROWS_BELOW }),
      ...props,
      ref: this.#setList,
      onLayout: this.#onLayout,
      onScroll: this.#onScroll,
      onContentSizeChange: this.#onContentSizeChange,
      onScrollToIndexFailed: this.#onRowMissed,
      scrollEventThrottle: 16,
      renderItem: ({ item, index }: { item: Row; index: number }) =>
        renderItem({
          item,
          index,
          focusedItem: this.state.focusedItem,
          onFocusChange: this.#onFocusChange,
        }),
    }
    if (accessibilityEnabled && !PlatformUtils.isSystemAccessibilityEnabled()) {
      return <ExploredList {...list} onRow={this.#exploreRow} onScreen={this.#onScreen} />
    }
    return (
      <VelmoraFlatList
        {...list}
        refreshControl={accessibilityEnabled ? undefined : refreshControl}
        renderScrollComponent={scroll => <VelmoraScrollView {...scroll} />}
      />
    )
  }

  /** In `plainData`; -1 without a focus. */
  #position(): number {
    const { focusedItem } = this.state
    return focusedItem === undefined
      ? -1
      : this.props.plainData.findIndex(item => JSUtils.equals(item, focusedItem))
  }

  #focus(position: number): Promise<void> {
    const focusedItem = this.props.plainData[position]
    this.#scrollToRow(this.#rowOf(focusedItem))
    return this.setStatePromise({ focusedItem })
  }

  /** -1 when there is none. */
  #rowOf(wanted: Item | undefined): number {
    if (wanted === undefined) return -1
    return this.props.data.findIndex(row => itemsIn<Item>(row).some(item => JSUtils.equals(item, wanted)))
  }

  readonly #onFocusChange = (item: Item, isFocused: boolean) =>
    this.setState(({ focusedItem }) => {
      if (isFocused) return { focusedItem: item }
      return JSUtils.equals(item, focusedItem) ? { focusedItem: undefined } : null
    })

  readonly #exploreRow = (index: number) => {
    const row = this.props.data[index]
    const focusedItem = row === undefined ? undefined : itemsIn<Item>(row)[0]
    if (focusedItem !== undefined) this.setState({ focusedItem })
  }

  readonly #onScreen = (screen: number) => {
    const { onPageChange, onPageRead } = this.props
    onPageChange?.(screen)
    const text = onPageRead?.(screen)
    if (text) getAudio().ttsStart(text)
  }

  #scrollTo(offset: number): void {
    this.#list?.scrollToOffset({ offset, animated: !PlatformUtils.isEInk() })
  }

  #scrollToRow(index: number): void {
    this.#missedRow = undefined
    if (this.props.data.length === 0) return
    this.#list?.scrollToIndex({ index: Math.max(0, index), animated: !PlatformUtils.isEInk() })
  }

  /** The row has not been drawn yet. The list draws more of them when it is scrolled to the last one it knows. */
  readonly #onRowMissed = ({ index, averageItemLength }: { index: number; averageItemLength: number }) => {
    this.#missedRow = index
    this.#list?.scrollToOffset({ offset: index * averageItemLength, animated: false })
  }

  readonly #onContentSizeChange = () => {
    if (this.#missedRow !== undefined) this.#scrollToRow(this.#missedRow)
    const index = this.#startRow
    if (index > 0) this.#list?.scrollToIndex({ index, viewOffset: ROOM_ABOVE, animated: false })
    this.#startRow = -1
  }

  readonly #onScroll = ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) => {
    this.#offset = nativeEvent.contentOffset.y
  }

  readonly #onLayout = ({ nativeEvent }: LayoutChangeEvent) => {
    this.#height = nativeEvent.layout.height
  }

  readonly #setList = (list: FlatList<Row> | null) => {
    this.#list = list
  }
}

function itemsIn<Item>(row: RowOf<Item>): readonly Item[] {
  return Array.isArray(row) ? row : [row as Item]
}
