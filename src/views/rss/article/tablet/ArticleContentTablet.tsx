/** An article on a tablet: a band with its picture and its title stays at the top, the text scrolls below. */
import { StyleSheet, View } from 'react-native'
import { getRssIndex } from '../../../../lib/core/Services'
import { PlatformUtils } from '../../../../lib/utils/PlatformUtils'
import { PlayerRoom } from '../../../shared/audio/PlayerRoom'
import { Css } from '../../../shared/css/Css'
import { TextStart } from '../../../shared/scroll/TextStart'
import { VelmoraScrollView } from '../../../shared/scroll/VelmoraScrollView'
import { getRssHorizontalpadding } from '../../layouts/rssBaseStyle'
import { articleGround } from '../articleGround'
import { CircularFloatingActionMenu } from '../menu/CircularFloatingActionMenu'
import { ArticleContentBase, type ArticleContentProps } from '../page/ArticleContentBase'
import { ArticleContentTabletHeader } from './ArticleContentTabletHeader'

/**
 * Adds the pager's article count to the props of the base class; the header gets it as total and
 * shows it beside the article's own place.
 */
type TabletProps = ArticleContentProps & {
  /** Of the pager: so many articles. */
  size: number
}

/** Of the band, unless the paper's styles have another one. */
const TOP_CONTENT_HEIGHT = 200
/**
 * Goes to the menu as its item size and is also taken off the band's height. In a band of 200 the
 * menu's top is 200 - 50 - 15 = 135, so a button of 50 ends 15 above the band's lower edge.
 */
const CIRCULAR_ACTION_MENU_SIZE = 50
/**
 * Used whole below the menu and by a third, 5, as padding at its end.
 */
const MENU_MARGIN = 15
/**
 * In milliseconds, about one frame at 60 frames a second. The scroll handler of the base class
 * hears of the position no more often than that.
 */
const SCROLL_INTERVAL = 16
/** From the side that the texts are on to down. */
const ARC = { ltr: { startDegree: 180, endDegree: 90 }, rtl: { startDegree: 360, endDegree: 450 } }

/**
 * Only the layout is decided here. The waiting state, the press handlers, the scroller's ref and
 * the parts of the body come from the base class, so a change there reaches this screen too.
 */
export class ArticleContentTablet extends ArticleContentBase<TabletProps> {
  override render() {
    if (this.state.isWaiting) return null
    const { item, index, size, loadUrlInArticle } = this.props
    const { articleTopColor, hasSquaredImage } = getRssIndex()
    // The fallback is for a missing height only: a height of 0 from the styles stays 0. The
    // header's size, its root style and the menu's top are all worked out from this one number, so
    // they have to change together.
    const bandHeight = Number(Css.getStyleObjByCssClasses(['article-header']).height ?? TOP_CONTENT_HEIGHT)
    // One inset for the band, the menu and the text, which keeps their edges in line.
    const inset = getRssHorizontalpadding()
    return (
      <View style={[styles.full, { backgroundColor: Css.getDefaultBackgroundColor() }]}>
        <ArticleContentTabletHeader
          total={size}
          size={bandHeight}
          index={index}
          image={item.image}
          date={item.date}
          category={item.category}
          kicker={item.kicker}
          title={item.title}
          byline={item.byline}
          hasSquaredImage={hasSquaredImage}
          rootStyle={{ height: bandHeight, backgroundColor: articleTopColor, paddingHorizontal: inset }}
          onImagePress={this.onPress}
          onBylinePress={this.onBylinePress}
          renderIcon={this.getIcon}
        />
        <CircularFloatingActionMenu
          item={item}
          getInnerText={this.getInnerText}
          loadUrlInArticle={loadUrlInArticle}
          itemSize={CIRCULAR_ACTION_MENU_SIZE}
          style={{
            top: bandHeight - CIRCULAR_ACTION_MENU_SIZE - MENU_MARGIN,
            end: inset,
            paddingEnd: MENU_MARGIN / 3,
            justifyContent: 'flex-start',
          }}
          {...ARC[PlatformUtils.isRTL() ? 'rtl' : 'ltr']}
        />
        <Css classes={['article-body-parent']}>
          <View style={[styles.full, { paddingHorizontal: inset }]}>{this.#renderBody()}</View>
        </Css>
      </View>
    )
  }

  #renderBody() {
    const { item } = this.props
    // Set on the scroll view and on its content alike, so the colour is the same behind a text
    // that is shorter than the view.
    const backgroundColor = articleGround()
    return (
      <VelmoraScrollView
        ref={this.scroller}
        tabIndex={0}
        role="article"
        aria-label={item.title}
        style={[styles.full, styles.text, { backgroundColor }]}
        contentContainerStyle={{ backgroundColor }}
        scrollEventThrottle={SCROLL_INTERVAL}
        onLayout={this.onScrollLayout}
        onScroll={this.onScroll}
      >
        <TextStart />
        <Css classes={['article-body']}>
          <View pointerEvents="box-none" style={styles.column}>
            {this.getTopBanner()}
            <View>
              {this._getWebViewWithContent(item)}
              {this._getResources(item)}
              {this._getNativeAds()}
            </View>
            <PlayerRoom />
          </View>
        </Css>
      </VelmoraScrollView>
    )
  }
}

/**
 * The scroll view can take the focus through its tabIndex, and 'none' keeps the browser from
 * drawing an outline round it. The cast gets that value past the style types.
 */
const styles = StyleSheet.create({
  full: { flex: 1 },
  text: { outlineStyle: 'none' } as object,
  column: { flexGrow: 1 },
})
