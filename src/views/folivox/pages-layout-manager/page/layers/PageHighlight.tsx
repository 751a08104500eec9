/** Marks the current article on its page, and after a while lets the mark fade away. */
import { type ComponentRef, createRef, PureComponent } from 'react'
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native'
import { transition } from '../../../../../host/animation/transition'
import type { AppEvents } from '../../../../../lib/core/AppEvents'
import { EventRegister, type ListenerId } from '../../../../../lib/core/EventRegister'
import { getActivePSetup, getFolivoxConfig } from '../../../../../lib/core/Services'
import { FolivoxUtils } from '../../../../../lib/store/FolivoxUtils'
import type { EPaperArticle } from '../../../../../lib/store/model/EPaperArticle'
import { PageExtraType } from '../../../../../lib/store/model/ExtraLink'
import type { Page } from '../../../../../lib/store/model/Page'
import { colors } from '../../../../../lib/utils/colors'
import { JSUtils } from '../../../../../lib/utils/JSUtils'
import { StringUtils } from '../../../../../lib/utils/StringUtils'
import { FolivoxExtraUtils } from '../../../article/extras/FolivoxExtraUtils'
import type { Size } from '../../pageTypes'

type PageHighlightProps = {
  page: Page
  /** Of the page on the screen. */
  size: Size
  style?: StyleProp<ViewStyle>
  fitWidth?: boolean
  /** Read once, at the start. */
  getCurrentArticle?: () => EPaperArticle | undefined
}

/**
 * All three are replaced together at each change, so that the colour and the icon flag belong to
 * the article beside them.
 */
type State = {
  article?: EPaperArticle
  backgroundColor: string
  /** An icon marks it already. */
  hasOpenArticleExtras: boolean
}

/** Milliseconds, until the page has been drawn with its mark. */
const CALLBACK_DELAY = 1

export class PageHighlight extends PureComponent<PageHighlightProps, State> {
  /**
   * Runs before `this.state` exists, so the helpers called here may use only props and arguments.
   * `_isArticleOnCurrentPage()` without an argument would fail at this point.
   */
  override state: State = {
    article: this.props.getCurrentArticle?.(),
    backgroundColor: this._getBackgroundColor(false),
    hasOpenArticleExtras: this._hasOpenArticleExtra(this.props.getCurrentArticle?.()),
  }

  readonly #marks = createRef<ComponentRef<typeof View>>()
  #listeners: ListenerId[] = []
  #timer?: ReturnType<typeof setTimeout>

  override componentDidMount(): void {
    this.#listeners = [
      EventRegister.on('FOLIVOX_ARTICLE_HIGHLIGHT', this._onArticleChange),
      EventRegister.on('FOLIVOX_REMOVE_HIGHLIGHT', this._onRemoveHighlight),
      EventRegister.on('FOLIVOX_CONFIG_CHANGE', this.#onConfigChange),
    ]
    // An article that was current from the start comes without an event, so its countdown begins
    // here, when the view can already be reached through its ref.
    if (this._isArticleOnCurrentPage()) this._timingToHideHighlight()
  }

  override componentWillUnmount(): void {
    this.#listeners.forEach(EventRegister.rm)
    clearTimeout(this.#timer)
  }

  /**
   * An arrow function, as it is handed to `EventRegister` without its object. Every mounted page
   * hears the event: the one that holds the article marks it, while the others drop their marks
   * and don't call back. An event without an article changes nothing.
   */
  readonly _onArticleChange = (event: AppEvents['FOLIVOX_ARTICLE_HIGHLIGHT']): void => {
    const { article, toSelect, callback } = event
    if (!article) return
    const backgroundColor = this._getBackgroundColor(toSelect)
    if (!this._isArticleOnCurrentPage(article)) {
      this.setState({ article: undefined, backgroundColor, hasOpenArticleExtras: false })
      return
    }
    const hasOpenArticleExtras = this._hasOpenArticleExtra(article)
    // Waits until React has applied the state: only then does the ref lead to the view of the new
    // mark. The callback is also called if an icon stands in for the mark.
    this.setState({ article, backgroundColor, hasOpenArticleExtras }, () => {
      if (typeof callback === 'function') setTimeout(callback, CALLBACK_DELAY)
      this._timingToHideHighlight()
    })
  }

  readonly _onRemoveHighlight = (): void => {
    if (!this.state.article) return
    const backgroundColor = this._getBackgroundColor(false)
    this.setState({ article: undefined, backgroundColor, hasOpenArticleExtras: false })
  }

  /**
   * Other changes of the settings leave the mark and its countdown alone. From 0 to 3000 the
   * countdown starts; from 3000 to 0 a faded mark is shown again at once.
   */
  readonly #onConfigChange = ({ previousConfig }: AppEvents['FOLIVOX_CONFIG_CHANGE']): void => {
    const { backgroundTimerArticleSelected: delay } = getFolivoxConfig()
    if (!this._isArticleOnCurrentPage() || previousConfig.backgroundTimerArticleSelected === delay) return
    if (delay > 0) this._timingToHideHighlight()
    else this.#setOpacity(1)
  }

