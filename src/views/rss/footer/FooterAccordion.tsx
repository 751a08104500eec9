/** A small tab on the upper edge of something that it folds away. */
import { useState } from 'react'
import { StyleSheet } from 'react-native'
import { colors } from '../../../lib/utils/colors'
import { VelmoraButton } from '../../shared/buttons/VelmoraButton'
import { Css } from '../../shared/css/Css'
import { VelmoraIcon, VelmoraIconType } from '../../shared/icon/VelmoraIcon'

type FooterAccordionProps = {
  /** What it folds away. */
  label: string
  backgroundColor?: string
  color?: string
  /** At first. */
  collapsed?: boolean
  /**
   * Receives the new state, not the one before the press.
   */
  onToggle?: (collapsed: boolean) => void
}

export function FooterAccordion({
  label,
  backgroundColor,
  color = colors.black,
  collapsed = false,
  onToggle,
}: FooterAccordionProps) {
  // The prop counts only when the tab is mounted; later changes to it are ignored. `FooterBanner`
  // takes the tab away while there is no advertisement and passes its own state when it returns,
  // so a folded banner comes back folded.
  const [isCollapsed, setCollapsed] = useState(collapsed)
  const toggle = () => {
    setCollapsed(!isCollapsed)
    onToggle?.(!isCollapsed)
  }
  return (
    <Css classes={['footer-banner-accordion-parent']}>
      <VelmoraButton
        aria-label={label}
        aria-expanded={!isCollapsed}
        onPress={toggle}
        style={[styles.tab, { backgroundColor }]}
      >
        <Css classes={['footer-banner-accordion']}>
          <VelmoraIcon
            type={VelmoraIconType.MATERIAL_COMMUNITY_ICONS}
            name={isCollapsed ? 'chevron-up' : 'chevron-down'}
            size={26}
            color={color}
          />
        </Css>
      </VelmoraButton>
    </Css>
  )
}

/**
 * Used for both the height and the negative `top`, so the tab reaches from -25 to 0 and stands
 * exactly on its container's edge. It stays in view when the container is folded to a height of 0,
 * as long as that container does not clip.
 */
const HEIGHT = 25

const styles = StyleSheet.create({
  tab: {
    position: 'absolute',
    top: -HEIGHT,
    end: 5,
    width: 30,
    height: HEIGHT,
    alignItems: 'center',
    justifyContent: 'center',
    borderTopStartRadius: 10,
    borderTopEndRadius: 10,
    boxShadow: '0 -1px 2px rgba(0, 0, 0, 0.2)',
  },
})
