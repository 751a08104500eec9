/** Beneath the title of a card: its summary, and the line with date and category. */
import type { Article } from '../../../../lib/news/content/Article'
import { colors } from '../../../../lib/utils/colors'
import { PlatformUtils } from '../../../../lib/utils/PlatformUtils'
import { Css } from '../../../shared/css/Css'
import { FontText } from '../../../shared/css/FontText'
import { TileHeader } from '../header/TileHeader'
import { FONT_SIZE } from '../rssBaseStyle'
import { headerLook } from '../tiles/headerLook'
import { cardStyles } from './cardStyles'

type CardTextsProps = { item: Article; cssKey?: string }

/**
 * Handed to TileHeader as its available space, the same on phones and tablets.
 */
const ICONS = 4
const SUMMARY = ['tile-summary', 'card-summary', 'tile-card-summary']

export function CardSummary({ item, cssKey }: CardTextsProps) {
  // Either reason is enough: no text, or an action that hides it on cards. An item without an
  // action shows its summary.
  if (!item.summary || item.action?.hasPropertyHideSummaryInCardMode()) return null
  return (
    <Css classes={SUMMARY} cssKey={cssKey}>
      <FontText style={[cardStyles.summary, { fontSize: FONT_SIZE.TEXT }]}>{item.summary}</FontText>
    </Css>
  )
}

/**
 * An empty key counts as none and gives the common look. The look is spread before the two styles,
 * so the text style set here replaces one that it might bring. Its parent style is put behind the
 * margin of 5 instead, and can therefore override that.
 */
export function CardHeader({ item, cssKey }: CardTextsProps) {
  // A card with a look of its own takes nothing from the others.
  const look = cssKey
    ? headerLook('card', ['tile-card-header-text'], ['tile-card-header'], cssKey)
    : headerLook('card')
  return (
    <TileHeader
      item={item}
      availableSpace={ICONS}
      isTablet={PlatformUtils.isTablet()}
      {...look}
      parentStyle={[{ marginVertical: 5 }, look.parentStyle]}
      textStyle={{ fontSize: FONT_SIZE.TEXT, color: colors.summary }}
    />
  )
}
