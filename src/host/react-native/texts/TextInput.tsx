/** A text field in the person's text size. */
import type { Ref } from 'react'
import type { TextInputInstance, TextInputProps } from 'react-native'
import { TextInput as WebTextInput } from 'react-native-web'
import { useTextStyle } from './textStyle.ts'

export function TextInput(props: TextInputProps & { ref?: Ref<TextInputInstance> }) {
  return <WebTextInput {...props} style={useTextStyle(props)} />
}

TextInput.State = WebTextInput.State
