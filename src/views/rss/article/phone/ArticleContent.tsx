/** An article on a phone: its picture at the top, over which the text slides. */
import { StyleSheet, View } from 'react-native'
import { getRssIndex } from '../../../../lib/core/Services'
import { PlatformUtils } from '../../../../lib/utils/PlatformUtils'
import { PlayerRoom } from '../../../shared/audio/PlayerRoom'
import { Css } from '../../../shared/css/Css'
import { HEADER_HEIGHT } from '../../screens/category/RssContentScreen'
import { articleGround } from '../articleGround'
import { BUTTON_SIZE, CircularFloatingActionMenu } from '../menu/CircularFloatingActionMenu'
import { ArticleContentBase, type ArticleContentProps } from '../page/ArticleContentBase'
import { ArticleContentHeader } from './ArticleContentHeader'
import { ArticleContentHeadline } from './ArticleContentHeadline'
import { ParallaxScroll } from './ParallaxScroll'

type PhoneProps = ArticleContentProps & {
  /** The menu is lifted so far. */
  bottom?: number
}

/**
 * Zero means no picture: no room is left for it and no header is made.
 */
type State = { parallaxHeight: number }

const ITEM_SIZE = 50
/**
 * Around the button, so it counts twice in the room below the text: lifted by 40, the menu needs
 * 40 + BUTTON_SIZE + 30.
 */
const MENU_MARGIN = 15
/** From left to up, and in layouts from right to left from up to right. */
const ARC = { ltr: { startDegree: 180, endDegree: 270 }, rtl: { startDegree: 270, endDegree: 360 } }

/**
 * Adds the picture's header to what the base does for a page. The header is reached through a
 * handle, because it is made inside ParallaxScroll and doesn't hear of a new current page through
 * its props.
 */
export class ArticleContent extends ArticleContentBase<PhoneProps, State> {
  #header: ArticleContentHeader | null = null

  constructor(props: PhoneProps) {
    super(props, { parallaxHeight: props.item.image ? getHeaderHeight() : 0 })
  }

  /**
   * The base goes first, as the header is told what isCurrentPage says after that. The header
   * takes the prop of that name just as its first state, so a later change must go this way.
   */
  override updateCurrent(currentIndex: number): void {
    super.updateCurrent(currentIndex)
    this.#header?.updateActive(this.isCurrentPage)
  }

  /**
   * The film in the header is paused on its own; without a header there is nothing more to do.
   */
  override pauseMedia(): void {
    super.pauseMedia()
    this.#header?.pause()
  }

  /**
   * One function for the life of the page: a new one at each render would make React clear the
   * handle and set it again.
   */
  readonly #takeHeader = (header: ArticleContentHeader | null) => {
    this.#header = header
  }

  /**
   * A picture that fails gives its room back: at zero, render passes no background, the header
   * goes, and the headline moves to the top.
   */
  readonly #hideHeader = () => this.setState({ parallaxHeight: 0 })

  readonly #renderHeader = () => (
    <ArticleContentHeader
      ref={this.#takeHeader}
      item={this.props.item}
      height={getHeaderHeight()}
      isCurrentPage={this.isCurrentPage}
      onImagePress={this.onPress}
      onImageError={this.#hideHeader}
    />
  )

  override render() {
    const { item, bottom = 0, loadUrlInArticle } = this.props
    const { parallaxHeight, isWaiting } = this.state
    if (isWaiting) return null
    return (
      <View style={styles.page}>
        <CircularFloatingActionMenu
          item={item}
          getInnerText={this.getInnerText}
          loadUrlInArticle={loadUrlInArticle}
          itemSize={ITEM_SIZE}
          buttonColor={getRssIndex().floatingButtonColor}
          style={{ bottom, padding: MENU_MARGIN, justifyContent: 'flex-end' }}
          {...ARC[PlatformUtils.isRTL() ? 'rtl' : 'ltr']}
        />
        <Css classes={['article-container']}>
          <ParallaxScroll
            ref={this.scroller}
            role="article"
            aria-label={item.title}
            parallaxHeight={parallaxHeight}
            renderParallaxBackground={parallaxHeight > 0 ? this.#renderHeader : undefined}
            style={{ backgroundColor: articleGround() }}
            onScroll={this.onScroll}
            onLayout={this.onScrollLayout}
          >
            <ArticleContentHeadline
              date={item.date}
              title={item.title}
              kicker={item.kicker}
              byline={item.byline}
              renderTopBanner={this.getTopBanner}
              onBylinePress={this.onBylinePress}
            />
            <Css classes={['article-body']}>
              <View style={{ backgroundColor: Css.getDefaultBackgroundColor() }}>
                {this._getWebViewWithContent(item)}
                {this._getResources(item)}
                {this._getNativeAds()}
                <PlayerRoom height={bottom + BUTTON_SIZE + 2 * MENU_MARGIN} />
              </View>
            </Css>
          </ParallaxScroll>
        </Css>
      </View>
    )
  }
}

/** The paper's styles can have another one. */
function getHeaderHeight(): number {
  // Styles can give a number or a text, and '200' becomes 200. A height of 0 counts as given;
  // HEADER_HEIGHT is asked just when there is none.
  return Number(Css.getStyleObjByCssClasses(['article-header']).height ?? HEADER_HEIGHT())
}

const styles = StyleSheet.create({ page: { flex: 1 } })
