/*
 * Lines up the progress component in its variants, each in a box with a height of its own. The
 * list of errors is imported under another name, so that JavaScript's own Error is not hidden in
 * this module.
 */
import { Button, View } from 'react-native'
import { colors } from '../../../lib/utils/colors'
import { Css } from '../css/Css'
import { Error as ErrorList } from '../progress/Error'
import { LoadingOverlay } from '../progress/LoadingOverlay'
import { ProgressCircle } from '../progress/ProgressCircle'

/** Every form of a wait, a list of errors, and the overlay that blocks the app for three seconds. */
export function ProgressShowcase() {
  // This is a hook, so it has to be called at every drawing and before the return.
  Css.use()
  // Two of the circles and bars start at a given share, 0.35 and 0.6, and are thus seen partly
  // filled.
  return (
    <View style={{ gap: 16, padding: 16 }}>
      <View style={{ flexDirection: 'row', height: 100 }}>
        <ProgressCircle />
        <ProgressCircle advanced />
        <ProgressCircle advanced startProgress={0.35} />
      </View>
      <View style={{ height: 6 }}>
        <ProgressCircle bar />
      </View>
      <View style={{ height: 6 }}>
        <ProgressCircle bar advanced startProgress={0.6} />
      </View>
      <View style={{ height: 50 }}>
        <ProgressCircle showText spinnerColor={Css.getDefaultForegroundColor()} />
      </View>
      <ErrorList errors={['The device is offline', 'Nothing was found']} />
      <Button
        color={colors.md_blue_800}
        title="Block the app"
        onPress={() => LoadingOverlay.show({ timeout: 3000 })}
      />
    </View>
  )
}
