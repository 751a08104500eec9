/*
 * Connects a list of sections with the keys and with an accessibility mode. The switch's state
 * goes both to the list and to each row, so the two agree on the mode. A choice can arrive from
 * the list or from a touched row, and both store it in the same state, which the text beside the
 * switch shows.
 */
import { useEffect, useState } from 'react'
import { StyleSheet, Switch, View } from 'react-native'
import { Css } from '../css/Css'
import { FontText } from '../css/FontText'
import { followKeys } from '../shortcuts/followKeys'
import { ItemAccessibilityFocused } from '../shortcuts/ItemAccessibilityFocused'
import { ItemListAccessibility } from '../shortcuts/ItemListAccessibility'
import { ShortcutList } from '../shortcuts/ShortcutList'

/**
 * A row has the focus if its text equals the focused item, so no name may occur twice.
 */
const SECTIONS = ['Front page', 'Politics', 'Business', 'World', 'Sports', 'Culture', 'Science', 'Weather']

/** A list for the arrow keys. In accessibility mode a finger feels for its rows, and they are read aloud. */
export function ShortcutsShowcase() {
  const [isAccessible, setAccessible] = useState(false)
  // Until something is opened, the text names the switch; after Politics it reads "Opened:
  // Politics".
  const [pressed, setPressed] = useState('')
  // The function itself is the effect: it runs once after mounting, and what it returns is React's
  // clean-up when the page goes.
  useEffect(followKeys, [])
  const color = Css.getDefaultForegroundColor()
  return (
    <View style={styles.page}>
      <View style={styles.row}>
        <Switch aria-label="Accessibility mode" value={isAccessible} onValueChange={setAccessible} />
        <FontText style={{ color }}>{pressed ? `Opened: ${pressed}` : 'Accessibility mode'}</FontText>
      </View>
      <ShortcutList
        data={SECTIONS}
        plainData={SECTIONS}
        onPress={setPressed}
        accessibilityEnabled={isAccessible}
        renderItem={({ item, focusedItem }) => (
          <ItemAccessibilityFocused
            touchable
            accessibilityLabel={item}
            accessibilityEnabled={isAccessible}
            focused={item === focusedItem}
            onPress={() => setPressed(item)}
            style={styles.item}
          >
            <ItemListAccessibility text={item} focused={item === focusedItem} />
          </ItemAccessibilityFocused>
        )}
      />
    </View>
  )
}

const styles = StyleSheet.create({
  page: { height: 300, padding: 16 },
  row: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  item: { paddingVertical: 10 },
})
