/** A text that shrinks until it fits its box, and again whenever the box changes. */
import { type Ref, useContext, useLayoutEffect, useRef } from 'react'
import type { TextInstance, TextProps, TextStyle } from 'react-native'
import { StyleSheet, Text as WebText } from 'react-native-web'
import useMergeRefs from 'react-native-web/dist/modules/useMergeRefs/index.js'
import { FittedGroupContext } from './CommonSize.tsx'
import { STANDARD_SIZE } from './textStyle.ts'

/** Halvings of the range between the smallest and the full size: enough for less than a pixel. */
const STEPS = 7
const SMALLEST_SCALE = 0.2

type Props = TextProps & { ref?: Ref<TextInstance> }

export function FittedText({ ref, minimumFontScale = SMALLEST_SCALE, ...props }: Props) {
  const text = useRef<HTMLElement>(null)
  const group = useContext(FittedGroupContext)
  useLayoutEffect(() => {
    const element = text.current
    if (!element) return
    let fitted = ''
    const update = () => {
      const size = `${element.clientWidth} ${element.clientHeight}`
      // An observer also tells the size that it begins with.
      if (size === fitted) return
      const scale = shrink(element, minimumFontScale)
      group?.set(element, scale)
      fitted = `${element.clientWidth} ${element.clientHeight}`
    }
    update()
    const observer = new ResizeObserver(update)
    observer.observe(element)
    return () => observer.disconnect()
  })
  useLayoutEffect(() => {
    const element = text.current
    return () => {
      if (element) group?.leave(element)
    }
  }, [group])
  return (
    <WebText
      {...props}
      ref={useMergeRefs(text, ref as never) as never}
      style={[props.style, shrinkable(props.style)]}
    />
  )
}

/** React sets the full sizes, and the property "--fit" is left to the measuring. */
function shrinkable(style: TextProps['style']): object {
  const { fontSize = STANDARD_SIZE, lineHeight } = (StyleSheet.flatten(style) ?? {}) as TextStyle
  const fitted = (size: number) => `calc(${size}px * var(--fit, 1))`
  return { fontSize: fitted(fontSize), ...(lineHeight ? { lineHeight: fitted(lineHeight) } : {}) }
}

/** Gives the share of its size that the text has then. */
function shrink(text: HTMLElement, smallest: number): number {
  const fitsAt = (scale: number) => {
    text.style.setProperty('--fit', String(scale))
    // Sizes are rounded to whole pixels.
    return (
      text.scrollWidth <= text.clientWidth && text.scrollHeight <= text.clientHeight + 1 && !endsInDots(text)
    )
  }
  if (fitsAt(1)) return 1
  let [low, high] = [smallest, 1]
  for (let step = 0; step < STEPS; step++) {
    const middle = (low + high) / 2
    if (fitsAt(middle)) low = middle
    else high = middle
  }
  fitsAt(low)
  return low
}

/** A part of a pixel too much is enough. */
function endsInDots(text: HTMLElement): boolean {
  if (getComputedStyle(text).whiteSpace !== 'nowrap') return false
  const line = document.createRange()
  line.selectNodeContents(text)
  return line.getBoundingClientRect().width > text.getBoundingClientRect().width
}
