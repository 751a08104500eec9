/** The rows of the menu. Those with others beneath them can be folded, and stay so. */
import type { ReactNode } from 'react'
import { useEffect, useReducer } from 'react'
import { ScrollView, StyleSheet, View } from 'react-native'
import { EventRegister } from '../../../../lib/core/EventRegister'
import type { Navigator } from '../../../../lib/navigation/NavigationService'
import type { DrawerItem, DrawerRoute } from '../../../../lib/news/index/DrawerItem'
import { colors } from '../../../../lib/utils/colors'
import { Css } from '../../../shared/css/Css'
import { velmoraSafeAreaInsets } from '../../../shared/screen/SafeArea'
import { Scene } from './Scene'

type DrawerComponentProps = {
  navigation: Navigator
  /** Of the screen in view. */
  focusedRoute?: string
  structure: readonly DrawerRoute[]
  /** Screens without a row. */
  skipRoutes?: readonly string[]
  newLayout?: boolean
  /**
   * Handed on only to rows that `isClickable` accepts. A plain heading gets none, and `Scene` then
   * folds its children on a press instead.
   */
  onItemPress: (navigation: Navigator, item: DrawerItem) => void
  drawerHeader?: ReactNode
}

export function DrawerComponent({
  navigation,
  focusedRoute,
  structure,
  skipRoutes = [],
  newLayout = false,
  onItemPress,
  drawerHeader,
}: DrawerComponentProps) {
  Css.use()
  // Folding changes `collapse` on the item itself, which React does not notice. Counting up gives
  // a new state and so a new drawing of the rows; the number itself is not read.
  const [, redraw] = useReducer((drawn: number) => drawn + 1, 0)
  useEffect(() => {
    const listener = EventRegister.on('TOGGLE_DRAWER_ITEM', redraw)
    return () => EventRegister.rm(listener)
  }, [])
  // Searches the whole structure, not just the rows left after `skipRoutes`, so a parent without a
  // row can still fold what lies beneath it. An item at the top finds nothing, which `isVisible`
  // takes as having no one above to hide it.
  const getParent = ({ parent }: DrawerItem) =>
    structure.find(({ item }) => item.drawerItemKey === parent)?.item

  return (
    <View
      style={[
        styles.menu,
        {
          left: velmoraSafeAreaInsets()?.left ?? 0,
          backgroundColor: newLayout ? Css.getDefaultBackgroundColor() : colors.transparent,
        },
      ]}
    >
      {drawerHeader}
      <ScrollView style={styles.rows}>
        {structure
          .filter(({ route }) => !skipRoutes.includes(route))
          .map(({ item, route }) => (
            <Scene
              key={route}
              item={item}
              navigation={navigation}
              focused={route === focusedRoute}
              accordion={hasChildren(structure, item)}
              newLayout={newLayout}
              getParent={getParent}
              onItemPress={isClickable(item) ? onItemPress : undefined}
            />
          ))}
      </ScrollView>
    </View>
  )
}

/** A section is a heading, unless it has a screen of tabs. */
function isClickable({ type, layout }: DrawerItem): boolean {
  // A section with the layout 'tab' opens its screen and folds only by its chevron. Any other
  // section has no screen to open, so the press on its row is free for folding.
  return type !== 'section' || layout === 'tab'
}

/**
 * Children marked `neverShowInDrawer` do not count, so a row that has only such children gets no
 * chevron and nothing to fold.
 */
function hasChildren(structure: readonly DrawerRoute[], { drawerItemKey }: DrawerItem): boolean {
  return structure.some(({ item }) => item.parent === drawerItemKey && !item.neverShowInDrawer)
}

const styles = StyleSheet.create({
  menu: { flex: 1 },
  /** A finger that moves sideways pushes the menu away. */
  rows: { touchAction: 'pan-y pinch-zoom' } as object,
})
