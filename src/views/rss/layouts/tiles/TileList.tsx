/** An item as a row: its texts beside its picture. */
import { memo } from 'react'
import { StyleSheet, View } from 'react-native'
import { getRssIndex } from '../../../../lib/core/Services'
import type { Article } from '../../../../lib/news/content/Article'
import { colors } from '../../../../lib/utils/colors'
import { PlatformUtils } from '../../../../lib/utils/PlatformUtils'
import { Css } from '../../../shared/css/Css'
import { ImageComponent } from '../../../shared/image/ImageComponent'
import { IconGallery } from '../header/IconGallery'
import { TileHeader } from '../header/TileHeader'
import { FONT_SIZE } from '../rssBaseStyle'
import { TilePreview } from '../text/TilePreview'
import { HORIZONTAL_MARGIN, TITLE_TOP_PADDING, textStyles } from '../text/textMetrics'
import { headerLook } from './headerLook'
import { TileParent } from './TileParent'

/**
 * Kept outside the component, so that each drawing hands over the same arrays.
 */
const TITLE = ['tile-title', 'list-tile-title', 'tile-list-title']
const SUMMARY = ['tile-summary', 'list-tile-summary', 'tile-list-summary']

/**
 * The texts come first in the tree and the picture second. The setting of the paper turns only the
 * direction of the row, so the order of the children must stay as it is. pictureShare is declared
 * further down, which works because it is called while drawing, after the module has loaded.
 */
export const TileList = memo(({ item }: { item: Article }) => {
  Css.use()
  // Tablets get a summary, and side padding around the texts. Phones get the title alone, centred
  // in the room above the header line.
  const isTablet = PlatformUtils.isTablet()
  // TileParent takes the background from gridIndex: 0 and 2 get the default one, 1 and 3 the
  // alternate, and so does an item without an index. Without the border effect the row has no
  // lines but the one at the bottom.
  return (
    <Css classes={['tile', 'tile-list']}>
      <TileParent
        index={item.gridIndex}
        bgColorByIndex
        style={{ flexDirection: getRssIndex().putImageOnListRightSide ? 'row' : 'row-reverse' }}
      >
        <Css classes={['tile-text-container', 'tile-list-text-container']}>
          <View style={[textStyles.listContainer, { paddingHorizontal: isTablet ? HORIZONTAL_MARGIN : 0 }]}>
            <TilePreview
              title={{
                text: item.title,
                classes: TITLE,
                style: { fontSize: FONT_SIZE.TITLE, color: colors.title },
              }}
              summary={
                isTablet
                  ? {
                      text: item.summary,
                      classes: SUMMARY,
                      style: { fontSize: FONT_SIZE.TEXT, color: colors.summary },
                    }
                  : undefined
              }
              verticalPaddingSize={TITLE_TOP_PADDING}
              containerStyle={!isTablet && { justifyContent: 'center' }}
            />
            <TileHeader
              item={item}
              isTablet={isTablet}
              {...headerLook('list')}
              textStyle={{ fontSize: FONT_SIZE.TEXT, color: colors.grey1000 }}
            />
          </View>
        </Css>
        {!!item.image && (
          <Css classes={['tile-list-image-container']}>
            <View style={[styles.picture, { flex: pictureShare() }]}>
              <Css classes={['tile-list-image']}>
                <ImageComponent source={item.image} style={[styles.picture, { flex: pictureShare() }]} />
              </Css>
              <IconGallery item={item} />
            </View>
          </Css>
        )}
      </TileParent>
    </Css>
  )
})

/** Of the row, beside three for the texts. */
export const pictureShare = (): number => (PlatformUtils.isTablet() ? 1 : 2)

/**
 * Used on the frame of the picture and again on the image in it, so the two margins add up to one
 * whole HORIZONTAL_MARGIN. The flex beside it divides the row on the frame, but on the image, the
 * only flexible child there in this code, it just fills the frame.
 */
const styles = StyleSheet.create({ picture: { margin: HORIZONTAL_MARGIN / 2 } })
