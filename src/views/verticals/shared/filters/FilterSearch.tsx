/*
 * Draws a centred button of fixed width in the shared filter style, white on black unless the
 * caller gives other colours; pressing it only calls onPress.
 */
import { colors } from '../../../../lib/utils/colors'
import { VelmoraButton } from '../../../shared/buttons/VelmoraButton'
import { FontText } from '../../../shared/css/FontText'
import { BORDER_WIDTH, filterStyles, SEARCH_WIDTH } from './filterStyles'

type FilterSearchProps = {
  text: string
  backgroundColor?: string
  textColor?: string
  borderColor?: string
  onPress: () => void
}

/** A button under the filters. */
export function FilterSearch({
  text,
  backgroundColor = colors.black,
  textColor: color = colors.white,
  borderColor,
  onPress,
}: FilterSearchProps) {
  // Without a border colour this is no style at all, and React Native skips such entries in a
  // style list.
  const border = borderColor && { borderColor, borderWidth: BORDER_WIDTH }
  return (
    <VelmoraButton
      activeOpacity={0.8}
      onPress={onPress}
      style={[filterStyles.button, { width: SEARCH_WIDTH, alignSelf: 'center', backgroundColor }, border]}
    >
      <FontText style={[filterStyles.buttonText, { color }]}>{text}</FontText>
    </VelmoraButton>
  )
}
