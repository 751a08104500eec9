/** Lays a page's extras out over its picture, or over that of one of its articles. */
import type { ReactElement } from 'react'
import { Animated, type ViewStyle } from 'react-native'
import { ARTICLE_TITLE_BOX_MODE, URL_TYPES } from '../../../../lib/config/paperSetupConstants'
import { getActivePSetup, getFolivoxConfig } from '../../../../lib/core/Services'
import type { EPaperArticle } from '../../../../lib/store/model/EPaperArticle'
import { type ExtraLink, PageExtraType } from '../../../../lib/store/model/ExtraLink'
import { PageUtils } from '../../../../lib/store/model/PageUtils'
import type { ClassStyle } from '../../../../lib/style/classTable'
import { colors } from '../../../../lib/utils/colors'
import { JSUtils, type Point, type Rect } from '../../../../lib/utils/JSUtils'
import { PlatformUtils } from '../../../../lib/utils/PlatformUtils'
import { StringUtils } from '../../../../lib/utils/StringUtils'
import { Css } from '../../../shared/css/Css'
import { ImageIconChooser } from '../../../shared/icon/ImageIconChooser'
import type { PagePoint, Size } from '../../pages-layout-manager/pageTypes'
import { canShowExtras, getExtraIconByType, getExtraImageUrl, isExtraValid } from './extraKinds'
import type { ExtraPlace } from './extraPress'
import {
  ENRICHMENT_DEFAULT_SIZE,
  extraIntersectsRect,
  getExtrasForArticle,
  getTitleBoxExtrasForArticle,
  isSquare,
} from './extrasOfArticles'
import { OpenArticleExtra } from './OpenArticleExtra'

export type ExtraView = {
  /** Missing when only the places are asked for. */
  Component?: ReactElement
  style: Rect
  link: ExtraLink
}

export type ExtrasLayout = Required<Pick<ExtraPlace, 'page'>> &
  ExtraPlace & {
    /** Only this article's extras are shown. */
    article?: EPaperArticle
    /** Of the layer: icons stay inside it. */
    size: Size
    /** Of the page on which the extras lie. */
    pageSize: Size
    zoom: number
    /** At which icons have the size that they were given. */
    minZoom?: number
    /** The corner of the part that is shown. */
    offset?: { offsetX: number; offsetY: number }
    /** For the markers that open articles. */
    getCurrentArticle?: () => EPaperArticle | undefined
  }

type Look = {
  urlType: string
  /** Of links, without any transparency. */
  backgroundColor: string
  opacity: Animated.Value
}
type Params = ExtrasLayout & Look & { skipView?: boolean }

const SIDE = ENRICHMENT_DEFAULT_SIZE
const ROUNDING = 25
const SQUARE = { width: SIDE, height: SIDE }

/**
 * Numbering happens before the filter, so keys can have gaps, but icons and boxes, which share one
 * key prefix, do not get the same one. The order is kept, and it matters to hasExtraForEvent,
 * which takes the first hit.
 */
export function generateExtraViews(params: Params): ExtraView[] {
  const { edition } = params
  return chooseExtras(params)
    .map((extra, index) =>
      isSquare(extra) ? squareView(extra, index, params) : boxView(extra, index, params),
    )
    .filter(({ link }) => isExtraValid(link, edition) && canShowExtras(link.getStoredType()))
}

function chooseExtras({ page, article, pageSize, zoom }: Params): ExtraLink[] {
  const extras = article
    ? getExtrasForArticle(page, article, pageSize)
    : page
        .getExtralinks()
        .filter(extra => extraIntersectsRect(extra, { start: 0, top: 0, ...extra.getPdfSize() }))
  const isMarker = (extra: ExtraLink) => extra.getType() === PageExtraType.OPEN_ARTICLE
  // Markers are for reading mode on a whole page that is not enlarged; otherwise both the paper's
  // and the app's are dropped here.
  if (article || zoom > 1 || !getFolivoxConfig().readModeEnabled)
    return extras.filter(extra => !isMarker(extra))
  if (getActivePSetup().showOpenArticleExtraOnTitleBox === ARTICLE_TITLE_BOX_MODE.NEVER) return extras

  // The app's own markers take the place of the paper's.
  const markers: ExtraLink[] = []
  // Compares objects, not values, so page.getExtralinks() has to hand out the same ones at each
  // call. The app's marker may get in too, but getTitleBoxExtrasForArticle builds a new one each
  // time, so nothing in `markers` is affected.
  const replaced = new Set<ExtraLink>()
  for (const article of page.getArticles()) {
    const marker = getTitleBoxExtrasForArticle(page, article)
    if (!marker) continue
    markers.push(marker)
    for (const extra of getExtrasForArticle(page, article)) if (isMarker(extra)) replaced.add(extra)
  }
  // With the app's markers last, a link or icon that overlaps one wins the tap.
  return [...extras.filter(extra => !replaced.has(extra)), ...markers]
}

