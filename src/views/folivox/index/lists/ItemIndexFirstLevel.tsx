/** A section: its name leads to what is in it, the number at its end to its first page. */
import { View } from 'react-native'
import { Page } from '../../../../lib/store/model/Page'
import { PageUtils } from '../../../../lib/store/model/PageUtils'
import { VelmoraButton } from '../../../shared/buttons/VelmoraButton'
import { Css } from '../../../shared/css/Css'
import { FontText } from '../../../shared/css/FontText'
import { styles } from '../../../shared/css/indexList'
import { ItemAccessibilityFocused } from '../../../shared/shortcuts/ItemAccessibilityFocused'
import { ItemListAccessibility } from '../../../shared/shortcuts/ItemListAccessibility'
import { AccessibilityListItem } from '../../buttons-json-manager/AccessibilityListItem'
import { getFirstLevelText, getPageText, type IndexItem } from './itemTexts'

/**
 * Both levels of rows take these same props, which lets IndexBase build them once and render
 * whichever row component it was given.
 */
export type IndexRowProps = {
  item: IndexItem
  /** Among the rows, without those that only the accessibility mode has. */
  index: number
  /** -1 stands for the page itself. */
  onPress: (item: IndexItem, index: number) => void
  /**
   * IndexBase compares the item with the list's focused item through JSUtils.areEqualShallow, not
   * by position.
   */
  focused: boolean
  /**
   * Carries no item, since IndexBase has already bound the row's own item into the callback.
   */
  onFocusChange?: (isFocused: boolean) => void
  accessibilityEnabled?: boolean
  carModeEnabled?: boolean
}

/**
 * One row can report two things about the same page. For a page at index 3, pressing the name
 * calls onPress with 3 and pressing the number calls it with -1, so the receiver must look at the
 * index to know which was meant. Texts and accessibility rows have no number and report their
 * index.
 */
export function ItemIndexFirstLevel({
  item,
  index,
  onPress,
  focused,
  onFocusChange,
  ...modes
}: IndexRowProps) {
  const { accessibilityEnabled, carModeEnabled } = modes
  const text = getFirstLevelText(item)
  // Who can't see or aim well has one target in each row.
  const hasOneTarget = accessibilityEnabled || carModeEnabled
  // The page number is drawn in one of two places, never in both. With one target it sits inside
  // the touchable area as plain text. Otherwise it is a button beside that area, a sibling and not
  // a child, so that its press stays apart from the row's; hitSlop widens the small button by 12
  // on each side.
  return (
    <Css
      classes={[
        'folivox-index-item',
        'folivox-index-item-first-level',
        ...(focused ? ['folivox-index-item-focused', 'folivox-index-item-first-level-focused'] : []),
      ]}
    >
      <View style={[styles.firstLevelItem, focused && styles.firstLevelItemFocused]}>
        <ItemAccessibilityFocused
          touchable
          focused={focused}
          onFocusChange={onFocusChange}
          accessibilityLabel={text}
          accessibilityEnabled={accessibilityEnabled}
          onPress={() => onPress(item, index)}
          style={styles.firstLevelItem}
        >
          {item instanceof AccessibilityListItem ? (
            <ItemListAccessibility
              text={text}
              classes={['folivox-index-accessibility-text-first-level']}
              style={styles.firstLevelItemAccessibility}
            />
          ) : (
            <Css classes={['folivox-index-text', 'folivox-index-first-level-section']}>
              <FontText numberOfLines={1} ellipsizeMode="tail" style={styles.firstLevelItemSection}>
                {text}
              </FontText>
            </Css>
          )}
          {item instanceof Page && hasOneTarget && <PageLabel page={item} isPlain />}
        </ItemAccessibilityFocused>
        {item instanceof Page && !hasOneTarget && (
          <VelmoraButton
            accessibilityLabel={getPageText(item, item.getShownPage())}
            hitSlop={12}
            onPress={() => onPress(item, -1)}
          >
            <PageLabel page={item} />
          </VelmoraButton>
        )}
      </View>
    </Css>
  )
}

/**
 * Shared by the plain number and the button. It shows getShownPage(), whereas the second level
 * names its pages by getPage(). isPlain only lays one more style over the first, whose values win
 * where both set the same one.
 */
function PageLabel({ page, isPlain = false }: { page: Page; isPlain?: boolean }) {
  return (
    <Css classes={['folivox-index-text', 'folivox-index-first-level-page']}>
      <FontText style={[styles.firstLevelItemPage, isPlain && styles.firstLevelItemPageAccessibility]}>
        {PageUtils.removeZerosFromPageNumber(page.getShownPage())}
      </FontText>
    </Css>
  )
}
