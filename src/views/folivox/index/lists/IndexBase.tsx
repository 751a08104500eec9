/**
 * What all forms of the index have in common: the paper's other sections above, below or beside it, the credits at its
 * end, a pull that leads one level up, and its lists.
 */
import { Component, type ComponentType, type ReactElement, type ReactNode } from 'react'
import { View, type ViewStyle } from 'react-native'
import type { IndexLayout } from '../../../../lib/store/issues/indexLayout'
import type { EPaperImage } from '../../../../lib/store/model/EPaperImage'
import { Page } from '../../../../lib/store/model/Page'
import { JSUtils } from '../../../../lib/utils/JSUtils'
import { PlatformUtils } from '../../../../lib/utils/PlatformUtils'
import { Css } from '../../../shared/css/Css'
import { LINE_PADDING, styles } from '../../../shared/css/indexList'
import { LIST_ITEM_SEPARATOR_COLOR, LIST_ITEM_SEPARATOR_HEIGHT } from '../../../shared/css/layout'
import { Refresh } from '../../../shared/scroll/Refresh'
import { VelmoraScrollView } from '../../../shared/scroll/VelmoraScrollView'
import { ShortcutList, type ShortcutRow } from '../../../shared/shortcuts/ShortcutList'
import { hr } from '../../article/frame/hr'
import type { AccessibilityListItem } from '../../buttons-json-manager/AccessibilityListItem'
import { IndexThumbnail } from './IndexThumbnail'
import type { IndexRowProps } from './ItemIndexFirstLevel'
import type { IndexItem } from './itemTexts'

/** Where the paper's other sections stand, by the names that its settings use. */
export const SpecialPosition = {
  '0': 'bottom',
  '1': 'top',
  none: 'none',
  top: 'top',
  bottom: 'bottom',
  right: 'right',
  left: 'left',
} as const

type Place = (typeof SpecialPosition)[keyof typeof SpecialPosition]

export type IndexBaseProps = {
  layout?: IndexLayout
  /** The reader comes back from it. */
  startItem?: IndexItem
  /** -1 in place of the row's number stands for the page itself. */
  onItemPress?: (item: IndexItem, index: number) => void
  /** The list was pulled down. */
  onSwipeDown?: () => void
  /** Fetches a page's small picture. */
  downloadImageMethod?: (page: Page, image: EPaperImage) => Promise<EPaperImage | undefined>
  fullscreen?: boolean
  /** Lines between the rows. */
  enableSeparator?: boolean
  accessibilityEnabled?: boolean
  carModeEnabled?: boolean
  /** The paper's other sections, and a name in `SpecialPosition`. */
  SpecialComponent?: ReactNode
  specialPosition?: string
  ComponentFooter?: ReactNode
  /** The lists get one more. */
  shortcutPriority?: number
}

type List = Pick<ShortcutList<IndexItem>, 'scrollUp' | 'scrollDown' | 'resetFocusedItem'>

export abstract class IndexBase<Props extends IndexBaseProps = IndexBaseProps> extends Component<
  Props,
  { refreshing: boolean }
