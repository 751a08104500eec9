/** Pictures and films, one at a time on a black ground. Both sides of the app open it. */
import { createRef } from 'react'
import { AccessibilityInfo, StyleSheet, View } from 'react-native'
import { sendFolivoxArticleGallery, sendFolivoxGallery } from '../../lib/analytics/FolivoxAnalytics'
import { getActivePSetup, getRssIndex, strings } from '../../lib/core/Services'
import { sendToAnalytics } from '../../lib/news/sendToAnalytics'
import type { Edition } from '../../lib/store/model/Edition'
import type { EPaperArticle } from '../../lib/store/model/EPaperArticle'
import type { GalleryItem } from '../../lib/store/model/GalleryItem'
import type { Page } from '../../lib/store/model/Page'
import { CssUtils } from '../../lib/utils/CssUtils'
import { colors } from '../../lib/utils/colors'
import { DeviceUtils } from '../../lib/utils/DeviceUtils'
import { PlatformUtils } from '../../lib/utils/PlatformUtils'
import { Css } from '../shared/css/Css'
import { VelmoraIconType } from '../shared/icon/VelmoraIcon'
import {
  getNavigationParams,
  NavigationBaseScreen,
  type ScreenProps,
} from '../shared/screen/NavigationBaseScreen'
import { BackButton } from './BackButton'
import { GalleryCounter } from './GalleryCounter'
import { GalleryPager, isFilm } from './GalleryPager'
import { GalleryText } from './GalleryText'
import { FooterHeight, GALLERY_ITEM_HEIGHT } from './layout'
import { saveImage } from './saveImage'
import { ToolbarButton } from './ToolbarButton'
import { GalleryThumbnails } from './thumbnails/GalleryThumbnails'

type GalleryParams = {
  items?: readonly GalleryItem[]
  /** To begin with. */
  index?: number
  /**
   * Of the whole gallery. It goes before an item's own title in analytics and is handed on when a
   * picture is saved.
   */
  title?: string
  category?: string
  /** The side that has opened it. */
  caller?: 'feedora' | 'epaper'
  /**
   * Edition, page and article serve analytics only; nothing of them is drawn.
   */
  edition?: Edition
  page?: Page
  article?: EPaperArticle
}

/**
 * Navigation may be missing; then the way back does nothing.
 */
type GalleryScreenProps = Omit<ScreenProps<GalleryParams>, 'navigation'> & {
  navigation?: ScreenProps['navigation'] & { goBack(): void; isFocused?(): boolean }
  considerSafeAreaTop?: boolean
}

/** Lines that a text has until it is pressed. */
const LINES = { title: 1, caption: 3 }
/**
 * Defaults: the styles that the paper brings come later in the list and win over these.
 */
const FONT_SIZES = { tablet: { title: 20, caption: 16 }, phone: { title: 16, caption: 14 } }

/**
 * Only what changes the layout as a whole. The current position is kept out of it.
 */
type GalleryState = { thumbnailVisible: boolean; footerHeight: number }

/**
 * Lays a header and a footer over a `GalleryPager` and keeps them in step with it. The pager is
 * the one that decides which item is in view: it reports each change to `#updateViews`, which
 * moves the counter, texts and small pictures through their refs, without drawing the screen
 * again. A press on a small picture therefore only scrolls the pager. State changes and a turn of
 * the device do draw everything, beginning from `currentPosition`.
 */
export class GalleryScreen extends NavigationBaseScreen<GalleryScreenProps, GalleryState> {
  readonly #params = getNavigationParams(this.props)
  /**
   * Has to stand before `currentPosition`, which is worked out from it. An index without an item
   * begins at 0: with 3 items, index 5 gives 0.
   */
  readonly #items = this.#params.items ?? []
  /** No part of the state: a new page draws only what changes with it. */
  currentPosition = this.#items[this.#params.index ?? 0] ? (this.#params.index ?? 0) : 0

  /**
   * Any of these refs can be empty: title and small pictures depend on the settings, and without
   * items nothing is drawn. Hence the `?.` at each use.
   */
  readonly #pager = createRef<GalleryPager>()
  readonly #counter = createRef<GalleryCounter>()
  readonly #title = createRef<GalleryText>()
  readonly #caption = createRef<GalleryText>()
  readonly #thumbnails = createRef<GalleryThumbnails>()

  constructor(props: GalleryScreenProps) {
    // Tablets begin with the small pictures open, phones with them closed. The footer's height is
    // 0 until its first layout has been measured.
    super(props, { thumbnailVisible: PlatformUtils.isTablet(), footerHeight: 0 })
  }

  override getTag(): string {
    return 'Gallery'
  }

  /** Each picture is told instead. */
  override trackScreen(): void {}

