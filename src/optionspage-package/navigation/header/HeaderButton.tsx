/** The round buttons at both ends of the header. */
import type { ComponentType } from 'react'
import { StyleSheet, View, type ViewStyle } from 'react-native'
import { EventRegister } from '../../../lib/core/EventRegister'
import { strings } from '../../../lib/core/Services'
import { VelmoraButton } from '../../../views/shared/buttons/VelmoraButton'
import { Css } from '../../../views/shared/css/Css'
import { Events } from '../../Events'
import { IcClose, IcMenu } from '../../icons/icons'
import type { SvgProps } from '../../icons/Svg'
import { VmImageIcon } from '../../icons/VmImageIcon'
import { CssHelper } from '../../style/CssHelper'
import { NavigationConfig } from '../NavigationConfig'

/**
 * Colours chosen by whoever draws the header. Styles found for the CSS classes take precedence
 * over both.
 */
type ButtonProps = { backgroundColor?: string; iconColor?: string }
type HeaderButtonProps = ButtonProps & {
  /** In the names of its classes. */
  name: 'hamburger' | 'close'
  label: string
  Icon: ComponentType<SvgProps>
  onPress: () => void
}

/**
 * Asks for the drawer's state at the moment of the press, not when rendering, since a change in
 * NavigationConfig doesn't redraw the button. It relies on setDrawerState being kept up to date;
 * otherwise a press would ask for the state the drawer is already in.
 */
export function HamburgerButton(props: ButtonProps) {
  const toggle = () =>
    NavigationConfig.isDrawerOpened() ? NavigationConfig.closeDrawer() : NavigationConfig.openDrawer()
  return (
    <HeaderButton {...props} name="hamburger" label={strings('btn_more')} Icon={IcMenu} onPress={toggle} />
  )
}

/**
 * Only announces the wish to close. What then happens is up to those who listen for the event, so
 * the button needs to know nothing of the host.
 */
export function CloseButton(props: ButtonProps) {
  const close = () => EventRegister.emit(Events.ON_CLOSE)
  return <HeaderButton {...props} name="close" label={strings('btn_close')} Icon={IcClose} onPress={close} />
}

/** Keeps the place of a button that isn't there. */
export function PlaceHolderButton({ backgroundColor }: Pick<ButtonProps, 'backgroundColor'>) {
  // Shares the button style, so it takes up the same 50 by 50 and the rest of the header doesn't
  // shift.
  return (
    <Css classes={['opt-placeholder']}>
      <View style={[styles.button, { backgroundColor }]} />
    </Css>
  )
}

/**
 * Draws both buttons; they differ in name, label, icon and action. The name becomes part of the
 * classes: close gives opt-close-parent for the area and opt-close for the icon.
 */
function HeaderButton({ name, label, Icon, backgroundColor, iconColor, onPress }: HeaderButtonProps) {
  // Goes last in the style list, so a rule for these classes can replace the size and the
  // background given by props.
  const area = CssHelper.getStyleObjByCssClasses(['opt-button-parent', `opt-${name}-parent`])
  // Used twice: as the style of the icon's box, and for its colour, which is passed as the fill
  // because the drawing takes its colour from there. iconColor counts only when the classes set
  // none.
  const icon = CssHelper.getStyleObjByCssClasses(['opt-button', `opt-${name}`])
  return (
    <VelmoraButton
      aria-label={label}
      onPress={onPress}
      style={[styles.button, { backgroundColor }, area as ViewStyle]}
    >
      <VmImageIcon
        style={[styles.icon, icon]}
        DefaultComponent={<Icon width={30} height={30} fill={String(icon.color || iconColor)} />}
      />
    </VelmoraButton>
  )
}

/**
 * A radius of 100 is more than half of the 50 wide button, so it comes out as a circle.
 */
const styles = StyleSheet.create({
  button: { width: 50, height: 50, borderRadius: 100, alignItems: 'center', justifyContent: 'center' },
  icon: { margin: 5 },
})
