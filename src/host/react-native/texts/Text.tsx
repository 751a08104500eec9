/** A text in the person's size, which shrinks to fit its box where that is asked for. */
import { type KeyboardEvent, type Ref, useContext } from 'react'
import type { TextInstance, TextProps } from 'react-native'
import { Text as WebText } from 'react-native-web'
import TextAncestorContext from 'react-native-web/dist/exports/Text/TextAncestorContext.js'
import { FittedText } from './FittedText.tsx'
import { useTextStyle } from './textStyle.ts'

export function Text(props: TextProps & { ref?: Ref<TextInstance> }) {
  const style = useTextStyle(props, useContext(TextAncestorContext))
  const Drawn = props.adjustsFontSizeToFit ? FittedText : WebText
  return <Drawn {...props} {...(props.onPress && { onKeyDown: pressByKey })} style={style} />
}

/** Keys reach a text that can be pressed, but browsers press only controls of their own. */
function pressByKey(event: KeyboardEvent<HTMLElement>) {
  if (event.key === 'Enter' && event.target === event.currentTarget) event.currentTarget.click()
}
