/** Filters that most readers don't need: they unfold. */
import type { ReactNode } from 'react'
import { StyleSheet } from 'react-native'
import { strings } from '../../../../lib/core/Services'
import { colors } from '../../../../lib/utils/colors'
import { VelmoraButton } from '../../../shared/buttons/VelmoraButton'
import { FontText } from '../../../shared/css/FontText'
import { VelmoraIcon, VelmoraIconType } from '../../../shared/icon/VelmoraIcon'
import { filterStyles } from './filterStyles'
import { VelmoraAccordion } from './VelmoraAccordion'

/**
 * The open state belongs to VelmoraAccordion, which hands it to this header together with the
 * toggle. The children are rendered only while it is open, so folding unmounts them and whatever
 * state they keep themselves is gone; a filter's value has to be held further up to outlast that.
 */
export function FilterAccordion({ color, children }: { color: string; children: ReactNode }) {
  return (
    <VelmoraAccordion
      header={(isOpen, toggle) => (
        <VelmoraButton
          aria-expanded={isOpen}
          onPress={toggle}
          style={[filterStyles.button, styles.header, { backgroundColor: color }]}
        >
          <FontText style={[filterStyles.buttonText, styles.title]}>
            {strings('btn_advance_filters')}
          </FontText>
          <VelmoraIcon
            type={VelmoraIconType.MATERIAL_ICONS}
            name={isOpen ? 'remove' : 'add'}
            size={18}
            color={colors.white}
          />
        </VelmoraButton>
      )}
    >
      {children}
    </VelmoraAccordion>
  )
}

/**
 * In the header's style list these come after the shared button styles, so the title's left
 * alignment wins over the centred one, and its flex pushes the icon to the far end.
 */
const styles = StyleSheet.create({
  header: { flexDirection: 'row' },
  title: { flex: 1, textAlign: 'left' },
})
