/** How the paper wants the line with date and category, in each layout. */
import type { ViewStyle } from 'react-native'
import { getRssIndex } from '../../../../lib/core/Services'
import { colors } from '../../../../lib/utils/colors'
import { Css } from '../../../shared/css/Css'
import type { LayoutKey } from '../header/TileHeaderText'
import { textStyles } from '../text/textMetrics'

export function headerLook(
  cssLayoutKey: LayoutKey,
  textClasses = ['tile-header-text', `tile-${cssLayoutKey}-header-text`],
  classes = ['tile-header', `tile-${cssLayoutKey}-header`],
  cssKey?: string,
) {
  return {
    cssLayoutKey,
    parentStyle: Css.getStyleObjByCssClasses(classes, { cssKey }) as ViewStyle,
    textContainerStyle: [textStyles.details, Css.getStyleObjByCssClasses(textClasses, { cssKey })],
  }
}

/** Papers can lay the line over a band of their colour. */
export function headerBand(): string {
  const { hasTopPanel, supportColor } = getRssIndex()
  return (hasTopPanel && supportColor) || colors.transparent
}
