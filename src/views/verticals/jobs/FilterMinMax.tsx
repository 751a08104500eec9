/*
 * Two numeric inputs stand side by side and hold no state: the caller owns both texts. Whichever
 * one is edited, onChange gets the whole pair, the new text together with the other bound as last
 * rendered. Nothing is parsed or compared here, so a minimum above the maximum passes through and
 * must be caught by the caller.
 */
import { View } from 'react-native'
import { FontTextInput } from '../../shared/css/FontTextInput'
import { filterStyles, MARGIN } from '../shared/filters/filterStyles'

type FilterMinMaxProps = {
  min: string
  max: string
  hints: readonly [min: string, max: string]
  borderColor: string
  onChange: (min: string, max: string) => void
}

/** Two numbers, as they are typed. */
export function FilterMinMax({ min, max, hints, borderColor, onChange }: FilterMinMaxProps) {
  const [hintMin, hintMax] = hints
  const field = (value: string, hint: string, onChangeText: (text: string) => void) => (
    <FontTextInput
      value={value}
      onChangeText={onChangeText}
      placeholder={hint}
      aria-label={hint}
      keyboardType="numeric"
      returnKeyType="done"
      style={[filterStyles.field, { flex: 1, minWidth: 0, borderColor }]}
    />
  )
  return (
    <View style={{ flexDirection: 'row', gap: MARGIN / 2, marginTop: MARGIN, marginHorizontal: MARGIN }}>
      {field(min, hintMin, text => onChange(text, max))}
      {field(max, hintMax, text => onChange(min, text))}
    </View>
  )
}
