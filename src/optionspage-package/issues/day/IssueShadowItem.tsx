/** The main issue of a day: large, with a shadow. */
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native'
import { commonStyles } from '../../style/commonStyles'
import { DownloadedCheck } from '../item/DownloadedCheck'
import { IssueItem, type IssueItemProps } from '../item/IssueItem'

type IssueShadowItemProps = IssueItemProps & {
  shadowStyle?: StyleProp<ViewStyle>
  showDownloadCheck?: boolean
}

/**
 * The check lies over the card as a sibling and takes no touches, so a press on it reaches the
 * issue below. `imageTextStyle` stands after the spread: a caller's own value is replaced. Without
 * an item there is no check, whatever `showDownloadCheck` says.
 */
export function IssueShadowItem({ shadowStyle, showDownloadCheck = true, ...props }: IssueShadowItemProps) {
  return (
    <View style={[commonStyles.container, commonStyles.shadow, shadowStyle]}>
      <IssueItem {...props} imageTextStyle={commonStyles.shadowReset} />
      {showDownloadCheck && props.item?.isDownloaded() && (
        <View pointerEvents="none" style={styles.check}>
          <DownloadedCheck cssKey="main-issue" />
        </View>
      )}
    </View>
  )
}

const styles = StyleSheet.create({ check: { position: 'absolute', top: 10, end: 10 } })
