/** A category to choose that lies beneath another one. */
import { StyleSheet, View } from 'react-native'
import { getRssIndex, strings } from '../../../../lib/core/Services'
import { ColorUtils } from '../../../../lib/utils/ColorUtils'
import { colors } from '../../../../lib/utils/colors'
import { VelmoraCheckBox } from '../../../settings/rows/VelmoraCheckBox'
import { Css } from '../../../shared/css/Css'
import { FontText } from '../../../shared/css/FontText'
import type { CategoryItem } from './mergeCategories'
import { Separator, TouchArea } from './rowParts'

type CategoryRowProps = { item: CategoryItem; label: string; isSelected: boolean; onPress: () => void }

/**
 * The touch area comes first and so lies beneath the rest. Label and counter let presses through
 * by their pointerEvents, so a press on them reaches it. The check box has the same handler, and
 * either way a press calls onPress.
 */
export function CategoryRow({ item, label, isSelected, onPress }: CategoryRowProps) {
  const { supportColor = colors.black, menuBackgroundColor = colors.white } = getRssIndex()
  // The label's colour is worked out from this ground and not from the support colour, so it stays
  // readable in both states. When the row is chosen, the ground and the filled box have the same
  // colour, and only the white border sets the box apart.
  const backgroundColor = isSelected ? supportColor : menuBackgroundColor
  return (
    <>
      <Css classes={['my-home-config-line-child']}>
        <View style={[styles.row, { backgroundColor }]}>
          <TouchArea onPress={onPress} />
          <VelmoraCheckBox
            checked={isSelected}
            onPress={onPress}
            aria-label={label}
            style={styles.checkBox}
            uncheckedStyle={{ backgroundColor: colors.transparent, borderColor: colors.black }}
            checkedStyle={{ backgroundColor: supportColor, borderColor: colors.white }}
            checkStyle={{ color: ColorUtils.determineTextColor(supportColor) }}
          />
          <Css classes={['my-home-config-line-child-text']}>
            <FontText
              numberOfLines={1}
              adjustsFontSizeToFit
              style={[styles.label, { color: ColorUtils.determineTextColor(backgroundColor) }]}
            >
              {label}
            </FontText>
          </Css>
          <Css classes={['my-home-config-line-child-counter']}>
            <FontText style={[styles.counter, { color: isSelected ? colors.white : colors.black }]}>
              {strings('article_count', { count: item.articlesCount })}
            </FontText>
          </Css>
        </View>
      </Css>
      <Separator />
    </>
  )
}

/**
 * The margin of 0 holds for three sides of the box. The more specific marginEnd wins at the end
 * and keeps the label 16 away.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', paddingVertical: 16, paddingStart: 16, paddingEnd: 16 },
  checkBox: { width: 30, height: 30, margin: 0, marginEnd: 16 },
  label: { flex: 1, fontSize: 16, pointerEvents: 'none' },
  counter: { fontSize: 18, pointerEvents: 'none' },
})
