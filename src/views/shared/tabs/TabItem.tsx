/** What one tab shows: a small picture, if it has one, and a line of text. */
import { type StyleProp, StyleSheet, type TextStyle, View, type ViewStyle } from 'react-native'
import type { ClassStyle } from '../../../lib/style/classTable'
import { colors } from '../../../lib/utils/colors'
import { FontText } from '../css/FontText'
import { ImageIconChooser } from '../icon/ImageIconChooser'

/** Gives the look of a tab by the record that it stands for. */
export type TabStyle<Style> = (item: unknown, focused: boolean) => StyleProp<Style>

export type TabItemProps = {
  label: string
  /** Its address. */
  icon?: string
  /** For the style functions. */
  item?: unknown
  supportColor?: string
  focused?: boolean
  style?: TabStyle<ViewStyle>
  textStyle?: TabStyle<TextStyle>
  iconStyle?: TabStyle<ClassStyle>
}

export function TabItem({
  label,
  icon,
  item,
  supportColor,
  focused = false,
  style,
  textStyle,
  iconStyle,
}: TabItemProps) {
  const accent = focused ? supportColor : undefined
  return (
    <View style={[styles.tab, style?.(item, focused)]}>
      {icon ? (
        <ImageIconChooser
          source={{ uri: icon, cache: 'reload' }}
          style={[styles.icon, iconStyle?.(item, focused)]}
          tintColor={accent}
          resizeMode="contain"
        />
      ) : undefined}
      <FontText
        numberOfLines={1}
        style={[styles.label, accent && { color: accent }, textStyle?.(item, focused)]}
      >
        {label}
      </FontText>
    </View>
  )
}

const styles = StyleSheet.create({
  tab: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: 20,
    backgroundColor: colors.white,
  },
  icon: { width: 20, height: 20, marginHorizontal: 5 },
  label: { color: colors.black },
})
