/*
 * Shows the title in bold, on one line or two, and the date below it.
 */
import { StyleSheet, View } from 'react-native'
import { Type } from '../../../../lib/style/fonts'
import { colors } from '../../../../lib/utils/colors'
import { FontText } from '../../../shared/css/FontText'

/**
 * The cut goes by length, not by words: a title of 60 characters gives 50 and 10. One of 50 or
 * fewer leaves an empty rest, which the filter drops.
 */
const LINE = 50

/** What the map says of an event. */
export function EventCustomCallout({ title, date = '' }: { title: string; date?: string }) {
  return (
    <View>
      {[title.slice(0, LINE), title.slice(LINE)].filter(Boolean).map(line => (
        <FontText key={line} type={Type.bold} style={styles.text}>
          {line.trim()}
        </FontText>
      ))}
      <FontText style={styles.text}>{date}</FontText>
    </View>
  )
}

const styles = StyleSheet.create({ text: { color: colors.black } })
