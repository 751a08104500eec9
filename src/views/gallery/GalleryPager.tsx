/** The items of a gallery side by side, each in the view that fits it. */
import { Component, createRef, type FunctionComponent, type PropsWithChildren, useContext } from 'react'
import { View } from 'react-native'
import { takeKeys } from '../../host/keys/takeKeys'
import { strings } from '../../lib/core/Services'
import type { GalleryItem } from '../../lib/store/model/GalleryItem'
import { ViewPager } from '../shared/pager/ViewPager'
import { GalleryImage } from './items/GalleryImage'
import { GalleryVideoDailymotion } from './items/GalleryVideoDailymotion'
import { GalleryVideoEmbed } from './items/GalleryVideoEmbed'
import { GalleryVideoLink } from './items/GalleryVideoLink'
import { GalleryVideoStream } from './items/GalleryVideoStream'
import { FooterHeight } from './layout'

/**
 * `data` may be empty: then nothing is drawn and nobody is told of an item.
 */
type GalleryPagerProps = {
  data: readonly GalleryItem[]
  startIndex?: number
  /** Told of the first one too. */
  onIndexChanged?: (item: GalleryItem, index: number) => void
}

/**
 * What a film view has to hand to its `ref`, so that the pager can stop it from outside.
 */
export type FilmHandle = { pause(): void }
export type FilmProps = { item: GalleryItem; ref?: (film: FilmHandle | null) => void }

/** By their actions. All others are pictures. */
const FILMS: Record<string, FunctionComponent<FilmProps>> = {
  dailymotion: GalleryVideoDailymotion,
  dailymotionPlaylist: GalleryVideoDailymotion,
  videoStream: GalleryVideoStream,
  videoLink: GalleryVideoLink,
  videoEmbed: GalleryVideoEmbed,
}

/**
 * Asks for own keys only, so an action such as `toString`, which every object inherits, still
 * counts as a picture.
 */
export const isFilm = ({ action }: GalleryItem): boolean => Object.hasOwn(FILMS, action)

/**
 * The footer lies over the pages. A film keeps its measured height free below, while a picture
 * takes the whole page and goes without this.
 */
function AboveFooter({ children }: PropsWithChildren) {
  return <View style={{ flex: 1, paddingBottom: useContext(FooterHeight) }}>{children}</View>
}

/** Its caption stands below it as a text. */
function nameOf({ title }: GalleryItem, index: number, total: number): string {
  return title || strings('counter', { total, current: index + 1 })
}

/**
 * Holds the position and the handles of the films that are mounted. A page change runs from the
 * `ViewPager` through `#onPageChange` to the owner; a wish to scroll runs the other way, through
 * `scrollTo`.
 */
export class GalleryPager extends Component<GalleryPagerProps> {
  /**
   * A field and no state, so turning a page doesn't draw the pager again. When it is drawn for
   * another reason, this is the page it names as the start.
   */
  currentPosition = this.props.startIndex ?? 0
  readonly #pager = createRef<ViewPager<GalleryItem>>()
  /** By the places of their items. */
  readonly #films = new Map<number, FilmHandle>()

  override componentDidMount(): void {
    // The `ViewPager` reports changes, so the item to begin with is told from here.
    this.#tell()
  }

  scrollTo(index: number): void {
    this.#pager.current?.scrollTo(index, true)
  }

  /** From now on arrow keys turn its pages. */
  takeKeys(): void {
    // The view is looked up at the call, as there is none before mounting or without items.
    takeKeys({ current: this.#pager.current?.getRef() })
  }

  pause(): void {
    for (const film of this.#films.values()) film.pause()
  }

  /**
   * The position is set first, because `#tell` reads it. Then every film is paused, so none plays
   * on beside the new page.
   */
  readonly #onPageChange = (index: number) => {
    this.currentPosition = index
    this.#tell()
    this.pause()
  }

  #tell() {
    const item = this.props.data[this.currentPosition]
    if (item) this.props.onIndexChanged?.(item, this.currentPosition)
  }

  readonly #renderPage = (item: GalleryItem, index: number) => {
    // `false` for a picture, otherwise the view for the film's action.
    const Film = isFilm(item) && FILMS[item.action]
    if (!Film)
      return (
        <GalleryImage
          item={item}
          label={nameOf(item, index, this.props.data.length)}
          onSwipeLeft={() => this.#pager.current?.scrollToPrev()}
          onSwipeRight={() => this.#pager.current?.scrollToNext()}
        />
      )
    // React calls this with null when the film goes, which takes its handle out of the map. On a
    // redraw the old function gets null before the new one gets the film, so the entry is there
    // again afterwards.
    const takeFilm = (film: FilmHandle | null) => {
      if (film) this.#films.set(index, film)
      else this.#films.delete(index)
    }
    return (
      <AboveFooter>
        <Film ref={takeFilm} item={item} />
      </AboveFooter>
    )
  }

  override render() {
    const { data } = this.props
    if (data.length === 0) return null
    return (
      <ViewPager
        ref={this.#pager}
        data={data}
        startPage={this.currentPosition}
        onPageChange={this.#onPageChange}
        renderPage={this.#renderPage}
      />
    )
  }
}
