/**
 * The reader's place in a list stays when newer stories come or the device is turned, though the tiles get other places, sizes
 * and neighbours then: the story that he has opened, or else the first one in view, is in view again.
 */
import { clamp, minBy } from 'es-toolkit'
import type { ScrollViewInstance, ViewInstance } from 'react-native'
import { ReaderScrolling, topOf, widthOf } from '../../../shared/scroll/ReaderScrolling'

type Kept = {
  story: number
  /** From the top of the list's view, in points. */
  distance: number
}

/** What the tile is in. */
type List = {
  /** In their order. */
  stories(): readonly { feedId: number }[]
  /** How far down a story is that has yet to be drawn, as far as the list knows. */
  offsetOf(story: number): number | undefined
}

/** Of the list that was drawn last. Who comes back to it from the printed edition, or in another layout, finds his place. */
let left: { list: string; kept?: Kept } | undefined

/** In which a list draws what has come into view, and its rows find their heights. */
const FRAMES = 40

export class KeptTile {
  #scroller: () => ScrollViewInstance | null | undefined = () => null
  readonly #tiles = new Map<number, ViewInstance>()
  #kept?: Kept
  /** For which the place was kept. */
  #width = 0
  readonly #scrolling = new ReaderScrolling(() => this.keep())
  #frame?: number

  constructor(private readonly list: List) {}

  setScroller(scroller: () => ScrollViewInstance | null | undefined): void {
    this.#scroller = scroller
  }

