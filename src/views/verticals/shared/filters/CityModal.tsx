/** Where readers type the name of a town, and choose one of those that have it. */
import { ScrollView, StyleSheet } from 'react-native'
import { type City, nameOfCity } from '../../../../lib/verticals/shared/cities'
import { VelmoraButton } from '../../../shared/buttons/VelmoraButton'
import { Css } from '../../../shared/css/Css'
import { FontText } from '../../../shared/css/FontText'
import { FontTextInput } from '../../../shared/css/FontTextInput'
import { VmModal } from '../../../shared/modal/VmModal'
import { filterStyles, LINE_HEIGHT } from './filterStyles'

/**
 * The owner holds both the text and the towns that fit it, and has to supply new suggestions when
 * the text changes.
 */
type CityModalProps = {
  isOpen: boolean
  hint: string
  borderColor: string
  input: string
  suggestions: readonly City[]
  onChangeText: (text: string) => void
  onSelect: (city: City) => void
  onClose: () => void
}

/**
 * Keeps no state: typing goes out through onChangeText and comes back as input. Choosing a town
 * calls onSelect and does not close the window, which stays until the owner sets isOpen to false.
 */
export function CityModal({
  isOpen,
  hint,
  borderColor,
  input,
  suggestions,
  onChangeText,
  onSelect,
  onClose,
}: CityModalProps) {
  const color = Css.getDefaultForegroundColor()
  // The field opens with its old text selected, so typing replaces it. The list lets a tap on a
  // town count while the keyboard is open; by default the first tap would just close the keyboard.
  // Name and zip form the key together, as a town with two zips appears twice under one name; the
  // same pair must not occur twice.
  return (
    <VmModal visible={isOpen} aria-label={hint} onClose={onClose}>
      <FontTextInput
        autoFocus
        selectTextOnFocus
        value={input}
        onChangeText={onChangeText}
        placeholder={hint}
        aria-label={hint}
        returnKeyType="search"
        style={[filterStyles.field, { borderColor }]}
      />
      <ScrollView keyboardShouldPersistTaps="handled">
        {suggestions.map(city => (
          <VelmoraButton
            key={`${nameOfCity(city)} ${city.zip}`}
            onPress={() => onSelect(city)}
            style={styles.row}
          >
            <FontText style={{ fontSize: 16, color }}>{nameOfCity(city)}</FontText>
            <FontText style={{ fontSize: 16, color }}>{city.zip}</FontText>
          </VelmoraButton>
        ))}
      </ScrollView>
    </VmModal>
  )
}

/**
 * The minimum height keeps short rows easy to press, and the free width goes between the name and
 * the zip.
 */
const styles = StyleSheet.create({
  row: {
    minHeight: LINE_HEIGHT,
    paddingHorizontal: 10,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
  },
})
