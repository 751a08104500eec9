/** An item without a picture: its title, and as much of its summary as there is room for. */
import { memo } from 'react'
import { StyleSheet } from 'react-native'
import type { Article } from '../../../../lib/news/content/Article'
import { ColorUtils } from '../../../../lib/utils/ColorUtils'
import { colors } from '../../../../lib/utils/colors'
import { Css } from '../../../shared/css/Css'
import { TileHeader } from '../header/TileHeader'
import { FONT_SIZE } from '../rssBaseStyle'
import { TilePreview } from '../text/TilePreview'
import { CONTAINER_VERTICAL_PADDING, TITLE_TOP_PADDING } from '../text/textMetrics'
import { headerBand, headerLook } from './headerLook'
import { TileParent } from './TileParent'

type TileNoImageProps = {
  /**
   * An empty summary counts as none when the style of the tile is chosen.
   */
  item: Article
  /** In the grid, where tiles have edges. */
  grid: boolean
}

const TITLE = ['tile-title', 'grid-tile-title', 'tile-grid-title']
const SUMMARY = ['tile-summary', 'grid-tile-summary', 'tile-grid-summary']

/**
 * The tile stacks the header and the texts in a column. TilePreview gets the summary even when it
 * is empty, so the choice between one text and two is made there.
 */
export const TileNoImage = memo(({ item, grid }: TileNoImageProps) => {
  Css.use()
  // Transparent unless the paper has both a top panel and a support colour.
  const band = headerBand()
  // Asked for the grid even when the tile stands in a list, as are the classes, so it looks the
  // same in both apart from its edges.
  const look = headerLook('grid')
  // Without a band the texts lie on the tile itself.
  const color = ColorUtils.isTransparent(band) ? undefined : ColorUtils.determineTextColor(band)
  // With a summary, space-between holds the header at the top and the texts at the bottom; with a
  // title alone both start at the top. The header's parentStyle replaces the one from the spread
  // look and puts the band beneath it, so it has to come after the spread. Where there is no band,
  // textStyle adds no colour.
  return (
    <Css classes={['tile', 'tile-grid']}>
      <TileParent
        enableBorderEffect={grid}
        style={item.summary ? styles.container : styles.container_title_only}
      >
        <TileHeader
          item={item}
          iconType="gallery"
          {...look}
          parentStyle={[{ backgroundColor: band }, look.parentStyle]}
          textStyle={[{ fontSize: FONT_SIZE.TEXT }, color !== undefined && { color }]}
        />
        <TilePreview
          title={{
            text: item.title,
            classes: TITLE,
            style: { fontSize: FONT_SIZE.TITLE, color: colors.grey1000 },
          }}
          summary={{
            text: item.summary,
            classes: SUMMARY,
            style: { fontSize: FONT_SIZE.TEXT, color: colors.grey1000 },
          }}
          verticalPaddingSize={TITLE_TOP_PADDING}
          containerStyle={{ justifyContent: 'flex-end' }}
        />
      </TileParent>
    </Css>
  )
})

/**
 * The two differ only in how they distribute spare height; the space at the bottom is the same.
 */
const styles = StyleSheet.create({
  container: { justifyContent: 'space-between', paddingBottom: CONTAINER_VERTICAL_PADDING },
  container_title_only: { justifyContent: 'flex-start', paddingBottom: CONTAINER_VERTICAL_PADDING },
})
