/** What follows when the reader comes to another article, or when its text arrives or its look changes. */
import { FolivoxArticleModes } from '../../../../lib/analytics/analyticsNames'
import { EventRegister } from '../../../../lib/core/EventRegister'
import { getActivePSetup, getAudio, getFolivoxConfig } from '../../../../lib/core/Services'
import type { EPaperArticle } from '../../../../lib/store/model/EPaperArticle'
import { values } from '../../../../lib/user/folivox/keys'
import { DeviceUtils } from '../../../../lib/utils/DeviceUtils'
import { StringUtils } from '../../../../lib/utils/StringUtils'
import { showButtons } from '../header/buttonRules'
import { getHeaderInfoTexts } from '../header/headerTexts'
import type { ArticlePane } from '../pane/ArticlePane'
import type { FolivoxArticleLayoutManager } from './FolivoxArticleLayoutManager'

export class PageChanges {
  /** The place that was last reported; −1 after the list or the pager was built anew. */
  #lastIndex = -1

  constructor(private readonly manager: FolivoxArticleLayoutManager) {}

  /** The open article is yet to be reported. */
  beginAnew(): void {
    this.#lastIndex = -1
  }

  /** The pager tells only of pages that it has turned to, never of the one that it begins with. */
  reportFirst(): void {
    const { list, articleViewPager } = this.manager
    const isOpen = articleViewPager.current?.state.index === list.currentPosition
    if (this.#lastIndex !== -1 || !isOpen || !list.current) return
    this.onSwipe(list.currentPosition)
    // An article that begins as it was printed has told so before anybody knew its pane.
    if (this.manager.getCurrentPane()?.isTextMode() === false) this.onModeChange(false, list.currentPosition)
  }

  /** The pager has come to rest. */
  readonly onSwipe = (index: number): void => {
    const { list, articleRefs, props } = this.manager
    const article = list.items[index]
    if (!article) return
    if (index !== this.#lastIndex) {
      if (this.#skipUnreadable(article, index)) return
      this.#open(article, index)
    }
    const isText = articleRefs.get(index)?.isTextMode() ?? true
    props.onArticleSelected(article, isText ? FolivoxArticleModes.TEXT : FolivoxArticleModes.GRAPHIC)
  }

  /** The voice goes on with the next article that has something to read, the way the reader swiped. */
  #skipUnreadable(article: EPaperArticle, index: number): boolean {
    const { list, goToPage } = this.manager
    if (!getAudio().ttsIsSpeaking() || isReadable(article)) return false
    const place =
      index > this.#lastIndex
        ? list.items.findIndex((other, place) => place > index && isReadable(other))
        : list.items.findLastIndex((other, place) => place < index && isReadable(other))
    if (place < 0) return false
    this.#lastIndex = index
    list.turnTo(index)
    setTimeout(() => goToPage(place))
    return true
  }

  #open(article: EPaperArticle, index: number): void {
    const { manager } = this
    const pane = manager.articleRefs.get(index)
    const isText = pane?.isTextMode() ?? false
    if (pane && !isText) EventRegister.emit('FOLIVOX_RESTART_HIGH_RES_QUEUE')
    EventRegister.emit('FOLIVOX_ARTICLE_CHANGE', getHeaderInfoTexts(manager.getNavigationInfo(index)))

    const { currentTranslationLanguage: language } = getFolivoxConfig()
    const toTranslate =
      !!language && language !== values.translation_disabled && isText && !pane?.isTranslated(language)
    manager.list.turnTo(index)
    manager.reading.follow(article, toTranslate)
    if (toTranslate) pane?.translate(language)

    if (manager.isAccessibilitySimulated()) {
      manager.articleRefs.get(this.#lastIndex)?.accessibilityUnfocus()
      pane?.accessibilityFocus()
    }
    this.#lastIndex = index
    showButtons(manager)
    if (pane) this.#settle(article, pane)
  }

  #settle(article: EPaperArticle, pane: ArticlePane): void {
    const text = pane.getText()
    // An article as it was printed gets its sharp pictures only now.
    pane.show()
    pane.checkArticleExtra()
    delayScreenIdleTimer(text, article)
    for (const other of this.manager.articleRefs.values()) {
      if (other === pane) other.startHeightCheck()
      else other.stopHeightCheck()
    }
  }

  /** Also when it arrives in another language. */
  readonly onTextLoaded = (index: number, text: string): void => {
    const article = this.manager.list.items[index]
    if (index !== this.#lastIndex || !article) return
    showButtons(this.manager)
    if (text.trim() === '') return
    this.manager.reading.followText(article, text)
    delayScreenIdleTimer(text, article)
  }

  /** After each drawing of an article. */
  readonly onModeChange = (isText: boolean, index: number): void => {
    const { list, articleViewPager } = this.manager
    const { emit } = EventRegister
    if (index !== list.currentPosition) return
    showButtons(this.manager)
    if (isText) emit('TOGGLE_ARTICLE_TEXT')
    else {
      if (this.manager.getCurrentPane()?.graphArticle) emit('TOGGLE_ARTICLE_GRAPHIC')
      emit('FOLIVOX_RESTART_HIGH_RES_QUEUE')
    }
    articleViewPager.current?.toggleState(true)
  }
}

/** Texts of advertisements are not for reading aloud. */
function isReadable(article: EPaperArticle): boolean {
  return article.isText() && StringUtils.decodeHTML(article.getHtml().replace(/<[^>]*>/g, '')).trim() !== ''
}

/** The screen stays awake for as long as the text takes to read. The voice sees to that itself, and takes longer. */
function delayScreenIdleTimer(text: string, article: EPaperArticle): void {
  if (getActivePSetup().disableScreenIdleTimerDelay || !text || article.isAd()) return
  if (getAudio().ttsIsSpeaking()) return
  DeviceUtils.delayIdleTimer(StringUtils.getReadingTime(text).time)
}
