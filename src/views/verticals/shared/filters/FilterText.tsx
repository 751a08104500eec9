/*
 * Draws a text field that keeps no state: what is typed goes out through onChange and shows only
 * once the caller passes it back as value.
 */
import { strings } from '../../../../lib/core/Services'
import { FontTextInput } from '../../../shared/css/FontTextInput'
import { filterStyles, MARGIN } from './filterStyles'

type FilterTextProps = { value: string; onChange: (text: string) => void; hint?: string; borderColor: string }

/** The word to look for. */
export function FilterText({ value, onChange, hint = strings('filter_text'), borderColor }: FilterTextProps) {
  // The hint is also the label, since a placeholder vanishes with the first letter.
  return (
    <FontTextInput
      value={value}
      onChangeText={onChange}
      placeholder={hint}
      aria-label={hint}
      returnKeyType="done"
      style={[filterStyles.field, { margin: MARGIN, marginBottom: 0, borderColor }]}
    />
  )
}
