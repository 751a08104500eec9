/** Searches the articles of the open edition, on the device alone, and lists them by page. */

import { type ReactElement, startTransition } from 'react'
import { AccessibilityInfo, StyleSheet, View } from 'react-native'
import type { Header } from '../../../../lib/buttons/models/Header'
import { strings } from '../../../../lib/core/Services'
import { KEY_GROUPS } from '../../../../lib/shortcuts/keyGroups'
import type { ShortcutEntry } from '../../../../lib/shortcuts/ShortcutManager'
import { FolivoxUtils } from '../../../../lib/store/FolivoxUtils'
import type { Edition } from '../../../../lib/store/model/Edition'
import type { EPaperArticle } from '../../../../lib/store/model/EPaperArticle'
import { PageUtils } from '../../../../lib/store/model/PageUtils'
import { isIconFamily } from '../../../../lib/style/icons/iconFamilies'
import { StringUtils } from '../../../../lib/utils/StringUtils'
import type { TextName } from '../../../../locale/english'
import { CloseFolivox } from '../../../shared/buttons/CloseFolivox'
import { VelmoraButton } from '../../../shared/buttons/VelmoraButton'
import { Css } from '../../../shared/css/Css'
import { FontText } from '../../../shared/css/FontText'
import { keyMark } from '../../../shared/css/keyMark'
import { EmptyComponent } from '../../../shared/input/EmptyComponent'
import { SearchInput } from '../../../shared/input/SearchInput'
import { searchStyles } from '../../../shared/input/searchStyles'
import { Shortcut, type ShortcutProps } from '../../../shared/shortcuts/Shortcut'
import { ShortcutList, type ShortcutRow } from '../../../shared/shortcuts/ShortcutList'
import { useRowFocus } from '../../../shared/shortcuts/useRowFocus'
import type { ReaderNavigation } from '../../pages-layout-manager/pageTypes'

/** `page` is a label. */
export type SearchResult = { page: string; article: EPaperArticle }

export type FolivoxSearchProps = ShortcutProps & {
  navigation: ReaderNavigation
  /** Its results show at the start. */
  searchedTerm?: string
  /** One of these, from which the reader comes back. */
  startArticle?: EPaperArticle
  /**
   * Without one an error message takes the place of both the field and the results.
   */
  edition?: Edition
  /** What the reader searches for: the results outlive this pane. */
  onSearch?: (keyword: string) => void
  /**
   * Called by the cross in the title and by the keys for closing.
   */
  onClose: () => void
  /**
   * `index` counts within `items`, which holds the whole list and not just the tapped result, so
   * the receiver can move on to its neighbours. `keyword` is the one these results were found
   * with.
   */
  onItemClick: (keyword: string, index: number, items: readonly SearchResult[]) => void
  issueText: string
  /** Of the header of articles, which may have a cross of its own. */
  model: Header
}

/**
 * The word is kept beside its results, so that the summary, the key of the list and a press fit
 * what is shown even while the field already holds other text.
 */
type Found = { keyword: string; items: readonly SearchResult[] }

/**
 * A search ends in `found`, and everything below the field is drawn from it. It is undefined until
 * the first search is done, and in that time there is neither a list nor a message.
 */
export class FolivoxSearch extends Shortcut<FolivoxSearchProps, { found?: Found }> {
  override state: { found?: Found } = {}

