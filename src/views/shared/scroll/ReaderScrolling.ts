/** For those who keep the reader's place: when he has stopped to read, and which scrolling was the app's own. */
import type { ScrollViewInstance, ViewInstance } from 'react-native'

/** Milliseconds without scrolling after which the reader reads. */
const REST = 150

export class ReaderScrolling {
  #timer?: ReturnType<typeof setTimeout>
  #ownOffset?: number

  constructor(private readonly onRest: () => void) {}

  /** Where it stands now, the app itself has scrolled to. */
  isOwn(scroller: ScrollViewInstance): boolean {
    return scroller.scrollTop === this.#ownOffset
  }

  /** The reader has scrolled. */
  awaitRest(): void {
    this.#ownOffset = undefined
    this.end()
    this.#timer = setTimeout(() => {
      this.#timer = undefined
      this.onRest()
    }, REST)
  }

  isUnderWay(): boolean {
    return this.#timer !== undefined
  }

  scrollTo(scroller: ScrollViewInstance, y: number): void {
    if (Math.abs(scroller.scrollTop - y) >= 1) scroller.scrollTo({ y, animated: false })
    this.#ownOffset = scroller.scrollTop
  }

  end(): void {
    clearTimeout(this.#timer)
    this.#timer = undefined
  }
}

export const topOf = (view: ViewInstance | ScrollViewInstance) => view.getBoundingClientRect().top
export const widthOf = (view: ScrollViewInstance) => view.getBoundingClientRect().width
