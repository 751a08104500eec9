/** The same list twice: with styles from classes in the app's own components, and with fixed ones in plain components. */
import { FlatList, Text, View } from 'react-native'
import { Css } from '../src/views/shared/css/Css.tsx'
import { FontText } from '../src/views/shared/css/FontText.tsx'
import { VelmoraScrollView } from '../src/views/shared/scroll/VelmoraScrollView.tsx'

/**
 * Made once for both lists, from "Headline 0" to "Headline 999". The strings carry no key of their
 * own, so FlatList falls back on their index, which is fine while the order never changes.
 */
const ROWS = Array.from({ length: 1000 }, (_, row) => `Headline ${row}`)
/**
 * Both lists use these same objects, so the fixed styles cost them the same and do not account for
 * a difference.
 */
const row = { height: 80, padding: 12, borderBottomWidth: 1 }
const title = { color: '#1b1b1b', fontSize: 18 }
const summary = { color: '#454545' }
const text = 'The council has decided, and nobody is pleased.'

/**
 * A row passes through three Css elements and two FontText, and the list scrolls in the app's own
 * scroll view. That is all that sets it apart from the plain list, so keep the nesting of both
 * alike.
 */
export const StyledList = () => (
  <FlatList
    data={ROWS}
    renderScrollComponent={props => <VelmoraScrollView {...props} />}
    renderItem={({ item }) => (
      <Css classes={['folivox-article-container']}>
        <View style={row}>
          <Css classes={['tile-title']}>
            <FontText style={title}>{item}</FontText>
          </Css>
          <Css classes={['tile-summary']}>
            <FontText style={summary}>{text}</FontText>
          </Css>
        </View>
      </Css>
    )}
  />
)

export const PlainList = () => (
  <FlatList
    data={ROWS}
    renderItem={({ item }) => (
      <View style={row}>
        <Text style={title}>{item}</Text>
        <Text style={summary}>{text}</Text>
      </View>
    )}
  />
)
