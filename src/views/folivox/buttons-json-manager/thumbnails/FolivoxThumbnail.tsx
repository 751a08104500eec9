/** All pages of the open edition, small, to choose one by touch or by keys. */
import { createRef, type ReactNode } from 'react'
import { type FlatList, type SectionList, StyleSheet, View } from 'react-native'
import { EventRegister, type ListenerId } from '../../../../lib/core/EventRegister'
import { getActivePSetup, strings } from '../../../../lib/core/Services'
import { KEY_GROUPS } from '../../../../lib/shortcuts/keyGroups'
import type { ShortcutEntry } from '../../../../lib/shortcuts/ShortcutManager'
import { PlatformUtils } from '../../../../lib/utils/PlatformUtils'
import { Css } from '../../../shared/css/Css'
import { FontText } from '../../../shared/css/FontText'
import { HEADER_HEIGHT, HEADER_HR_SIZE, HEADER_PADDING, TITLE_SIZE } from '../../../shared/css/layout'
import { VelmoraSectionList } from '../../../shared/scroll/VelmoraSectionList'
import { Shortcut, type ShortcutProps } from '../../../shared/shortcuts/Shortcut'
import type { ReaderNavigation, Size } from '../../pages-layout-manager/pageTypes'
import { SmallPagesView } from './SmallPagesView'
import { findSpread, getSections, type Spread, type ThumbnailSection } from './spreads'
import type { ThumbnailContext } from './ThumbnailPage'
import { type RoomPlace, ThumbnailRow } from './ThumbnailRow'
import { getRowHeight, SECTION_HEIGHT } from './thumbnailSizes'

export type FolivoxThumbnailProps = ShortcutProps &
  Pick<ThumbnailContext, 'downloadImageMethod' | 'onItemClick'> & {
    navigation: ReaderNavigation
    /**
     * Without it nothing is drawn, and the keys find no page to move to.
     */
    newspaper?: ThumbnailContext['newspaper']
    /** At the start only. */
    currentPageId?: number
    /**
     * Used only when the sections are built, so another size takes effect only in a new instance
     * of the pane.
     */
    size: Size
    /** It outlives this pane. */
    view?: SmallPagesView
    /** The paper's other sections. */
    SpecialComponent?: ReactNode
  }

/**
 * The page marked by keys. It is also written to the `SmallPagesView`, which lets a later pane
 * start from it.
 */
type State = { focusedPageId?: number }

/** The last row may hold something else than pages. */
type Row = readonly Spread[] | 'special'
/**
 * `index` is the place in `#rows` and also the key for `#rowLists` and for the remembered scroll
 * places. The special section has no `width`.
 */
type Section = { title: string; index: number; width?: number; data: readonly Row[] }

/**
 * Sections, rows and offsets are worked out once, while the fields are set up, and their order
 * counts: `#rows` reads `#sections`, and `#layouts` reads `#rows`. Moving a field above the one it
 * reads breaks the construction. After that only the focused page changes in the state.
 */
export class FolivoxThumbnail extends Shortcut<FolivoxThumbnailProps, State> {
  /**
   * A view made here is lost with the pane. Only one handed in by the parent carries focus and
   * scroll place over to the next pane.
   */
  readonly #view = this.props.view ?? new SmallPagesView()
  /**
   * The remembered focus goes before the current page, so a page marked by keys stays marked when
   * the pane is built anew.
   */
  override state: State = { focusedPageId: this.#view.focusedPageId ?? this.props.currentPageId }
  readonly #selectedPageId = this.props.currentPageId
  readonly #sections = this.#getSections()
  readonly #rows = this.#getRows()
  readonly #list = createRef<SectionList<Row, Section>>()
  /**
   * Filled and emptied through `listRef` in `#renderRow`, for rows that scroll sideways. A section
   * without an entry is simply not scrolled that way.
   */
  readonly #rowLists = new Map<number, FlatList<Spread>>()
  #listener?: ListenerId

  override componentDidMount(): void {
    super.componentDidMount()
    // Turns the network state into the event that the download buttons listen to: `online: false`
    // becomes `disabled: true`. The pane listens once on behalf of all its pages.
    this.#listener = EventRegister.on('ON_CONNECTIVITY_CHANGE', ({ online }) =>
      EventRegister.emit('SHARE_CHANGE_BUTTON_VISIBILITY', { disabled: !online }),
    )
  }

  override componentWillUnmount(): void {
    super.componentWillUnmount()
    EventRegister.emit('ON_THUMBNAIL_CLOSE')
    EventRegister.rm(this.#listener)
  }

  #getSections(): ThumbnailSection[] {
    const edition = this.props.newspaper?.getEditionModel()
    // Without an edition the list of pages is empty, and at most the special section remains.
    return edition ? getSections(edition, this.props.size, getActivePSetup().scrollTiles) : []
  }

