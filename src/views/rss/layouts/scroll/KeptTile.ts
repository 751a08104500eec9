/**
 * The reader's place in a list stays when the device is turned, though the tiles get other sizes and other neighbours then:
 * the tile that he has opened, or else the first one in view, is in view again.
 */
import { clamp, minBy } from 'es-toolkit'
import type { ScrollViewInstance, ViewInstance } from 'react-native'
import { ReaderScrolling, topOf, widthOf } from '../../../shared/scroll/ReaderScrolling'

type Kept = {
  place: string
  /** From the top of the list's view, in points. */
  distance: number
  /** How much of the list lies above it, for as long as the list has not drawn it. */
  share: number
}

/** Of the list that was drawn last. Who comes back to it from the printed edition, or in another layout, finds his place. */
let left: { list: string; kept?: Kept } | undefined

/** In which a list draws what has come into view, and its rows find their heights. */
const FRAMES = 40

export class KeptTile {
  #scroller: () => ScrollViewInstance | null | undefined = () => null
  readonly #tiles = new Map<string, ViewInstance>()
  #kept?: Kept
  /** For which the place was kept. */
  #width = 0
  readonly #scrolling = new ReaderScrolling(() => this.keep())
  #frame?: number

  setScroller(scroller: () => ScrollViewInstance | null | undefined): void {
    this.#scroller = scroller
  }

  /** The reader has been in it before, and in no other one since. */
  startIn(list: string | undefined): void {
    if (list && list === left?.list) this.#kept = left.kept
  }

  leave(list: string | undefined): void {
    this.end()
    if (list) left = { list, kept: this.#kept }
  }

  end(): void {
    this.#scrolling.end()
    if (this.#frame !== undefined) cancelAnimationFrame(this.#frame)
    this.#frame = undefined
  }

  /** `place` is that of a tile in the list, however it is laid out. */
  register(place: string, tile: ViewInstance | null): (() => void) | undefined {
    if (!tile) return undefined
    this.#tiles.set(place, tile)
    return () => {
      if (this.#tiles.get(place) === tile) this.#tiles.delete(place)
    }
  }

  readonly onScroll = (): void => {
    const scroller = this.#scroller()
    // Browsers scroll by themselves when what lies above grows.
    if (this.#frame !== undefined || !scroller || this.#scrolling.isOwn(scroller)) return
    this.#scrolling.awaitRest()
  }

  keep(place = this.#firstInView()): void {
    const scroller = this.#scroller()
    // Out of sight it has no places, and keeps the one that it had.
    if (!scroller || widthOf(scroller) === 0) return
    const tile = place && this.#tiles.get(place)
    this.#kept = undefined
    if (!tile) return
    const distance = topOf(tile) - topOf(scroller)
    this.#kept = { place, distance, share: (scroller.scrollTop + distance) / scroller.scrollHeight }
  }

  /** Lists under another screen tell their new width when they come back into view. */
  readonly onLayout = (): void => {
    const scroller = this.#scroller()
    const width = scroller ? widthOf(scroller) : 0
    if (width === 0 || width === this.#width) return
    this.#width = width
    this.end()
    this.#follow(FRAMES)
  }

  #follow(frames: number): void {
    this.#frame = undefined
    const scroller = this.#scroller()
    if (!scroller || !this.#kept || frames === 0) return
    const { place, distance, share } = this.#kept
    const tile = this.#tiles.get(place)
    if (tile) {
      const room = Math.max(scroller.clientHeight - tile.getBoundingClientRect().height, 0)
      const offset = scroller.scrollTop + topOf(tile) - topOf(scroller)
      this.#scrolling.scrollTo(scroller, offset - clamp(distance, 0, room))
    } else this.#scrolling.scrollTo(scroller, share * scroller.scrollHeight)
    this.#frame = requestAnimationFrame(() => this.#follow(frames - 1))
  }

  #firstInView(): string | undefined {
    const scroller = this.#scroller()
    if (!scroller || scroller.scrollTop === 0) return undefined
    const top = topOf(scroller)
    const below = [...this.#tiles].filter(([, tile]) => topOf(tile) >= top)
    return minBy(below, ([, tile]) => topOf(tile))?.[0]
  }
}