  /** On a slow phone the reader sees the field first. */
  override componentDidMount(): void {
    // The override would otherwise replace what Shortcut does on mounting.
    super.componentDidMount()
    // The search stands inside the updater, so React runs it while it works on the transition and
    // not during mounting. It has to stay free of side effects, as React may run an updater more
    // than once.
    startTransition(() => this.setState(() => ({ found: this.#search(this.props.searchedTerm) })))
  }

  /**
   * Goes through pages and articles in the order of the edition, so the results need no sorting.
   * An article is listed once however often the word occurs in it, under the label of its page
   * without zeros: "A02" becomes "A2". Without an edition the list is empty.
   */
  #search(keyword = ''): Found {
    const pages = this.props.edition?.getPages() ?? []
    const items = pages.flatMap(page =>
      page
        .getArticles()
        .filter(article => FolivoxUtils.isSearchTermInArticle(article, keyword))
        .map(article => ({ page: PageUtils.removeZerosFromPageNumber(page.getShownPage()), article })),
    )
    return { keyword, items }
  }

  /**
   * The announcement uses the local `found`, because this.state may still hold the previous
   * results right after setState.
   */
  readonly onSearch = (keyword: string): void => {
    this.props.onSearch?.(keyword)
    const found = this.#search(keyword)
    this.setState({ found })
    AccessibilityInfo.announceForAccessibility(summaryOf(found))
  }

  /**
   * Taps and keys both end here. The list is taken from the state at the moment of the press, so
   * the index belongs to the items that go with it.
   */
  readonly #onPress = (_: SearchResult, index: number): void => {
    const { keyword = '', items = [] } = this.state.found ?? {}
    this.props.onItemClick(keyword, index, items)
  }

  /**
   * The second entry takes the remaining keys and does nothing with them, so that they don't reach
   * what lies behind the pane.
   */
  override handleShortcut(): readonly ShortcutEntry[] {
    return [
      { keys: KEY_GROUPS.CLOSE, callback: this.props.onClose, stopPropagation: true },
      { keys: KEY_GROUPS.ANY, callback: this.noop, stopPropagation: true },
    ]
  }

  override render() {
    const { edition } = this.props
    const { found } = this.state
    const ground = { backgroundColor: Css.getDefaultBackgroundColor() }
    return (
      <Css classes={['folivox-search-container']}>
        <View style={[searchStyles.parent, ground]}>
          {this.#renderTitle()}
          {edition ? (
            <>
              <Css classes={['folivox-search-input']}>
                <SearchInput
                  // The keyboard would cover the results.
                  autoFocus={!this.props.searchedTerm}
                  keyword={this.props.searchedTerm}
                  placeholder={strings('str_search')}
                  mainColor={Css.getDefaultForegroundColor()}
                  onSearch={this.onSearch}
                />
              </Css>
              {found && this.#renderResults(found)}
            </>
          ) : (
            <Message kind="error" text={strings('msg_error_newspaper')} />
          )}
        </View>
      </Css>
    )
  }

  #renderTitle() {
    const color = Css.getDefaultForegroundColor()
    // The pane borrows the look of the cross from the header of articles. Only a glyph of a known
    // icon family will do; with a picture, an unknown library or no such button, CloseFolivox gets
    // no icon from here.
    const cross = this.props.model.getRight().buttons.find(({ action }) => action === 'closeArticle')
    const [library, glyph] = [cross?.getLibrary(), cross?.getIcon()]
    const hasGlyph = isIconFamily(library) && typeof glyph === 'string'
    return (
      <Css classes={['folivox-search-title-container']}>
        <View style={[searchStyles.titleContainer, { borderBottomColor: color }]}>
          <SearchText name="title" type="bold" style={[searchStyles.title, { color }]}>
            {this.props.issueText}
          </SearchText>
          <CloseFolivox
            {...(hasGlyph && { library, source: glyph })}
            tintColor={color}
            cssProps={{ classes: ['folivox-icon', 'folivox-search-close-icon'] }}
            onPress={this.props.onClose}
          />
        </View>
      </Css>
    )
  }

  /**
   * An empty result ends in a message, without a header or a list. Otherwise `startArticle` is
   * looked up among the results, but only while they belong to `searchedTerm`: after a search for
   * another word there is no start item.
   */
  #renderResults(found: Found) {
    const { items, keyword } = found
    if (items.length === 0) return <Message kind="empty" text={summaryOf(found)} />
    // The list gets a priority one above the pane's, so 3 if the pane has 2. At the same priority
    // the pane's entry for any key could take the keys meant for the list.
    const { shortcutEnabled, shortcutPriority = 0, searchedTerm, startArticle } = this.props
    // The two defaults are swapped on purpose here: the bar with the summary stands out as the
    // reverse of the pane.
    const [color, backgroundColor] = [Css.getDefaultBackgroundColor(), Css.getDefaultForegroundColor()]
    return (
      <>
        <Css classes={['folivox-search-header-container']}>
          <View style={[searchStyles.subTitleContainer, { backgroundColor }]}>
            <SearchText name="subtitle" style={[searchStyles.subTitle, { color }]}>
              {summaryOf(found)}
            </SearchText>
          </View>
        </Css>
        <Css classes={['folivox-search-list']}>
          <ShortcutList
            // Those for another word begin with the first one.
            key={keyword}
            data={items}
            plainData={items}
            startItem={
              keyword === searchedTerm ? items.find(({ article }) => article === startArticle) : undefined
            }
            keyExtractor={(_, index) => `search_item_${index}`}
            keyboardShouldPersistTaps="handled"
            shortcutEnabled={shortcutEnabled}
            shortcutPriority={shortcutPriority + 1}
            onPress={this.#onPress}
            ListHeaderComponent={Heading}
            ItemSeparatorComponent={Separator}
            renderItem={this.#renderResult}
          />
        </Css>
      </>
    )
  }

  /**
   * Being a field, it stays the same function from one render to the next, so the list doesn't get
   * a new renderItem each time.
   */
  readonly #renderResult = (row: ShortcutRow<SearchResult>) => (
    <Result row={row} onPress={() => this.#onPress(row.item, row.index)} />
  )
}

/**
 * Three cases: with results it gives the word and their count; with none, a word such as "swan" is
 * named as not found, and an empty one gets a text of its own. The same sentence is shown and
 * announced.
 */
function summaryOf({ keyword, items }: Found): string {
  if (items.length > 0) return strings('str_search_results', { text: keyword, count: items.length })
  return keyword ? strings('msg_search_not_found', { text: keyword }) : strings('msg_search_empty')
}

function Result({ row, onPress }: { row: ShortcutRow<SearchResult>; onPress: () => void }) {
  const { page, article } = row.item
  // Compares the objects themselves. That holds as long as the items stay those in the state; a
  // new search creates new ones, even for the same articles.
  const isFocused = row.item === row.focusedItem
  const rowFocus = useRowFocus(isFocused, hasFocus => row.onFocusChange(row.item, hasFocus))
  // The background goes to the whole row, the rest of the mark to the three texts. Without focus
  // `text` is false, which React Native skips in a list of styles.
  const { backgroundColor, ...color } = keyMark()
  const text = isFocused && color
  return (
    <VelmoraButton {...rowFocus} onPress={onPress}>
      <View style={[searchStyles.item, styles.row, isFocused && { backgroundColor }]}>
        <SearchText name="result-page" style={[searchStyles.itemPage, text]}>
          {page}
        </SearchText>
        <SearchText name="result-bullet" style={[searchStyles.itemSeparator, text]}>
          {StringUtils.BULLET}
        </SearchText>
        <SearchText name="result-title" style={[searchStyles.itemText, text]}>
          {article.getTitle()}
        </SearchText>
      </View>
    </VelmoraButton>
  )
}

/**
 * This element is created once, when the module loads. The words are fetched only when HeadingText
 * renders, so strings isn't called while modules are still loading.
 */
const Heading: ReactElement = (
  <View style={[searchStyles.item, { padding: 5 }]}>
    <HeadingText name="page" text="str_page" />
    <FontText> </FontText>
    <HeadingText name="title" text="str_title" />
  </View>
)

/**
 * The name ends up in the class: "page" leads to "folivox-search-header-page".
 */
function HeadingText({ name, text }: { name: string; text: TextName }) {
  return (
    <SearchText name={`header-${name}`} style={searchStyles.itemPage}>
      {strings(text)}
    </SearchText>
  )
}

/**
 * Adds the classes shared by the texts of the pane and one of its own, so that a paper can style
 * them together or singly. Everything else is passed on to FontText.
 */
function SearchText({ name, ...props }: { name: string } & Parameters<typeof FontText>[0]) {
  return (
    <Css classes={['folivox-search', 'folivox-search-text', `folivox-search-${name}`]}>
      <FontText {...props} />
    </Css>
  )
}

function Separator() {
  return (
    <Css classes={['folivox-search-item-separator']}>
      <View style={searchStyles.hr} />
    </Css>
  )
}

/**
 * The kind is part of the class names, so an error and an empty result can be styled apart:
 * "folivox-search-result-error" and "folivox-search-result-empty".
 */
function Message({ kind, text }: { kind: 'error' | 'empty'; text: string }) {
  const name = `folivox-search-result-${kind}`
  return (
    <EmptyComponent
      message={text}
      color={Css.getDefaultForegroundColor()}
      cssClassesContainer={[`${name}-container`]}
      cssClassesParent={[`${name}-parent`]}
      cssClassesText={['folivox-search', 'folivox-search-text', name]}
    />
  )
}

/**
 * Stands after searchStyles.item in the row's styles, so this padding wins over one set there. The
 * heading uses the same value, which keeps both in line.
 */
const styles = StyleSheet.create({ row: { padding: 5 } })
