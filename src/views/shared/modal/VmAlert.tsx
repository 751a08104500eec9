/** The content of an alert: title, message and the buttons to answer with. */
import { sortBy } from 'es-toolkit'
import type { ComponentType } from 'react'
import { type StyleProp, StyleSheet, useWindowDimensions, View, type ViewStyle } from 'react-native'
import type { AlertButton as PlainButton } from '../../../lib/core/CustomAlert'
import { strings } from '../../../lib/core/Services'
import { Type } from '../../../lib/style/fonts'
import { VelmoraButton } from '../buttons/VelmoraButton'
import { Css } from '../css/Css'
import { FontText } from '../css/FontText'
import { VelmoraScrollView } from '../scroll/VelmoraScrollView'

type ButtonColors = { backgroundColor: string; color: string }

export type AlertButton = PlainButton & {
  style?: StyleProp<ViewStyle>
  /** Drawn in the button's place. It closes the alert by itself. */
  Component?: ComponentType<ButtonColors>
}

type VmAlertProps = {
  title?: string
  message?: string
  /** Without any, a single one closes the alert. */
  buttons?: readonly AlertButton[]
  /** Called before the pressed button's own action, which may show something else. */
  onDismiss?(): void
}

const BUTTON_HEIGHT = 50
const BUTTON_MARGIN = 5
/** A long message scrolls: its buttons must be in reach. So much is left for it, and so much goes to the rest. */
const LEAST_ROOM = 60
const HEIGHT_OF_OTHERS = 200
/** As many lie side by side. On a phone that lies on its side there is room for no more than a row. */
const MOST_IN_ROW = 2
const LEAST_HEIGHT_OF_OTHERS = 120

export function VmAlert({ title, message, buttons = [], onDismiss }: VmAlertProps) {
  Css.use()
  const [backgroundColor, color] = [Css.getDefaultBackgroundColor(), Css.getDefaultForegroundColor()]
  const shown: readonly AlertButton[] =
    buttons.length > 0 ? sortBy(buttons, [isLater]) : [{ text: strings('btn_ok') }]
  const { height } = useWindowDimensions()
  const rowHeight = BUTTON_HEIGHT + 2 * BUTTON_MARGIN
  const columnHeight = shown.length * rowHeight
  const isColumn = shown.length > MOST_IN_ROW && height - columnHeight - LEAST_HEIGHT_OF_OTHERS >= LEAST_ROOM
  const buttonsHeight = isColumn ? columnHeight : rowHeight
  const room = Math.max(height - buttonsHeight - HEIGHT_OF_OTHERS, LEAST_ROOM)
  return (
    <View style={[styles.alert, { backgroundColor }]}>
      {title ? (
        <FontText type={Type.bold} style={[styles.title, { color }]}>
          {title}
        </FontText>
      ) : null}
      {message ? (
        <VelmoraScrollView style={{ flexGrow: 0, maxHeight: room }}>
          <FontText style={[styles.message, { color }]}>{message}</FontText>
        </VelmoraScrollView>
      ) : null}
      <View
        style={isColumn ? { width: '100%', height: buttonsHeight } : { width: '100%', flexDirection: 'row' }}
      >
        {shown.map((button, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: an alert's buttons stay as they are
          <View key={index} style={styles.share}>
            {button.Component ? (
              <button.Component backgroundColor={backgroundColor} color={color} />
            ) : (
              <VelmoraButton
                style={[
                  styles.button,
                  { borderColor: color },
                  button.isWayOn && { backgroundColor: color },
                  button.style,
                ]}
                onPress={() => {
                  onDismiss?.()
                  button.onPress?.()
                }}
              >
                <FontText
                  type={Type.bold}
                  style={[styles.answer, { color: button.isWayOn ? backgroundColor : color }]}
                >
                  {button.text}
                </FontText>
              </VelmoraButton>
            )}
          </View>
        ))}
      </View>
    </View>
  )
}

const isLater = ({ isWayOn }: AlertButton) => !isWayOn

const styles = StyleSheet.create({
  alert: { padding: 10 },
  title: { fontSize: 20, margin: 10 },
  message: { marginHorizontal: 10, marginBottom: 10 },
  share: { flex: 1, flexDirection: 'row' },
  button: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    // On small phones, some languages take two or three lines.
    minHeight: BUTTON_HEIGHT,
    padding: 5,
    margin: BUTTON_MARGIN,
    borderWidth: 0.5,
  },
  answer: { textAlign: 'center' },
})
