/** Says in the upper corner of an advertisement that it is one. */
import type { ReactElement } from 'react'
import { StyleSheet, View } from 'react-native'
import { colors } from '../../../lib/utils/colors'
import { Css } from '../css/Css'
import { FontText } from '../css/FontText'

export function AdMarker() {
  Css.use()
  const color = Css.getDefaultForegroundColor()
  // A stylesheet can change the word through `content`, which is taken out here because it is no
  // text style. What remains is applied last, so it wins over the color and the font size set
  // here.
  const { content = 'Ad', ...textStyle } = Css.getStyleByCssClasses(['ad-marker-text']) as {
    content?: string
  }
  return (
    <Css classes={['ad-marker']}>
      <View
        pointerEvents="none"
        style={[
          styles.marker,
          {
            backgroundColor: Css.getDefaultBackgroundColor(),
            borderColor: Css.isDarkTheme() ? color : colors.transparent600,
          },
        ]}
      >
        <FontText numberOfLines={1} style={[styles.text, { color }, textStyle]}>
          {content}
        </FontText>
      </View>
    </Css>
  )
}

/**
 * The marker follows the child so that it is drawn over it. It is placed absolutely, so it adds
 * nothing to the size of the wrapper, whose upper right corner it takes.
 */
export function MarkedAd({ children }: { children?: ReactElement }) {
  return (
    <View>
      {children}
      <AdMarker />
    </View>
  )
}

const styles = StyleSheet.create({
  marker: { position: 'absolute', top: 0, right: 0, paddingHorizontal: 2, borderWidth: 1, opacity: 0.6 },
  text: { fontSize: 10 },
})
