/** One row of a bottom sheet. */
import type { ReactNode } from 'react'
import { PixelRatio, type StyleProp, StyleSheet, type TextStyle, View, type ViewStyle } from 'react-native'
import { colors } from '../../../lib/utils/colors'
import { JSUtils } from '../../../lib/utils/JSUtils'
import { VelmoraButton } from '../buttons/VelmoraButton'
import { FontText } from '../css/FontText'
import { useRowFocus } from '../shortcuts/useRowFocus'

export type BottomSheetOption = {
  title: string
  icon?: ReactNode
  onPress?(): void
  /** Acts only once the sheet is gone: for what opens another window. */
  waitModalHide?: boolean
  style?: StyleProp<ViewStyle>
  containerStyle?: StyleProp<ViewStyle>
  textStyle?: StyleProp<TextStyle>
}

type SheetOptionProps = {
  option: BottomSheetOption
  /** Marked by keys or voice. */
  focusedOption?: BottomSheetOption
  onFocusChange(option: BottomSheetOption, isFocused: boolean): void
  hasDivider: boolean
  textStyle?: StyleProp<TextStyle>
  onPress(option: BottomSheetOption): void
}

export function SheetOption({
  option,
  focusedOption,
  onFocusChange,
  hasDivider,
  textStyle,
  onPress,
}: SheetOptionProps) {
  const isFocused = focusedOption !== undefined && JSUtils.areEqualShallow(option, focusedOption)
  const rowFocus = useRowFocus(isFocused, hasFocus => onFocusChange(option, hasFocus))
  return (
    <View style={option.containerStyle}>
      <VelmoraButton {...rowFocus} activeOpacity={0.5} onPress={() => onPress(option)}>
        <View style={[styles.row, option.style, isFocused && styles.focused]}>
          {option.icon}
          <FontText style={[styles.label, textStyle, option.textStyle, isFocused && styles.focusedLabel]}>
            {option.title}
          </FontText>
        </View>
      </VelmoraButton>
      {hasDivider && <View style={[styles.divider, { height: 1 / PixelRatio.get() }]} />}
    </View>
  )
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', height: 48, paddingHorizontal: 16 },
  focused: { backgroundColor: colors.keyboardHighlight },
  focusedLabel: { color: colors.black },
  label: { paddingHorizontal: 32, color: '#000' },
  divider: { width: '100%', marginTop: 7, marginBottom: 8, backgroundColor: '#CCCCCC' },
})
