/** The frame of a card. */
import type { ReactNode } from 'react'
import { type LayoutChangeEvent, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native'
import { PressArea } from '../../../shared/buttons/PressArea'
import { Css } from '../../../shared/css/Css'
import { CARD_MARGIN_SIZE, CARD_RADIUS, shadow } from '../rssBaseStyle'

type CardParentProps = {
  /** Anywhere on the card but on its own buttons. */
  onPress?: () => void
  /**
   * Measures the inner view, so the size it reports is without the margin around the card.
   */
  onLayout?: (event: LayoutChangeEvent) => void
  /**
   * Comes after the background colour and can replace it.
   */
  style?: StyleProp<ViewStyle>
  /** Goes over all other styles, for cards with other corners. */
  borderStyle?: StyleProp<ViewStyle>
  children?: ReactNode
}

/**
 * borderStyle goes to both views, last in each list: outer and inner corners must change together.
 */
export function CardParent({ onPress, onLayout, style, borderStyle, children }: CardParentProps) {
  Css.use()
  const backgroundColor = Css.getDefaultBackgroundColor()
  return (
    <View style={[styles.place, borderStyle]}>
      <View style={[shadow, styles.container, { backgroundColor }, style, borderStyle]} onLayout={onLayout}>
        <PressArea onPress={onPress}>{children}</PressArea>
      </View>
    </View>
  )
}

/**
 * Half the margin on each side adds up to a whole CARD_MARGIN_SIZE between two neighbouring cards.
 * The hidden overflow cuts pictures off at the rounded corners.
 */
const styles = StyleSheet.create({
  place: { flex: 1, width: '100%', justifyContent: 'center', borderRadius: CARD_RADIUS },
  container: {
    flex: 1,
    overflow: 'hidden',
    margin: CARD_MARGIN_SIZE / 2,
    borderRadius: CARD_RADIUS,
  },
})
