/*
 * Draws the two parts of the drawer that can't be pressed: a heading in capitals above a group of
 * lines, and a thin rule between groups. Both take the default foreground colour from Css when
 * they render and hold no state.
 */
import { StyleSheet, View } from 'react-native'
import { Css } from '../../../views/shared/css/Css'
import type { RouteHeader } from '../../routes/RouteHeader'
import { VmText } from '../../style/VmText'

export function DrawerHeader({ route }: { route: RouteHeader }) {
  return (
    <Css classes={['opt-drawer-header-container']}>
      <View style={styles.header}>
        <Css classes={['opt-drawer-header']}>
          <VmText role="heading" style={[styles.text, { color: Css.getDefaultForegroundColor() }]}>
            {route.getHeader().toUpperCase()}
          </VmText>
        </Css>
      </View>
    </Css>
  )
}

/** A line between the groups of the drawer. */
export function DrawerSeparator() {
  // The rule has the full text colour and is made faint by its opacity of 0.1 alone, so it follows
  // a change of that colour without one of its own.
  return (
    <Css classes={['opt-drawer-separator']}>
      <View style={[styles.separator, { backgroundColor: Css.getDefaultForegroundColor() }]} />
    </Css>
  )
}

const styles = StyleSheet.create({
  header: { height: 30, justifyContent: 'center', paddingHorizontal: 15 },
  text: { fontSize: 18, fontWeight: 'bold' },
  separator: { height: 1, opacity: 0.1 },
})