/** Units of the shown page for each unit in which the extra is measured. */
function scaleOf(extra: ExtraLink, { page, pageSize }: Params): number {
  // The larger ratio wins, and a ratio of 0 or NaN counts as 1. For a double page shown at 800 by
  // 600, with extras measured on 400 by 600, the width gives 800 / 400 / 2 = 1 and the height 1,
  // so nothing is enlarged.
  const { width, height } = extra.getPdfSize()
  const pages = page.isDoubleTruck() ? 2 : 1
  return Math.max(pageSize.width / width / pages || 1, pageSize.height / height || 1)
}

const placed = (length: number): number => (Number.isNaN(length) ? 0 : length)

// Icons, and the markers that open articles

function squareView(extra: ExtraLink, index: number, params: Params): ExtraView {
  const { page, size, zoom, minZoom = 1, offset: { offsetX, offsetY } = NO_OFFSET } = params
  const { left, top } = extra.getCoordinates()
  const pageOffset = page.getTotalOffset()
  const reduce = scaleOf(extra, params)
  // Cancels the zoom: at zoom 2 and minZoom 1 this is 0.5, so a side of 50 takes 25 in the layer
  // and 50 on the screen.
  const scale = minZoom / zoom
  const isAndroid = PlatformUtils.isAndroid()
  // On Android the lengths stay whole, because the transform below reduces the entire view;
  // scaling both would shrink it twice.
  const parent = parentStyle(isAndroid ? 1 : scale)
  // An icon's top counts from the page's foot and is turned round here: with a height of 600, a
  // top of 525, no offsets and a scale of 1, it stands 75 below the upper edge.
  const place = {
    start: placed((left - offsetX - pageOffset.offsetX) * reduce),
    top: placed((extra.getPdfSize().height - top - offsetY - pageOffset.offsetY) * reduce),
    ...SQUARE,
  }
  const style = getBoxStyle(parent, place, size, isAndroid ? 1 : scale)
  if (params.skipView) return { style, link: extra }

  // On the screen it is as large at every zoom, and its corner stays where it is.
  const translate = (SIDE * (1 - zoom)) / 2
  // Scaling is about the centre: a box of 50 at zoom 2 and minZoom 1 has its corner drawn in by
  // 12.5. The shift of -25, halved by the scale listed before it, takes it back by 12.5; listed
  // first, it would not be halved.
  const transform = isAndroid && [{ scale }, { translateX: translate }, { translateY: translate }]
  const Component = (
    <Animated.View
      key={`page_extra_item_${index}`}
      style={[
        PageUtils.traverseStyleForRTL(style),
        styles.icon,
        transform && { transform },
        parent as ViewStyle,
      ]}
    >
      {drawSquare(extra, params, isAndroid ? 1 : scale)}
    </Animated.View>
  )
  return { Component, style, link: extra }
}

const NO_OFFSET = { offsetX: 0, offsetY: 0 }

function parentStyle(scale: number): ClassStyle {
  const style = Css.getStyleObjByCssClasses([
    'folivox-page-extra-icon-parent',
    'folivox-article-extra-icon-parent',
  ])
  return scaled(style, ['width', 'height', 'borderWidth'], scale)
}

function drawSquare(extra: ExtraLink, params: Params, scale: number): ReactElement {
  const type = extra.getType()
  const classes = ['folivox-page-extra-icon', 'folivox-article-extra-icon'].flatMap(name => [
    name,
    `${name}-${type}`,
  ])
  const found = Css.getStyleObjByCssClasses(classes)
  const iconStyle = found.library ? found : scaled(found, ['width', 'height'], scale)
  const side = SIDE * scale
  const imageStyle = { width: side, height: side, maxWidth: '100%', maxHeight: '100%' } as const
  const source = getExtraImageUrl(extra)
  // A square with no picture, neither of its own nor from the class table, goes on to
  // OpenArticleExtra.
  if (source || iconStyle.src) {
    return (
      <ImageIconChooser
        resizeMode="contain"
        resizeMethod="resize"
        source={source}
        style={iconStyle}
        iconStyle={{ fontSize: SIDE, ...SQUARE, ...(scale !== 1 && { transform: [{ scale }] }) }}
        imageStyle={imageStyle}
      />
    )
  }
  const { backgroundColorArticleToSelect } = getActivePSetup()
  return (
    <OpenArticleExtra
      page={params.page}
      link={extra}
      opacity={params.opacity}
      backgroundColor={params.backgroundColor}
      selectedBackgroundColor={StringUtils.parseColor(
        backgroundColorArticleToSelect,
        colors.articleHighlight,
      )}
      style={iconStyle}
      imageStyle={imageStyle}
      getCurrentArticle={params.getCurrentArticle}
    />
  )
}

