/** A ring that empties while its seconds are counted down. */
import { useEffect, useEffectEvent, useState } from 'react'
import { Easing, type StyleProp, StyleSheet, type TextStyle, View, type ViewStyle } from 'react-native'
import { clock } from '../../../host/animation/Clock'
import { Ring } from '../../../host/progress/Ring'
import { colors } from '../../../lib/utils/colors'
import { FontText } from '../css/FontText'

type ProgressCountDownProps = {
  viewSize?: number
  viewStyle?: StyleProp<ViewStyle>
  /** In percents of the size, as is the width. */
  progressRadius?: number
  progressWidth?: number
  /** In milliseconds; taken at the start. */
  progressDuration?: number
  progressColor?: string
  progressTextStyle?: StyleProp<TextStyle>
  onProgressFinish?(): void
}

export function ProgressCountDown({
  viewSize = 50,
  viewStyle,
  progressRadius = 30,
  progressWidth = 5,
  progressDuration = 10_000,
  progressColor = colors.black,
  progressTextStyle,
  onProgressFinish,
}: ProgressCountDownProps) {
  // Keeps the first duration, so a new `progressDuration` neither restarts the ring nor makes the
  // number jump.
  const [duration] = useState(progressDuration)
  const [passed, setPassed] = useState(0)
  const onFinish = useEffectEvent(() => onProgressFinish?.())

  // `passed` runs from 0 to 1, and both the ring and the number are worked out from it. Since it
  // is eased, the numbers don't change at even intervals.
  useEffect(() => {
    const share = clock.number(0)
    const stopListening = share.listen(setPassed)
    share.animate({
      to: 1,
      duration,
      easing: Easing.inOut(Easing.ease),
      // A run that was stopped before its end doesn't count as finished.
      onEnd: finished => finished && onFinish(),
    })
    return () => {
      // The listener goes first, so that nothing reported while stopping reaches the state.
      stopListening()
      share.stop()
    }
  }, [duration])

  // The number is rounded: of 2400 ms it shows 2 at first, 1 when less than 1500 ms are left and 0
  // below 500 ms.
  return (
    <View aria-hidden style={[styles.view, viewStyle]}>
      <Ring
        size={viewSize}
        color={progressColor}
        filled={1 - passed}
        radius={progressRadius}
        lineWidth={progressWidth}
      />
      <FontText style={[styles.text, { color: progressColor }, progressTextStyle]}>
        {Math.round((duration * (1 - passed)) / 1000)}
      </FontText>
    </View>
  )
}

const styles = StyleSheet.create({
  view: { alignItems: 'center', justifyContent: 'center' },
  text: { position: 'absolute' },
})
