/*
 * Draws the given editions as a wrapping row of coloured pills, each with a button and a label. It
 * keeps no list of its own: a press hands the edition to onTagPress, and the pill goes only when
 * the caller passes fewer tags.
 */
import { StyleSheet, View } from 'react-native'
import { strings } from '../../../lib/core/Services'
import { VelmoraButton } from '../../../views/shared/buttons/VelmoraButton'
import type { Edition } from '../../editions/Edition'
import { IcClose } from '../../icons/icons'
import { LiveConfig } from '../../settings/LiveConfig'
import { commonStyles } from '../../style/commonStyles'
import { VmText } from '../../style/VmText'

type EditionsTagsProps = { tags?: readonly Edition[]; onTagPress: (edition: Edition) => void }

/** The reader's favourites, each with a cross that takes it out. */
export function EditionsTags({ tags = [], onTagPress }: EditionsTagsProps) {
  // Both colours come from the settings as a pair, so that the text stands out from the pill.
  const [backgroundColor, color] = [LiveConfig.getSupportColor(), LiveConfig.getForegroundColor()]
  // The name is the key, so no two tags may share one. Only the cross can be pressed, not the
  // label; the hitSlop widens its 16 points to as many as 14 + 16 + 14 = 44.
  return (
    <View style={styles.row}>
      {tags.map(edition => (
        <View key={edition.getName()} style={[styles.tag, commonStyles.shadow, { backgroundColor }]}>
          <VelmoraButton
            aria-label={`${strings('btn_close')}: ${edition.getLabel()}`}
            hitSlop={14}
            onPress={() => onTagPress(edition)}
          >
            <IcClose width={16} height={16} fill={color} />
          </VelmoraButton>
          <VmText style={[styles.text, { color }]}>{edition.getLabel()}</VmText>
        </View>
      ))}
    </View>
  )
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', padding: 5 },
  tag: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 5,
    margin: 5,
    paddingHorizontal: 10,
    paddingVertical: 5,
    borderRadius: 50,
  },
  text: { fontSize: 15 },
})
