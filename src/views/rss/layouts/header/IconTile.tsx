/** A row of small round buttons. When there are too many for their place, the last one unfolds the others. */
import { type ReactNode, useState } from 'react'
import { Animated, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native'
import { strings } from '../../../../lib/core/Services'
import { PlatformUtils } from '../../../../lib/utils/PlatformUtils'
import { VelmoraButton } from '../../../shared/buttons/VelmoraButton'
import { Css } from '../../../shared/css/Css'
import { type IconStyle, VelmoraIcon, VelmoraIconType } from '../../../shared/icon/VelmoraIcon'
import { ICON, ICON_PADDING, ICON_SIZE, MARGIN } from './iconMetrics'

/**
 * An icon draws itself with the colour and size that the row hands it, so that all icons of a row
 * match. The press gets the row's item.
 */
export type TileIcon<Item> = {
  component: (style: IconStyle) => ReactNode
  onPress: (item: Item) => void
  /** For screen readers. */
  title?: string
}

type IconTileProps<Item> = {
  /** What the buttons do something with. */
  item: Item
  /**
   * Their order matters: a folded row shows the first ones and hides the rest.
   */
  icons: readonly TileIcon<Item>[]
  tintColor: string
  /** For so many icons. */
  availableSpace?: number
  border?: boolean
  parentStyle?: StyleProp<ViewStyle>
}

/** Milliseconds. */
const TURN = 250

/** Of the folded row: unfolded it lies over what is beside it. */
export const iconRowWidth = (icons: number, availableSpace: number): number =>
  Math.min(icons, availableSpace) * ICON + 2 * MARGIN

export function IconTile<Item>({
  item,
  icons,
  tintColor,
  availableSpace = 1,
  border = false,
  parentStyle,
}: IconTileProps<Item>) {
  // Settled in the first render and kept while the row is mounted; a different number of icons
  // later does not bring or take away the last button.
  const [displayMore] = useState(icons.length > availableSpace)
  const [expanded, setExpanded] = useState(false)
  const [rotation] = useState(() => new Animated.Value(0))
  // The unfolding button takes one of the places itself. Four icons in a space of 2 give one icon
  // and the button; two icons in the same space are both shown without it. In a space of 1, three
  // icons leave the button alone.
  const folded = icons.slice(0, displayMore ? availableSpace - 1 : availableSpace)
  if (icons.length === 0) return null
  // `expanded` is still the value from before the press here, so an open row turns back to 0 and a
  // folded one goes to 1. The native driver can run this because only a transform is animated.
  const toggle = () => {
    setExpanded(!expanded)
    Animated.timing(rotation, { toValue: expanded ? 0 : 1, duration: TURN, useNativeDriver: true }).start()
  }
  // A plus looks the same after each quarter turn, so 135 degrees, which is 90 + 45, leaves it as
  // a cross for closing. It turns the other way where the row unfolds to the other side.
  const turned = PlatformUtils.isRTL() ? '135deg' : '-135deg'
  const rotate = rotation.interpolate({ inputRange: [0, 1], outputRange: ['0deg', turned] })
  const backgroundColor = Css.getDefaultBackgroundColor()
  return (
    <View
      style={[
        styles.row,
        { backgroundColor, borderColor: tintColor, borderWidth: border ? 0.5 : 0 },
        parentStyle,
      ]}
    >
      {(expanded ? icons : folded).map(({ component, onPress, title }, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: an icon has nothing else that tells it apart
        <VelmoraButton key={index} aria-label={title} style={styles.cell} onPress={() => onPress(item)}>
          {component({ color: tintColor, fontSize: ICON_SIZE })}
        </VelmoraButton>
      ))}
      {displayMore && (
        <VelmoraButton
          aria-label={strings('btn_more')}
          aria-expanded={expanded}
          style={styles.cell}
          onPress={toggle}
        >
          <Animated.View style={{ transform: [{ rotate }] }}>
            <VelmoraIcon
              type={VelmoraIconType.MATERIAL_ICONS}
              name="add"
              size={ICON_SIZE}
              color={tintColor}
            />
          </Animated.View>
        </VelmoraButton>
      )}
    </View>
  )
}

/**
 * Being absolute, the row pushes nothing aside when it unfolds. It hangs 15 points, half its
 * height, below the lower edge of its parent. A cell of 30 with a padding of 5 leaves 20 for the
 * icon, which is ICON_SIZE.
 */
const styles = StyleSheet.create({
  row: {
    position: 'absolute',
    end: 0,
    bottom: -ICON / 2,
    height: ICON,
    marginHorizontal: MARGIN,
    borderRadius: ICON,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
  },
  cell: {
    width: ICON,
    height: ICON,
    padding: ICON_PADDING,
    alignItems: 'center',
    justifyContent: 'center',
  },
})
