/** A category of films, one on each page. The one on which the list rests plays, and leads on to the next at its end. */
import { useIsFocused } from '@react-navigation/native'
import { type ComponentProps, useContext, useEffect, useLayoutEffect, useRef, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import type { Article } from '../../../../lib/news/content/Article'
import { RssParser } from '../../../../lib/news/content/RssParser'
import { PlatformUtils } from '../../../../lib/utils/PlatformUtils'
import { Refresh } from '../../../shared/scroll/Refresh'
import { FooterContext } from '../../footer/FooterContext'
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
  const { height: footerHeight } = useContext(FooterContext)
  /** The footer comes and goes while films play: they leave its place free. */
  const [{ pageHeight, covered = 0 }, setPage] = useState<{ pageHeight?: number; covered?: number }>({})
  /** An advertisement pushes the first page down. */
  const [headerHeight, setHeaderHeight] = useState(RSS_HEADER_HEIGHT)
  const scrollView = useRef<ScrollHandle>(null)
  const cards = useRef(new Map<number, CardMerideVideo>())
  const activePage = useRef(0)
  const activeFilm = useRef<number>(undefined)
  const frame = useRef<number>(undefined)
  const offset = useRef(0)
  const isInView = useIsFocused()
  useEffect(() => {
    for (const card of cards.current.values()) card.setHidden(!isInView)
  }, [isInView])

  /** When newer films come above the one that plays, it stays in view. */
  const place = items?.findIndex(({ feedId }) => feedId === activeFilm.current) ?? -1
  const page = place < 0 ? activePage.current : place
  useLayoutEffect(() => {
    if (items?.[page]?.feedId !== activeFilm.current) play(page)
    else if (page !== activePage.current) {
      activePage.current = page
      follow(FRAMES)
    }
  })
  useEffect(() => () => cancelAnimationFrame(frame.current ?? 0), [])

  const follow = (frames: number) => {
    cancelAnimationFrame(frame.current ?? 0)
    offset.current = activePage.current * (pageHeight ?? 0)
    scrollView.current?.scrollTo({ y: offset.current, animated: false })
    frame.current = frames > 0 ? requestAnimationFrame(() => follow(frames - 1)) : undefined
  }
  const play = (page: number) => {
    activePage.current = page
    activeFilm.current = items?.[page]?.feedId
    for (const [index, card] of cards.current) card.setActive(index === page)
  }
  const goOn = (page: number) => {
    if (!pageHeight || !items?.[page]) return
    // The reader has left the film just before its end.
    if (Math.round(offset.current / pageHeight) !== page - 1) return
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
          autoplay={index === page}
          onVideoEnd={() => goOn(index + 1)}
          style={{ width, height: pageHeight }}
          covered={index === 0 ? covered + Math.max(0, headerHeight - RSS_HEADER_HEIGHT) : covered}
        />
      </View>
    )
  }

  return (
    <View
      style={styles.stream}
      onLayout={({ nativeEvent }) => {
        const pageHeight = nativeEvent.layout.height - RSS_HEADER_HEIGHT
        setPage(page => ({ pageHeight, covered: page.covered ?? footerHeight }))
      }}
    >
      {pageHeight !== undefined && (
        <RssBaseView
          colsData={items}
          renderColItem={renderPage}
          initialNumToRender={page + 1}
          windowSize={1}
          numColumns={1}
          columnStyle={{ margin: 0 }}
          style={styles.pages}
          disableIntervalMomentum
          snapToInterval={pageHeight}
          decelerationRate="fast"
          onScrollViewRef={view => {
            scrollView.current = view
          }}
          onScrollEnd={({ start }) => {
            if (frame.current === undefined) play(Math.round(start / pageHeight))
          }}
          PlaceholderComponent={<CardParent />}
          refreshControl={
            onRefresh && <Refresh refreshing={refreshing} onRefresh={onRefresh} colors={[refreshColor()]} />
          }
          onUserScroll={status => {
            offset.current = status.start
            onUserScroll?.(status)
          }}
          renderHeader={() => (
            <View onLayout={({ nativeEvent }) => setHeaderHeight(nativeEvent.layout.height)}>
              {renderHeader?.()}
            </View>
          )}
          {...{ renderEmpty, renderError, orientation, nativeID }}
        />
      )}
    </View>
  )
}

/** In which the list learns of its new pages: until then it rests only at those that it had. */
const FRAMES = 20

/** Of a service whose player we know. */
function isFilm(item: Article): boolean {
  return RssParser.itemHasHtml5StreamAction(item) && hasMerideEmbed(item.html)
}

const styles = StyleSheet.create({
  stream: { flex: 1 },
  /** The browser would move the list along with a frame that moves inside its page. */
  pages: { overflowAnchor: 'none' } as object,
})
