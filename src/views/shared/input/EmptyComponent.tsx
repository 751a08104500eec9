/*
 * Draws a message in the middle of whatever room its parent gives it, with an icon above it on
 * request. The whole area is one touchable, so a press counts wherever it lands. Each set of
 * classes styles one layer: the container lies around the touchable, the parent inside it, then
 * the icon and the text.
 */
import { StyleSheet, TouchableOpacity, View } from 'react-native'
import { colors } from '../../../lib/utils/colors'
import { Css } from '../css/Css'
import { FontText } from '../css/FontText'
import { VelmoraIcon, VelmoraIconType } from '../icon/VelmoraIcon'

type Classes = readonly string[]

type EmptyComponentProps = {
  message: string
  /** The whole area takes it. */
  onPress?: () => void
  /**
   * Off unless asked for; without it `iconName` has no effect.
   */
  enableIcon?: boolean
  /** A glyph of Font Awesome 5. */
  iconName?: string
  /**
   * Of the icon and the message alike.
   */
  color?: string
  cssClassesContainer?: Classes
  cssClassesParent?: Classes
  cssClassesIcon?: Classes
  cssClassesText?: Classes
}

/** Fills a list's place when there is nothing to show. */
export function EmptyComponent({
  message,
  onPress,
  enableIcon = false,
  iconName = 'surprise',
  color = colors.black,
  cssClassesContainer,
  cssClassesParent,
  cssClassesIcon,
  cssClassesText,
}: EmptyComponentProps) {
  // Without `onPress` the area has neither the role of a button nor the focus. The arrow function
  // keeps the press event back, so callers get no arguments.
  return (
    <Css classes={cssClassesContainer}>
      <TouchableOpacity
        role={onPress && 'button'}
        focusable={!!onPress}
        style={styles.message}
        onPress={onPress && (() => onPress())}
      >
        <Css classes={cssClassesParent}>
          <View style={styles.message}>
            {enableIcon && (
              <Css classes={cssClassesIcon}>
                <VelmoraIcon type={VelmoraIconType.FONT_AWESOME_5} name={iconName} size={70} color={color} />
              </Css>
            )}
            <Css classes={cssClassesText}>
              <FontText style={[styles.messageText, { color }]}>{message}</FontText>
            </Css>
          </View>
        </Css>
      </TouchableOpacity>
    </Css>
  )
}

const styles = StyleSheet.create({
  message: { flex: 1, flexDirection: 'column', alignItems: 'center', justifyContent: 'center' },
  messageText: { textAlign: 'center', marginVertical: 20, marginHorizontal: 50 },
})
