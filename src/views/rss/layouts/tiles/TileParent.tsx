/** The frame of a tile. It fills the cell that the list gives it, and has the edges that the paper wants: a shadow or lines. */
import type { ReactNode } from 'react'
import {
  ImageBackground,
  type LayoutChangeEvent,
  type StyleProp,
  StyleSheet,
  View,
  type ViewStyle,
} from 'react-native'
import { getRssIndex } from '../../../../lib/core/Services'
import { Css } from '../../../shared/css/Css'
import { shadow } from '../rssBaseStyle'

type TileParentProps = {
  /** In the list, for backgrounds that alternate. */
  index?: number
  bgColor?: string
  bgColorByIndex?: boolean
  /** Of a picture behind the content. */
  bgUrl?: string
  /** Without it there is just a line at the bottom. */
  enableBorderEffect?: boolean
  hideBottomLine?: boolean
  style?: StyleProp<ViewStyle>
  onLayout?: (event: LayoutChangeEvent) => void
  children?: ReactNode
}

export function TileParent({
  index,
  bgColor,
  bgColorByIndex = false,
  bgUrl = '',
  enableBorderEffect = false,
  hideBottomLine = false,
  style,
  onLayout,
  children,
}: TileParentProps) {
  Css.use()
  const { borderShadow, borderWidth = 0, borderColor, borderRadius = 0 } = getRssIndex()
  const hasShadow = enableBorderEffect && borderShadow
  const hasLines = enableBorderEffect && !borderShadow
  const side = hasLines ? borderWidth : 0
  const frame: StyleProp<ViewStyle> = [
    styles.frame,
    hasShadow && shadow,
    {
      backgroundColor: bgColorByIndex ? alternateColor(index) : (bgColor ?? Css.getDefaultBackgroundColor()),
      borderRadius: enableBorderEffect ? borderRadius : 0,
      borderColor,
      borderTopWidth: side,
      borderStartWidth: side,
      borderEndWidth: side,
      borderBottomWidth: hasShadow || hideBottomLine ? 0 : borderWidth,
    },
    style,
  ]
  return (
    <View style={styles.place}>
      {bgUrl ? (
        <ImageBackground source={{ uri: bgUrl }} style={frame} onLayout={onLayout}>
          {children}
        </ImageBackground>
      ) : (
        <View style={frame} onLayout={onLayout}>
          {children}
        </View>
      )}
    </View>
  )
}

const alternateColor = (index?: number): string =>
  index !== undefined && index % 2 === 0
    ? Css.getDefaultBackgroundColor()
    : Css.getAlternateDefaultBackgroundColor()

const styles = StyleSheet.create({
  place: { flex: 1, justifyContent: 'center' },
  frame: { flex: 1, width: '100%', height: '100%', overflow: 'hidden' },
})
