/** Advertisements of the network Nativo look like the news around them: as a row, a tile or a card. */
import type { ReactNode } from 'react'
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native'
import { getRssIndex } from '../../../../../lib/core/Services'
import { colors } from '../../../../../lib/utils/colors'
import { PlatformUtils } from '../../../../../lib/utils/PlatformUtils'
import { Css } from '../../../../shared/css/Css'
import { FontText } from '../../../../shared/css/FontText'
import { cardStyles, IMAGE_HEIGHT } from '../../cards/cardStyles'
import { FONT_SIZE, HORIZONTAL_MARGIN } from '../../rssBaseStyle'
import { TilePreview } from '../../text/TilePreview'
import { TITLE_TOP_PADDING, TITLE_VERTICAL_PADDING, textStyles } from '../../text/textMetrics'
import { pictureShare } from '../../tiles/TileList'
import { TileParent } from '../../tiles/TileParent'
import { NATIVO_CARD_HEIGHT } from './measures'

/** The network's package finds the texts by their ids. */
export type NativoItem = {
  title?: string
  summary?: string
  titleNativeID?: string
  summaryNativeID?: string
  /**
   * Read by the row alone, which takes its background from it.
   */
  gridIndex?: number
}

/**
 * The frame all three layouts share, so that a template can choose one and fill its parts without
 * knowing which. imageContainerStyle has an effect in TileListNativo only.
 */
export type NativoLayoutProps = {
  item: NativoItem
  TopComponent?: ReactNode
  BottomComponent?: ReactNode
  ImageComponent?: ReactNode
  imageContainerStyle?: StyleProp<ViewStyle>
}

const LIST_TITLE = ['tile-title', 'list-tile-title', 'tile-list-title']
const LIST_SUMMARY = ['tile-summary', 'list-tile-summary', 'tile-list-summary']

/**
 * The texts come first in the code, so "row" puts the picture on the right and "row-reverse" on
 * the left. Without an ImageComponent its container is left out too, and the texts get the whole
 * width. imageContainerStyle stands last in the picture's styles so that it can override the usual
 * share and margin, as a display advertisement of a fixed width needs.
 */
export function TileListNativo({ item, imageContainerStyle, ...parts }: NativoLayoutProps) {
  // Decides two things: tablets get a side padding and the summary. On a phone the summary isn't
  // drawn at all, so there is no element with its id in a row.
  const isTablet = PlatformUtils.isTablet()
  const { title, summary, titleNativeID, summaryNativeID, gridIndex } = item
  return (
    <Css classes={['tile', 'tile-list', 'tile-list-nativo']}>
      <TileParent
        index={gridIndex}
        bgColorByIndex
        style={{ flexDirection: getRssIndex().putImageOnListRightSide ? 'row' : 'row-reverse' }}
      >
        <View style={[textStyles.listContainer, { paddingHorizontal: isTablet ? HORIZONTAL_MARGIN : 0 }]}>
          {parts.TopComponent}
          <TilePreview
            verticalPaddingSize={TITLE_TOP_PADDING}
            title={{
              text: title,
              classes: LIST_TITLE,
              style: { fontSize: FONT_SIZE.TITLE },
              nativeID: titleNativeID,
            }}
            summary={
              isTablet
                ? {
                    text: summary,
                    classes: LIST_SUMMARY,
                    style: { fontSize: FONT_SIZE.TEXT },
                    nativeID: summaryNativeID,
                  }
                : undefined
            }
          />
          {parts.BottomComponent}
        </View>
        {parts.ImageComponent && (
          <View style={[styles.picture, { flex: pictureShare() }, imageContainerStyle]}>
            {parts.ImageComponent}
          </View>
        )}
      </TileParent>
    </Css>
  )
}

/**
 * The title stands above the picture and there is no summary, whatever the item holds. White tile
 * and black title are both fixed here and not taken from a theme, so change them together.
 */
export function TileGridImageNativo({ item, ...parts }: NativoLayoutProps) {
  // 0 means no limit, and so does a missing setting: numberOfLines is then undefined. With 2 the
  // title is cut after its second line.
  const { gridTitleMaxLines = 0 } = getRssIndex()
  return (
    <TileParent bgColor={colors.white} enableBorderEffect>
      {parts.TopComponent}
      <Css classes={['tile-title', 'grid-tile-title']}>
        <FontText
          type="medium"
          nativeID={item.titleNativeID}
          numberOfLines={gridTitleMaxLines > 0 ? gridTitleMaxLines : undefined}
          style={[
            styles.gridTitle,
            { fontSize: FONT_SIZE.TITLE },
            !PlatformUtils.isTablet() && styles.gridTitlePhone,
          ]}
        >
          {item.title}
        </FontText>
      </Css>
      {parts.ImageComponent}
      {parts.BottomComponent}
    </TileParent>
  )
}

/**
 * A column of fixed height: header, picture, texts, bottom part. The picture may neither grow nor
 * shrink, and the texts take what is left and are clipped, so a long summary loses its end instead
 * of pushing the bottom part out of the card. The picture's container is drawn even without an
 * ImageComponent, which leaves its room empty but keeps the texts in place.
 */
export function CardNativo({ item, ...parts }: NativoLayoutProps) {
  return (
    <View style={{ height: NATIVO_CARD_HEIGHT }}>
      {parts.TopComponent}
      <View style={styles.cardPicture}>{parts.ImageComponent}</View>
      <View style={styles.cardTexts}>
        <Css classes={['card-title']}>
          <FontText
            type="medium"
            nativeID={item.titleNativeID}
            style={[cardStyles.title, { fontSize: FONT_SIZE.TITLE }]}
          >
            {item.title}
          </FontText>
        </Css>
        <Css classes={['card-summary']}>
          <FontText
            nativeID={item.summaryNativeID}
            style={[cardStyles.summary, { fontSize: FONT_SIZE.TEXT }]}
          >
            {item.summary}
          </FontText>
        </Css>
      </View>
      {parts.BottomComponent}
    </View>
  )
}

/**
 * flex: 1 together with overflow: "hidden" in cardTexts is what keeps the card at its height.
 * gridTitlePhone is applied after gridTitle, so its paddingEnd is an addition for phones.
 */
const styles = StyleSheet.create({
  picture: { margin: HORIZONTAL_MARGIN / 2 },
  gridTitle: {
    marginHorizontal: HORIZONTAL_MARGIN,
    paddingVertical: TITLE_VERTICAL_PADDING,
    color: colors.black,
    textAlign: 'left',
  },
  gridTitlePhone: { paddingEnd: 8 },
  cardPicture: { width: '100%', height: IMAGE_HEIGHT, flexGrow: 0, flexShrink: 0 },
  cardTexts: { flex: 1, overflow: 'hidden' },
})
