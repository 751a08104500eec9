/** A round button over a list. It unfolds a column of others, each of which offers the next of its values. */
import { useState } from 'react'
import { Pressable, StyleSheet, View } from 'react-native'
import { strings } from '../../../../lib/core/Services'
import { VelmoraButton } from '../../../shared/buttons/VelmoraButton'
import { Css } from '../../../shared/css/Css'
import { FontText } from '../../../shared/css/FontText'
import { VelmoraIcon, VelmoraIconType } from '../../../shared/icon/VelmoraIcon'
import { useBackToClose } from '../../../shared/useBackToClose'
import { inkOf } from '../inkOf'

export type ActionButtonValue = {
  value: unknown
  title: string
  /** A glyph of Font Awesome 5. */
  icon: string
  /** Solid in place of outlined. */
  solid?: boolean
  /**
   * Belongs to the value that is offered, not to the current one. It marks the button as pressed
   * and swaps the colours of its circle.
   */
  isActive?: boolean
}

/**
 * The list can't be empty, so there is something to offer in any case. The current value is found
 * by strict equality: an object has to be the same instance, not just an equal one. The callback
 * gets the offered value, and the column moves on only when the caller passes that back as
 * current.
 */
export type ActionButtonGroup = {
  values: readonly [ActionButtonValue, ...ActionButtonValue[]]
  current: unknown
  callback: (value: unknown) => void
}

type ActionButtonListProps = {
  buttons: readonly ActionButtonGroup[]
  color: string
  availableHeight?: number
  offsetY?: number
  /** Over the list, while the column is unfolded. */
  bgColor?: string
}

const OFFSET_Y = 30
const MINIMUM_BUTTON_SIZE = 30
const MAXIMUM_BUTTON_SIZE = 56
const SPACING_TO_SIZE_RATIO = 4

/**
 * Shares the height, less the offset at both ends, among the groups and the main button, each with
 * a gap of a quarter of its size. Three groups in 250 points give (250 - 60) / (4 * 1.25) = 38.
 * With 400 points it would be 68, which is cut to 56; with a height of 0 the result is negative
 * and is raised to 30, even if the column then doesn't fit.
 */
export function buttonSizeFor(groups: number, availableHeight: number, offsetY = OFFSET_Y): number {
  const share = 1 + 1 / SPACING_TO_SIZE_RATIO
  const size = (availableHeight - 2 * offsetY) / ((1 + groups) * share)
  return Math.min(MAXIMUM_BUTTON_SIZE, Math.max(MINIMUM_BUTTON_SIZE, size))
}

/** After the last value comes the first. */
export function offeredValue({ values, current }: ActionButtonGroup): ActionButtonValue {
  // A current value that isn't in the list gives -1, and so the first value is offered. With three
  // values and the last one current, (2 + 1) % 3 is 0. A single value offers itself.
  return values[(values.findIndex(({ value }) => value === current) + 1) % values.length] ?? values[0]
}

export function ActionButtonList({
  buttons,
  color,
  availableHeight = 0,
  offsetY = OFFSET_Y,
  bgColor,
}: ActionButtonListProps) {
  // The hooks stand before the early return because React needs the same ones on each render, also
  // when the buttons come or go.
  Css.use()
  const [isOpen, setOpen] = useState(false)
  useBackToClose(isOpen, () => setOpen(false))
  if (buttons.length === 0) return null

  const size = buttonSizeFor(buttons.length, availableHeight, offsetY)
  const circle = { width: size, height: size, borderRadius: size / 2 }
  // The gap is the same quarter of the size that buttonSizeFor has reckoned with; both must use
  // the one ratio.
  const column = { bottom: offsetY, gap: size / SPACING_TO_SIZE_RATIO }
  const ground = Css.getDefaultBackgroundColor()
  const ink = inkOf(color)
  return (
    <>
      {isOpen && (
        <Pressable
          tabIndex={-1}
          aria-hidden
          onPress={() => setOpen(false)}
          style={[StyleSheet.absoluteFill, { backgroundColor: bgColor }]}
        />
      )}
      <View style={[styles.column, column]} pointerEvents="box-none">
        <VelmoraButton
          aria-label={strings('btn_more')}
          aria-expanded={isOpen}
          onPress={() => setOpen(!isOpen)}
          style={[styles.circle, circle, { backgroundColor: ink }]}
        >
          <VelmoraIcon
            type={VelmoraIconType.MATERIAL_ICONS}
            name={isOpen ? 'close' : 'add'}
            size={size / 2}
            color={ground}
          />
        </VelmoraButton>
        {isOpen &&
          buttons.map(group => {
            // Worked out anew on each render, so the button follows the group's current value. The
            // title is its key, so the values offered at the same time need different titles.
            const { value, title, icon, solid, isActive } = offeredValue(group)
            return (
              <VelmoraButton
                key={title}
                aria-pressed={isActive}
                onPress={() => {
                  // Folds the column before the caller acts, so it is closed whatever the callback
                  // does.
                  setOpen(false)
                  group.callback(value)
                }}
                style={styles.item}
              >
                <FontText
                  style={[styles.title, { backgroundColor: ground, color: Css.getDefaultForegroundColor() }]}
                >
                  {title}
                </FontText>
                <View style={[styles.circle, circle, { backgroundColor: isActive ? ground : ink }]}>
                  <VelmoraIcon
                    type={VelmoraIconType.FONT_AWESOME_5}
                    name={icon}
                    solid={solid}
                    color={isActive ? ink : ground}
                    style={{ fontSize: Math.min(20, size / 2) }}
                  />
                </View>
              </VelmoraButton>
            )
          })}
      </View>
    </>
  )
}

/**
 * The column is reversed: the main button comes first in the tree but lies at the bottom, and the
 * others grow upwards from it. With box-none the column itself takes no touches, so those beside
 * the buttons reach what lies behind.
 */
const styles = StyleSheet.create({
  column: { position: 'absolute', end: 20, flexDirection: 'column-reverse', alignItems: 'flex-end' },
  circle: { alignItems: 'center', justifyContent: 'center', boxShadow: '0 2px 6px rgba(0, 0, 0, 0.4)' },
  item: { flexDirection: 'row', alignItems: 'center' },
  title: {
    marginEnd: 10,
    paddingHorizontal: 10,
    paddingVertical: 6,
    borderRadius: 5,
    overflow: 'hidden',
    fontSize: 14,
  },
})
