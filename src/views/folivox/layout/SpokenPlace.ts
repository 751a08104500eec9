/**
 * For readers who don't see the screen. What has opened is said, once; who comes back finds himself at the button that had
 * led him away.
 */
import { AccessibilityInfo } from 'react-native'
import { goToHeading } from '../../../host/keys/headings'
import { giveFocusTo, lastControl, pressedControl } from '../../../host/keys/lastPressed'
import { tabFromTop } from '../../../host/keys/tabFromTop'
import { strings } from '../../../lib/core/Services'
import { PageUtils } from '../../../lib/store/model/PageUtils'
import { StringUtils } from '../../../lib/utils/StringUtils'
import type { FolivoxLayoutManager } from './FolivoxLayoutManager'

type Place = 'pages' | 'contents' | 'section' | 'article' | 'search' | 'thumbnail'

/** Milliseconds in which a change is complete: who turns quickly hears where he ends. */
const PAUSE = 150

export class SpokenPlace {
  /** From the pages to the open place, each with its title and the button that led on from there. */
  #way: { place: Place; title?: string; pressed: string }[] = []
  /** He has come back here. */
  #left?: { title?: string; pressed: string }
  #said?: string
  /** Of the pages, also while they stand beside something else. */
  #saidPage = ''
  #timer?: ReturnType<typeof setTimeout>

  constructor(private readonly reader: FolivoxLayoutManager) {}

  /** Something has opened, or may have. */
  readonly follow = (): void => {
    const place = this.#getPlace()
    const current = this.#way.at(-1)
    if (place !== current?.place) {
      if (current) Object.assign(current, { title: this.#said, pressed: lastControl() })
      const back = this.#way.findIndex(step => step.place === place)
      this.#left = this.#way[back]
      if (back >= 0) this.#way.length = back
      this.#way.push({ place, pressed: '' })
    }
    clearTimeout(this.#timer)
    this.#timer = setTimeout(this.#tell, PAUSE)
  }

  end(): void {
    clearTimeout(this.#timer)
  }

  readonly #tell = (): void => {
    const title = this.#getTitle()
    // The pages tell where they are once they are drawn.
    if (this.#said === undefined && !title) return
    const page = this.#getPageTitle()
    const isFirst = this.#said === undefined
    // Beside a section or an article they follow what the reader does there.
    const isTurned = !!this.#saidPage && page !== this.#saidPage && this.#getPlace() === 'contents'
    const text = title !== this.#said ? title : isTurned ? page : ''
    this.#said = title
    this.#saidPage = page
    const left = this.#left
    this.#left = undefined
    const isBack = giveFocusTo(left?.pressed ?? '') && left?.title === title
    // The issue itself is told when it opens.
    if (isBack || isFirst || !text) return
    if (!this.reader.layoutFlexManager.isBrowseVisible()) tabFromTop()
    // Where the pressed button has gone, screen readers begin at the top by themselves, and take a focus without a word.
    const isButtonLeft = pressedControl().control?.checkVisibility()
    if (!isButtonLeft || !goToHeading(text)) AccessibilityInfo.announceForAccessibility(text)
  }

  #getPlace(): Place {
    const { layoutFlexManager, place } = this.reader
    if (layoutFlexManager.isIndex()) return place.indexLevel === 2 ? 'section' : 'contents'
    if (layoutFlexManager.isArticle()) return 'article'
    if (layoutFlexManager.isSearch()) return 'search'
    return layoutFlexManager.isThumbnail() ? 'thumbnail' : 'pages'
  }

  #getTitle(): string {
    const { reader } = this
    const { place } = reader
    const article = place.getCurrentArticle()
    switch (this.#getPlace()) {
      case 'contents':
        return `${strings('btn_index')}, ${reader.getIndexTitle()}`
      case 'section': {
        const pageOfArticle = article && reader.getCurrentEdition()?.getPageByArticle(article)
        return StringUtils.decodeHTML(
          (place.getSection() ?? pageOfArticle ?? place.getCurrentPage())?.getSection() ?? '',
        )
      }
      case 'article':
        return StringUtils.decodeHTML(article?.getTitle() ?? '')
      case 'thumbnail':
        return strings('btn_thumbnail')
      case 'search':
        // Its field has the focus, and the results tell of themselves.
        return ''
      case 'pages':
        return this.#getPageTitle()
    }
  }

  #getPageTitle(): string {
    const page = this.reader.place.getCurrentPage()
    if (!page || !this.reader.layoutFlexManager.isBrowseVisible()) return ''
    return `${strings('str_page')} ${PageUtils.removeZerosFromPageNumber(page.getShownPage())}`
  }
}
