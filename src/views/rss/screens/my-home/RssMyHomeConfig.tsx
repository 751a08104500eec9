/** The choice of the categories that make up the reader's own list. Each tick is stored at once. */
import { useEffect, useState } from 'react'
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native'
import { getRssIndex, getUserSettings, strings } from '../../../../lib/core/Services'
import { getCategoryLabel } from '../../../../lib/news/content/formatArticles'
import { RssContentHelper } from '../../../../lib/news/content/RssContentHelper'
import { chosenCategories } from '../../../../lib/news/index/chosenCategories'
import { ColorUtils } from '../../../../lib/utils/ColorUtils'
import { colors } from '../../../../lib/utils/colors'
import { VelmoraButton } from '../../../shared/buttons/VelmoraButton'
import { Css } from '../../../shared/css/Css'
import { FontText } from '../../../shared/css/FontText'
import { VelmoraSectionList } from '../../../shared/scroll/VelmoraSectionList'
import { RSS_HEADER_HEIGHT } from '../../layouts/rssBaseStyle'
import { CategoryCard } from './CategoryCard'
import { CategoryRow } from './CategoryRow'
import { Chevron } from './Chevron'
import {
  type Categories,
  type CategoryItem,
  type CategorySection,
  mergeDbCategoriesWithDrawerItems,
} from './mergeCategories'

type RssMyHomeConfigProps = {
  /** The entry of the menu that opens the list. */
  category: string
  /** Of the button that closes the choice. */
  closeText?: string
  /** The button is there although nothing is chosen. */
  showAlwaysOnClose?: boolean
  onClose?: () => void
  style?: StyleProp<ViewStyle>
  listStyle?: StyleProp<ViewStyle>
}

/**
 * Asks the settings each time, as no tick is kept in the state of a component. A missing list
 * means that nothing is chosen.
 */
const isSelected = (key: string) => getUserSettings().selectedMyHomeCategories?.includes(key) ?? false

export function RssMyHomeConfig({
  category,
  closeText = strings('btn_go_to_news'),
  showAlwaysOnClose = false,
  onClose,
  style,
  listStyle,
}: RssMyHomeConfigProps) {
  Css.use()
  const categories = useCategories()
  // Holds only what the reader has folded or unfolded himself. For all other keys isExpanded
  // decides.
  const [expanded, setExpanded] = useState<Record<string, boolean>>({})
  // The ticks live in the settings, which React doesn't watch. A fresh object is never the same as
  // the last one, so setting it always draws the choice again.
  const [, redraw] = useState({})
  // The hooks have to stay above this return, since React needs the same ones in the same order at
  // each drawing.
  if (!categories) return null

  const { sections } = categories
  const items = sections.flatMap(({ data }) => data)
  // A key that heads a section is open until it is toggled, any other is closed. The first toggle
  // therefore stores false for a section and true for a card without one. Sections have to start
  // open because one without a heading has no chevron to open it with.
  const isExpanded = (key: string) => expanded[key] ?? sections.some(({ itemKey }) => itemKey === key)
  const toggle = (key: string) => setExpanded({ ...expanded, [key]: !isExpanded(key) })
  // A section without a parent is always shown. Any other depends on its direct parent alone.
  const isShown = ({ parentKey }: CategorySection) => !parentKey || isExpanded(parentKey)
  const press = (key: string) => {
    selectWithChildren(items, key)
    redraw({})
  }

  const renderItem = ({ item, section }: { item: CategoryItem; section: CategorySection }) => {
    // What is folded is drawn as nothing but stays in the data of the list, so folding changes
    // neither sections nor items.
    if (!isShown(section) || !isExpanded(section.itemKey)) return null
    const row = {
      item,
      label: getCategoryLabel(item.itemKey),
      isSelected: isSelected(item.itemKey),
      onPress: () => press(item.itemKey),
    }
    // A nested category is a plain row and appears once its parent is unfolded. All others are
    // cards.
    if (item.isNested) return isExpanded(item.parentKey) ? <CategoryRow {...row} /> : null
    return (
      <CategoryCard
        {...row}
        hasColor={row.isSelected || hasChildrenSelected(items, item)}
        isExpanded={isExpanded(item.itemKey)}
        onToggle={() => toggle(item.itemKey)}
      />
    )
  }

  return (
    <View style={[styles.full, { backgroundColor: Css.getDefaultBackgroundColor() }, style]}>
      <Css classes={['my-home-config-header']}>
        <View style={styles.prompt}>
          <Css classes={['my-home-config-header-text']}>
            <FontText
              style={[styles.promptText, { color: Css.isDarkTheme() ? colors.grey300 : colors.details }]}
            >
              {promptOf(category, items)}
            </FontText>
          </Css>
        </View>
      </Css>
      <VelmoraSectionList<CategoryItem, CategorySection>
        sections={sections}
        stickySectionHeadersEnabled
        style={styles.full}
        contentContainerStyle={listStyle}
        keyExtractor={(_, index) => `my_home_config_item_${index}`}
        renderItem={renderItem}
        renderSectionHeader={({ section }) =>
          isShown(section) && hasHeading(categories, section) ? (
            <SectionHeading
              section={section}
              isExpanded={isExpanded(section.itemKey)}
              onToggle={() => toggle(section.itemKey)}
            />
          ) : null
        }
      />
      {(showAlwaysOnClose || Boolean(chosenCategories()?.length)) && (
        <CloseButton label={closeText} onPress={onClose} />
      )}
    </View>
  )
}

