/** A wide outlined button with one line of text: `<Circle.Button><Circle.Text>Sort</Circle.Text></Circle.Button>`. */
import type { ComponentProps } from 'react'
import { StyleSheet, View } from 'react-native'
import { Css } from '../css/Css'
import { FontText } from '../css/FontText'
import { VelmoraButton, type VelmoraButtonProps } from './VelmoraButton'

/** Without `onPress` it is a mere frame. */
function Button({ style, ...props }: VelmoraButtonProps) {
  // Anything but a function, `undefined` included, gives the plain view, which gets the same props
  // and look.
  const Frame = typeof props.onPress === 'function' ? VelmoraButton : View
  // The caller's style comes last, so its `borderColor` replaces the default foreground colour.
  return <Frame {...props} style={[styles.button, { borderColor: Css.getDefaultForegroundColor() }, style]} />
}

function Text({ style, ...props }: ComponentProps<typeof FontText>) {
  // The single line and the shrinking font stand before the caller's props and can be overridden.
  // The style is merged instead, so a caller who sets just a size keeps the centring and the
  // colour.
  return (
    <FontText
      numberOfLines={1}
      adjustsFontSizeToFit
      {...props}
      style={[styles.text, { color: Css.getDefaultForegroundColor() }, style]}
    />
  )
}

export const Circle = { Button, Text }

const styles = StyleSheet.create({
  button: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-evenly',
    width: '100%',
    height: 50,
    paddingHorizontal: 10,
    borderWidth: 0.3,
    borderRadius: 20,
  },
  text: { flex: 1, textAlign: 'center' },
})