  register(story: number, tile: ViewInstance | null): (() => void) | undefined {
    if (!tile) return undefined
    this.#tiles.set(story, tile)
    return () => {
      if (this.#tiles.get(story) === tile) this.#tiles.delete(story)
    }
  }

  /** The reader has been in it before, and in no other one since. */
  startIn(list: string | undefined): void {
    if (list && list === left?.list && this.#placeInList(left.kept?.story) >= 0) this.#kept = left.kept
  }

  leave(list: string | undefined): void {
    this.letGo()
    this.#scrolling.end()
    if (list) left = { list, kept: this.#kept }
  }

  /** Whether the reader has scrolled, and not the app or the browser. */
  onScroll(): boolean {
    const scroller = this.#scroller()
    if (!scroller || this.#frame !== undefined || this.#scrolling.isOwn(scroller)) return false
    // Browsers keep what is in view where it is when something above it grows.
    if (!this.#scrolling.isUnderWay() && this.#isInPlace()) return false
    this.#scrolling.awaitRest()
    return true
  }

  /** The reader opens it, perhaps as soon as the list has moved: no other one counts then. */
  open(story: number): void {
    this.#scrolling.end()
    this.keep(story)
  }

  keep(story = this.#firstInView()): void {
    // Out of sight it has no places, and keeps the one that it had.
    if (this.#isCovered()) return
    const distance = story && this.#distance(story)
    this.#kept = story && distance !== undefined ? { story, distance } : undefined
  }

  /** Others are about to take the place of these: of one that goes, the next that stays keeps the reader's place. */
  beforeStories(stories: readonly { feedId: number }[]): void {
    if (this.#scrolling.isUnderWay() && !this.#keepTop(stories)) this.keep()
    const kept = this.#kept
    if (!kept || this.#placeInList(kept.story) >= 0) return
    const place = stories.findIndex(({ feedId }) => feedId === kept.story)
    const others = [...stories.slice(place + 1), ...stories.slice(0, Math.max(place, 0)).reverse()]
    const next = others.find(({ feedId }) => this.#tiles.has(feedId) && this.#placeInList(feedId) >= 0)
    if (!next) return
    const distance = this.#isCovered() ? undefined : this.#distance(next.feedId)
    this.#kept = { story: next.feedId, distance: distance ?? kept.distance }
  }

  /** Who has just left the top sees what is new: the new first one comes to where the old one stands. */
  #keepTop([before]: readonly { feedId: number }[]): boolean {
    const [first] = this.list.stories()
    const [scroller, tile] = [this.#scroller(), before && this.#tiles.get(before.feedId)]
    if (this.#kept || !first || !scroller || !tile) return false
    if (tile.getBoundingClientRect().bottom <= topOf(scroller)) return false
    this.#kept = { story: first.feedId, distance: topOf(tile) - topOf(scroller) }
    return true
  }

  onStories(): void {
    // Once it is back in view, the list looks for the place.
    if (this.#isCovered()) this.#width = 0
    // Who is at the top sees what is new.
    else if (this.#scroller()?.scrollTop === 0) return
    else if (this.#placeInList(this.#kept?.story) < 0) this.keep()
    else this.#follow(this.#scrolling.isUnderWay() ? 0 : FRAMES)
  }

  /** Lists under another screen tell their new width when they come back into view. */
  readonly onLayout = (): void => {
    const scroller = this.#scroller()
    const width = scroller ? widthOf(scroller) : 0
    if (width === 0 || width === this.#width) return
    this.#width = width
    this.#scrolling.end()
    this.#follow(FRAMES)
  }

  /** The reader goes on by himself. */
  readonly letGo = (): void => {
    if (this.#frame !== undefined) cancelAnimationFrame(this.#frame)
    this.#frame = undefined
  }

  #follow(frames: number): void {
    this.letGo()
    const scroller = this.#scroller()
    if (!scroller || !this.#kept) return
    const { story, distance } = this.#kept
    const { scrollTop } = scroller
    const offset = this.#tiles.has(story) ? undefined : this.list.offsetOf(story)
    if (offset === undefined) this.#bringTo(distance, this.#nearestTile(story))
    else this.#scrolling.scrollTo(scroller, offset - distance)
    if (frames === 0) return
    const isOnTheWay = !this.#tiles.has(story) && scroller.scrollTop !== scrollTop
    this.#frame = requestAnimationFrame(() => this.#follow(isOnTheWay ? frames : frames - 1))
  }

  /** As far as the view has room for the whole tile there. */
  #bringTo(distance: number, tile: ViewInstance | undefined): void {
    const scroller = this.#scroller()
    if (!scroller || !tile) return
    const room = Math.max(scroller.clientHeight - tile.getBoundingClientRect().height, 0)
    const offset = scroller.scrollTop + topOf(tile) - topOf(scroller)
    this.#scrolling.scrollTo(scroller, offset - clamp(distance, 0, room))
  }

  /** Of those that are drawn: once it is in view, so are more. */
  #nearestTile(story: number): ViewInstance | undefined {
    const tile = this.#tiles.get(story)
    if (tile) return tile
    const places = new Map(this.list.stories().map(({ feedId }, place) => [feedId, place]))
    const wanted = places.get(story) ?? 0
    return minBy([...this.#tiles], ([other]) => Math.abs((places.get(other) ?? Infinity) - wanted))?.[1]
  }

  #placeInList(story: number | undefined): number {
    return this.list.stories().findIndex(({ feedId }) => feedId === story)
  }

  #isCovered(): boolean {
    const scroller = this.#scroller()
    return !scroller || widthOf(scroller) === 0
  }

  #distance(story: number): number | undefined {
    const [scroller, tile] = [this.#scroller(), this.#tiles.get(story)]
    return scroller && tile ? topOf(tile) - topOf(scroller) : undefined
  }

  #isInPlace(): boolean {
    if (!this.#kept) return false
    const distance = this.#distance(this.#kept.story) ?? Infinity
    return Math.abs(distance - this.#kept.distance) < 1
  }

  #firstInView(): number | undefined {
    const scroller = this.#scroller()
    if (!scroller || scroller.scrollTop === 0) return undefined
    const top = topOf(scroller)
    const below = [...this.#tiles].filter(([, tile]) => topOf(tile) >= top)
    return minBy(below, ([, tile]) => topOf(tile))?.[0]
  }
}