  #getRows(): Section[] {
    const sections = this.#sections.map(
      ({ title, width, rows }, index): Section => ({ title, index, width, data: rows }),
    )
    // It is put after all the page sections, so an index found in `#sections` points to the same
    // section in `#rows`. `findSpread` searches the former, while the list scrolls by the latter.
    const special: Section = {
      title: strings('str_special_sections'),
      index: sections.length,
      data: ['special'],
    }
    return this.props.SpecialComponent ? [...sections, special] : sections
  }

  // Keys

  override handleShortcut(): readonly ShortcutEntry[] {
    return [
      { keys: KEY_GROUPS.LEFT, callbackRepeat: () => this.#moveFocus(-1) },
      { keys: KEY_GROUPS.RIGHT, callbackRepeat: () => this.#moveFocus(1) },
      { keys: KEY_GROUPS.SELECT, callback: this.selectFocusedThumbnail, stopPropagation: true },
    ]
  }

  async #moveFocus(step: number): Promise<void> {
    const pages = this.props.newspaper?.getPages() ?? []
    // The result is -1 when no page is focused or the focused one isn't in the issue. The next
    // line then counts from the first page.
    const place = pages.findIndex(page => page.getPageId() === this.state.focusedPageId)
    // The target is kept within the issue. With 10 pages, a step right from index 9 gives 10 and
    // is cut to 9, and a step left from 0 stays at 0. With no focus, a step right leads to index
    // 1. With no pages the index is -1, `next` is undefined and the method returns.
    const next = pages[Math.min(Math.max(0, Math.max(0, place) + step), pages.length - 1)]
    if (!next) return
    this.#scrollTo(next.getPageId())
    this.#view.focusedPageId = next.getPageId()
    // The new id reaches the list as `extraData`, which makes it draw its rows again although
    // `sections` is the same object.
    await this.setStatePromise({ focusedPageId: next.getPageId() })
  }

  readonly selectFocusedThumbnail = (): void => {
    const { newspaper, onItemClick } = this.props
    // A focus that matches no page selects nothing. Otherwise the page goes to the same
    // `onItemClick` as a touch.
    const page = newspaper?.getPages().find(page => page.getPageId() === this.state.focusedPageId)
    if (page) onItemClick(page)
  }

  /** What isn't drawn yet stays where it is. */
  #scrollTo(pageId: number): void {
    const place = findSpread(this.#sections, pageId)
    if (!place) return
    // E-ink screens refresh too slowly for a smooth slide, so there the lists jump.
    const animated = !PlatformUtils.isEInk()
    // Within a section the list counts the title as item 0, so row 0 is item 1.
    this.#list.current?.scrollToLocation({ sectionIndex: place.section, itemIndex: place.row + 1, animated })
    // The first call brings the row into view, and this one moves along the row to the spread.
    this.#rowLists.get(place.section)?.scrollToIndex({ index: place.spread, animated })
  }

  // Drawing

  override render() {
    const { newspaper, downloadImageMethod, onItemClick } = this.props
    if (!newspaper) return null
    const { focusedPageId } = this.state
    const context = {
      newspaper,
      selectedPageId: this.#selectedPageId,
      focusedPageId,
      downloadImageMethod,
      onItemClick,
    }
    // Has to agree with the header height in `#getLayouts`, which reads the same setting.
    // Otherwise the offsets given to the list don't fit what is drawn.
    const hasTitles = getActivePSetup().showEditionThumbs
    return (
      <Css classes={['folivox-thumbnails-container']}>
        <View style={[styles.pane, { backgroundColor: Css.getDefaultBackgroundColor() }]}>
          <VelmoraSectionList
            ref={this.#list}
            sections={this.#rows}
            extraData={focusedPageId}
            stickySectionHeadersEnabled
            initialScrollIndex={this.#getInitialIndex()}
            getItemLayout={(_, index) => this.#layouts[index] ?? { index, length: 0, offset: 0 }}
            keyExtractor={(row, index) =>
              row === 'special' ? row : `${index}_${row[0]?.[0]?.page.getPageId()}`
            }
            renderSectionHeader={({ section }) => (hasTitles ? <SectionTitle section={section} /> : null)}
            renderItem={({ item, index, section }) => this.#renderRow(item, index, section, context)}
            {...this.#seenRows}
          />
        </View>
      </Css>
    )
  }

  /** The list also tells of the sections' titles. */
  readonly #seenRows = this.#view.follow<unknown>('rows', row => (Array.isArray(row) ? pagesOf(row) : []))

  #renderRow(row: Row, index: number, section: Section, context: ThumbnailContext) {
    if (row === 'special') return <View>{this.props.SpecialComponent}</View>
    const { index: sectionIndex, width } = section
    return (
      <ThumbnailRow
        spreads={row}
        context={context}
        width={width}
        room={this.#getRoom(index, section)}
        initialSpread={this.#getInitialSpread(row, sectionIndex)}
        follow={() => this.#view.follow<Spread>(sectionIndex, spread => pagesOf([spread]))}
        listRef={list => {
          // A null list takes the entry out, so `#scrollTo` doesn't call a list that is gone.
          if (list) this.#rowLists.set(sectionIndex, list)
          else this.#rowLists.delete(sectionIndex)
        }}
      />
    )
  }

  #getRoom(index: number, { width, data }: Section): RoomPlace {
    if (width === undefined) return undefined
    // Without an edition or a first page this is undefined, and the first row then gets its room
    // before.
    const startsWithDoubleTruck = this.props.newspaper?.getEditionModel()?.getFirstPage()?.isDoubleTruck()
    if (index === 0) return startsWithDoubleTruck ? undefined : 'before'
    // In a section of three rows, the row at index 2 gets room after it if it holds one spread,
    // and none if it holds two. A section's only row has index 0 and is settled by the line above,
    // so it never gets 'after'.
    return index === data.length - 1 && data[index]?.length === 1 ? 'after' : undefined
  }

  /** The list counts a header and a footer for each section. */
  readonly #layouts = this.#getLayouts()

  #getLayouts() {
    const header = getActivePSetup().showEditionThumbs ? SECTION_HEIGHT : 0
    let offset = 0
    // Each section yields its title, its rows and a footer of height 0. If the title were 40 high
    // and two rows 100 and 120, the lengths would be 40, 100, 120, 0 and the offsets 0, 40, 140,
    // 260, with the next title at index 4 and offset 260. The special row counts as 0, and as it
    // comes last, no page row is placed by it.
    return this.#rows
      .flatMap(({ data }) => [header, ...data.map(row => (row === 'special' ? 0 : getRowHeight(row))), 0])
      .map((length, index) => {
        // The sum already includes this entry, so its own length is taken off again to get where
        // it starts.
        offset += length
        return { index, length, offset: offset - length }
      })
  }

  #getInitialSpread(row: readonly Spread[], section: number): number | undefined {
    const pageId = this.#view.startOf(section, this.#selectedPageId)
    // The row is wrapped as a section of its own, so the index found counts within this row. It is
    // undefined when the page lies in another row.
    return findSpread([{ title: '', rows: [row] }], pageId)?.spread
  }

  #getInitialIndex(): number {
    const place = findSpread(this.#sections, this.#view.startOf('rows', this.#selectedPageId))
    // A page that isn't found starts the list at its very first entry.
    if (!place) return 0
    // The 2 stands for the title and footer of each section before. For row 2 of the second
    // section, after a first one with three rows, this gives 3 + 2 = 5, and the next line makes it
    // 5 + 2 + 1 = 8.
    const before = this.#rows.slice(0, place.section).reduce((sum, { data }) => sum + data.length + 2, 0)
    return before + place.row + 1
  }
}

/**
 * Keeps the order of the pages. `SmallPagesView` falls back to the first page it has seen, so the
 * order decides where a new pane begins.
 */
const pagesOf = (spreads: readonly Spread[]) => spreads.flat().map(({ page }) => page.getPageId())

function SectionTitle({ section }: { section: Section }) {
  // The special section is known by its row, not by its title, which depends on the language.
  const isSpecial = section.data[0] === 'special'
  const classesOf = (part: string) => [
    `folivox-thumbnails-section-${part}`,
    ...(isSpecial ? [`folivox-thumbnails-special-section-${part}`] : []),
  ]
  // A sticky title lies over the rows that scroll beneath it, so it paints its own background.
  const [color, backgroundColor] = [Css.getDefaultForegroundColor(), Css.getDefaultBackgroundColor()]
  return (
    <Css classes={classesOf('container')}>
      <View style={{ backgroundColor }}>
        <View style={styles.title}>
          <Css classes={classesOf('text')}>
            <FontText type="bold" accessibilityRole="header" style={[styles.titleText, { color }]}>
              {section.title}
            </FontText>
          </Css>
        </View>
        <Css classes={['folivox-thumbnails-section-separator']}>
          <View style={[styles.line, { backgroundColor: color }]} />
        </Css>
      </View>
    </Css>
  )
}

const styles = StyleSheet.create({
  pane: { width: '100%', height: '100%' },
  title: { minHeight: HEADER_HEIGHT, padding: HEADER_PADDING, flexDirection: 'row', alignItems: 'flex-end' },
  titleText: { fontSize: TITLE_SIZE },
  line: { height: HEADER_HR_SIZE },
})
