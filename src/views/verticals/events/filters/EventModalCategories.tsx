/** What kinds of events to look for: marks that publishers give them, and the service's categories. */
import { StyleSheet, Switch, View } from 'react-native'
import { strings } from '../../../../lib/core/Services'
import { Type } from '../../../../lib/style/fonts'
import type { Category } from '../../../../lib/verticals/events/eventRecords'
import type { EventFilters, EventLabel } from '../../../../lib/verticals/events/eventSearch'
import { Css } from '../../../shared/css/Css'
import { FontText } from '../../../shared/css/FontText'
import { Categories } from './Categories'
import { Choice } from './Choice'

/**
 * Just the two fields that this dialog deals with. The screen can pass its whole filters as the
 * value, since they contain both.
 */
type Kinds = Pick<EventFilters, 'categories' | 'labels'>

type EventModalCategoriesProps = {
  value: Kinds
  color: string
  labels: readonly EventLabel[]
  categories: readonly Category[]
  /**
   * Called with only the field that has changed, so the owner must merge it into its filters.
   * Putting it in their place would lose the categories whenever a label is switched.
   */
  onChange: (kinds: Partial<Kinds>) => void
  /** Back to what the last search had. */
  onCancel: () => void
}

export function EventModalCategories({
  value,
  color,
  labels,
  categories,
  onChange,
  onCancel,
}: EventModalCategoriesProps) {
  // Labels and categories are counted together: two labels and three categories make the button
  // say 5. A count of 0 is passed on as an empty text, for which `Choice` puts its word for all.
  const count = value.labels.length + value.categories.length
  return (
    <Choice
      label={strings('selected_categories')}
      value={count > 0 ? String(count) : ''}
      color={color}
      onCancel={onCancel}
    >
      {labels.map(({ name, label }) => (
        <View key={label} style={styles.row}>
          <FontText type={Type.medium} style={[styles.name, { color: Css.getDefaultForegroundColor() }]}>
            {name}
          </FontText>
          <Switch
            aria-label={name}
            value={value.labels.includes(label)}
            onValueChange={isOn => onChange({ labels: withOne(value.labels, label, isOn) })}
          />
        </View>
      ))}
      <Categories
        categories={categories}
        selected={value.categories}
        color={color}
        onChange={categories => onChange({ categories })}
      />
    </Choice>
  )
}

/**
 * Returns a new array and leaves the given one alone, as it belongs to the owner's state.
 * Switching on adds without looking for the label first, which relies on the switch having been
 * off, that is, on the label not being in the list yet.
 */
const withOne = (labels: readonly string[], label: string, isOn: boolean) =>
  isOn ? [...labels, label] : labels.filter(other => other !== label)

const styles = StyleSheet.create({
  row: { minHeight: 44, paddingHorizontal: 10, flexDirection: 'row', alignItems: 'center', gap: 10 },
  name: { flex: 1, fontSize: 16 },
})