/** Nothing until they are read. */
function useCategories(): Categories | undefined {
  const [categories, setCategories] = useState<Categories>()
  useEffect(() => {
    // The reader may close the choice while the categories are being read. The cleanup clears this
    // flag, and a late result is then dropped.
    let isThere = true
    const load = async () => {
      const contents = await RssContentHelper.getMyHomeCategoryContent()
      if (isThere) setCategories(mergeDbCategoriesWithDrawerItems(contents, getRssIndex().drawerItemsFlat))
    }
    load()
    return () => {
      isThere = false
    }
  }, [])
  return categories
}

function promptOf(category: string, items: readonly CategoryItem[]): string {
  const selected = chosenCategories() ?? []
  if (selected.length === 0) {
    return strings('select_my_home_categories', { category: getCategoryLabel(category) })
  }
  // The sum runs over the listed items, while the number of categories comes from the stored
  // choice. With 12 and 5 articles in two chosen categories, the prompt tells of 2 categories and
  // 17 articles. A chosen category that isn't listed still counts as a category but adds no
  // articles.
  const articles = items
    .filter(({ itemKey }) => isSelected(itemKey))
    .reduce((sum, { articlesCount }) => sum + articlesCount, 0)
  return strings('my_home_categories_selected', { categories: selected.length, articles })
}

/** What lies right beneath a category follows it. */
function selectWithChildren(items: readonly CategoryItem[], key: string): void {
  const settings = getUserSettings()
  // Has to be read before the loop, which changes this very tick. All follow the pressed category
  // and aren't flipped one by one: if it was off and one of its two children was on, all three are
  // on afterwards.
  const wasSelected = isSelected(key)
  for (const { itemKey, parentKey } of items) {
    // Lets through the pressed category and its direct children. Anything deeper keeps its tick.
    if (itemKey !== key && parentKey !== key) continue
    if (wasSelected) settings.removeSelectedMyHomeCategory(itemKey)
    else settings.addSelectedMyHomeCategory(itemKey)
  }
}

/**
 * Goes down through all levels and stops at the first tick it finds. Asking for a greater depth
 * makes sure that each step leads downwards, so the search ends even where a key turns up again as
 * its own parent.
 */
function hasChildrenSelected(items: readonly CategoryItem[], item: CategoryItem): boolean {
  return (
    item.hasChildren &&
    items
      .filter(({ parentKey, depth }) => parentKey === item.itemKey && depth > item.depth)
      .some(child => isSelected(child.itemKey) || hasChildrenSelected(items, child))
  )
}

/**
 * No section has a heading unless more than one is populated. A single top section has none even
 * then: with one at depth 0 and two at depth 1, all populated, only the two get one.
 */
function hasHeading({ sections, populatedSections }: Categories, { depth }: CategorySection): boolean {
  return populatedSections > 1 && (depth > 0 || sections.filter(section => section.depth === 0).length > 1)
}

type SectionHeadingProps = { section: CategorySection; isExpanded: boolean; onToggle: () => void }

function SectionHeading({ section: { title, depth }, ...chevron }: SectionHeadingProps) {
  const { supportColor = colors.black } = getRssIndex()
  // Each level is 15 darker than the one above, so depth 2 gives 30. From depth 7 on, where it
  // would be 105, it stays at 100. The text's colour is worked out from the result, since the
  // support colour itself may be much lighter.
  const backgroundColor = ColorUtils.applyDarknessToHex(supportColor, Math.min(100, depth * 15), 255)
  const color = ColorUtils.determineTextColor(backgroundColor)
  const label = getCategoryLabel(title)
  return (
    <Css classes={['my-home-config-section']}>
      <View style={[styles.section, { backgroundColor }]}>
        <Css classes={['my-home-config-section-text']}>
          <FontText role="heading" style={[styles.sectionText, { color }]}>
            {label}
          </FontText>
        </Css>
        <Chevron label={label} color={color} {...chevron} />
      </View>
    </Css>
  )
}

function CloseButton({ label, onPress }: { label: string; onPress?: () => void }) {
  const { supportColor } = getRssIndex()
  return (
    <Css classes={['my-home-config-footer']}>
      <VelmoraButton onPress={onPress} style={[styles.close, { backgroundColor: supportColor }]}>
        <Css classes={['my-home-config-footer-text']}>
          <FontText style={[styles.closeText, { color: ColorUtils.determineTextColor(supportColor) }]}>
            {label}
          </FontText>
        </Css>
      </VelmoraButton>
    </Css>
  )
}

const FONT_SIZE = 18

/**
 * The heading's text keeps clear of the chevron: the padding of 10 and the margin of 50 make 60,
 * which is the chevron's width with its icon of 40 and 10 on either side.
 */
const styles = StyleSheet.create({
  full: { flex: 1 },
  prompt: { minHeight: RSS_HEADER_HEIGHT, padding: 10, justifyContent: 'center' },
  promptText: { fontSize: 16, textAlign: 'center' },
  section: { minHeight: RSS_HEADER_HEIGHT, padding: 10, justifyContent: 'center' },
  sectionText: { fontSize: FONT_SIZE, textTransform: 'uppercase', textAlign: 'left', marginEnd: 50 },
  close: { width: '100%', height: RSS_HEADER_HEIGHT, alignItems: 'center', justifyContent: 'center' },
  closeText: { fontSize: FONT_SIZE },
})
