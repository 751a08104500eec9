/** A line under which others fold open. */
import { type ReactNode, useEffect, useRef, useState } from 'react'
import { Animated, StyleSheet, View } from 'react-native'
import { VelmoraButton } from '../../../views/shared/buttons/VelmoraButton'
import { Css } from '../../../views/shared/css/Css'
import { useInert } from '../../../views/shared/useInert'
import { IcChevronDown, IcChevronUp } from '../../icons/icons'
import { VmImageIcon } from '../../icons/VmImageIcon'
import { LiveConfig } from '../../settings/LiveConfig'
import { ANIMATION_DURATION, CARD_RADIUS } from '../../style/commonStyles'

type Classes = readonly string[]

type CollapseLineProps<Child> = {
  /** What its button folds open, in words. */
  label: string
  /**
   * Colours the line as the current one. It has no bearing on whether the line is open.
   */
  lineActive: boolean
  /**
   * When empty, neither the chevron nor the box for children is drawn, and the line is a plain
   * row.
   */
  lineChildren: readonly Child[]
  /** A new value folds the line, or opens it. */
  lineCollapsed: boolean
  /** How far its children stand in. */
  lineLevel: number
  css: {
    key: string
    classesContainer: Classes
    classesIconContainer: Classes
    classesIcon: Classes
    classesChildrenContainer: Classes
  }
  renderLineLeft: () => ReactNode
  renderLineChild: (child: Child) => ReactNode
  /**
   * Gets the state the line is about to take, not the one it leaves.
   */
  onToggle: (isCollapsed: boolean) => void
}

/**
 * The fixed height of a line, also used as the first guess for each child, so the styles and the
 * height sum below must share it.
 */
export const COLLAPSE_ITEM_HEIGHT = 50
/**
 * Multiplied by lineLevel: children at level 2 stand in by 20.
 */
const INDENT = 10

/**
 * Keeps its own folded state, which the owner can overrule with a new lineCollapsed. That state
 * sets a target height, the height is animated, and the container clips whatever lies beyond it.
 */
export function CollapseLine<Child>({
  label,
  lineActive,
  lineChildren,
  lineCollapsed,
  lineLevel,
  css,
  renderLineLeft,
  renderLineChild,
  onToggle,
}: CollapseLineProps<Child>) {
  // The last value the owner gave, kept apart from the current state. Comparing the two tells a
  // new order from a plain redraw, so a redraw with the same value doesn't undo what the user
  // folded.
  const [given, setGiven] = useState(lineCollapsed)
  const [isCollapsed, setCollapsed] = useState(lineCollapsed)
  // Set while rendering and not in an effect, so React renders again at once and the old state
  // never reaches the screen. Updating given is what ends the repetition.
  if (given !== lineCollapsed) {
    setGiven(lineCollapsed)
    setCollapsed(lineCollapsed)
  }
  // As high as the lines will be, until they have been measured.
  const [childrenHeight, setChildrenHeight] = useState(COLLAPSE_ITEM_HEIGHT * lineChildren.length)
  // Three unmeasured children give 50 + 150 = 200 when open, and 50 when folded. If a child opens
  // in turn, onLayout reports the taller box and this line grows with it.
  const height = useMovingHeight(COLLAPSE_ITEM_HEIGHT + (isCollapsed ? 0 : childrenHeight))
  // Folded children stay mounted and are merely clipped, which is why the state is passed on here:
  // being out of sight alone wouldn't keep focus away from them.
  const children = useInert(isCollapsed)
  const toggle = () => {
    // The owner is told before the line redraws, so what it notes in its own data is already there
    // when renderLineChild runs again.
    onToggle(!isCollapsed)
    setCollapsed(!isCollapsed)
  }

  const { key: cssKey } = css
  // For the chevron active means open, while for the container and the children's box it means
  // that the line is the current one.
  const fold = { cssKey, toggle: true, active: !isCollapsed }
  const Chevron = isCollapsed ? IcChevronDown : IcChevronUp
  const color = lineActive ? LiveConfig.getForegroundColor() : Css.getDefaultForegroundColor()
  return (
    <Css
      classes={['opt-collapse-item-container', ...css.classesContainer]}
      cssKey={cssKey}
      active={lineActive}
    >
      <Animated.View style={[styles.container, { height }]}>
        <View
          style={[
            styles.line,
            lineActive && [styles.active, { backgroundColor: LiveConfig.getSupportColor() }],
          ]}
        >
          {renderLineLeft()}
          {lineChildren.length > 0 && (
            <Css classes={['opt-collapse-icon-container', ...css.classesIconContainer]} {...fold}>
              <VelmoraButton
                style={styles.fold}
                aria-label={label}
                aria-expanded={!isCollapsed}
                onPress={toggle}
              >
                <Css classes={['opt-collapse-icon', ...css.classesIcon]} {...fold}>
                  <VmImageIcon
                    style={styles.icon}
                    DefaultComponent={<Chevron width={25} height={25} fill={color} />}
                  />
                </Css>
              </VelmoraButton>
            </Css>
          )}
        </View>
        {lineChildren.length > 0 && (
          <Css
            classes={['opt-collapse-children', ...css.classesChildrenContainer]}
            cssKey={cssKey}
            active={lineActive}
          >
            <View
              ref={children}
              style={{ marginStart: INDENT * lineLevel }}
              onLayout={({ nativeEvent: { layout } }) => setChildrenHeight(layout.height)}
            >
              {lineChildren.map(renderLineChild)}
            </View>
          </Css>
        )}
      </Animated.View>
    </Css>
  )
}

/** Goes to each new height from where it is. */
function useMovingHeight(height: number): Animated.Value {
  // Made once and kept for the life of the line. It starts at the folded height, so a line that is
  // open from the outset unfolds when it first appears.
  const [shown] = useState(() => new Animated.Value(COLLAPSE_ITEM_HEIGHT))
  // Where the last animation was headed. A line that begins folded already matches it and starts
  // none.
  const target = useRef(COLLAPSE_ITEM_HEIGHT)
  useEffect(() => {
    if (height === target.current) return
    target.current = height
    // Starting on the same value takes over from an animation still running, so a quick second
    // press turns round midway. The native driver can't animate height, so it has to stay off.
    Animated.timing(shown, { toValue: height, duration: ANIMATION_DURATION, useNativeDriver: false }).start()
  }, [shown, height])
  return shown
}

const styles = StyleSheet.create({
  container: { overflow: 'hidden' },
  line: { flexDirection: 'row', height: COLLAPSE_ITEM_HEIGHT },
  active: { marginEnd: 10, borderTopEndRadius: CARD_RADIUS, borderBottomEndRadius: CARD_RADIUS },
  fold: { width: 45, alignItems: 'center', justifyContent: 'center' },
  icon: { width: 30, height: 30 },
})
