/** The items of a gallery side by side, each in the view that fits it. */
import { Component, type ComponentType, createRef } from 'react'
import type { VideoPlayerHandle } from '../../host/video/VideoPlayer'
import type { GalleryItem } from '../../lib/store/model/GalleryItem'
import { ViewPager } from '../shared/pager/ViewPager'
import { GalleryImage } from './items/GalleryImage'
import { GalleryVideoDailymotion } from './items/GalleryVideoDailymotion'
import { GalleryVideoEmbed } from './items/GalleryVideoEmbed'
import { GalleryVideoLink } from './items/GalleryVideoLink'
import { GalleryVideoStream } from './items/GalleryVideoStream'

type GalleryPagerProps = {
  data: readonly GalleryItem[]
  startIndex?: number
  /** Told of the first one too. */
  onIndexChanged?: (item: GalleryItem, index: number) => void
}

type ItemView = ComponentType<{ item: GalleryItem }>

/** By their actions. All others are pictures. */
const VIEWS: Record<string, ItemView> = {
  dailymotion: GalleryVideoDailymotion,
  dailymotionPlaylist: GalleryVideoDailymotion,
  videoLink: GalleryVideoLink,
  videoEmbed: GalleryVideoEmbed,
}

export const isFilm = ({ action }: GalleryItem): boolean =>
  action === 'videoStream' || Object.hasOwn(VIEWS, action)

export class GalleryPager extends Component<GalleryPagerProps> {
  currentPosition = this.props.startIndex ?? 0
  readonly #pager = createRef<ViewPager<GalleryItem>>()
  /** By the places of their items. */
  readonly #videoStreams = new Map<number, VideoPlayerHandle>()

  override componentDidMount(): void {
    if (this.props.data.length > 0) this.#onPageChange(this.currentPosition)
  }

  scrollTo(index: number): void {
    this.#pager.current?.scrollTo(index, true)
  }

  readonly #onPageChange = (index: number) => {
    this.currentPosition = index
    const item = this.props.data[index]
    if (item) this.props.onIndexChanged?.(item, index)
    for (const video of this.#videoStreams.values()) video.pause()
  }

  readonly #renderPage = (item: GalleryItem, index: number) => {
    if (item.action === 'videoStream') {
      const takePlayer = (player: VideoPlayerHandle | null) => {
        if (player) this.#videoStreams.set(index, player)
        else this.#videoStreams.delete(index)
      }
      return <GalleryVideoStream ref={takePlayer} item={item} />
    }
    const View = (Object.hasOwn(VIEWS, item.action) && VIEWS[item.action]) || GalleryImage
    return <View item={item} />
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
