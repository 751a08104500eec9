/** A page of a section, or a text on it. */
import { EPaperArticle } from '../../../../lib/store/model/EPaperArticle'
import { Page } from '../../../../lib/store/model/Page'
import { Css } from '../../../shared/css/Css'
import { FontText } from '../../../shared/css/FontText'
import { styles } from '../../../shared/css/indexList'
import { ItemAccessibilityFocused } from '../../../shared/shortcuts/ItemAccessibilityFocused'
import { ItemListAccessibility } from '../../../shared/shortcuts/ItemListAccessibility'
import type { IndexRowProps } from './ItemIndexFirstLevel'
import { getSecondLevelText, type IndexItem } from './itemTexts'

/**
 * The same text is drawn and used as the label, so what is heard matches what is seen, apart from
 * the bullet before a title and any cut at its end.
 */
export function ItemIndexSecondLevel({
  item,
  index,
  onPress,
  focused,
  onFocusChange,
  accessibilityEnabled,
  carModeEnabled,
}: IndexRowProps) {
  const text = getSecondLevelText(item)
  const isPlain = accessibilityEnabled || carModeEnabled
  // Without either mode every row can be pressed. In the accessibility or car mode a page row
  // can't, and the rows for texts and accessibility items still can. The press handler below
  // follows the same flag, so the two can't disagree.
  const isTouchable = !isPlain || !(item instanceof Page)
  return (
    <Css
      classes={[
        'folivox-index-item',
        ...(focused ? ['folivox-index-item-focused'] : []),
        'folivox-index-item-second-level',
        ...(focused ? ['folivox-index-item-second-level-focused'] : []),
      ]}
    >
      <ItemAccessibilityFocused
        touchable={isTouchable}
        focused={focused}
        onFocusChange={onFocusChange}
        accessibilityLabel={text}
        accessibilityEnabled={accessibilityEnabled}
        onPress={isTouchable ? () => onPress(item, index) : undefined}
        style={[styles.secondLevelItem, focused && styles.secondLevelItemFocused]}
      >
        {drawContent(item, text, isPlain)}
      </ItemAccessibilityFocused>
    </Css>
  )
}

/**
 * Chooses the look by the class of the item. isPlain matters for pages alone; the other two kinds
 * look the same in all modes.
 */
function drawContent(item: IndexItem, text: string, isPlain = false) {
  if (item instanceof Page) {
    return (
      <Css classes={['folivox-index-text', 'folivox-index-second-level-page']}>
        <FontText style={[styles.secondLevelItemPage, isPlain && styles.secondLevelItemPageAccessibility]}>
          {text}
        </FontText>
      </Css>
    )
  }
  // The bullet is a text of its own, so the limit of two lines and the ellipsis apply to the title
  // alone, and the extra class styles the bullet without touching the title.
  if (item instanceof EPaperArticle) {
    const classes = ['folivox-index-text', 'folivox-index-second-level-title']
    return (
      <>
        <Css classes={[...classes, 'folivox-index-second-level-bullet']}>
          <FontText style={styles.secondLevelItemBullet}>{'• '}</FontText>
        </Css>
        <Css classes={classes}>
          <FontText numberOfLines={2} ellipsizeMode="tail" style={styles.secondLevelItemTitle}>
            {text}
          </FontText>
        </Css>
      </>
    )
  }
  // With pages and texts handled above, only an AccessibilityListItem is left of the union. A new
  // kind of IndexItem would also land here unless it gets its own branch.
  return <ItemListAccessibility text={text} classes={['folivox-index-accessibility-text-second-level']} />
}
