/** An issue of the printed edition: the head of its front page, and its title. */
import { memo } from 'react'
import { StyleSheet, View } from 'react-native'
import { LinearGradient } from '../../../../host/gradient/LinearGradient'
import type { Article } from '../../../../lib/news/content/Article'
import { colors } from '../../../../lib/utils/colors'
import { PlatformUtils } from '../../../../lib/utils/PlatformUtils'
import { Css } from '../../../shared/css/Css'
import { TopCropImage } from '../pictures/TopCropImage'
import { usePictureSize } from '../pictures/usePictureSize'
import { DoubleTextAutoMeasured } from '../text/DoubleTextAutoMeasured'
import {
  CONTAINER_LIST_FLEX,
  CONTAINER_VERTICAL_PADDING,
  HORIZONTAL_MARGIN,
  TITLE_VERTICAL_MARGIN,
} from '../text/textMetrics'
import { BARE_GROUND, overPicture, SHADE } from './overPicture'
import { halfboxFontSize } from './TileHalfbox'
import { pictureShare } from './TileList'
import { TileParent } from './TileParent'

type TileEpaperProps = {
  item: Article
  /** In the grid the title lies over the picture, in the list beside it. */
  grid: boolean
}

/**
 * The picture is built once and placed by layout. In the grid it comes first, so that the shade
 * and then the title are drawn over it; in the list it follows the title as the second part of the
 * row.
 */
export const TileEpaper = memo(({ item, grid }: TileEpaperProps) => {
  Css.use()
  // The hook stands before the check of the address on purpose: the other way round, items without
  // a picture would skip it, and React needs the same hooks in each drawing. A size of null counts
  // as no picture, like a missing address.
  const isBare = usePictureSize(item.image) === null || !item.image
  const layout = grid ? 'grid' : 'list'
  // The double negation turns a missing or empty address into false, which React skips; an empty
  // string would itself become a child of the row.
  const picture = !!item.image && (
    <Css classes={['tile-image', `tile-${layout}-image`, `tile-${layout}-image-epaper`]}>
      <TopCropImage
        url={item.image}
        style={grid ? overPicture.image_full : [styles.picture, { flex: pictureShare() }]}
      />
    </Css>
  )
  // TileParent ignores bgColor while bgColorByIndex is set, so BARE_GROUND shows just in the grid,
  // where white letters need it. There overPicture.title_full stands after the basic style, so
  // that its white replaces colors.title, and flex-end puts the title at the bottom, where SHADE
  // is darkest.
  return (
    <Css classes={['tile', 'tile-epaper', `tile-${layout}-epaper`]}>
      <TileParent
        index={item.gridIndex}
        bgColorByIndex={!grid}
        bgColor={isBare ? BARE_GROUND : undefined}
        enableBorderEffect={grid}
        style={{ flexDirection: 'row' }}
      >
        {grid && picture}
        {grid && <LinearGradient colors={SHADE} style={overPicture.gradient} />}
        <View
          style={[
            styles.column,
            grid ? { flex: 1 } : styles.besidePicture,
            !grid && PlatformUtils.isTablet() && styles.onTablet,
          ]}
        >
          <DoubleTextAutoMeasured
            top={{
              text: item.title,
              classes: [
                'tile-title',
                `${layout}-tile-title`,
                `tile-${layout}-title`,
                `tile-${layout}-title-epaper`,
              ],
              style: [
                { fontSize: halfboxFontSize(), color: colors.title, textAlign: 'left' },
                grid && overPicture.title_full,
              ],
              props: { type: 'medium' },
            }}
            containerStyle={[styles.title, { justifyContent: grid ? 'flex-end' : 'center' }]}
          />
        </View>
        {!grid && picture}
      </TileParent>
    </Css>
  )
})

/**
 * In the list CONTAINER_LIST_FLEX and pictureShare() divide the row between them, so a change to
 * one shifts the width of both.
 */
const styles = StyleSheet.create({
  column: { justifyContent: 'space-between', paddingVertical: CONTAINER_VERTICAL_PADDING },
  besidePicture: { flex: CONTAINER_LIST_FLEX },
  onTablet: { paddingHorizontal: HORIZONTAL_MARGIN },
  title: { marginHorizontal: HORIZONTAL_MARGIN, marginVertical: TITLE_VERTICAL_MARGIN },
  picture: { margin: HORIZONTAL_MARGIN / 2 },
})
