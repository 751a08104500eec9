/** Issues in a row that scrolls sideways, on a card with a title. */
import type { ReactNode } from 'react'
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native'
import { Css } from '../../../views/shared/css/Css'
import { VelmoraFlatList } from '../../../views/shared/scroll/VelmoraFlatList'
import { CssHelper } from '../../style/CssHelper'
import { commonStyles } from '../../style/commonStyles'
import { HeaderList } from './HeaderList'
import type { DrawRow, ListProps } from './rows'

/**
 * `renderItem` is required here, while owners of lists may leave it out: `BaseList` first makes
 * one drawer of theirs with `inCells`.
 */
type HorizontalListProps<Item> = ListProps<Item> & {
  renderItem: DrawRow<Item>
  title?: string
  /** In place of the title. */
  HeaderComponent?: ReactNode
  /**
   * Last in the array of styles, so it can replace what the card and its shadow set.
   */
  horizontalContainerStyle?: StyleProp<ViewStyle>
}

/**
 * On the content that scrolls, not on the box around it, which has classes of its own.
 */
const CONTENT_CLASSES = ['opt-issues-list-container', 'opt-issues-list-container-horizontal']

export function HorizontalList<Item>({
  data,
  itemSize,
  renderItem,
  title,
  HeaderComponent,
  horizontalContainerStyle,
  ...props
}: HorizontalListProps<Item>) {
  // Each row gets `itemSize` twice: as `size` for the drawer to reckon with, and as `style` for
  // the box of the cell. Without it cells are as large as their content. The spread of `props`
  // stands last, so a `contentContainerStyle` from the caller replaces the one from the classes.
  return (
    <Css classes={['opt-issues-container', 'opt-issues-container-horizontal']}>
      <View style={[styles.grow, commonStyles.card, commonStyles.shadow, horizontalContainerStyle]}>
        {HeaderComponent ?? <HeaderList title={title} />}
        <Css classes={['opt-issues-list', 'opt-issues-list-horizontal']}>
          <VelmoraFlatList
            horizontal
            data={data}
            contentContainerStyle={CssHelper.getStyleObjByCssClasses(CONTENT_CLASSES) as ViewStyle}
            renderItem={({ item, index }) => (
              <>{renderItem({ item, index, size: itemSize, style: itemSize })}</>
            )}
            {...props}
          />
        </Css>
      </View>
    </Css>
  )
}

const styles = StyleSheet.create({ grow: { flexGrow: 1 } })
