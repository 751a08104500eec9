/** Spreads side by side: as many as fit, or all of a section, to scroll through. */
import { type Ref, useState } from 'react'
import { type FlatList, StyleSheet, View } from 'react-native'
import { Css } from '../../../shared/css/Css'
import { VelmoraFlatList } from '../../../shared/scroll/VelmoraFlatList'
import { getSpreadLayout, type Spread } from './spreads'
import { type ThumbnailContext, ThumbnailPage } from './ThumbnailPage'
import { THUMBNAIL_MARGIN } from './thumbnailSizes'

/** Where a page that stands alone has room for a neighbour, so that it lies as it would in print. */
export type RoomPlace = 'before' | 'after' | undefined

type ThumbnailRowProps = {
  spreads: readonly Spread[]
  context: ThumbnailContext
  /** Without it the row scrolls. */
  width?: number
  /** Of its first spread or of its last one. */
  room?: RoomPlace
  initialSpread?: number
  /** Remembers which ones are in view. */
  follow: () => object
  listRef?: Ref<FlatList<Spread>>
}

export function ThumbnailRow(props: ThumbnailRowProps) {
  const { spreads, context, width, room, initialSpread, listRef } = props
  // Lists keep the first ones that they get.
  const [seen] = useState(props.follow)
  if (width !== undefined) {
    const last = spreads.length - 1
    return (
      <Css classes={['folivox-thumbnails-section-content']}>
        <View style={styles.grid}>
          <View style={[styles.row, { width }]}>
            {spreads.map((spread, index) => (
              <ThumbnailSpread
                key={keyOf(spread)}
                spread={spread}
                context={context}
                room={
                  (room === 'before' && index === 0) || (room === 'after' && index === last)
                    ? room
                    : undefined
                }
              />
            ))}
          </View>
        </View>
      </Css>
    )
  }
  return (
    <Css classes={['folivox-thumbnails-section-content']}>
      <VelmoraFlatList
        ref={listRef}
        horizontal
        bounces={false}
        data={spreads}
        extraData={context}
        keyExtractor={keyOf}
        initialScrollIndex={Math.max(0, initialSpread ?? 0)}
        getItemLayout={(_, index) => getSpreadLayout(spreads, index)}
        onScrollToIndexFailed={() => {}}
        {...seen}
        renderItem={({ item }) => <ThumbnailSpread spread={item} context={context} />}
      />
    </Css>
  )
}

type SpreadProps = { spread: Spread; context: ThumbnailContext; room?: RoomPlace }

function ThumbnailSpread({ spread, context, room }: SpreadProps) {
  const [first, second] = spread
  if (!first) return null
  const isAlone = !second
  const place = isAlone && !first.page.isDoubleTruck() ? room : undefined
  const neighbour = <View style={{ width: first.size.width + THUMBNAIL_MARGIN }} />
  return (
    <View style={styles.row}>
      {place === 'before' && neighbour}
      <ThumbnailPage
        thumbnail={first}
        side={isAlone ? 'alone' : 'first'}
        hasRoomBefore={place === 'before'}
        hasRoomAfter={place === 'after'}
        context={context}
      />
      {second && <ThumbnailPage thumbnail={second} side="second" context={context} />}
      {place === 'after' && neighbour}
    </View>
  )
}

const keyOf = (spread: Spread) => spread.map(({ page }) => `_${page.getPageId()}`).join('')

const styles = StyleSheet.create({
  row: { flexDirection: 'row' },
  grid: { alignItems: 'center' },
})
