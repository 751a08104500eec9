/** An edition as the card of its newest issue, with icons that can be pressed by themselves. */
import type { ReactElement } from 'react'
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native'
import { colors } from '../../../lib/utils/colors'
import { VelmoraButton } from '../../../views/shared/buttons/VelmoraButton'
import { Css } from '../../../views/shared/css/Css'
import type { Edition } from '../../editions/Edition'
import { EditionsHelper } from '../../editions/EditionsHelper'
import { CARD_RADIUS } from '../../style/commonStyles'
import { BaseItem } from '../item/BaseItem'
import { BaseItemWithImage, type BaseItemWithImageProps } from '../item/BaseItemWithImage'
import { cardLook } from '../item/IssueCardItem'

export type CardIcon = {
  /**
   * Also the key among the icons of a card, so no two of them may share it.
   */
  name: string
  Icon: ReactElement<{ style?: unknown }>
  /** Without one it only shows what a press on the card does. */
  button?: { label: string; onPress: () => void }
}

/**
 * What is left out here is set from the edition itself: its issue, its label as the badge, the
 * press and the icons.
 */
export type EditionItemProps = Omit<BaseItemWithImageProps, 'item' | 'onPress' | 'badgeText' | 'children'> & {
  edition?: Edition
  onItemPress?: (edition: Edition) => void
  icons?: readonly CardIcon[]
  iconBoxStyle?: StyleProp<ViewStyle>
  /** The front page of its newest issue. */
  showThumbnail?: boolean
}

/**
 * The icons lie in a layer over the whole card. That layer takes no touches itself, so a press
 * between the icons still reaches the card and calls `onItemPress` with the edition, not with the
 * issue that is drawn.
 */
export function EditionItem({
  edition,
  onItemPress,
  icons = [],
  iconBoxStyle,
  showThumbnail = true,
  style,
  imageParentStyle,
  ...props
}: EditionItemProps) {
  // No edition, or one without a valid issue, draws nothing at all.
  const item = edition && EditionsHelper.getFirstValidIssue([edition])
  if (!item) return null
  const Frame = showThumbnail ? BaseItemWithImage : BaseItem
  // Spreading `false` adds no props, so the frame without a picture gets none of these.
  // `imageParentStyle` is taken out of the props above for the same reason: it would reach that
  // frame with the rest.
  const picture = showThumbnail && {
    imageParentStyle: [cardLook.image, imageParentStyle],
    showGradient: icons.length > 0,
  }
  // `picture` comes after the caller's props, so with a thumbnail the gradient depends on there
  // being icons, whatever the caller passes. `hasButtons` is true as soon as one icon can be
  // pressed by itself.
  return (
    <Css classes={['opt-edition-item-back-container']}>
      <Frame
        {...props}
        {...picture}
        item={item}
        cssPrefix="edition-card"
        badgeText={edition.getLabel()}
        hasButtons={icons.some(({ button }) => button)}
        onPress={() => onItemPress?.(edition)}
        style={[cardLook.frame, style]}
      >
        <View pointerEvents="box-none" style={styles.icons}>
          {icons.map(icon => (
            <IconBox key={icon.name} {...icon} style={[styles.box, iconBoxStyle]} />
          ))}
        </View>
      </Frame>
    </Css>
  )
}

/**
 * An icon without a button lets touches through to the card below, so pressing it does what the
 * card does. One with a button has its own label and its own action.
 */
function IconBox({ Icon, button, style }: CardIcon & { style: StyleProp<ViewStyle> }) {
  const icon = <Css classes={['opt-edition-item-icon']}>{Icon}</Css>
  if (!button) {
    return (
      <View pointerEvents="none" style={style}>
        {icon}
      </View>
    )
  }
  return (
    <VelmoraButton aria-label={button.label} onPress={button.onPress} style={style}>
      {icon}
    </VelmoraButton>
  )
}

const styles = StyleSheet.create({
  icons: {
    ...StyleSheet.absoluteFill,
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignContent: 'center',
    alignItems: 'center',
    justifyContent: 'center',
  },
  box: {
    width: 50,
    height: 50,
    margin: 2,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: CARD_RADIUS,
    backgroundColor: colors.white,
    boxShadow: '0 1px 3px rgba(0, 0, 0, 0.3)',
  },
})
