/** Opens the choice of categories, and tells how many are chosen. */
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native'
import { strings } from '../../../../lib/core/Services'
import { chosenCategories } from '../../../../lib/news/index/chosenCategories'
import { colors } from '../../../../lib/utils/colors'
import { VelmoraButton } from '../../../shared/buttons/VelmoraButton'
import { FontText, type FontTextStyle } from '../../../shared/css/FontText'
import { type IconStyle, VelmoraIcon, VelmoraIconType } from '../../../shared/icon/VelmoraIcon'
import { RSS_HEADER_HEIGHT } from '../../layouts/rssBaseStyle'

type MyHomeConfigButtonProps = {
  parentStyle?: StyleProp<ViewStyle>
  iconStyle?: IconStyle
  badgeStyle?: FontTextStyle
  onPress: () => void
}

/**
 * The badge is only drawn, so the count is also put into the button's label, after the word for
 * categories.
 */
export function MyHomeConfigButton({ parentStyle, iconStyle, badgeStyle, onPress }: MyHomeConfigButtonProps) {
  return (
    <View style={[styles.buttonContainer, parentStyle]}>
      <VelmoraButton aria-label={`${strings('str_categories')} ${countChosen()}`} onPress={onPress}>
        <VelmoraIcon type={VelmoraIconType.FONT_AWESOME_5} name="cog" size={24} style={iconStyle} />
        <MyHomeBadge style={badgeStyle} />
      </VelmoraButton>
    </View>
  )
}

/**
 * A given style replaces the usual one and isn't merged with it, so it has to bring place, colours
 * and size itself. An undefined one, as the button passes on when it gets none, leaves the usual
 * look.
 */
export function MyHomeBadge({ style = styles.badgeText }: { style?: FontTextStyle }) {
  return (
    <FontText numberOfLines={1} style={style}>
      {countChosen()}
    </FontText>
  )
}

/**
 * Read anew at each drawing, and no choice at all counts as 0. Nothing here listens for changes:
 * the number is renewed when something above draws the button again.
 */
const countChosen = (): number => chosenCategories()?.length ?? 0

/**
 * The badge sticks out of the icon's upper corner by 10 each way. The scaling happens after the
 * layout, so its least width of 20 appears as 14.
 */
const styles = StyleSheet.create({
  buttonContainer: {
    position: 'absolute',
    top: 0,
    bottom: 0,
    end: 0,
    height: RSS_HEADER_HEIGHT,
    marginVertical: 4,
    marginEnd: 8,
    justifyContent: 'center',
  },
  badgeText: {
    position: 'absolute',
    top: -10,
    end: -10,
    minWidth: 20,
    padding: 3,
    borderRadius: 50,
    overflow: 'hidden',
    textAlign: 'center',
    color: colors.white,
    backgroundColor: colors.red,
    transform: [{ scaleX: 0.7 }, { scaleY: 0.6 }],
  },
})
