/** One row of the menu, and what a press on it does. */
import { EventRegister } from '../../../../lib/core/EventRegister'
import { getUserSettings } from '../../../../lib/core/Services'
import { NavigationService, type Navigator } from '../../../../lib/navigation/NavigationService'
import type { DrawerItem } from '../../../../lib/news/index/DrawerItem'
import { NavigationUtils } from '../../../../lib/news/index/NavigationUtils'
import { DrawerLabelComponent, isVisible } from './DrawerLabelComponent'

type SceneProps = {
  item: DrawerItem
  navigation: Navigator
  /** Its screen is in view. */
  focused: boolean
  /** There are others beneath it. */
  accordion: boolean
  newLayout: boolean
  getParent: (item: DrawerItem) => DrawerItem | undefined
  /** Without it, a press folds what lies beneath. */
  onItemPress?: (navigation: Navigator, item: DrawerItem) => void
}

export function Scene({ navigation, onItemPress, ...row }: SceneProps) {
  const { item, focused, accordion } = row
  if (!isVisible(item, row.getParent)) return null
  const fold = accordion ? () => foldItem(item) : undefined
  const open = () => {
    if (focused) NavigationService.drawer.close(navigation)
    else onItemPress?.(navigation, item)
  }
  return <DrawerLabelComponent {...row} onPress={onItemPress ? open : fold} onAccordionPress={fold} />
}

function foldItem(item: DrawerItem): void {
  item.collapse = !item.collapse
  const collapsed = item.collapse ? '1' : '0'
  getUserSettings().setValue(NavigationUtils.getCollapsedStateKeyForDrawerItem(item), collapsed)
  EventRegister.emit('TOGGLE_DRAWER_ITEM', { category: item.drawerItemKey, collapsed })
}
