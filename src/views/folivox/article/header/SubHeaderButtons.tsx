/** The row of buttons above an article or the index: one group at each end, in places of equal size. */
import type { ReactNode } from 'react'
import { StyleSheet, View } from 'react-native'
import type { Icon } from '../../../../lib/buttons/models/Icon'
import { CssUtils } from '../../../../lib/utils/CssUtils'
import { PlatformUtils } from '../../../../lib/utils/PlatformUtils'
import { Css } from '../../../shared/css/Css'
import { HEADER_BUTTON_SIZE, HEADER_HEIGHT, HEADER_PARENT_BUTTON_SIZE } from '../../../shared/css/layout'
import { getButtonsInSlot, getButtonsInSlotFromEnd } from './buttonSlots'

const SLOT_CLASS = 'folivox-article-buttons-slot'

export type SubHeaderButtonsProps<Button extends Icon> = {
  leftButtons?: readonly Button[]
  rightButtons?: readonly Button[]
  renderButton: (button: Button) => ReactNode
  /** Of the header. */
  width: number
  /** Of the buttons. */
  cssButtonClasses?: readonly string[]
}

/**
 * Places are filled from both ends and the rest is made up of empty ones, which keeps the groups
 * apart.
 */
export function SubHeaderButtons<Button extends Icon>({
  leftButtons = [],
  rightButtons = [],
  renderButton,
  width,
  cssButtonClasses = [],
}: SubHeaderButtonsProps<Button>) {
  // Only a number from the style counts; a width in per cent is a string and gives way to the
  // default.
  const size = numberOr(Css.getStyleByCssClasses([SLOT_CLASS]).width, HEADER_PARENT_BUTTON_SIZE)
  // On tablets the row is drawn in by the space beside a button in its place: with places of 60
  // and buttons of 40 that is (60 − 40) / 2 = 10 on each side.
  const margin = PlatformUtils.isTablet() ? (size - buttonWidth(cssButtonClasses)) / 2 : 0
  const left = getButtonsInSlot(leftButtons)
  const right = getButtonsInSlotFromEnd(rightButtons)
  // With a width of 400, margins of 10 and places of 60, floor(380 / 60) = 6 places fit; 1 on the
  // left and 3 on the right leave 2 free. It can fall below zero when there are too many buttons,
  // hence the `Math.max` below; the places then shrink.
  const free = Math.floor((width - 2 * margin) / size) - left.length - right.length
  // Without buttons the toolbar stays but has no height, so it takes no room in the header.
  const isEmpty = left.length + right.length === 0
  const slots = isEmpty ? [] : [...left, ...Array.from({ length: Math.max(0, free) }, () => []), ...right]
  return (
    <Css classes={['folivox-header-buttons']}>
      <View
        role="toolbar"
        style={[styles.row, { height: isEmpty ? 0 : HEADER_HEIGHT, marginHorizontal: margin }]}
      >
        {slots.map((slot: Button[], place) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: a place is nothing but its number
          <Css key={place} classes={[SLOT_CLASS]}>
            <View style={[styles.slot, { width: size, height: size }]}>
              {slot.map(button => (
                <Css key={button.getAction()} classes={[`${SLOT_CLASS}-child`]}>
                  <View>{renderButton(button)}</View>
                </Css>
              ))}
            </View>
          </Css>
        ))}
      </View>
    </Css>
  )
}

/** What margins, inner spacing and borders leave of it. */
function buttonWidth(classes: readonly string[]): number {
  const style = Css.getStyleByCssClasses(classes)
  const size = { width: numberOr(style.width, HEADER_BUTTON_SIZE), height: 0 }
  // The height is a mere filler, as only the width is used. The style is handed over as a copy, so
  // the one from `Css` can't be changed on its top level.
  return CssUtils.updateSizeByApplingStyle(size, { ...style }).width
}

function numberOr(value: unknown, fallback: number): number {
  return typeof value === 'number' ? value : fallback
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-evenly' },
  slot: {
    flexDirection: 'column',
    flexShrink: 1,
    alignItems: 'center',
    justifyContent: 'flex-start',
    overflow: 'hidden',
  },
})
