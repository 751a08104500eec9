/** An item whose picture fills the tile, with its texts over it. */
import { memo, useState } from 'react'
import { View } from 'react-native'
import { LinearGradient } from '../../../../host/gradient/LinearGradient'
import { getRssIndex } from '../../../../lib/core/Services'
import type { Article } from '../../../../lib/news/content/Article'
import { colors } from '../../../../lib/utils/colors'
import { PlatformUtils } from '../../../../lib/utils/PlatformUtils'
import { Css } from '../../../shared/css/Css'
import { ImageComponent } from '../../../shared/image/ImageComponent'
import { TileHeader } from '../header/TileHeader'
import { FONT_SIZE } from '../rssBaseStyle'
import { TilePreview } from '../text/TilePreview'
import { headerBand, headerLook } from './headerLook'
import { BARE_GROUND, overPicture, SHADE_STOPS, SHADE_WITH_DATE } from './overPicture'
import { TileParent } from './TileParent'

type TileGridImageProps = {
  /**
   * Just the edges depend on it: the classes and the look of the header are those of the grid
   * either way.
   */
  item: Article
  /** In the grid, where tiles have edges. */
  grid: boolean
}

/**
 * Handed to the first headerLook call alone. The second call is there for its parentStyle, which
 * doesn't depend on the text classes.
 */
const HEADER_TEXT = ['tile-header-text', 'tile-grid-header-text', 'tile-grid-image-header-text']
const TITLE = ['tile-title', 'grid-tile-title', 'tile-grid-title', 'tile-grid-image-title']

/**
 * Children are drawn in order: picture, shade, texts. The first two are positioned absolutely and
 * take no room in the row, so the texts have the whole tile. Moving the shade behind the texts in
 * this order would darken the letters too.
 */
export const TileGridImage = memo(({ item, grid }: TileGridImageProps) => {
  Css.use()
  // Both lists of SHADE_STOPS need as many entries as SHADE_WITH_DATE has colours, four. On phones
  // the middle stays clear from 0.3 to 0.5; on tablets both stops are 0.25, so the lower shade
  // begins where the upper one ends.
  const isTablet = PlatformUtils.isTablet()
  // The ground is white until a picture fails, then BARE_GROUND keeps the white texts readable. A
  // later load sets it back, for instance when the tile gets another picture.
  const [isMissing, setMissing] = useState(false)
  // In TileHeader the spread look comes first and its parentStyle is then replaced by a list: the
  // band's colour, followed by the paper's own style, which wins where both set a background. The
  // title's parent takes the height that is left and aligns to its end, so the title sits at the
  // bottom however few lines it has.
  return (
    <Css classes={['tile', 'tile-grid']}>
      <TileParent
        bgColor={isMissing ? BARE_GROUND : colors.white}
        enableBorderEffect={grid}
        style={{ flexDirection: 'row' }}
      >
        <Css classes={['tile-image', 'tile-grid-image']}>
          <ImageComponent
            source={item.image}
            style={overPicture.image_full}
            onLoad={() => setMissing(false)}
            onError={() => setMissing(true)}
          />
        </Css>
        <LinearGradient
          colors={SHADE_WITH_DATE}
          locations={SHADE_STOPS[isTablet ? 'tablet' : 'phone']}
          style={overPicture.gradient}
        />
        <Css classes={['tile-text-container', 'tile-grid-text-container']}>
          <View style={overPicture.container_full}>
            <TileHeader
              item={item}
              iconType="gallery"
              {...headerLook('grid', HEADER_TEXT)}
              parentStyle={[{ backgroundColor: headerBand() }, headerLook('grid').parentStyle]}
              textStyle={[{ fontSize: FONT_SIZE.TEXT }, overPicture.details]}
            />
            <TilePreview
              title={{
                text: item.title,
                classes: TITLE,
                style: [
                  { fontSize: item.isHighlightedBox ? FONT_SIZE.HIGHLIGHT : FONT_SIZE.TITLE },
                  overPicture.title_full,
                  overPicture.title_start,
                  !isTablet && overPicture.title_phone,
                ],
                parentStyle: { flex: 1, justifyContent: 'flex-end' },
                disablePadding: true,
                props: { numberOfLines: getRssIndex().gridTitleMaxLines },
              }}
              containerStyle={{ flex: 1, marginHorizontal: 0 }}
            />
          </View>
        </Css>
      </TileParent>
    </Css>
  )
})
