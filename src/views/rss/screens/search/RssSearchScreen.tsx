/** Searches the texts on the device. */
import { createRef, type ReactNode } from 'react'
import { StyleSheet, View } from 'react-native'
import { getAdsConfig } from '../../../../lib/ads/AdsConfig'
import { getRssIndex, strings } from '../../../../lib/core/Services'
import type { SearchData } from '../../../../lib/news/content/contentSearch'
import { RssContentHelper } from '../../../../lib/news/content/RssContentHelper'
import { parseExtra } from '../../../../lib/news/index/drawerRoutes'
import { Logger } from '../../../../lib/utils/Logger'
import { Css } from '../../../shared/css/Css'
import { SearchInput } from '../../../shared/input/SearchInput'
import type { VmModal } from '../../../shared/modal/VmModal'
import { ScreenHeading } from '../../../shared/screen/ScreenHeading'
import { tellScreen } from '../../../shared/screen/tellScreen'
import { type HideRefresh, RssBaseScreen, type RssBaseScreenProps } from '../RssBaseScreen'
import { RssSearchAdvanceModal } from './RssSearchAdvanceModal'

/**
 * Text and filters live in private fields, not in the state, and both ways of submitting set
 * theirs before they call `_retrieveData`. That one lets `#read` fill the list and then tells the
 * reader how much was found.
 */
export class RssSearchScreen extends RssBaseScreen<RssBaseScreenProps, { summary?: string }> {
  /** What the reader has submitted last. */
  #text = ''
  /**
   * Replaced as a whole and never changed in place, because `#read` recognises an outdated search
   * by the identity of this object.
   */
  #searchData: SearchData = {}
  readonly #dialog = createRef<VmModal>()

  constructor(props: RssBaseScreenProps) {
    super(props, {}, false)
  }

  override getTag(): string {
    return 'Feedora Search'
  }

  /** Who has looked something up goes on reading elsewhere. */
  protected override isPlace(): boolean {
    return false
  }

  /** Nothing is fetched: the search is made again, under what the reader sees. */
  override async onRefresh(_priority: number, hideRefresh?: HideRefresh): Promise<void> {
    // Goes past `_retrieveData`, so no loading state is set and the summary isn't told again.
    // `#read` catches a failed search itself, which lets the refresh sign go away then too.
    await this.#read()
    hideRefresh?.()
  }

  /**
   * The text stays as it was: filters and text narrow the same search together.
   */
  readonly _onAdvanceSearch = (searchData: SearchData = {}): void => {
    this.#searchData = searchData
    this._retrieveData()
  }

  readonly _onSearch = (text = ''): void => {
    this.#text = text
    this._retrieveData()
  }

  /**
   * Needn't be awaited by its callers, since `#read` turns a failed search into a state.
   */
  async _retrieveData(): Promise<void> {
    if (this.#isAsked()) this.setState({ loading: true })
    const count = await this.#read()
    // Undefined means nothing asked, overtaken or failed; in none of these is there a count to
    // tell. A screen out of focus keeps its new items but stays silent.
    if (count === undefined || !this.hasScreenFocus()) return
    const text = this.#text || strings('btn_search')
    // Nothing found for a word names that word; nothing found by filters alone has none to name,
    // and says that the list is empty.
    const key = count > 0 ? 'str_search_results' : this.#text ? 'msg_search_not_found' : 'msg_empty_list'
    const summary = strings(key, { text, count })
    this.setState({ summary })
    tellScreen(summary)
  }

  /** Gives how many there are. */
  async #read(): Promise<number | undefined> {
    // Remembered before the wait, to be compared with the fields afterwards. If the reader has
    // emptied the search meanwhile, the result still goes in: no later reading would end the
    // loading.
    const [text, searchData] = [this.#text, this.#searchData]
    if (!this.#isAsked()) return undefined
    try {
      const found = await RssContentHelper.getArticlesBySearch(text, searchData)
      // The reader has searched for something else meanwhile.
      if (this.#isAsked() && (text !== this.#text || searchData !== this.#searchData)) return undefined
      // Taken out before counting, so that the summary agrees with the list: of ten found with two
      // advertisements, eight are told.
      const withoutAds = getAdsConfig().isUserAdDisabled()
      const items = found.filter(item => !(withoutAds && item.kind === 'advertisement'))
      this.setState({ items, loading: false, error: false })
      return items.length
    } catch (error) {
      Logger.warn('The search failed:', error)
      this.setState({ loading: false, error: true })
      return undefined
    }
  }

  /**
   * A confirmed dialog is enough without any text, for its search data has at least an order and a
   * sorting.
   */
  #isAsked(): boolean {
    return this.#text !== '' || Object.keys(this.#searchData).length > 0
  }

  /**
   * Tells apart a search not yet made, a word without results and filters without results. The
   * last gets the way back to the dialog.
   */
  override _getEmpty(): ReactNode {
    if (!this.#isAsked()) return this._getIconView('surprise', strings('msg_empty_searches'))
    if (this.#text) {
      return this._getIconView('surprise', strings('msg_search_not_found', { text: this.#text }))
    }
    return this._getIconView('surprise', strings('msg_empty_list'), this.#openDialog)
  }

  readonly #openDialog = (): void => {
    this.#dialog.current?.expand()
  }

  /**
   * The heading is missing until a first search has given a count.
   */
  protected override _render(): ReactNode {
    return (
      <View style={styles.screen}>
        {this._getSearch()}
        <View style={styles.list}>
          {this.state.summary && <ScreenHeading name={this.state.summary} />}
          {this._getComponent()}
        </View>
      </View>
    )
  }

  /**
   * The dialog takes its defaults and the excluded categories when it mounts; later values passed
   * here don't change what it holds.
   */
  _getSearch(): ReactNode {
    const { supportColor, borderRadius } = getRssIndex()
    return (
      <Css classes={['rss-search-input']}>
        <View>
          <SearchInput
            autoFocus
            keyword={this.#text}
            placeholder={strings('str_search')}
            mainColor={supportColor}
            textColor={Css.getDefaultForegroundColor()}
            textBackgroundColor={Css.getDefaultBackgroundColor()}
            borderRadius={borderRadius}
            onSearch={this._onSearch}
            onAdvancePress={this.#openDialog}
          />
          <RssSearchAdvanceModal
            ref={this.#dialog}
            onSearch={this._onAdvanceSearch}
            defaultSearchData={this.#searchData}
            categoriesNotSearchable={categoriesNotSearchable()}
          />
        </View>
      </Css>
    )
  }
}

/**
 * A category is searchable unless its `extra` says "0"; one that says nothing counts as "1".
 */
function categoriesNotSearchable(): string[] {
  return getRssIndex()
    .drawerItemsFlat.filter(({ extra }) => parseExtra(extra, 'searchable', '1') === '0')
    .map(({ drawerItemKey }) => drawerItemKey)
}

const styles = StyleSheet.create({ screen: { flex: 1, justifyContent: 'space-between' }, list: { flex: 1 } })
