/** The frame of an issue or an edition: it can be pressed as a whole, and has a badge at its foot. */
import type { ReactNode } from 'react'
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native'
import { PressArea, PressTitle } from '../../../views/shared/buttons/PressArea'
import { VelmoraButton } from '../../../views/shared/buttons/VelmoraButton'
import { Css } from '../../../views/shared/css/Css'
import type { Issue } from '../../editions/Issue'
import { LiveConfig } from '../../settings/LiveConfig'
import { commonStyles, NEW_LINE } from '../../style/commonStyles'
import { Badge } from './Badge'

export type BaseItemProps = {
  /** Without one nothing is drawn. */
  item?: Issue
  onPress?: (issue: Issue) => void
  badgeText?: string
  hideTitle?: boolean
  /** What its classes have for one kind of item. */
  cssPrefix?: string
  style?: StyleProp<ViewStyle>
  footerParentStyle?: StyleProp<ViewStyle>
  isTouchable?: boolean
  /** There are buttons in it. */
  hasButtons?: boolean
  /** In place of what the badge says. */
  label?: string
  children?: ReactNode
}

export function BaseItem({
  item,
  onPress,
  badgeText = '',
  hideTitle = false,
  cssPrefix = '',
  style = commonStyles.container,
  footerParentStyle,
  isTouchable = true,
  hasButtons = false,
  label = badgeText.split(NEW_LINE).filter(isWord).join(', '),
  children,
}: BaseItemProps) {
  if (!item) return null
  const isDownloaded = item.isDownloaded()
  const isSaved = isDownloaded && LiveConfig.getLocale().strings('str_downloaded_editions')
  const spoken = [label, isSaved].filter(Boolean).join(', ')
  const press = () => onPress?.(item)
  const badge = !hideTitle && (
    <Badge
      text={badgeText}
      style={footerParentStyle}
      cssKey={cssPrefix}
      isDownloaded={isDownloaded}
      isRead={!isTouchable}
    />
  )
  const frame = { classes: ['opt-issue-item-container'], cssKey: cssPrefix }

  if (!isTouchable) {
    return (
      <Css {...frame}>
        <View style={style}>
          {children}
          {badge}
        </View>
      </Css>
    )
  }
  if (!hasButtons) {
    return (
      <Css {...frame}>
        <VelmoraButton activeOpacity={0.7} style={style} aria-label={spoken} onPress={press}>
          {children}
          {badge}
        </VelmoraButton>
      </Css>
    )
  }
  return (
    <Css {...frame}>
      <PressArea style={style} onPress={press}>
        <PressTitle aria-label={spoken} style={styles.title} />
        {children}
        {badge}
      </PressArea>
    </Css>
  )
}

const isWord = (line: string) => line !== '' && line !== '-'

const styles = StyleSheet.create({
  /** Around all of it, so that the focus is seen there. */
  title: { ...StyleSheet.absoluteFill, zIndex: 0 },
})
