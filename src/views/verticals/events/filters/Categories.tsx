/** The service's categories. Any number of them can be chosen, and of those below each a single one. */
import { StyleSheet, View } from 'react-native'
import type { Category, CategoryRecord } from '../../../../lib/verticals/events/eventRecords'
import { VelmoraButton } from '../../../shared/buttons/VelmoraButton'
import { Css } from '../../../shared/css/Css'
import { VelmoraIcon, VelmoraIconType } from '../../../shared/icon/VelmoraIcon'
import { VelmoraAccordion } from '../../shared/filters/VelmoraAccordion'
import { inkOf } from '../../shared/inkOf'
import { ChoiceLine } from './Choice'

type CategoriesProps = {
  categories: readonly Category[]
  /** Their numbers. */
  selected: readonly number[]
  color: string
  onChange: (selected: number[]) => void
}

export function Categories({ categories, selected, color, onChange }: CategoriesProps) {
  // Gives the parent a new array and leaves `selected` as it is. With 3 and 6 chosen, a press on 6
  // gives [3], and a press on 9 gives [3, 6, 9].
  const toggle = ({ categoryId: id }: CategoryRecord) =>
    onChange(selected.includes(id) ? selected.filter(other => other !== id) : [...selected, id])
  // Takes out the chosen number among the siblings before adding the new one. If 61 and 62 stand
  // below the same category and [3, 61] is chosen, a press on 62 gives [3, 62]. The category above
  // is not touched, as its number is chosen separately through `toggle`.
  const chooseWithin = ({ content }: Category, { categoryId }: CategoryRecord) =>
    onChange([...selected.filter(id => !content.some(sibling => sibling.categoryId === id)), categoryId])

  return categories.map(category => {
    const { categoryId, content } = category
    // The row is built outside the accordion, so its press reaches the outer `toggle`, which
    // chooses. The header's own parameter of the same name unfolds, and only the button with the
    // chevron uses it.
    const row = (
      <ChoiceLine
        text={category.name}
        isChecked={selected.includes(categoryId)}
        color={color}
        onPress={() => toggle(category)}
      />
    )
    if (content.length === 0) return <View key={categoryId}>{row}</View>
    // A choice inside a folded category can't be seen, so the chevron takes the colour of the
    // service to hint at it.
    const hasChosen = content.some(({ categoryId }) => selected.includes(categoryId))
    return (
      <VelmoraAccordion
        key={categoryId}
        header={(isOpen, toggle) => (
          <View style={styles.header}>
            <VelmoraButton
              aria-label={category.name}
              aria-expanded={isOpen}
              onPress={toggle}
              style={styles.unfold}
            >
              <VelmoraIcon
                type={VelmoraIconType.MATERIAL_COMMUNITY_ICONS}
                name={isOpen ? 'chevron-up' : 'chevron-down'}
                size={24}
                color={hasChosen ? inkOf(color) : Css.getDefaultForegroundColor()}
              />
            </VelmoraButton>
            <View style={styles.full}>{row}</View>
          </View>
        )}
      >
        <View style={styles.below}>
          {content.map(child => (
            <ChoiceLine
              key={child.categoryId}
              isSingle
              text={child.name}
              isChecked={selected.includes(child.categoryId)}
              color={color}
              onPress={() => chooseWithin(category, child)}
            />
          ))}
        </View>
      </VelmoraAccordion>
    )
  })
}

/**
 * The name of a category begins at 54, from the 44 of the unfolding button and the 10 of padding
 * in the line. Those below have 54 plus the same padding and begin at 64, one step further in.
 */
const styles = StyleSheet.create({
  full: { flex: 1 },
  header: { flexDirection: 'row', alignItems: 'center' },
  unfold: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
  below: { marginStart: 54 },
})
