/** A section: its name leads to what is in it, the number at its end to its first page. */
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

export type IndexRowProps = {
  item: IndexItem
  /** Among the rows, without those that only the accessibility mode has. */
  index: number
  /** -1 stands for the page itself. */
  onPress: (item: IndexItem, index: number) => void
  focused: boolean
  accessibilityEnabled?: boolean
  carModeEnabled?: boolean
}

export function ItemIndexFirstLevel({ item, index, onPress, focused, ...modes }: IndexRowProps) {
  const { accessibilityEnabled } = modes
  const text = getFirstLevelText(item)
  return (
    <Css
      classes={[
        'folivox-index-item',
        'folivox-index-item-first-level',
        ...(focused ? ['folivox-index-item-focused', 'folivox-index-item-first-level-focused'] : []),
      ]}
    >
      <ItemAccessibilityFocused
        touchable
        focused={focused}
        accessibilityLabel={text}
        accessibilityEnabled={accessibilityEnabled}
        onPress={() => onPress(item, index)}
        style={[styles.firstLevelItem, focused && styles.firstLevelItemFocused]}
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
        {item instanceof Page && <PageLabel page={item} onPress={() => onPress(item, -1)} {...modes} />}
      </ItemAccessibilityFocused>
    </Css>
  )
}

type PageLabelProps = Pick<IndexRowProps, 'accessibilityEnabled' | 'carModeEnabled'> & {
  page: Page
  onPress: () => void
}

/** Who can't see or aim well has one target in each row. */
function PageLabel({ page, onPress, accessibilityEnabled, carModeEnabled }: PageLabelProps) {
  const isPlain = accessibilityEnabled || carModeEnabled
  const label = (
    <Css classes={['folivox-index-text', 'folivox-index-first-level-page']}>
      <FontText style={[styles.firstLevelItemPage, isPlain && styles.firstLevelItemPageAccessibility]}>
        {PageUtils.removeZerosFromPageNumber(page.getShownPage())}
      </FontText>
    </Css>
  )
  if (isPlain) return label
  return (
    <VelmoraButton accessibilityLabel={getPageText(page, page.getShownPage())} onPress={onPress}>
      {label}
    </VelmoraButton>
  )
}
