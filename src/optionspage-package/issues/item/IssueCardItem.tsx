/** An issue as a card that fills its cell. */
import { StyleSheet } from 'react-native'
import { CARD_RADIUS, commonStyles } from '../../style/commonStyles'
import { BADGE_BOTTOM_CONSTRAINT } from './Badge'
import { IssueItem, type IssueItemProps } from './IssueItem'

/**
 * `cssPrefix` comes after the spread, so a caller can't change it, while the caller's styles come
 * last in their arrays and win over the card's.
 */
export function IssueCardItem({ style, imageParentStyle, ...props }: IssueItemProps) {
  return (
    <IssueItem
      {...props}
      cssPrefix="card"
      style={[cardLook.frame, style]}
      imageParentStyle={[cardLook.image, imageParentStyle]}
    />
  )
}

/**
 * Flattened to a plain object, so that the entries below replace the shared card's own values.
 */
export const cardLook = StyleSheet.create({
  frame: {
    ...StyleSheet.flatten([commonStyles.card, commonStyles.full]),
    padding: 0,
    marginBottom: BADGE_BOTTOM_CONSTRAINT,
    boxShadow: '0 1px 4px rgba(0, 0, 0, 0.3)',
  },
  image: { overflow: 'hidden', borderRadius: CARD_RADIUS },
})
