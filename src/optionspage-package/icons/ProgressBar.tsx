import { type StyleProp, View, type ViewStyle } from 'react-native'
import { Bar } from '../../host/progress/Bar'
import { LiveConfig } from '../settings/LiveConfig'

type ProgressBarProps = { color?: string; style?: StyleProp<ViewStyle> }

/** As wide as its place: something goes on, nobody knows how far. */
export function ProgressBar({ color = LiveConfig.getSupportColor(), style }: ProgressBarProps) {
  return (
    <View style={[{ borderRadius: 0, backgroundColor: LiveConfig.getForegroundColor() }, style]}>
      <Bar color={color} />
    </View>
  )
}
