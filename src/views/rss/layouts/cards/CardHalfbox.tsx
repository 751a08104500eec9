/** A short card that leads to a category. */
import { memo } from 'react'
import { StyleSheet, View } from 'react-native'
import { colors } from '../../../../lib/utils/colors'
import { PlatformUtils } from '../../../../lib/utils/PlatformUtils'
import { PressTitle } from '../../../shared/buttons/PressArea'
import { Css } from '../../../shared/css/Css'
import { FontText } from '../../../shared/css/FontText'
import { ImageComponent } from '../../../shared/image/ImageComponent'
import { TITLE_VERTICAL_MARGIN } from '../text/textMetrics'
import { halfboxLabel } from '../tiles/halfboxLabel'
import type { CardProps } from './Card'
import { CardParent } from './CardParent'

const IMAGE = ['tile-image', 'tile-halfbox-image', 'tile-card-halfbox-image']

/**
 * Shows the label that halfboxLabel makes of the item, not item.title itself. The key from the
 * same call goes to the card, the text and the picture, so that the three are styled alike.
 */
export const CardHalfbox = memo(({ item, onPress }: CardProps) => {
  Css.use()
  const { label, cssKey } = halfboxLabel(item)
  // Set inline because it depends on the device: 30 on a tablet, 24 elsewhere. The style sheet
  // below is made once, when the module loads.
  const fontSize = PlatformUtils.isTablet() ? 30 : 24
  return (
    <Css classes={['tile', 'tile-halfbox', 'tile-card-halfbox']} cssKey={cssKey}>
      <CardParent onPress={onPress}>
        <View style={styles.outline}>
          <PressTitle style={{ flex: 2 }}>
            <Css classes={['tile-text', 'tile-halfbox-text', 'tile-card-halfbox-text']} cssKey={cssKey}>
              <FontText type="medium" style={[styles.title, { fontSize, color: labelColor() }]}>
                {label}
              </FontText>
            </Css>
          </PressTitle>
          {!!item.image && (
            <Css classes={IMAGE} cssKey={cssKey}>
              <ImageComponent source={item.image} resizeMode="contain" style={styles.image} />
            </Css>
          )}
        </View>
      </CardParent>
    </Css>
  )
})

/**
 * A function and not a constant, so that each render reads the theme of that moment: the default
 * foreground in the dark theme, the title colour otherwise. CardSchedule colours its texts with it
 * too. It may stand below the card that calls it, because the call comes at render, when the
 * module has been read to its end.
 */
export const labelColor = (): string => (Css.isDarkTheme() ? Css.getDefaultForegroundColor() : colors.title)

/**
 * The picture keeps a height of 100 whatever the label needs, and "contain" shows it whole within
 * that. The margin at the start belongs to the row, so it moves the label and not the background
 * of the card.
 */
const styles = StyleSheet.create({
  outline: {
    marginStart: 10,
    flexDirection: 'row',
    justifyContent: 'space-between',
    alignItems: 'center',
  },
  title: { marginVertical: TITLE_VERTICAL_MARGIN, textAlign: 'left' },
  image: { flex: 1, height: 100, alignSelf: 'flex-end' },
})