  override componentDidMount(): void {
    super.componentDidMount()
    // Without items `render` gives nothing, so the screen goes back at once rather than stay
    // empty.
    if (this.#items.length === 0) this.handleBackButton()
    else this.catchUpOnFocus()
  }

  override didFocus(): void {
    super.didFocus()
    // Done on focus and not once at mounting, so that the arrow keys come back to the pager after
    // another screen had them.
    this.#pager.current?.takeKeys()
  }

  /** What opens above it is heard alone. */
  override willBlur(): void {
    super.willBlur()
    // The pager stays mounted under the other screen, so its films wouldn't stop by themselves.
    this.#pager.current?.pause()
  }

  /** The small pictures and the texts have other sizes then. */
  override orientationListener(): void {
    // The turn changes neither props nor state, but `render` reads the position of the device
    // itself, so it has to be run by force.
    this.forceUpdate()
  }

  override handleBackButton(): boolean {
    this.props.navigation?.goBack()
    return true
  }

  /**
   * Called by the pager for the first item and after each change of page. An arrow function,
   * because it is passed on as a callback and needs `this`.
   */
  readonly #updateViews = (item: GalleryItem, index: number) => {
    // The first call brings the index that everything was drawn with. Opened at 2, it is called
    // with 2 and only speaks and counts; a turn to 3 moves the other parts too.
    if (index !== this.currentPosition) {
      this.currentPosition = index
      this.#thumbnails.current?.scrollTo(index)
      this.#caption.current?.setText(item.caption)
      this.#counter.current?.setIndex(index)
      this.#title.current?.setText(item.title)
    }
    // Outside the condition, so that the first item is announced and counted like the others.
    this.#speak(item, index)
    this.#sendAnalytics(index)
  }

  /**
   * Tells a screen reader the place, then the title and the caption. Empty ones are left out, so
   * no stray commas are spoken.
   */
  #speak({ title, caption }: GalleryItem, index: number) {
    const place = strings('counter', { total: this.#items.length, current: index + 1 })
    AccessibilityInfo.announceForAccessibility([place, title, caption].filter(Boolean).join(', '))
  }

  /**
   * Sends one event for an item that has come into view. An item that is shown again is sent
   * again, since nothing here remembers the earlier ones.
   */
  #sendAnalytics(index: number) {
    const item = this.#items[index]
    if (!item) return
    const { caller, category = '', edition, page, article } = this.#params
    // What follows the last slash: `/pictures/42.jpg` gives `42.jpg`. Without a slash
    // `lastIndexOf` gives -1, and the slice from 0 is the whole address.
    const gallery_id = item.url.slice(item.url.lastIndexOf('/') + 1)
    // By `||`, so an empty title of the gallery gives way to the item's as well.
    const title = this.#params.title || item.title || ''
    // The caller is asked first: from `feedora` an article makes no difference. Otherwise an
    // article decides between the two events, and a missing caller is treated like `epaper`.
    if (caller === 'feedora') {
      sendToAnalytics({
        event_action: 'feedora_gallery',
        screen_name: 'Feedora Gallery',
        category,
        title,
        index,
        type: item.action,
        gallery_id,
      })
    } else if (article) sendFolivoxArticleGallery(index, edition, page, article)
    else sendFolivoxGallery(title, gallery_id, index, edition, page)
  }

  /**
   * Works from the state at the time of the update, so two quick presses cancel each other out.
   */
  readonly #toggleThumbnail = () =>
    this.setState(({ thumbnailVisible }) => ({ thumbnailVisible: !thumbnailVisible }))

  readonly #download = () => {
    // Looked up at the press: turning a page doesn't draw the button again, so an item taken from
    // `render` could be the one from several pages ago.
    const item = this.#items[this.currentPosition]
    if (item) saveImage(item, this.currentPosition, this.#params.title)
  }

