/** The row at the top of a screen: something at its start, in its middle and at its end. */
import type { ReactNode } from 'react'
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native'
import { type GradientProps, LinearGradient } from '../../../host/gradient/LinearGradient'
import { DeviceUtils } from '../../../lib/utils/DeviceUtils'
import { PlatformUtils } from '../../../lib/utils/PlatformUtils'
import { Css } from '../css/Css'
import { Bars } from '../screen/Bars'
import { velmoraSafeAreaFrame, velmoraSafeAreaInsets } from '../screen/SafeArea'
import { StyleUtils } from '../screen/StyleUtils'

type ActionBarProps = {
  backgroundColor?: string
  left?: ReactNode
  center?: ReactNode
  right?: ReactNode
  /**
   * Goes over the bar's other styles, so it can replace even the width and margins worked out
   * here. Its background colour is also used for the unsafe top.
   */
  style?: StyleProp<ViewStyle>
  /** Keeps out of the unsafe edges, and colours them. */
  considerSafeArea?: boolean
  /** The same for the top alone. */
  considerSafeAreaTop?: boolean
}

/**
 * The bar is moved below the top inset by a margin, which leaves a strip above it that the bar's
 * own background doesn't reach. Bars colours that strip, and a gradient is drawn a second time
 * over it.
 */
export function ActionBar({
  backgroundColor = Css.getDefaultBackgroundColor(),
  left,
  center,
  right,
  style,
  considerSafeArea = false,
  considerSafeAreaTop = false,
}: ActionBarProps) {
  // Has the bar drawn anew when the styles change, since its colours and gradient are read afresh
  // at each drawing.
  Css.use()
  // Without known insets the bar lies at the very edges.
  const insets = velmoraSafeAreaInsets() ?? { top: 0, bottom: 0, left: 0, right: 0 }
  const width = DeviceUtils.getSafeAreaWidth(insets, velmoraSafeAreaFrame() ?? undefined)
  const keepsTopFree = considerSafeArea || considerSafeAreaTop
  const place = {
    width,
    marginTop: keepsTopFree ? insets.top : 0,
    marginLeft: considerSafeArea ? insets.left : 0,
    marginRight: considerSafeArea ? insets.right : 0,
  }
  const gradient = readGradient()
  const shadow = PlatformUtils.isIOS() ? styles.iosShadow : styles.androidShadow
  return (
    <>
      <View style={[styles.bar, { backgroundColor }, place, shadow, style]}>
        {gradient && _getGradient(gradient.props, gradient.style)}
        {left}
        {center}
        {right}
      </View>
      {keepsTopFree && (
        <Bars
          edges={considerSafeAreaTop ? ['top'] : ['top', 'left', 'right']}
          statusBarColor={colorOf(style) ?? backgroundColor}
          navigationBarColor={StyleUtils.getNavigationBarColor() || Css.getDefaultBackgroundColor()}
        />
      )}
      {keepsTopFree &&
        gradient &&
        _getGradient(gradient.props, [gradient.style, { height: insets.top, bottom: undefined }])}
    </>
  )
}

/** Fills what it lies in. */
export function _getGradient(props: GradientProps, style?: StyleProp<ViewStyle>): ReactNode {
  // Touches pass through to what lies beneath. The given style comes last and can undo an edge:
  // with a top inset of 40, the strip above the bar passes a height of 40 and no bottom, and so
  // stays at the top instead of filling everything.
  return <LinearGradient {...props} pointerEvents="none" style={[StyleSheet.absoluteFill, style]} />
}

/** A class can have a gradient in the place of its background colour. */
function readGradient(): { props: GradientProps; style: ViewStyle } | undefined {
  // The background colour is taken out because it may hold a gradient's description, which a view
  // can't use as a colour. What is left styles the gradient.
  const { backgroundColor, ...style } = Css.getStyleByCssClasses(['navigation-header-gradient'])
  const value: unknown = backgroundColor
  return isGradient(value) ? { props: value, style: style as ViewStyle } : undefined
}

/**
 * A plain colour such as "red" is no object and fails here, so the bar then has no gradient.
 */
function isGradient(value: unknown): value is GradientProps {
  return typeof value === 'object' && value !== null && 'colors' in value && Array.isArray(value.colors)
}

/**
 * Finds a colour only directly in a single style object. For a list of styles, or none, the result
 * is undefined and the caller takes the bar's backgroundColor.
 */
function colorOf(style: StyleProp<ViewStyle>): string | undefined {
  const isRecord = typeof style === 'object' && style !== null && 'backgroundColor' in style
  return isRecord && typeof style.backgroundColor === 'string' ? style.backgroundColor : undefined
}

const styles = StyleSheet.create({
  bar: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    paddingVertical: 10,
  },
  androidShadow: { boxShadow: '0 1px 2px rgba(0, 0, 0, 0.3)' },
  iosShadow: { marginBottom: 0.5, boxShadow: '0 6px 8px -6px rgba(0, 0, 0, 0.75)' },
})
