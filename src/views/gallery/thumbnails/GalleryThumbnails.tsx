/** A strip of small pictures. It keeps the one that is shown in view, and leads to the others. */
import { Component, createRef } from 'react'
import type { FlatList } from 'react-native'
import { EventRegister } from '../../../lib/core/EventRegister'
import { strings } from '../../../lib/core/Services'
import { VelmoraFlatList } from '../../shared/scroll/VelmoraFlatList'
import { GalleryThumbnail } from './GalleryThumbnail'
import { cellWidth } from './thumbnailSize'

type GalleryThumbnailsProps = {
  /** Addresses of pictures, or pictures as Base64. */
  data: readonly string[]
  /** Which of them stand for films: those may have none. */
  films?: readonly boolean[]
  visible?: boolean
  startIndex?: number
  onThumbnailPress?: (item: string, index: number) => void
}

export class GalleryThumbnails extends Component<GalleryThumbnailsProps> {
  readonly #list = createRef<FlatList<string>>()
  #shown = this.props.startIndex ?? 0

  scrollTo(index: number): void {
    this.#shown = index
    EventRegister.emit('GALLERY_THUMBNAIL_CLICK', { index })
    this.#bringIntoView(true)
  }

  #bringIntoView(animated: boolean): void {
    this.#list.current?.scrollToIndex({ index: this.#shown, animated, viewPosition: 0.5 })
  }

  override render() {
    const { data, films, visible = true, onThumbnailPress } = this.props
    if (data.length === 0 || !visible) return null
    const length = cellWidth()
    return (
      <VelmoraFlatList
        ref={this.#list}
        horizontal
        data={data}
        // With an index to begin with, the list would draw none of those before it.
        onLayout={() => this.#bringIntoView(false)}
        onScrollToIndexFailed={() => {}}
        getItemLayout={(_, index) => ({ index, length, offset: index * length })}
        keyExtractor={(item, index) => `${item}_${index}`}
        renderItem={({ item, index }) => (
          <GalleryThumbnail
            item={item}
            index={index}
            isFilm={films?.[index]}
            label={strings('counter', { total: data.length, current: index + 1 })}
            selected={index === this.#shown}
            onPress={onThumbnailPress}
          />
        )}
        showsHorizontalScrollIndicator={false}
        style={{ width: '100%' }}
      />
    )
  }
}
