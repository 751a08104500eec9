import { View } from 'react-native'
import { Css } from '../../shared/css/Css'
import { ProgressCircle } from '../../shared/progress/ProgressCircle'
import { inkOf } from './inkOf'

/** Stands in the place of a screen that is not there yet. */
export function LoadingPage({ color }: { color: string }) {
  Css.use()
  return (
    <View style={{ flex: 1, justifyContent: 'center', backgroundColor: Css.getDefaultBackgroundColor() }}>
      <ProgressCircle showText spinnerColor={inkOf(color)} />
    </View>
  )
}
