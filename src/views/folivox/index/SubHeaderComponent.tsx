/** The bar above an article or the index: a row of text and, between two lines, one or two rows of buttons. */
import type { ReactNode } from 'react'
import { StyleSheet, View } from 'react-native'
import { Css } from '../../shared/css/Css'
import { HEADER_PADDING, SUB_HEADER_HEIGHT } from '../../shared/css/layout'

export type SubHeaderProps = {
  bgColor?: string
  TextComponent?: ReactNode
  ButtonsComponent?: ReactNode
  SubButtonsComponent?: ReactNode
  HrComponent?: ReactNode
  cssClasses?: readonly string[]
}

export function SubHeaderComponent({
  bgColor,
  TextComponent,
  ButtonsComponent,
  SubButtonsComponent,
  HrComponent,
  cssClasses = [],
}: SubHeaderProps) {
  // Only the presence of an element counts, not what it draws: buttons that render nothing still
  // get their two lines. To have the text alone, a caller must pass neither of the two.
  const hasButtons = !!ButtonsComponent || !!SubButtonsComponent
  return (
    <Css classes={cssClasses}>
      <View style={{ backgroundColor: bgColor }}>
        <View style={styles.text}>{TextComponent}</View>
        {hasButtons && (
          <>
            {HrComponent}
            {ButtonsComponent}
            {SubButtonsComponent}
            {HrComponent}
          </>
        )}
      </View>
    </Css>
  )
}

/**
 * The height is a minimum, so a larger text makes the row grow and isn't cut off.
 */
const styles = StyleSheet.create({
  text: {
    flexDirection: 'row',
    width: '100%',
    minHeight: SUB_HEADER_HEIGHT,
    paddingHorizontal: HEADER_PADDING,
  },
})
