/** A row of buttons, one of which is chosen. */
import { StyleSheet, View } from 'react-native'
import { CommonSize } from '../../../host/react-native/texts/CommonSize'
import { colors } from '../../../lib/utils/colors'
import type { JobOption } from '../../../lib/verticals/jobs/jobRecords'
import { VelmoraButton } from '../../shared/buttons/VelmoraButton'
import { FontText } from '../../shared/css/FontText'
import { BORDER_RADIUS, BORDER_WIDTH, LINE_HEIGHT, MARGIN } from '../shared/filters/filterStyles'

/**
 * The text of an option is also its React key, so no two options of a row may have the same text.
 */
type FilterRadioButtonProps = {
  /** One without a value stands for the empty one. */
  options: readonly JobOption[]
  /**
   * Compared strictly with the options' values; if it matches none of them, no button is filled.
   */
  value: string
  color: string
  onChange: (value: string) => void
}

/**
 * The caller keeps the choice. A press reports the option's value, and the row changes its look
 * once that value comes back as a prop. Pressing the chosen button reports the same value again,
 * so a choice can't be taken back that way.
 */
export function FilterRadioButton({ options, value: chosen, color, onChange }: FilterRadioButtonProps) {
  return (
    <View role="radiogroup" style={[styles.row, { borderColor: color }]}>
      <CommonSize>
        {options.map(({ text, value = '' }, place) => {
          // With the value 'full', an option { text: 'Full time', value: 'full' } is filled and
          // its neighbours stay white with coloured text.
          const isChosen = value === chosen
          return (
            <VelmoraButton
              key={text}
              role="radio"
              aria-checked={isChosen}
              activeOpacity={1}
              onPress={() => onChange(value)}
              style={[
                styles.button,
                { borderColor: color, backgroundColor: isChosen ? color : colors.white },
                place > 0 && styles.next,
              ]}
            >
              <FontText
                numberOfLines={1}
                adjustsFontSizeToFit
                style={[styles.text, { color: isChosen ? colors.white : color }]}
              >
                {text}
              </FontText>
            </VelmoraButton>
          )
        })}
      </CommonSize>
    </View>
  )
}

/**
 * The row draws the outer frame and cuts the buttons off at its round corners. Buttons after the
 * first add a line at their start, so neighbours are parted by one line and not by two.
 */
const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    marginTop: MARGIN,
    marginHorizontal: MARGIN,
    borderWidth: BORDER_WIDTH,
    borderRadius: BORDER_RADIUS,
    overflow: 'hidden',
  },
  button: { flex: 1, minHeight: LINE_HEIGHT, alignItems: 'center', justifyContent: 'center' },
  next: { borderStartWidth: BORDER_WIDTH },
  text: { alignSelf: 'stretch', marginHorizontal: 3, textAlign: 'center' },
})
