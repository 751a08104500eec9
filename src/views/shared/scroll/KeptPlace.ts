/**
 * The reader's place in a text stays when its lines change: when the device is turned, the letters grow, or a picture above
 * comes late. The document remembers what stands at the top of the screen, and tells where that is now.
 */
import type { ScrollViewInstance, ViewInstance } from 'react-native'
import { functionText, run } from '../webview/pageScripts'
import { ReaderScrolling, topOf, widthOf } from './ReaderScrolling'

type Views = { scroller: ScrollViewInstance | null; text: ViewInstance | null }

export class KeptPlace {
  readonly #scrolling = new ReaderScrolling(() => this.#keep())
  /** The document knows what the reader looks at, and how wide its lines were then. */
  #isKept = false
  #width = 0
  /** In the document, until the view has its new height. */
  #wanted?: number

  constructor(
    private readonly views: () => Views,
    private readonly runInPage: (script: string) => void,
  ) {}

  end(): void {
    this.#scrolling.end()
  }

  readonly onScroll = (): void => {
    const { scroller } = this.views()
    if (!scroller || this.#scrolling.isOwn(scroller)) return
    // The device has been turned, and the text will tell its place.
    if (this.#isKept && widthOf(scroller) !== this.#width) return
    this.#isKept = false
    this.#wanted = undefined
    this.#scrolling.awaitRest()
  }

  /** The document has new lines: what the reader has looked at is now there. */
  onMoved(top: number): void {
    const { scroller } = this.views()
    if (!this.#isKept || !scroller || !Number.isFinite(top)) return
    this.#wanted = top
    this.#width = widthOf(scroller)
    this.#go()
  }

  /** Only now there may be room to scroll as far as that. */
  onHeightChange(): void {
    this.#go()
    this.#wanted = undefined
  }

  #keep() {
    const { scroller, text } = this.views()
    if (!scroller || !text) return
    const top = topOf(scroller) - topOf(text)
    this.#isKept = top > 0
    this.#width = widthOf(scroller)
    this.runInPage(run(functionText('keepPlace'), top))
  }

  #go() {
    const { scroller, text } = this.views()
    if (this.#wanted === undefined || !scroller || !text) return
    this.#scrolling.scrollTo(scroller, scroller.scrollTop + topOf(text) + this.#wanted - topOf(scroller))
  }
}
