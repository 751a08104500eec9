/** The line over each part of a day page: a text, and buttons behind it. */
import type { ReactNode } from 'react'
import { type StyleProp, StyleSheet, View, type ViewProps, type ViewStyle } from 'react-native'
import { Css } from '../../../views/shared/css/Css'
import { LiveConfig } from '../../settings/LiveConfig'
import { VmText } from '../../style/VmText'

type BodyProps = ViewProps & { text: string; textColor?: string; style?: StyleProp<ViewStyle> }

/**
 * Two parts that are used together: `Container` sets the distances around the line, `Body` lays
 * out the row in it.
 */
export const EditionDayHeader = {
  /** That the page keeps free for it. */
  HEIGHT: 50,

  // Hidden, it renders nothing at all, so its margins go too and what follows moves up.
  Container({ hide = false, style, ...props }: ViewProps & { hide?: boolean; children?: ReactNode }) {
    return hide ? null : <View {...props} style={[styles.container, style]} />
  },

  // The text takes all the width that is left, which pushes the children to the end of the row. An
  // empty `textColor` counts as none and gives way to the paper's foreground colour.
  Body({ text, textColor, style, children, ...props }: BodyProps) {
    return (
      <View {...props} style={[styles.body, style]}>
        <Css classes={['opt-day-header-text']}>
          <VmText
            role="heading"
            style={[styles.text, { color: textColor || LiveConfig.getForegroundColor() }]}
          >
            {text}
          </VmText>
        </Css>
        {children}
      </View>
    )
  },
}

const styles = StyleSheet.create({
  container: { marginTop: 20, marginBottom: 10, marginHorizontal: 10, justifyContent: 'center' },
  body: { flexDirection: 'row', alignItems: 'center' },
  text: { flex: 1, fontSize: 18, textTransform: 'uppercase' },
})
