/** A round button from which others fan out along an arc, over all that is beside it. Around it touches pass. */
import { type ReactNode, useEffect, useLayoutEffect, useRef, useState } from 'react'
import {
  Pressable,
  type StyleProp,
  StyleSheet,
  TouchableOpacity,
  View,
  type ViewInstance,
  type ViewStyle,
} from 'react-native'
import { transition } from '../../../../host/animation/transition'
import { moveFocusInto } from '../../../../host/modal/moveFocusInto'
import { useBackToClose } from '../../../shared/useBackToClose'

export type CircularMenuItem = {
  /** For those who don't see the icon. */
  label: string
  icon: ReactNode
  onPress: () => void
}

type CircularMenuProps = {
  items: readonly CircularMenuItem[]
  label: string
  icon: ReactNode
  buttonColor: string
  itemColor: string
  backdropColor: string
  size: number
  itemSize: number
  radius: number
  /** Where the first and the last one lie: 0 is to the right of the button, 90 below it. */
  startDegree: number
  endDegree: number
  /** Of the area in which the button has its place. */
  style?: StyleProp<ViewStyle>
}

const DURATION = 200
/** Milliseconds after a press: the reader sees what he has pressed. */
const CLOSING_DELAY = 200

/**
 * Two states carry the closing: `isOpen` says where the items should be, `isFanned` whether they
 * are mounted. Opening sets both in one render; closing drops only `isOpen`, and the items unmount
 * when `onBack` reports that their way back is done. Dropping both together would make them vanish
 * without the animation.
 */
export function CircularMenu({ items, startDegree, endDegree, ...props }: CircularMenuProps) {
  const [isOpen, setOpen] = useState(false)
  /** Items stay until they are back. */
  const [isFanned, setFanned] = useState(false)
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)
  // A pending close is dropped when the menu unmounts, as its timer would otherwise still fire.
  useEffect(() => () => clearTimeout(timer.current), [])

  // Clearing the timer comes first: a close still pending from an item's press would otherwise
  // shut a menu that the reader has meanwhile opened again.
  const turn = (open: boolean) => {
    clearTimeout(timer.current)
    setOpen(open)
    if (open) setFanned(true)
  }
  useBackToClose(isOpen, () => turn(false))
  const fan = useRef<ViewInstance>(null)
  // The items are mounted in the same render that sets `isOpen`, so there is something in the fan
  // to take the focus when this runs. What the call returns serves as the effect's cleanup on
  // closing.
  useEffect(() => (isOpen ? moveFocusInto(fan.current) : undefined), [isOpen])
  // The item acts at once and only the closing waits. A second press within the delay starts the
  // wait anew.
  const press = (item: CircularMenuItem) => {
    item.onPress()
    clearTimeout(timer.current)
    timer.current = setTimeout(() => turn(false), CLOSING_DELAY)
  }
  const { size, itemSize, buttonColor, itemColor } = props
  // Three items from 180 to 270 give (270 - 180) / 2 = 45, so they lie at 180, 225 and 270. A
  // single item divides by 1 and lies at `startDegree`; dividing by 0 would end in NaN.
  const step = (endDegree - startDegree) / Math.max(1, items.length - 1)
  return (
    <View pointerEvents="box-none" style={[StyleSheet.absoluteFill, styles.top]}>
      {isOpen && (
        <Pressable
          aria-hidden
          tabIndex={-1}
          style={[StyleSheet.absoluteFill, { backgroundColor: props.backdropColor }]}
          onPress={() => turn(false)}
        />
      )}
      <View pointerEvents="box-none" style={[styles.area, props.style]}>
        <View pointerEvents="box-none" style={{ width: size, height: size }}>
          <View ref={fan} pointerEvents="box-none" style={StyleSheet.absoluteFill}>
            {isFanned &&
              items.map((item, place) => (
                <FannedItem
                  // biome-ignore lint/suspicious/noArrayIndexKey: a press can change what the button is called
                  key={place}
                  isOut={isOpen}
                  offset={offsetAt(startDegree + place * step, props.radius)}
                  style={{ top: (size - itemSize) / 2, left: (size - itemSize) / 2 }}
                  onBack={() => setFanned(false)}
                >
                  <TouchableOpacity
                    role="button"
                    aria-label={item.label}
                    style={[styles.button, circle(itemSize, itemColor)]}
                    onPress={() => press(item)}
                  >
                    {item.icon}
                  </TouchableOpacity>
                </FannedItem>
              ))}
          </View>
          <TouchableOpacity
            role="button"
            aria-label={props.label}
            style={[styles.button, circle(size, buttonColor)]}
            onPress={() => turn(!isOpen)}
          >
            {props.icon}
          </TouchableOpacity>
        </View>
      </View>
    </View>
  )
}

type Offset = { x: number; y: number }

/**
 * On the screen y grows downwards, which is why 90 is below. With a radius of 120, 180 gives about
 * (-120, 0) and 270 about (0, -120), straight above.
 */
export function offsetAt(degree: number, radius: number): Offset {
  const angle = (degree * Math.PI) / 180
  return { x: radius * Math.cos(angle), y: radius * Math.sin(angle) }
}

type FannedItemProps = {
  isOut: boolean
  offset: Offset
  style: ViewStyle
  onBack: () => void
  children: ReactNode
}

/**
 * It starts unseen in the middle of the button, by the opacity in its style, and the effect on
 * mount sends it out.
 */
function FannedItem({ isOut, offset: { x, y }, style, onBack, children }: FannedItemProps) {
  const view = useRef<ViewInstance>(null)
  const back = useRef(onBack)
  // The parent passes a new function at each render. The ref keeps the newest at hand without
  // making it a dependency, which would start the transition again each time.
  back.current = onBack
  useLayoutEffect(() => {
    const place = isOut ? { translate: `${x}px ${y}px`, opacity: 1 } : { translate: '0 0', opacity: 0 }
    transition(view.current, place, DURATION, 'ease-out', isOut ? undefined : () => back.current())
  }, [isOut, x, y])
  return (
    <View ref={view} style={[styles.item, style]}>
      {children}
    </View>
  )
}

const circle = (size: number, backgroundColor: string) => ({
  width: size,
  height: size,
  borderRadius: size / 2,
  backgroundColor,
})

/**
 * `area` spans the full height at the end edge, so a caller's `justifyContent` decides how high
 * the button stands.
 */
const styles = StyleSheet.create({
  top: { zIndex: 1 },
  area: { position: 'absolute', top: 0, bottom: 0, end: 0, alignItems: 'flex-end' },
  item: { position: 'absolute', opacity: 0 },
  button: { alignItems: 'center', justifyContent: 'center', boxShadow: '0 1px 4px rgba(0, 0, 0, 0.4)' },
})
