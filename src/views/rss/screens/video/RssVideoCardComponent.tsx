/** A category of films, one on each page. The one on which the list rests plays, and leads on to the next at its end. */
import { type ComponentProps, useRef, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import type { Article } from '../../../../lib/news/content/Article'
import { RssParser } from '../../../../lib/news/content/RssParser'
import { PlatformUtils } from '../../../../lib/utils/PlatformUtils'
import { Refresh } from '../../../shared/scroll/Refresh'
import { CardParent } from '../../layouts/cards/CardParent'
import { type RssLayoutProps, refreshColor } from '../../layouts/RssGridComponent'
import { RSS_HEADER_HEIGHT } from '../../layouts/rssBaseStyle'
import { RssBaseView } from '../../layouts/scroll/RssBaseView'
import { CardMerideVideo } from './CardMerideVideo'
import { hasMerideEmbed } from './merideDocument'

type ScrollHandle = Parameters<NonNullable<ComponentProps<typeof RssBaseView>['onScrollViewRef']>>[0]

export function RssVideoCardComponent({
  items,
  width,
  refreshing = false,
  onRefresh,
  renderHeader,
  renderEmpty,
  renderError,
  orientation,
  onUserScroll,
  nativeID,
}: RssLayoutProps) {
  const [pageHeight, setPageHeight] = useState<number>()
  const scrollView = useRef<ScrollHandle>(null)
  const cards = useRef(new Map<number, CardMerideVideo>())

  const play = (page: number) => {
    for (const [index, card] of cards.current) card.setActive(index === page)
  }
  const goOn = (page: number) => {
    if (!pageHeight || !items?.[page]) return
    scrollView.current?.scrollTo({ y: page * pageHeight, animated: true })
    // Elsewhere the end of the scroll chooses it.
    if (PlatformUtils.isAndroid()) play(page)
  }
  const renderPage = ({ item, index }: { item?: Article; index: number }) => {
    if (!item || !pageHeight || !isFilm(item)) return <View style={{ width }} />
    item.setHideCategory(true)
    return (
      <View style={{ width }}>
        <CardMerideVideo
          ref={card => {
            if (card) cards.current.set(index, card)
            return () => void cards.current.delete(index)
          }}
          item={item}
          autoplay={index === 0}
          onVideoEnd={() => goOn(index + 1)}
          style={{ width, height: pageHeight }}
        />
      </View>
    )
  }

  return (
    <View
      style={styles.stream}
      onLayout={({ nativeEvent }) => setPageHeight(nativeEvent.layout.height - RSS_HEADER_HEIGHT)}
    >
      {pageHeight !== undefined && (
        <RssBaseView
          colsData={items}
          renderColItem={renderPage}
          initialNumToRender={1}
          windowSize={1}
          numColumns={1}
          columnStyle={{ margin: 0 }}
          disableIntervalMomentum
          snapToInterval={pageHeight}
          decelerationRate="fast"
          onScrollViewRef={view => {
            scrollView.current = view
          }}
          onScrollEnd={({ start }) => play(Math.round(start / pageHeight))}
          PlaceholderComponent={<CardParent />}
          refreshControl={
            onRefresh && <Refresh refreshing={refreshing} onRefresh={onRefresh} colors={[refreshColor()]} />
          }
          {...{ renderHeader, renderEmpty, renderError, orientation, onUserScroll, nativeID }}
        />
      )}
    </View>
  )
}

/** Of a service whose player we know. */
function isFilm(item: Article): boolean {
  return RssParser.itemHasHtml5StreamAction(item) && hasMerideEmbed(item.html)
}

const styles = StyleSheet.create({ stream: { flex: 1 } })
