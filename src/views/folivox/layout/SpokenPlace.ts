/**
 * For readers who don't see the screen. What has opened is said, once; who comes back finds himself at the button that had
 * led him away.
 */
import { AccessibilityInfo } from 'react-native'
import { isFocusFree, onceTold, tellLostPlace } from '../../../host/keys/ground'
import { goToHeading } from '../../../host/keys/headings'
import { watchFocus } from '../../../host/keys/keyFocus'
import { giveFocusTo, isAtPressed, lastControl, letPressAgain } from '../../../host/keys/lastPressed'
import { tabFromTop } from '../../../host/keys/tabFromTop'
import { usesKeys } from '../../../host/keys/takeKeys'
import { strings } from '../../../lib/core/Services'
import { PageUtils } from '../../../lib/store/model/PageUtils'
import { StringUtils } from '../../../lib/utils/StringUtils'
import type { FolivoxLayoutManager } from './FolivoxLayoutManager'

type Place = 'pages' | 'contents' | 'section' | 'article' | 'search' | 'thumbnail'

/** For a heading, or the button that had led away: a list comes after what is around it. */
const LOOKS = 6

export class SpokenPlace {
  /** From the pages to the open place, each with its title and the button that led on from there. */
  #way: { place: Place; title?: string; pressed: string }[] = []
  /** He has come back here. */
  #left?: { title?: string; pressed: string }
  #looks = 0
  /** Since then he hasn't gone on to a row or a button by himself. */
  #isFocusOurs = watchFocus()
  /** What has the focus goes with the place before, and screen readers have to learn of it. */
  #isLeaving = false
  #hasOpened = false
  #said?: string
  /** Of the pages, also while they stand beside something else. */
  #saidPage = ''
  #endWait = () => {}

  constructor(private readonly reader: FolivoxLayoutManager) {}

  /** Something has opened, or may have. */
  readonly follow = (): void => {
    const place = this.#getPlace()
    const current = this.#way.at(-1)
    if (place !== current?.place) {
      if (current) Object.assign(current, { title: this.#said, pressed: lastControl() })
      const back = this.#way.findIndex(step => step.place === place)
      this.#left = this.#way[back]
      this.#looks = 0
      this.#isFocusOurs = watchFocus()
      this.#hasOpened = back < 0
      if (back >= 0) this.#way.length = back
      this.#way.push({ place, pressed: '' })
      this.#isLeaving = current !== undefined && usesKeys()
      this.#tellLostPlace()
    }
    this.#tellSoon()
  }

  /** He asks for what is open, as the contents beside the pages are. */
  tellAgain(): void {
    this.#said = ''
    this.#hasOpened = true
  }

  /** From the buttons around it. */
  readonly goInto = (): void => {
    this.tellAgain()
    this.follow()
  }

  end(): void {
    this.#endWait()
  }

  /** Who turns quickly hears where he ends. */
  #tellSoon() {
    this.#endWait()
    this.#endWait = onceTold(this.#tell)
  }

  #tellLostPlace(): boolean {
    if (!this.#isLeaving || !isFocusFree()) return false
    this.#isLeaving = false
    tellLostPlace()
    return true
  }

  readonly #tell = (): void => {
    if (this.#tellLostPlace()) {
      // They hear of what follows a moment later.
      this.#tellSoon()
      return
    }
    const title = this.#getTitle()
    // The issue tells itself. Its pages know where they are once they are drawn.
    const isFirst = this.#way.length === 1 && this.#said === undefined
    if (isFirst && !title) return
    if (this.#getPlace() === 'article' && this.#left && this.#left.title !== title) {
      // Another one than he had left.
      this.#left = undefined
      this.#hasOpened = true
    }
    const page = this.#getPageTitle()
    // Beside a section or an article they follow what the reader does there.
    const isTurned = !!this.#saidPage && page !== this.#saidPage && this.#getPlace() === 'contents'
    const text = isFirst ? '' : title !== this.#said ? title : isTurned ? page : ''
    const left = this.#left
    const isLastLook = this.#looks++ >= LOOKS
    const isLedBack = giveFocusTo(left?.pressed ?? '')
    // As long as nothing else has the focus.
    const isButtonComing = !!left?.pressed && !isLastLook && isFocusFree()
    const isLedOn = this.#getPlace() === 'article' && isAtPressed()
    // Who turns on to the next section or page keeps the button that he does it with.
    const isElsewhere =
      text !== '' &&
      !isLedBack &&
      !isButtonComing &&
      (this.#hasOpened || (left !== undefined && this.#isFocusOurs()) || isLedOn)
    const isAtHeading = isElsewhere && goToHeading(text)
    if (isAtHeading && isLedOn) letPressAgain()
    if (isButtonComing || (isElsewhere && !isAtHeading && !isLastLook)) {
      this.#tellSoon()
      return
    }
    this.#hasOpened = false
    this.#isLeaving = false
    this.#left = undefined
    this.#said = title
    this.#saidPage = page
    if (!text || isAtHeading || (isLedBack && left?.title === title)) return
    if (!this.reader.layoutFlexManager.isBrowseVisible()) tabFromTop()
    AccessibilityInfo.announceForAccessibility(text)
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
