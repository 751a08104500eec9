/*
 * Draws a section's name as one bold line and gives it the role of a level-two heading for screen
 * readers. A missing name becomes an empty string, for the label and the visible line alike.
 */
import { View } from 'react-native'
import { Css } from '../../../shared/css/Css'
import { FontText } from '../../../shared/css/FontText'
import { styles } from '../../../shared/css/indexList'
import { ItemAccessibilityFocused } from '../../../shared/shortcuts/ItemAccessibilityFocused'

type IndexSectionHeaderProps = { section?: string; accessibilityEnabled?: boolean }

/** The name of a section above its pages. */
export function IndexSectionHeader({ section = '', accessibilityEnabled }: IndexSectionHeaderProps) {
  // The name goes in twice: the visible line is cut to one line with an ellipsis, while the label
  // keeps the whole name for those who listen.
  return (
    <Css classes={['folivox-index-item', 'folivox-index-second-level-header']}>
      <View>
        <ItemAccessibilityFocused
          accessibilityLabel={section}
          accessibilityEnabled={accessibilityEnabled}
          role="heading"
          aria-level={2}
          style={styles.secondLevelHeaderParent}
        >
          <Css classes={['folivox-index-text', 'folivox-index-second-level-text']}>
            <FontText type="bold" numberOfLines={1} ellipsizeMode="tail" style={styles.secondLevelHeader}>
              {section}
            </FontText>
          </Css>
        </ItemAccessibilityFocused>
      </View>
    </Css>
  )
}
