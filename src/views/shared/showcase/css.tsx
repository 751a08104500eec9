/*
 * Wraps texts, a field and boxes in nested class providers, so that looks given by class names can
 * be compared by eye. The outer class surrounds everything, and inner ones are added around single
 * elements.
 */
import { StyleSheet, View } from 'react-native'
import { Css } from '../css/Css'
import { FontText } from '../css/FontText'
import { FontTextInput, Type } from '../css/FontTextInput'

/** Texts in the paper's fonts, and boxes that get their look from classes. */
export function CssShowcase() {
  // The headlines come from the values of Type, so a new type appears here without a change. React
  // Native itself knows no upperFirst for textTransform: FontText has to deal with it, and the
  // text in capitals makes the result visible.
  return (
    <Css classes={['article-body-parent']}>
      <View style={styles.page}>
        {Object.values(Type).map(type => (
          <Css key={type} classes={['tile-title']}>
            <FontText type={type} style={styles.title}>
              {`A headline in ${type}`}
            </FontText>
          </Css>
        ))}
        <Css classes={['tile-summary']}>
          <FontText style={{ textTransform: 'upperFirst' }}>ONE CAPITAL ONLY</FontText>
        </Css>
        <Css classes={['folivox-search-input']}>
          <FontTextInput style={styles.field} placeholder="Search" aria-label="Search" />
        </Css>
        <Css classes={['folivox-article-container-splitscreen']}>
          <View style={styles.box}>
            <Css classes={['folivox-article-mode-header-search', 'tile-summary']}>
              <FontText style={styles.box}>The line is above in portrait, at the left in landscape</FontText>
            </Css>
          </View>
        </Css>
      </View>
    </Css>
  )
}

const styles = StyleSheet.create({
  page: { padding: 16, gap: 12 },
  title: { fontSize: 22 },
  field: { padding: 8, borderWidth: 1 },
  box: { padding: 8 },
})
