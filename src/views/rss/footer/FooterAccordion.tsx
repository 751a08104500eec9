/** A small tab at the edge of something that it folds away. */
import { useState } from 'react'
import { colors } from '../../../lib/utils/colors'
import { VelmoraButton } from '../../shared/buttons/VelmoraButton'
import { Css } from '../../shared/css/Css'
import { VelmoraIcon, VelmoraIconType } from '../../shared/icon/VelmoraIcon'

type FooterAccordionProps = {
  backgroundColor?: string
  color?: string
  /** At first. */
  collapsed?: boolean
  onToggle?: (collapsed: boolean) => void
}

export function FooterAccordion({
  backgroundColor,
  color = colors.black,
  collapsed = false,
  onToggle,
}: FooterAccordionProps) {
  const [isCollapsed, setCollapsed] = useState(collapsed)
  const toggle = () => {
    setCollapsed(!isCollapsed)
    onToggle?.(!isCollapsed)
  }
  return (
    <Css classes={['footer-banner-accordion-parent']}>
      <VelmoraButton
        onPress={toggle}
        aria-expanded={!isCollapsed}
        style={{ backgroundColor, alignSelf: 'center' }}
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
