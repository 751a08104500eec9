/** An entry of a programme: a row of one height, whatever its texts. */
import { memo } from 'react'
import { StyleSheet, View } from 'react-native'
import { Css } from '../../../shared/css/Css'
import { ImageComponent } from '../../../shared/image/ImageComponent'
import { CARD_RADIUS } from '../rssBaseStyle'
import { DoubleTextAutoMeasured } from '../text/DoubleTextAutoMeasured'
import { halfboxLabel } from '../tiles/halfboxLabel'
import type { CardProps } from './Card'
import { labelColor } from './CardHalfbox'
import { CardParent } from './CardParent'

/**
 * Of the upper text. Unlike the card and the picture, the two texts get their classes without the
 * key.
 */
const TITLE = ['tile-text', 'tile-title', 'tile-schedule-text', 'tile-card-schedule-text']
const SUMMARY = ['tile-text', 'tile-summary', 'tile-schedule-summary', 'tile-card-schedule-summary']
const IMAGE = ['tile-image', 'tile-schedule-image', 'tile-card-schedule-image']

/**
 * The label takes the upper part and the summary the lower one, both handed to
 * DoubleTextAutoMeasured, which has the fixed height of the row to fill. Date and category have no
 * line here.
 */
export const CardSchedule = memo(({ item, onPress }: CardProps) => {
  Css.use()
  // The label stands in for the title, as in CardHalfbox, and the key picks the styles of the card
  // and its picture.
  const { label, cssKey } = halfboxLabel(item)
  // Read once per render and used for both texts, so that they agree in either theme.
  const color = labelColor()
  return (
    <Css classes={['tile', 'tile-schedule', 'tile-card-schedule']} cssKey={cssKey}>
      <CardParent onPress={onPress}>
        <View style={styles.outline}>
          <DoubleTextAutoMeasured
            containerStyle={styles.text}
            top={{
              text: label,
              classes: TITLE,
              style: { fontSize: 20, color },
              parentStyle: { justifyContent: 'center' },
              props: { type: 'medium' },
            }}
            bottom={{ text: item.summary, classes: SUMMARY, style: { fontSize: 12, color } }}
          />
          {!!item.image && (
            <View style={styles.imageContainer}>
              <Css classes={IMAGE} cssKey={cssKey}>
                <ImageComponent source={item.image} resizeMode="center" style={{ height: '100%' }} />
              </Css>
            </View>
          )}
        </View>
      </CardParent>
    </Css>
  )
})

/**
 * Of the height of 110 the padding takes 10 above and 10 below, which leaves 90 for the texts and
 * the picture. The picture takes 150 and its margins 20 of the width; the texts get the rest. In a
 * row 340 wide that is 170, and without a picture they have all 340. The height must stay a fixed
 * number, since both parts are measured as 100% of it.
 */
const styles = StyleSheet.create({
  outline: {
    marginStart: 10,
    paddingVertical: 10,
    height: 110,
    flexDirection: 'row',
    justifyContent: 'space-between',
    alignItems: 'center',
  },
  text: { flex: 4, height: '100%', justifyContent: 'space-between' },
  imageContainer: {
    width: 150,
    height: '100%',
    alignSelf: 'flex-end',
    marginHorizontal: 10,
    overflow: 'hidden',
    borderRadius: CARD_RADIUS,
  },
})