  override render() {
    // Taken anew at each drawing, so that header and footer get the item in view and not the one
    // the gallery was opened with.
    const current = this.#items[this.currentPosition]
    if (!current) return null
    const top = this.props.considerSafeAreaTop ? DeviceUtils.getSafeAreaInsets().top : 0
    // Header and footer come after the pager and so lie above it. The footer's height goes down by
    // context: once it has been measured, the film pages make room for it.
    return (
      <View style={[styles.ground, { top }]}>
        <FooterHeight value={this.state.footerHeight}>
          <GalleryPager
            ref={this.#pager}
            data={this.#items}
            startIndex={this.currentPosition}
            onIndexChanged={this.#updateViews}
          />
        </FooterHeight>
        {this.#renderHeader(current)}
        {this.#renderFooter(current)}
      </View>
    )
  }

  #renderHeader(current: GalleryItem) {
    // Read from the active paper at each drawing: either button can be switched off there, and the
    // one for small pictures is also left out for a single item.
    const { galleryDownloadEnabled, galleryThumbnailEnabled } = getActivePSetup()
    const { FONT_AWESOME, MATERIAL_COMMUNITY_ICONS } = VelmoraIconType
    // The three slots share the width equally, so the counter stays in the middle even when the
    // right one has no buttons.
    return (
      <Css classes={['gallery-header-container']}>
        <View style={[styles.bar, styles.header]}>
          <View style={styles.toolbar}>
            <View style={styles.slot}>
              <BackButton onPress={this.onHandleBackButton} />
            </View>
            <View style={[styles.slot, styles.centre]}>
              <GalleryCounter
                ref={this.#counter}
                total={this.#items.length}
                startIndex={this.currentPosition}
              />
            </View>
            <View style={[styles.slot, styles.end]}>
              {galleryDownloadEnabled && (
                <ToolbarButton
                  label={strings('btn_download')}
                  type={FONT_AWESOME}
                  name="cloud-download"
                  onPress={this.#download}
                />
              )}
              {galleryThumbnailEnabled && this.#items.length > 1 && (
                <ToolbarButton
                  label={strings('btn_thumbnail')}
                  type={MATERIAL_COMMUNITY_ICONS}
                  name="view-grid"
                  onPress={this.#toggleThumbnail}
                />
              )}
            </View>
          </View>
          {getRssIndex().showGalleryTitle && (
            <GalleryText ref={this.#title} {...lookOf(current, 'title')} text={current.title} />
          )}
        </View>
      </Css>
    )
  }

  /**
   * The switch for small pictures takes them out altogether, while `thumbnailVisible` only shows
   * or hides them.
   */
  #renderFooter(current: GalleryItem) {
    // `onLayout` keeps the height in the state, so it follows a longer caption or the opening of
    // the small pictures. An item without a small picture uses its own address, except for a film:
    // its address is no picture, so it gets an empty text.
    return (
      <Css classes={['gallery-footer-container']}>
        <View
          style={[styles.bar, styles.footer]}
          onLayout={({ nativeEvent }) => this.setState({ footerHeight: nativeEvent.layout.height })}
        >
          <GalleryText
            ref={this.#caption}
            {...lookOf(current, 'caption')}
            text={current.caption}
            iconStyles={[styles.expand]}
          />
          {getActivePSetup().galleryThumbnailEnabled && (
            <GalleryThumbnails
              ref={this.#thumbnails}
              data={this.#items.map(item => item.thumbnail || (isFilm(item) ? '' : item.url))}
              films={this.#items.map(isFilm)}
              startIndex={this.currentPosition}
              visible={this.state.thumbnailVisible && this.#items.length > 1}
              onThumbnailPress={(_, index) => this.#pager.current?.scrollTo(index)}
            />
          )}
        </View>
      </Css>
    )
  }
}

/** The number of lines is no part of a text's style. */
function lookOf({ textColor }: GalleryItem, text: keyof typeof LINES) {
  // Looks up the paper's own style for the text, `gallery-text-title` or `gallery-text-caption`.
  // Its `numberOfLines` is used for `maxLines` and taken out of the style.
  const style = Css.getStyleObjByCssClasses([`gallery-text-${text}`])
  // An item's own colour goes before white. Upright, a caption has 3 lines unless the paper's
  // style says otherwise; on its side each text has 1, whatever the style says.
  return {
    color: textColor || colors.white,
    styles: [
      styles[text],
      { fontSize: FONT_SIZES[PlatformUtils.isTablet() ? 'tablet' : 'phone'][text] },
      CssUtils.deleteKeysFromStyle(style, ['numberOfLines']),
    ],
    // On its side the device has little room above the texts.
    maxLines: DeviceUtils.isPortrait()
      ? CssUtils.getAttributeFromStyle('numberOfLines', style, LINES[text])
      : 1,
  }
}

/**
 * `start` and `end` in place of left and right let the layout mirror itself for languages written
 * from right to left. `ground` has no `top` here, as `render` adds it with the safe area.
 */
const styles = StyleSheet.create({
  ground: { position: 'absolute', start: 0, end: 0, bottom: 0, backgroundColor: colors.black },
  bar: { position: 'absolute', start: 0, end: 0, backgroundColor: colors.transparent600 },
  header: { top: 0 },
  footer: { bottom: 0, alignItems: 'flex-start' },
  toolbar: { flexDirection: 'row', height: GALLERY_ITEM_HEIGHT },
  slot: { flex: 1, flexDirection: 'row', height: GALLERY_ITEM_HEIGHT, alignItems: 'center' },
  centre: { justifyContent: 'center' },
  end: { justifyContent: 'flex-end' },
  title: { textAlign: 'center', paddingHorizontal: 10, marginBottom: 8 },
  caption: { paddingHorizontal: 15, marginVertical: 10 },
  expand: { fontSize: 16, alignSelf: 'flex-end', paddingHorizontal: 10, paddingBottom: 6 },
})
