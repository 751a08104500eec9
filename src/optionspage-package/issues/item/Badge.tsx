/** The label at the foot of an issue. It hangs over the edge by half its height. */
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native'
import { Css } from '../../../views/shared/css/Css'
import { IcCheckCircle } from '../../icons/icons'
import { VmImageIcon } from '../../icons/VmImageIcon'
import { LiveConfig } from '../../settings/LiveConfig'
import { NEW_LINE } from '../../style/commonStyles'
import { VmText } from '../../style/VmText'

type BadgeProps = {
  text: string
  style?: StyleProp<ViewStyle>
  cssKey?: string
  /** The issue lies on the device. */
  isDownloaded?: boolean
  /** By screen readers. What can be pressed has a name that says it already. */
  isRead?: boolean
}

export const BADGE_SIZE = 30
/** The room that it needs below a card. */
export const BADGE_BOTTOM_CONSTRAINT = BADGE_SIZE / 2 + 5

export function Badge({ text, style, cssKey, isDownloaded = false, isRead = true }: BadgeProps) {
  const color = LiveConfig.getForegroundColor()
  return (
    <View aria-hidden={!isRead} pointerEvents="none" style={[styles.place, style]}>
      <Css classes={['opt-badge']} cssKey={cssKey}>
        <View style={[styles.badge, { backgroundColor: LiveConfig.getSupportColor() }]}>
          {isDownloaded && (
            <Css classes={['opt-badge-downloaded']} cssKey={cssKey}>
              <VmImageIcon DefaultComponent={<IcCheckCircle width={16} height={16} fill={color} />} />
            </Css>
          )}
          <Css classes={['opt-badge-text']} cssKey={cssKey}>
            <VmText style={[styles.text, { color }]}>{text.replaceAll(NEW_LINE, '\n')}</VmText>
          </Css>
        </View>
      </Css>
    </View>
  )
}

const styles = StyleSheet.create({
  place: { position: 'absolute', bottom: -BADGE_SIZE / 2, start: 5, end: 5, alignItems: 'center' },
  badge: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 5,
    maxWidth: '100%',
    minHeight: BADGE_SIZE,
    paddingHorizontal: 12,
    paddingVertical: 5,
    borderRadius: BADGE_SIZE / 2,
  },
  text: { flexShrink: 1, fontSize: 13, lineHeight: 16, fontWeight: '600', textAlign: 'center' },
})