> {
  override state = { refreshing: false }
  /** By the number of their section. */
  protected readonly lists = new Map<number, List>()

  // For the forms of the index

  protected abstract renderCenter(): ReactNode

  protected getHeader(_section: number): ReactElement | undefined {
    return <View>{this.getSpecialView('top')}</View>
  }
  protected showThumbnail(): boolean {
    return false
  }
  /** Keys and spoken words are for the section's list. */
  protected isActive(_section: number): boolean {
    return true
  }
  /** The rows with which a list begins in the accessibility mode. */
  protected getAccessibilityItems(_section: number): AccessibilityListItem[] {
    return []
  }
  /** The text for a row that has got the focus in car mode. */
  protected onRead(_item: IndexItem): string | undefined {
    return undefined
  }
  /** The text for a screen of the list, counted from 0, at which scrolling has come to rest. */
  protected onPageRead(_page: number): string | undefined {
    return undefined
  }

  /** Whether the app itself has to speak. */
  protected isAccessibilityModeSimulated(): boolean {
    return !!this.props.accessibilityEnabled && !PlatformUtils.isSystemAccessibilityEnabled()
  }

  up(section = 0): void {
    this.lists.get(section)?.scrollUp()
  }
  down(section = 0): void {
    this.lists.get(section)?.scrollDown()
  }

  // Lists

  protected renderList(items: readonly IndexItem[], Row: ComponentType<IndexRowProps>, section = 0) {
    const data = [...this.#accessibilityItems(section), ...items]
    return (
      <ShortcutList<IndexItem>
        {...this.#listProps(section)}
        data={data}
        plainData={data}
        keyExtractor={(_, position) => `index_level_${position}`}
        renderItem={({ item, index, ...focus }) => <Row {...this.#rowProps(item, index, section, focus)} />}
      />
    )
  }

  /** Each group has the picture of its first page beside it. */
  protected renderSectionWithThumb(
    groups: readonly (readonly IndexItem[])[],
    Row: ComponentType<IndexRowProps>,
    section = 0,
  ) {
    const data = [this.#accessibilityItems(section), ...groups].filter(group => group.length > 0)
    const { downloadImageMethod, fullscreen, accessibilityEnabled, carModeEnabled } = this.props
    return (
      <ShortcutList<IndexItem, readonly IndexItem[]>
        {...this.#listProps(section)}
        data={data}
        plainData={data.flat()}
        keyExtractor={(_, position) => `level_${position}`}
        renderItem={({ item: group, index, ...focus }) => {
          const [first] = group
          const start = data.slice(0, index).flat().length
          return (
            <View style={styles.secondLevelThumbLine}>
              <IndexThumbnail
                page={first instanceof Page ? first : undefined}
                showThumbnail={this.showThumbnail()}
                onPress={page => this.props.onItemPress?.(page, -1)}
                {...{ downloadImageMethod, fullscreen, accessibilityEnabled, carModeEnabled }}
              />
              <Css classes={['folivox-index-item-right']}>
                <View style={styles.container}>
                  {group.map((item, place) => (
                    // biome-ignore lint/suspicious/noArrayIndexKey: rows have no name but their place
                    <View key={place}>
                      {place > 0 && this.#renderSeparator()}
                      <Row {...this.#rowProps(item, start + place, section, focus)} />
                    </View>
                  ))}
                </View>
              </Css>
            </View>
          )
        }}
      />
    )
  }

  #accessibilityItems(section: number): AccessibilityListItem[] {
    return this.props.accessibilityEnabled ? this.getAccessibilityItems(section) : []
  }

  #listProps(section: number) {
    const { accessibilityEnabled, carModeEnabled, startItem, shortcutPriority = 0 } = this.props
    return {
      startItem,
      ref: (list: List | null) => {
        if (list) this.lists.set(section, list)
        else this.lists.delete(section)
      },
      accessibilityEnabled,
      readFocusedItem: carModeEnabled,
      onRead: (item: IndexItem) => this.onRead(item),
      onPageRead: (page: number) => this.onPageRead(page),
      onPress: (item: IndexItem, position: number) => this.#press(item, this.#indexOf(position, section)),
      isActive: () => this.isActive(section),
      shortcutPriority: shortcutPriority + 1,
      contentContainerStyle: Css.flatten({ flexGrow: 1 }, ['folivox-index-container']) as ViewStyle,
      ItemSeparatorComponent: this.#renderSeparator,
      ListHeaderComponent: this.getHeader(section),
      ListFooterComponent: this.getFooter(),
      ListFooterComponentStyle: Css.flatten(FOOTER, ['folivox-index-footer']) as ViewStyle,
      refreshControl: accessibilityEnabled ? undefined : (
        <Refresh
          cssClasses={['folivox-article-refresh-control']}
          refreshing={this.state.refreshing}
          onRefresh={this.#onRefresh}
        />
      ),
    }
  }

  #rowProps(
    item: IndexItem,
    position: number,
    section: number,
    { focusedItem, onFocusChange }: Pick<ShortcutRow<IndexItem>, 'focusedItem' | 'onFocusChange'>,
  ): IndexRowProps {
    const { accessibilityEnabled, carModeEnabled } = this.props
    return {
      item,
      index: this.#indexOf(position, section),
      onPress: this.#press,
      focused: focusedItem !== undefined && JSUtils.areEqualShallow(item, focusedItem),
      onFocusChange: isFocused => onFocusChange(item, isFocused),
      accessibilityEnabled,
      carModeEnabled,
    }
  }

  /** Among the rows that every reader has. */
  #indexOf(position: number, section: number): number {
    return Math.max(0, position - this.#accessibilityItems(section).length)
  }

  readonly #press = (item: IndexItem, index: number): void => this.props.onItemPress?.(item, index)

  /** The pull only leads up: nothing is loaded. */
  readonly #onRefresh = (): void => {
    this.props.onSwipeDown?.()
    this.setState({ refreshing: false })
  }

  readonly #renderSeparator = () => {
    if (this.props.enableSeparator === false) return null
    return hr({ backgroundColor: LIST_ITEM_SEPARATOR_COLOR, height: LIST_ITEM_SEPARATOR_HEIGHT })
  }

  // Around the lists

  protected getSpecialView(place: Place): ReactNode {
    const { SpecialComponent, specialPosition = 'none' } = this.props
    const places = new Map<string, Place>(Object.entries(SpecialPosition))
    return places.get(specialPosition) === place ? SpecialComponent : undefined
  }

  protected getFooter(): ReactElement {
    return (
      <View>
        {!this.props.accessibilityEnabled && this.getSpecialView('bottom')}
        {this.props.ComponentFooter}
      </View>
    )
  }

  #renderSide(place: 'left' | 'right') {
    const view = !this.props.accessibilityEnabled && this.getSpecialView(place)
    return (
      view && (
        <Css classes={[`folivox-index-${place}`]}>
          <View style={styles.specialContainer}>
            <VelmoraScrollView>{view}</VelmoraScrollView>
          </View>
        </Css>
      )
    )
  }

  override render() {
    return (
      <View style={styles.parent}>
        {this.#renderSide('left')}
        <Css classes={['folivox-index-center']}>
          <View style={styles.centerContainer}>{this.renderCenter()}</View>
        </Css>
        {this.#renderSide('right')}
      </View>
    )
  }
}

const FOOTER: ViewStyle = { flexGrow: 1, justifyContent: 'flex-end', marginTop: LINE_PADDING }
