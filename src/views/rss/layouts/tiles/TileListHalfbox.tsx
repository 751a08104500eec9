/** A low row in the list, which leads to a category. */
import { memo } from 'react'
import { StyleSheet, View } from 'react-native'
import type { Article } from '../../../../lib/news/content/Article'
import { colors } from '../../../../lib/utils/colors'
import { PlatformUtils } from '../../../../lib/utils/PlatformUtils'
import { Css } from '../../../shared/css/Css'
import { ImageComponent } from '../../../shared/image/ImageComponent'
import { DoubleTextAutoMeasured } from '../text/DoubleTextAutoMeasured'
import { HORIZONTAL_MARGIN } from '../text/textMetrics'
import { halfboxLabel } from './halfboxLabel'
import { halfboxFontSize } from './TileHalfbox'
import { pictureShare } from './TileList'
import { TileParent } from './TileParent'

/**
 * Unlike the strip in the grid, this one divides its width in fixed shares, so that its picture
 * lines up with those of TileList, whose pictureShare it uses.
 */
export const TileListHalfbox = memo(({ item }: { item: Article }) => {
  Css.use()
  // The key is made from the title, as the label is, and goes to each Css here, so that a
  // category's look covers text and picture alike.
  const { label, cssKey } = halfboxLabel(item)
  // The picture of a link covers its frame and may lose its edges; other kinds are shown whole,
  // with room left over. A thumbnail lies behind the row, over the background colour that
  // alternates with the index.
  return (
    <Css classes={['tile', 'tile-halfbox', 'tile-list-halfbox']} cssKey={cssKey}>
      <TileParent index={item.gridIndex} bgColorByIndex bgUrl={item.thumbnail} style={styles.frame}>
        <Css classes={['tile-list-halfbox-text-parent']} cssKey={cssKey}>
          <View style={[styles.label, PlatformUtils.isTablet() && { padding: HORIZONTAL_MARGIN }]}>
            <DoubleTextAutoMeasured
              top={{
                text: label,
                classes: ['tile-text', 'tile-halfbox-text', 'tile-list-halfbox-text'],
                cssKey,
                style: { fontSize: halfboxFontSize(), color: colors.title, textAlign: 'left' },
                props: { type: 'medium' },
              }}
              containerStyle={styles.text}
            />
          </View>
        </Css>
        {!!item.image && (
          <Css classes={['tile-list-halfbox-image-parent']} cssKey={cssKey}>
            <View style={[styles.picture, { flex: pictureShare() }]}>
              <Css classes={['tile-halfbox-image', 'tile-list-halfbox-image']} cssKey={cssKey}>
                <ImageComponent
                  source={item.image}
                  resizeMode={item.kind === 'link' ? 'cover' : 'contain'}
                  style={[styles.picture, { flex: 1 }]}
                />
              </Css>
            </View>
          </Css>
        )}
      </TileParent>
    </Css>
  )
})

/**
 * With 3 for the label, a picture gets 2 of 5 parts of the row on phones and 1 of 4 on tablets,
 * before margins. Both are stretched because the frame centres its children: the image fills its
 * parent by flex, and that parent has its height from the row.
 */
const styles = StyleSheet.create({
  frame: { flexDirection: 'row', alignItems: 'center' },
  label: { flex: 3, alignSelf: 'stretch' },
  text: { justifyContent: 'center', marginHorizontal: HORIZONTAL_MARGIN },
  picture: { margin: HORIZONTAL_MARGIN / 2, alignSelf: 'stretch' },
})