function scaled(style: ClassStyle, lengths: readonly string[], scale: number): ClassStyle {
  // Only numbers are multiplied: at 0.5 a width of 50 becomes 25, while '100%' stays. At 1 the
  // given object itself comes back, not a copy, so callers must not write to it.
  const scaleLength = ([name, value]: [string, unknown]) =>
    lengths.includes(name) && typeof value === 'number' ? [name, value * scale] : [name, value]
  return scale === 1 ? style : Object.fromEntries(Object.entries(style).map(scaleLength))
}

/** Gives the box its size, and moves it back into the layer. */
export function getBoxStyle(parent: ClassStyle, box: Rect, size: Size, scale: number): Rect {
  // Changes the box it is given. The parent's lengths come scaled already, so only the fallback is
  // multiplied; a length that is missing, 0 or no plain number, such as '100%', leads to the
  // fallback.
  box.width = Number(parent.width) || box.width * scale
  box.height = Number(parent.height) || box.height * scale
  // The size must be set first, as the far edge depends on it: in a layer 400 wide, a box of 50 at
  // 380 moves to 350.
  if (box.start < 0) box.start = 0
  else if (box.start + box.width > size.width) box.start = size.width - box.width
  if (box.top < 0) box.top = 0
  else if (box.top + box.height > size.height) box.top = size.height - box.height
  return box
}

// All others

function boxView(extra: ExtraLink, index: number, params: Params): ExtraView {
  const { offset: { offsetX, offsetY } = NO_OFFSET } = params
  const { left, top } = extra.getCoordinates()
  const { width, height } = extra.getSize()
  const reduce = scaleOf(extra, params)
  // Boxes count from the upper edge and, unlike icons, are neither held at one size against the
  // zoom nor moved back into the layer.
  const style = {
    start: placed(left * reduce - offsetX),
    top: placed(top * reduce - offsetY),
    width: width * reduce,
    height: height * reduce,
  }
  if (params.skipView) return { style, link: extra }
  const type = extra.getType()
  const classes = ['folivox-page-extra', 'folivox-article-extra'].flatMap(name => [name, `${name}-${type}`])
  const Component = (
    <Css key={`page_extra_item_${index}`} classes={classes}>
      <Animated.View style={[styles.box, PageUtils.traverseStyleForRTL(style), linkStyle(params)]} />
    </Css>
  )
  return { Component, style, link: extra }
}

/**
 * Any other type adds no style: the box then shows only what its classes give it, yet its place
 * still takes taps through hasExtraForEvent.
 */
function linkStyle({ urlType, backgroundColor, opacity }: Look) {
  if (urlType === URL_TYPES.UNDERLINE) return { borderBottomWidth: 0.5, borderColor: backgroundColor }
  if (urlType === URL_TYPES.SQUARED) return { backgroundColor, opacity }
  if (urlType === URL_TYPES.ROUNDED) return { backgroundColor, opacity, borderRadius: ROUNDING }
  return undefined
}

// Taps

type OnPress = (type: string, content: string) => boolean

/** `margin` lies between the edge of what is enlarged and the extras. */
export function hasExtraForEvent(
  { x, y, scale, margin = 0 }: PagePoint & { margin?: number },
  extras: readonly ExtraView[],
  onExtraPress?: OnPress,
  defaultCallback?: (type: string) => void,
): boolean {
  // Undoes the enlargement first, then the margin: x = 70 at scale 2 with margin 5 becomes 30.
  const point: Point = { x: x / scale - margin, y: y / scale - margin }
  const hit = extras.find(({ style, link }) => {
    // On Android an icon's stored sides are those before its transform, so they are divided here;
    // elsewhere squareView has already reduced them.
    const isConstant = PlatformUtils.isAndroid() && getExtraIconByType(link.getType()) !== undefined
    const shrink = isConstant ? scale : 1
    return JSUtils.rectContainsPoint(
      { ...style, width: style.width / shrink, height: style.height / shrink },
      point,
    )
  })
  if (!hit) return false
  const type = hit.link.getType()
  // The default is called only when onExtraPress is given and declines. The tap counts as taken
  // either way, even with no handler at all.
  if (onExtraPress && !onExtraPress(type, hit.link.getContent())) defaultCallback?.(type)
  return true
}

const styles = {
  icon: { position: 'absolute', alignItems: 'center', justifyContent: 'center' },
  box: { position: 'absolute' },
} as const
