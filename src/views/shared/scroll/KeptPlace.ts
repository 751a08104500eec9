/**
 * The reader's place in a text stays when its lines change: when the device is turned, the letters grow, a picture above comes
 * late, or the text comes in another language. The document remembers what stands at the top of the screen, and tells where
 * that is now.
 */
import type { ScrollViewInstance, ViewInstance } from 'react-native'
import { functionText, run } from '../webview/pageScripts'
import { ReaderScrolling, topOf, widthOf } from './ReaderScrolling'

type Views = { scroller: ScrollViewInstance | null; text: ViewInstance | null }

export class KeptPlace {
  readonly #scrolling = new ReaderScrolling(() => this.#keep())
  /** In the document. Missing above the text, and while the reader moves it. */
  #place?: number
  /** Of its lines, when the place was told. */
  #width = 0
  /** Until another document has told where the reader begins, only the browser scrolls. */
  #isOpening = false

  constructor(
    private readonly views: () => Views,
    private readonly runInPage: (script: string) => void,
    /** The reader has stopped there, in the document. */
    private readonly onRest?: (top: number) => void,
    /** The document stands where the reader begins. */
    private readonly onBegun?: () => void,
  ) {}

  end(): void {
    this.#scrolling.end()
  }

  readonly onLoadStart = (): void => {
    this.#scrolling.end()
    this.#place = undefined
    this.#isOpening = true
  }

  /** The new document has its text. The reader comes back to a paragraph of it, if he had got as far as that. */
  begin(positionId?: string): void {
    if (!this.#isOpening) return
    if (positionId) this.runInPage(run(functionText('goToPositionId'), positionId))
    else this.#open()
  }

  #open() {
    if (!this.#isOpening) return
    this.#isOpening = false
    this.onBegun?.()
  }

  readonly onScroll = (): void => {
    const { scroller } = this.views()
    if (!scroller || this.#isOpening || this.#scrolling.isOwn(scroller)) return
    // The device has been turned, and the text will tell its place.
    if (this.#place !== undefined && widthOf(scroller) !== this.#width) return
    this.#place = undefined
    this.#scrolling.awaitRest()
  }

  /** The document has new lines: what the reader has looked at is now there. */
  onMoved(top: number): void {
    const { scroller } = this.views()
    if (!scroller || !Number.isFinite(top) || this.#scrolling.isUnderWay()) return
    this.#place = top
    this.#width = widthOf(scroller)
    this.stay()
    this.#open()
  }

  /** The text, or what is above it, has another height: only now there may be room to scroll as far as that. */
  readonly stay = (): void => {
    const { scroller, text } = this.views()
    if (this.#place === undefined || !scroller || !text) return
    this.#scrolling.scrollTo(scroller, scroller.scrollTop + topOf(text) + this.#place - topOf(scroller))
  }

  #keep() {
    const { scroller, text } = this.views()
    if (!scroller || !text) return
    const top = topOf(scroller) - topOf(text)
    this.#place = top > 0 ? top : undefined
    this.#width = widthOf(scroller)
    this.runInPage(run(functionText('keepPlace'), top))
    this.onRest?.(top)
  }
}
