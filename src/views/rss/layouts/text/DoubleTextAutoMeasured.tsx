/**
 * A title and perhaps a summary beneath it, which share the height that they are given. They are fitted once, and anew when
 * the texts, the size of their letters or their width has changed.
 */
import { useLayoutEffect, useRef, useState } from 'react'
import { type StyleProp, StyleSheet, View, type ViewInstance, type ViewStyle } from 'react-native'
import type { Type } from '../../../../lib/style/fonts'
import type { ClassList } from '../../../../lib/style/Look'
import { PressTitle } from '../../../shared/buttons/PressArea'
import { Css } from '../../../shared/css/Css'
import type { FontTextStyle } from '../../../shared/css/FontText'
import { fitTexts, type MeasuredLines, type TextFit } from './fitTexts'
import { TextAutoMeasure, useTextScale } from './TextAutoMeasure'

export type TextDescriptor = {
  text?: string
  classes?: ClassList
  cssKey?: string
  style?: FontTextStyle
  /** Of the view around the text. */
  parentStyle?: StyleProp<ViewStyle>
  /** Only the upper text follows a limit of lines. */
  props?: { type?: Type; numberOfLines?: number }
  nativeID?: string
  /** Of a title that can't be pressed: others are headings anyway. */
  headingLevel?: number
  /** The upper text begins without a space above it. */
  disablePadding?: boolean
}

export type DoubleTextProps = {
  top: TextDescriptor
  bottom?: TextDescriptor
  /** Above the upper text. */
  topPadding?: number
  /** What the texts leave free of the height. */
  verticalPaddingSize?: number
  containerStyle?: StyleProp<ViewStyle>
  /** Asked when a text would lack lines. True means that more room comes: then the texts wait for it. */
  handleTextWrap?: () => boolean
}

export function DoubleTextAutoMeasured(props: DoubleTextProps) {
  const [width, setWidth] = useState<number>()
  const scale = useTextScale()
  const fittedTo = [props.top.text, props.bottom?.text, scale, width].join('\n')
  return <FittedTexts key={fittedTo} {...props} scale={scale} onNewWidth={setWidth} />
}

type FittedTextsProps = DoubleTextProps & { scale: number; onNewWidth: (width: number) => void }

function FittedTexts({
  top,
  bottom,
  topPadding = 0,
  verticalPaddingSize = 0,
  containerStyle,
  handleTextWrap,
  scale,
  onNewWidth,
}: FittedTextsProps) {
  const [fit, setFit] = useState<TextFit & { width: number }>()
  const container = useRef<ViewInstance>(null)
  const reports = useRef<{ top?: MeasuredLines; bottom?: MeasuredLines }>({})

  const checkOverflow = () => {
    const { width = 0, height } = container.current?.getBoundingClientRect() ?? {}
    const { top: above, bottom: below } = reports.current
    if (fit || !height || !above || (bottom && !below)) return
    const found = fitTexts(height - verticalPaddingSize, above, bottom && below)
    if (found.cuts && handleTextWrap?.()) return
    setFit({ ...found, width })
  }
  const checkWidth = () => {
    const { width = 0 } = container.current?.getBoundingClientRect() ?? {}
    if (fit && width > 0 && width !== fit.width) onNewWidth(width)
  }
  const report = (part: 'top' | 'bottom') => (measured: MeasuredLines) => {
    reports.current[part] = measured
    checkOverflow()
  }
  const latest = useRef(checkOverflow)
  latest.current = checkOverflow
  // Before anything is seen, when the container has its size already.
  useLayoutEffect(() => latest.current(), [])

  const padding = top.disablePadding ? 0 : topPadding
  const title = topLook(fit, padding, top.props?.numberOfLines)
  return (
    <View
      ref={container}
      style={[styles.container, containerStyle]}
      onLayout={fit ? checkWidth : checkOverflow}
    >
      <PressTitle aria-label={top.text || undefined} style={top.parentStyle}>
        <Css classes={top.classes} cssKey={top.cssKey}>
          <TextAutoMeasure
            text={top.text}
            type={top.props?.type}
            nativeID={top.nativeID}
            {...headingOf(top)}
            onMeasured={fit ? undefined : report('top')}
            numberOfLines={title.numberOfLines}
            style={[{ paddingTop: padding }, top.style, title.style]}
          />
        </Css>
      </PressTitle>
      {bottom && (
        <View style={bottom.parentStyle}>
          <Css classes={bottom.classes} cssKey={bottom.cssKey}>
            <TextAutoMeasure
              text={bottom.text}
              type={bottom.props?.type}
              nativeID={bottom.nativeID}
              {...headingOf(bottom)}
              onMeasured={fit ? undefined : report('bottom')}
              numberOfLines={fit?.bottom?.lines}
              style={[bottom.style, bottomStyle(fit, scale)]}
            />
          </Css>
        </View>
      )}
    </View>
  )
}

export const headingOf = ({ headingLevel }: TextDescriptor) =>
  headingLevel ? ({ role: 'heading', 'aria-level': headingLevel } as const) : undefined

type FittedLook = { numberOfLines?: number; style?: { height: number } }

/** A caller's limit also takes its share of the height. */
function topLook(fit: TextFit | undefined, padding: number, limit = Number.NaN): FittedLook {
  if (!fit) return {}
  const { lines, height } = fit.top
  const numberOfLines = limit >= 0 ? Math.min(limit, lines) : lines
  const style = numberOfLines > 1 ? { height: (height * numberOfLines) / lines + padding } : undefined
  return { numberOfLines, style }
}

/** Texts scale their line heights themselves. */
function bottomStyle(fit: TextFit | undefined, scale: number) {
  const { lines = 0, height = 0 } = fit?.bottom ?? {}
  return lines > 1 ? { maxHeight: height, lineHeight: height / lines / scale } : undefined
}

const styles = StyleSheet.create({ container: { flex: 1 } })
