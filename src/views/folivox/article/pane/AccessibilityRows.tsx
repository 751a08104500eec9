/** What buttons do elsewhere, as rows above the article's text. */
import { type LayoutChangeEvent, View } from 'react-native'
import { JSUtils } from '../../../../lib/utils/JSUtils'
import { LIST_ITEM_SEPARATOR_COLOR, LIST_ITEM_SEPARATOR_HEIGHT } from '../../../shared/css/layout'
import { ItemAccessibilityFocused } from '../../../shared/shortcuts/ItemAccessibilityFocused'
import { ItemListAccessibility } from '../../../shared/shortcuts/ItemListAccessibility'
import type { AccessibilityListItem } from '../../buttons-json-manager/AccessibilityListItem'
import { hr } from '../frame/hr'

/**
 * Without focusedItem no row is marked, and without onPress a press does nothing. onLayout is
 * required and reports the block of all rows together, separators included, not a single row.
 */
type AccessibilityRowsProps = {
  items: readonly AccessibilityListItem[]
  focusedItem?: AccessibilityListItem
  accessibilityEnabled?: boolean
  onPress?: (item: AccessibilityListItem) => void
  onLayout: (event: LayoutChangeEvent) => void
}

/**
 * Made once, so that all rows share one style object and no render builds it anew.
 */
const SEPARATOR = { backgroundColor: LIST_ITEM_SEPARATOR_COLOR, height: LIST_ITEM_SEPARATOR_HEIGHT }

/**
 * Keeps no state: which row has the focus comes from outside, with each render.
 */
export function AccessibilityRows(props: AccessibilityRowsProps) {
  const { items, focusedItem, accessibilityEnabled, onPress, onLayout } = props
  return (
    <View onLayout={onLayout}>
      {items.map(item => {
        // Compared by its fields and not by identity, so a row keeps its focus when the list is
        // built anew with equal items. Two items with equal fields would both be marked.
        const focused = focusedItem !== undefined && JSUtils.areEqualShallow(item, focusedItem)
        return (
          <ItemAccessibilityFocused
            key={item.getKey()}
            accessibilityLabel={item.getText()}
            accessibilityEnabled={accessibilityEnabled}
            focused={focused}
            touchable
            onPress={() => onPress?.(item)}
          >
            <ItemListAccessibility
              text={item.getText()}
              classes={['folivox-article-accessibility-text']}
              focused={focused}
            />
            {hr(SEPARATOR)}
          </ItemAccessibilityFocused>
        )
      })}
    </View>
  )
}
