/** The pages and texts of one section, and a swipe away those of the next. */
import { createRef, type ReactNode } from 'react'
import { View } from 'react-native'
import { getAudio, strings } from '../../../../lib/core/Services'
import { IndexLayout } from '../../../../lib/store/issues/indexLayout'
import { Page } from '../../../../lib/store/model/Page'
import { ViewPager } from '../../../shared/pager/ViewPager'
import { getAccessibilityItemsIndexSecondLevel } from '../../buttons-json-manager/AccessibilityListItem'
import { IndexBase, type IndexBaseProps } from './IndexBase'
import { IndexSectionHeader } from './IndexSectionHeader'
import { ItemIndexSecondLevel } from './ItemIndexSecondLevel'
import { getSecondLevelHeaderText, getSecondLevelText, type IndexItem } from './itemTexts'
import { groupByPage } from './thumbnailGroups'

type Section = readonly IndexItem[]

type FolivoxSecondIndexProps = IndexBaseProps & {
  /** For each section its pages, and after each page its texts. */
  data: readonly Section[]
  /** To begin with. */
  secondLevelIndex: number
  /** A line under the name of each section. */
  HrComponent?: ReactNode
  /** Another section has come into view, or the same one again. */
  onSecondLevelChange: (index: number, firstPage?: Page) => void
}

export class FolivoxSecondIndex extends IndexBase<FolivoxSecondIndexProps> {
  /** Those of the moment when it was opened: what arrives later must not turn the page under the reader's finger. */
  readonly #sections = this.props.data
  readonly #names = this.#sections.map(section =>
    getSecondLevelHeaderText(section.find(item => item instanceof Page)),
  )
  #section = this.props.secondLevelIndex
  #lastSectionRead?: number
  readonly #pager = createRef<ViewPager<Section>>()

  /** The pager tells only of sections that it has turned to. */
  override componentDidMount(): void {
    this.#readHeader(this.#section)
  }

  readonly next = (): void => {
    this.#pager.current?.scrollTo(this.#section + 1, true)
    this.#clearFocus()
  }
  readonly prev = (): void => {
    this.#pager.current?.scrollTo(this.#section - 1, true)
    this.#clearFocus()
  }
  override up(section = this.#section): void {
    super.up(section)
  }
  override down(section = this.#section): void {
    super.down(section)
  }

  readonly #onPageChange = (index: number): void => {
    const { data, onSecondLevelChange } = this.props
    const first = data[index]?.[0]
    onSecondLevelChange(index, first instanceof Page ? first : undefined)
    this.#readHeader(index)
    if (index === this.#section) return
    this.#section = index
    this.#clearFocus()
  }

  #readHeader(index: number): void {
    if (index === this.#lastSectionRead) return
    this.#lastSectionRead = index
    if (!this.isAccessibilityModeSimulated()) return
    getAudio()
      .ttsStart(strings('msg_entering_section', { section: this.#names[index] ?? '' }))
      .catch(() => {})
  }

  /** Who comes back to a section begins at its top. */
  #clearFocus(): void {
    for (const [section, list] of this.lists) if (section !== this.#section) list.resetFocusedItem()
  }

  protected override isActive(section: number): boolean {
    return section === this.#section
  }
  protected override getAccessibilityItems(section: number) {
    return getAccessibilityItemsIndexSecondLevel(section, this.#sections.length, this.#names)
  }
  protected override onRead(item: IndexItem): string {
    return getSecondLevelText(item)
  }
  protected override onPageRead(page: number): string {
    const section = this.#names[this.#section] ?? ''
    return strings('selected_page_of_section', { page: page + 1, section })
  }
  protected override showThumbnail(): boolean {
    return true
  }
  protected override getHeader(section: number) {
    const { accessibilityEnabled, HrComponent } = this.props
    return (
      <View>
        <IndexSectionHeader section={this.#names[section]} accessibilityEnabled={accessibilityEnabled} />
        {HrComponent}
      </View>
    )
  }

  readonly #renderSection = (items: Section, section: number): ReactNode => {
    switch (this.props.layout) {
      case IndexLayout.LIST:
        return this.renderList(items, ItemIndexSecondLevel, section)
      case IndexLayout.LIST_WITH_THUMBNAIL:
        return this.renderSectionWithThumb(groupByPage(items), ItemIndexSecondLevel, section)
      default:
        return null
    }
  }

  protected override renderCenter() {
    return (
      <ViewPager
        ref={this.#pager}
        data={this.#sections}
        startPage={this.#section}
        renderPage={this.#renderSection}
        onPageChange={this.#onPageChange}
        skipChildMemo
      />
    )
  }
}
