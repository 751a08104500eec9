/** What stands over a section of the settings: its title, and a square button beside it. */
import { View } from 'react-native'
import { strings } from '../../../lib/core/Services'
import { Type } from '../../../lib/style/fonts'
import { VelmoraButton } from '../../shared/buttons/VelmoraButton'
import { Css } from '../../shared/css/Css'
import { FontText } from '../../shared/css/FontText'
import { VelmoraIcon, VelmoraIconType } from '../../shared/icon/VelmoraIcon'
import { Heading } from '../../shared/screen/Heading'
import { styles } from './SettingPanelStyles'

type HeaderProps = {
  label: string
  /** Whether the section's rows are there, where a press folds them away. */
  isOpen?: boolean
  onPress?: () => void
}

/**
 * Without `onPress` the title is plain text in a view, and with it a button that folds the
 * section. Leave `isOpen` out for a section that doesn't fold: `aria-expanded` is then undefined
 * and no state is announced.
 */
export function SettingHeader({ label, isOpen, onPress }: HeaderProps) {
  Css.use()
  // Two different components: when `onPress` appears or goes away, React mounts the title anew.
  const Area = onPress ? VelmoraButton : View
  return (
    <Heading level={2}>
      <Css classes={['settings-header-parent']}>
        <Area
          onPress={onPress}
          aria-expanded={isOpen}
          style={[styles.rowHeader, { flex: 1, backgroundColor: Css.getDefaultBackgroundColor() }]}
        >
          <Css classes={['settings-header-text']}>
            <FontText
              type={Type.bold}
              style={[styles.headerText, { color: Css.getDefaultForegroundColor() }]}
            >
              {label.toUpperCase()}
            </FontText>
          </Css>
        </Area>
      </Css>
    </Heading>
  )
}

type AccordionProps = { collapsed?: boolean; onPress: () => void }

/** The title beside it does the same and has a name: screen readers pass this one over. */
export function SettingHeaderAccordion({ collapsed = false, onPress }: AccordionProps) {
  // `collapsed` is the opposite of the header's `isOpen`, and the arrow points where the rows will
  // go: down to unfold, up to fold. Hiding and `focusable` belong together, or the keyboard would
  // stop at a button without a name.
  return (
    <SquareButton
      name={collapsed ? 'chevron-down' : 'chevron-up'}
      onPress={onPress}
      aria-hidden
      focusable={false}
    />
  )
}

/**
 * Shows only a glyph and, unlike the arrow, isn't hidden from screen readers, so it needs a spoken
 * name of its own.
 */
export function SettingClose({ onPress }: { onPress: () => void }) {
  return <SquareButton name="close" onPress={onPress} aria-label={strings('btn_close')} />
}

type SquareButtonProps = {
  name: string
  onPress: () => void
  'aria-label'?: string
  'aria-hidden'?: boolean
  focusable?: boolean
}

/**
 * Everything but `name` goes on to the button, so the accessibility props of both callers reach
 * it. The style follows the spread and keeps the two kinds of button alike.
 */
function SquareButton({ name, ...props }: SquareButtonProps) {
  Css.use()
  return (
    <VelmoraButton
      {...props}
      style={[styles.headerAccordionParent, { backgroundColor: Css.getDefaultBackgroundColor() }]}
    >
      <VelmoraIcon
        type={VelmoraIconType.MATERIAL_COMMUNITY_ICONS}
        name={name}
        style={[styles.headerAccordion, { color: Css.getDefaultForegroundColor() }]}
      />
    </VelmoraButton>
  )
}