  /**
   * Read when an article is chosen and then kept in the state, so a changed setup shows at the
   * next choice.
   */
  _getBackgroundColor(toSelect: boolean): string {
    const { backgroundColorArticleToSelect, backgroundColorArticleSelected } = getActivePSetup()
    const color = toSelect ? backgroundColorArticleToSelect : backgroundColorArticleSelected
    return StringUtils.parseColor(color ?? '', colors.articleHighlight)
  }

  _hasOpenArticleExtra(article: EPaperArticle | undefined): boolean {
    if (!article) return false
    const extras = FolivoxExtraUtils.getExtrasForArticle(this.props.page, article)
    return extras.some(extra => extra.getType() === PageExtraType.OPEN_ARTICLE)
  }

  /**
   * Compares ids, so another object for the same page will do. Passing `undefined` means the
   * article in the state, which is why `_onArticleChange` rules out a missing one first.
   */
  _isArticleOnCurrentPage(article = this.state.article): boolean {
    return article?.getPageId() === this.props.page.getPageId()
  }

  _timingToHideHighlight(): void {
    const { backgroundTimerArticleSelected: delay } = getFolivoxConfig()
    this.#setOpacity(1)
    if (delay === 0) return
    // A new choice starts the wait afresh: with a delay of 3000, choices at 0 and at 2000 give one
    // fade, at 5000.
    clearTimeout(this.#timer)
    this.#timer = setTimeout(() => {
      // The duration is read when the fade begins, so it follows settings changed during the wait.
      this.#setOpacity(0, getFolivoxConfig().backgroundDurationArticleSelected)
    }, delay)
  }

  /**
   * Goes straight to the view and not through the state, so `render` doesn't know whether the mark
   * has faded. The ref is null while `render` returns null.
   */
  #setOpacity(opacity: number, duration = 0): void {
    transition(this.#marks.current, { opacity }, duration)
  }

  override render() {
    const { article, backgroundColor, hasOpenArticleExtras } = this.state
    const { size, style, fitWidth = false } = this.props
    const info = article?.getBoxesInfo()
    // The page is checked here too, since the `page` prop can change while the state keeps its
    // article.
    if (!article || !info || !this._isArticleOnCurrentPage() || hasOpenArticleExtras) return null
    // Boxes are scaled to the page on the screen before they are tested. On a page drawn at half
    // size, a box at 40, 60 of 100 by 200 becomes one at 20, 30 of 50 by 100.
    const places = article
      .getBoxes()
      .map(box => ({ id: box.getId(), ...FolivoxUtils.getHighlightStyle(box, info, size, fitWidth) }))
      .filter(JSUtils.isValidRect)
    if (places.length === 0) return null
    return (
      <View ref={this.#marks} pointerEvents="none" style={style}>
        {places.map(({ id, start, top, width, height }) => (
          // Pages run from the left in every language.
          <View
            key={`polygon_${id}`}
            style={[styles.mark, { left: start, top, width, height, backgroundColor }]}
          />
        ))}
      </View>
    )
  }
}

const styles = StyleSheet.create({ mark: { position: 'absolute' } })
