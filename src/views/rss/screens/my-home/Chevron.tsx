/** Folds what lies beneath a row. */
import { StyleSheet } from 'react-native'
import { VelmoraButton } from '../../../shared/buttons/VelmoraButton'
import { Css } from '../../../shared/css/Css'
import { VelmoraIcon, VelmoraIconType } from '../../../shared/icon/VelmoraIcon'

/** Both are those of the row's text. */
type ChevronProps = { label: string; color?: string; isExpanded: boolean; onToggle: () => void }

/**
 * The icon says nothing to a screen reader, so the button carries the row's text as its label and
 * tells through aria-expanded whether the row is open.
 */
export function Chevron({ label, color, isExpanded, onToggle }: ChevronProps) {
  return (
    <Css classes={['my-home-config-chevron']}>
      <VelmoraButton aria-label={label} aria-expanded={isExpanded} onPress={onToggle} style={styles.chevron}>
        <Css classes={['my-home-config-chevron-icon']}>
          <VelmoraIcon
            type={VelmoraIconType.MATERIAL_COMMUNITY_ICONS}
            name={isExpanded ? 'chevron-up' : 'chevron-down'}
            size={40}
            style={{ color }}
          />
        </Css>
      </VelmoraButton>
    </Css>
  )
}

/**
 * Pinned to the top, bottom and end of its parent, the button can be pressed over the full height
 * of the row, however high that is.
 */
const styles = StyleSheet.create({
  chevron: {
    position: 'absolute',
    end: 0,
    top: 0,
    bottom: 0,
    justifyContent: 'center',
    paddingHorizontal: 10,
  },
})
