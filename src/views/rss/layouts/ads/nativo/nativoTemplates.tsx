/**
 * What the network Nativo draws its advertisements with. Its package chooses the template, fills the pictures, and finds all
 * parts by their ids; the classes let a paper style each part, in each kind of list.
 */
import type { ComponentType, ReactNode } from 'react'
import { Image, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native'
import type { NativoTemplates } from '../../../../../lib/ads/adViews'
import { formatDate } from '../../../../../lib/news/content/formatArticles'
import { DeviceUtils } from '../../../../../lib/utils/DeviceUtils'
import { OptionalPackages } from '../../../../../lib/utils/OptionalPackages'
import { Css } from '../../../../shared/css/Css'
import { FontText } from '../../../../shared/css/FontText'
import { getRssCardBoxWidth, HORIZONTAL_MARGIN } from '../../rssBaseStyle'
import { placeDisplayAd } from './displayAdPlace'
import { NATIVO_CARD_HEIGHT } from './measures'
import { CardNativo, TileGridImageNativo, TileListNativo } from './NativoLayouts'

/**
 * Selects the component, the ending of the class names and the measures of the picture, so a new
 * value needs an entry in LAYOUTS and in MEDIA.
 */
export type NativoLayout = 'card' | 'grid' | 'list'

/**
 * dimensions is the size of the cell and counts in rows and tiles; cards compute their own width.
 */
type Place = {
  index: number
  grid: boolean
  card: boolean
  dimensions: { width: number; height: number }
  headerText: string
}
type StoryValues = Place & {
  adTitle?: string
  adDescription?: string
  adAuthorName?: string
  /** Milliseconds since 1970. */
  adDate?: number
}
/**
 * The size of the network's page as delivered, before placeDisplayAd shrinks it for a row.
 */
type DisplayValues = Place & { displayWidth: number; displayHeight: number }

/**
 * card is asked first, so it wins if grid is set as well. Neither of them means a row.
 */
const layoutOf = ({ card, grid }: Place): NativoLayout => (card ? 'card' : grid ? 'grid' : 'list')

const LAYOUTS = { card: CardNativo, grid: TileGridImageNativo, list: TileListNativo }

/** The part's name in each family of classes, then the same for this kind of list. */
function classesOf(families: readonly string[], part: string, layout: NativoLayout): string[] {
  // For the family "rss-nativo-ad-template", the part "-date" and a list this gives
  // "rss-nativo-ad-template-date" and "rss-nativo-ad-template-date-list". With two families, both
  // plain names come before both long ones.
  const names = families.map(family => family + part)
  return [...names, ...names.map(name => `${name}-${layout}`)]
}

const NATIVE = 'rss-nativo-ad-template'
const VIDEO = 'rss-nativo-video-ad-template'
const DISPLAY = 'rss-nativo-ad-std-template'

/**
 * Holds what differs between a story with a picture and one with a video; Story does the rest.
 * cardWidth is a function so that the width is computed at each draw and not once at loading.
 */
type StoryKind = {
  id: string
  families: readonly string[]
  cardWidth(): number
  authorImage: ViewStyle
  renderMedia(layout: NativoLayout): ReactNode
}

/**
 * Builds the header and the bottom part, lets the kind make the picture or video, and hands all of
 * them to the layout chosen from the values. The ids must stay as they are, since the package
 * looks for the parts by them.
 */
function Story({ values, kind }: { values: StoryValues; kind: StoryKind }) {
  const layout = layoutOf(values)
  const Layout = LAYOUTS[layout]
  const classes = (part: string) => classesOf(kind.families, part, layout)
  const header = (
    <Css classes={classes('-header')}>
      <View style={styles.row}>
        <Css classes={classes('-header-text')}>
          <FontText type="bold" style={styles.wide}>
            {values.headerText}
          </FontText>
        </Css>
        <Css classes={classes('-choices-image')}>
          <Image nativeID="adChoicesImage" source={{}} style={styles.choices} />
        </Css>
      </View>
    </Css>
  )
  // adDate is in milliseconds and formatDate gets seconds: 1700000000000 becomes 1700000000. A
  // missing date counts as 0, the beginning of 1970. In a row the author's picture is only shrunk
  // to a width of 0, not left out, so its id can still be found; that style must come last to undo
  // the kind's minWidth.
  const bottom = (
    <Css classes={classes('-bottom')}>
      <View>
        <View style={styles.row}>
          <Css classes={classes('-date')}>
            <FontText nativeID="adDate" style={styles.wide}>
              {formatDate((values.adDate ?? 0) / 1000)}
            </FontText>
          </Css>
        </View>
        <View style={styles.row}>
          <Css classes={classes('-author-image')}>
            <Image
              nativeID="adAuthorImage"
              source={{}}
              resizeMode="contain"
              style={[styles.author, kind.authorImage as object, layout === 'list' && styles.unseen]}
            />
          </Css>
          <Css classes={classes('-author-name')}>
            <FontText nativeID="adAuthorName">{values.adAuthorName}</FontText>
          </Css>
        </View>
      </View>
    </Css>
  )
  // A card gets just a width here, because CardNativo sets the height itself. Rows and tiles fill
  // the cell they were given.
  return (
    <Css classes={classes('')}>
      <View nativeID={kind.id} style={layout === 'card' ? { width: kind.cardWidth() } : values.dimensions}>
        <Layout
          item={{
            titleNativeID: 'adTitle',
            summaryNativeID: 'adDescription',
            title: values.adTitle,
            summary: values.adDescription,
            gridIndex: values.index,
          }}
          TopComponent={header}
          BottomComponent={bottom}
          ImageComponent={kind.renderMedia(layout)}
        />
      </View>
    </Css>
  )
}

const NATIVE_STORY: StoryKind = {
  id: 'nativoAdView',
  families: [NATIVE],
  cardWidth: getRssCardBoxWidth,
  authorImage: { minWidth: 20 },
  // MEDIA is declared further down. It can be read here because this runs at drawing, when the
  // module is loaded; read directly in a field of this object it would throw.
  renderMedia: layout => (
    <Css classes={classesOf([NATIVE], '-image', layout)}>
      <Image nativeID="adImage" source={{}} style={MEDIA[layout] as object} />
    </Css>
  ),
}

/**
 * With both families, what a paper sets for the parts of a picture story holds for videos too, and
 * the video names allow for differences.
 */
const VIDEO_STORY: StoryKind = {
  id: 'nativoVideoAdView',
  families: [NATIVE, VIDEO],
  cardWidth: () => DeviceUtils.getScreenDimensions().width - HORIZONTAL_MARGIN,
  authorImage: { width: 40 },
  renderMedia(layout) {
    // Without the package's video component nothing is returned, and the story is drawn with its
    // texts alone. In a card the video takes the style of the grid, flex: 1, and so fills the
    // picture's container instead of having a height of its own.
    const { NativoVideo } = OptionalPackages.getNativoAds()
    return (
      NativoVideo && (
        <Css classes={classesOf([VIDEO], '-video', layout)}>
          <NativoVideo style={layout === 'card' ? MEDIA.grid : MEDIA[layout]} />
        </Css>
      )
    )
  },
}

/**
 * The check comes before Story is mounted, so without the package nothing of it is drawn.
 */
export function NativeAdTemplate(values: StoryValues) {
  return OptionalPackages.isNativoSDKAvailable() ? <Story values={values} kind={NATIVE_STORY} /> : null
}

export function NativeVideoAdTemplate(values: StoryValues) {
  return OptionalPackages.isNativoSDKAvailable() ? <Story values={values} kind={VIDEO_STORY} /> : null
}

/** A page of the network's own. In a list it stands where other rows have their pictures. */
export function StandardDisplayAdTemplate(values: DisplayValues) {
  const { NativoWebContent } = OptionalPackages.getNativoAds()
  if (!NativoWebContent) return null
  const layout = layoutOf(values)
  const { dimensions, headerText, index, displayWidth: width, displayHeight: height } = values
  // A page of 300 by 250 in a row of 400 by 200 gets a slot 220.8 wide and a transform. In cards
  // and tiles it keeps its size and is centred.
  const { slotWidth, style } = placeDisplayAd(layout, { width, height }, dimensions)
  // style follows the spread values, so it wins over one among them. The page keeps its full width
  // and height, and only the transform makes it smaller.
  const content = (
    <Css classes={classesOf([DISPLAY], '-web', layout)}>
      <NativoWebContent {...values} style={[{ width, height }, style]} />
    </Css>
  )
  const size = layout === 'card' ? { width: getRssCardBoxWidth(), height: NATIVO_CARD_HEIGHT } : dimensions
  // A transform doesn't change the room an element takes in the layout, so the slot has to be
  // given the shrunken width itself. Otherwise the title beside it would lose the difference.
  const slot: StyleProp<ViewStyle> = [styles.slot, { width: slotWidth }]
  return (
    <Css classes={classesOf([DISPLAY], '', layout)}>
      <View nativeID="nativoSDAdView" style={size}>
        {layout === 'list' ? (
          <TileListNativo
            item={{ titleNativeID: 'adTitle', title: headerText, gridIndex: index }}
            ImageComponent={content}
            imageContainerStyle={slot}
          />
        ) : (
          content
        )}
      </View>
    </Css>
  )
}

type Template = ComponentType<Record<string, unknown>>

/**
 * The casts switch off the check of the props: if the fields of StoryValues or DisplayValues no
 * longer match what the package passes, the compiler won't tell.
 */
export const nativoTemplates: NativoTemplates = {
  nativeAdTemplate: NativeAdTemplate as unknown as Template,
  videoAdTemplate: NativeVideoAdTemplate as unknown as Template,
  stdDisplayAdTemplate: StandardDisplayAdTemplate as unknown as Template,
}

/**
 * Pictures in a card have a fixed height; in tiles and rows they take the space their container
 * leaves.
 */
const MEDIA: Record<NativoLayout, ViewStyle> = {
  card: { width: '100%', height: 300 },
  grid: { flex: 1 },
  list: { flex: 1, margin: 4 },
}

/**
 * slot neither grows nor shrinks, so the width set beside it holds, and the texts of the row get
 * the rest.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', marginHorizontal: HORIZONTAL_MARGIN },
  wide: { flex: 1 },
  choices: { width: 20, height: 20 },
  author: { height: 20 },
  unseen: { width: 0, minWidth: 0 },
  slot: { margin: HORIZONTAL_MARGIN, flexGrow: 0, flexShrink: 0, flexBasis: 'auto', flexDirection: 'row' },
})
