/** A text field in the person's text size. */
import type { Ref } from 'react'
import type { TextInputInstance, TextInputProps } from 'react-native'
import { TextInput as WebTextInput } from 'react-native-web'
import { useTextStyle } from './textStyle.ts'

export function TextInput(props: TextInputProps & { ref?: Ref<TextInputInstance> }) {
  return (
    <>
      <style href="app-text-input" precedence="default">
        {STYLE}
      </style>
      <WebTextInput {...props} style={useTextStyle(props)} />
    </>
  )
}

/** A field runs as its text does. While it has none, browsers let it run from the left, also where people read from the right. */
const STYLE = ':is(input, textarea):placeholder-shown { direction: inherit; }'

TextInput.State = WebTextInput.State
