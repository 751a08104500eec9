import type { StyleProp, ViewStyle } from 'react-native'
import { Css } from '../../../views/shared/css/Css'
import { IcCheckCircle } from '../../icons/icons'
import { LiveConfig } from '../../settings/LiveConfig'

type DownloadedCheckProps = { size?: number; cssKey: string; style?: StyleProp<ViewStyle> }

/** Over an issue that lies on the device and has no badge to say so. */
export function DownloadedCheck({ size, cssKey, style }: DownloadedCheckProps) {
  return (
    <Css classes={['opt-downloaded-check', `opt-downloaded-check-${cssKey}`]}>
      <IcCheckCircle width={size} height={size} fill={LiveConfig.getSupportColor()} style={style} />
    </Css>
  )
}
