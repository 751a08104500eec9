/** A category of films, one on each page. The one on which the list rests plays, and leads on to the next at its end. */
import { useIsFocused } from '@react-navigation/native'
import { type ComponentProps, useContext, useEffect, useLayoutEffect, useMemo, useRef, useState } from 'react'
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
  const films = useMemo(() => items?.filter(isFilm), [items])
  const { height: footerHeight } = useContext(FooterContext)
  /** The footer comes and goes while films play: they leave its place free. */
  const [{ pageHeight, covered = 0 }, setPage] = useState<{ pageHeight?: number; covered?: number }>({})
  /** An advertisement pushes the first page down. */
  const [headerHeight, setHeaderHeight] = useState(RSS_HEADER_HEIGHT)
  const scrollView = useRef<ScrollHandle>(null)
  const cards = useRef(new Map<number, CardMerideVideo>())
  const activePage = useRef(0)
  const activeFilm = useRef<number>(undefined)
  const offset = useRef(0)
  const lastHeight = useRef<number>(undefined)
  const isInView = useIsFocused()
  useEffect(() => {
    for (const card of cards.current.values()) card.setHidden(!isInView)
  }, [isInView])

  /** When newer films come above the one that plays, or the device is turned, it stays in view. */
  const place = films?.findIndex(({ feedId }) => feedId === activeFilm.current) ?? -1
  const page = place < 0 ? activePage.current : place
  useLayoutEffect(() => {
    const isTurned = pageHeight !== lastHeight.current
    lastHeight.current = pageHeight
    if (films?.[page]?.feedId !== activeFilm.current) play(page)
    else if (page !== activePage.current || isTurned) {
      activePage.current = page
      offset.current = offsetOf(page)
      scrollView.current?.scrollTo({ y: offset.current, animated: false })
    }
  })

  const pushedDown = Math.max(0, headerHeight - RSS_HEADER_HEIGHT)
  /** Further pages leave only as much of the view's top free as a header without an advertisement takes. */
  const offsetOf = (page: number) => (page === 0 ? 0 : page * (pageHeight ?? 0) + pushedDown)
  const pageAt = (offset: number) => Math.max(0, Math.round((offset - pushedDown) / (pageHeight ?? 1)))
  const play = (page: number) => {
    activePage.current = page
    activeFilm.current = films?.[page]?.feedId
    for (const [index, card] of cards.current) card.setActive(index === page)
  }
  /** Until its pages are as high as a device that has been turned, the browser moves the list by itself. */
  const hasItsHeight = () =>
    Math.abs((scrollView.current?.clientHeight ?? 0) - RSS_HEADER_HEIGHT - (pageHeight ?? 0)) < 1
  const goOn = (page: number) => {
    if (!pageHeight || !films?.[page]) return
    // The reader has left the film just before its end.
    if (pageAt(offset.current) !== page - 1) return
    scrollView.current?.scrollTo({ y: offsetOf(page), animated: true })
    // Elsewhere the end of the scroll chooses it.
    if (PlatformUtils.isAndroid()) play(page)
  }
  const renderPage = ({ item, index }: { item?: Article; index: number }) => {
    if (!item || !pageHeight) return null
    item.setHideCategory(true)
    const scrollMarginTop = index === 0 ? headerHeight : RSS_HEADER_HEIGHT
    return (
      <View style={[styles.page, { width, scrollMarginTop } as object]}>
        <CardMerideVideo
          ref={card => {
            if (card) cards.current.set(index, card)
            return () => void cards.current.delete(index)
          }}
          item={item}
          autoplay={index === page}
          onVideoEnd={() => goOn(index + 1)}
          style={{ width, height: pageHeight }}
          covered={index === 0 ? covered + pushedDown : covered}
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
          colsData={films}
          renderColItem={renderPage}
          initialNumToRender={page + 1}
          windowSize={1}
          numColumns={1}
          columnStyle={{ margin: 0 }}
          itemStyle={{ width, height: pageHeight }}
          style={styles.pages}
          onScrollViewRef={view => {
            scrollView.current = view
          }}
          onScrollEnd={({ start }) => hasItsHeight() && play(pageAt(start))}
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

/** Of a service whose player we know. */
function isFilm(item: Article): boolean {
  return RssParser.itemHasHtml5StreamAction(item) && hasMerideEmbed(item.html)
}

const styles = StyleSheet.create({
  stream: { flex: 1 },
  /** The list rests at its pages alone. The browser would move it along with a frame that moves inside its page. */
  pages: { scrollSnapType: 'y mandatory', overflowAnchor: 'none' } as object,
  /** No swipe passes one. */
  page: { scrollSnapAlign: 'start', scrollSnapStop: 'always' } as object,
})
