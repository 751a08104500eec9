/** A microphone that pulses, and what it has understood last. */
import { useEffect, useRef, useState } from 'react'
import { StyleSheet, View, type ViewInstance } from 'react-native'
import { transition } from '../../../host/animation/transition'
import { EventRegister } from '../../../lib/core/EventRegister'
import { strings } from '../../../lib/core/Services'
import { Type } from '../../../lib/style/fonts'
import { colors } from '../../../lib/utils/colors'
import { VelmoraButton } from '../buttons/VelmoraButton'
import { Css } from '../css/Css'
import { FontText } from '../css/FontText'
import { VelmoraIcon, VelmoraIconType } from '../icon/VelmoraIcon'

/**
 * The measures depend on each other: the two halves are 60 high each, and the button of 84 sits in
 * the middle of 120, with 18 above and below, the same as its distance from the edge.
 */
const HEIGHT = 120
const ICON_HEIGHT = 84
const ICON_SIZE = 50.4
const ICON_END = 18
/** Milliseconds from one colour to the other. */
const PULSE = 1000

export function VoiceIcon({ onIconPress }: { onIconPress?: () => void }) {
  const [text, setText] = useState('')
  useEffect(() => {
    // Just the first value is shown. An empty list gives '', which removes the line of text until
    // something is understood again.
    const listener = EventRegister.on('ON_VOICE_RECOGNITION', ({ values }) => setText(values[0] ?? ''))
    return () => EventRegister.rm(listener)
  }, [])
  // The outer view and the upper half let touches through to what lies beneath, while the lower
  // half and the button take them.
  return (
    <Css classes={['voice-parent']}>
      <View pointerEvents="box-none" style={styles.parent}>
        <Css classes={['voice-top-bar']}>
          <View pointerEvents="none" style={styles.half} />
        </Css>
        <Css classes={['voice-bottom-bar']}>
          <View style={[styles.half, styles.bottom]}>
            {text !== '' && (
              <Css classes={['voice-bottom-bar-text']}>
                <FontText type={Type.bold} numberOfLines={1} role="status" style={styles.text}>
                  {`${text}...`}
                </FontText>
              </Css>
            )}
          </View>
        </Css>
        <Css classes={['voice-icon-parent']}>
          <VelmoraButton aria-label={strings('voice_stop')} style={styles.button} onPress={onIconPress}>
            <Microphone />
          </VelmoraButton>
        </Css>
      </View>
    </Css>
  )
}

/** Its second colour lies over the first, and comes and goes. */
function Microphone() {
  Css.use()
  // The pulse goes from the black of the icon's own style to the colour of the class 'voice-icon',
  // or to red where the class sets none.
  const { color = colors.red } = Css.getStyleObjByCssClasses(['voice-icon'])
  const over = useRef<ViewInstance>(null)
  useEffect(() => {
    // Each transition is given a callback that starts the opposite one: 1, then 0, then 1 again,
    // so a full pulse takes 2000 milliseconds. The view is changed through its ref, without a
    // state update for each step.
    const fade = (opacity: number) =>
      transition(over.current, { opacity }, PULSE, 'linear', () => fade(1 - opacity))
    // Begins with 1 because the style of the upper layer starts at opacity 0; a fade to 0 would
    // show no change for the first second.
    fade(1)
  }, [])
  // Both layers take the same glyph and size, so the coloured one covers the black one exactly.
  const icon = { type: VelmoraIconType.MATERIAL_COMMUNITY_ICONS, name: 'microphone' }
  return (
    <>
      <VelmoraIcon {...icon} style={styles.icon} />
      <View ref={over} style={styles.over}>
        <VelmoraIcon {...icon} style={[styles.icon, { color: color as string }]} />
      </View>
    </>
  )
}

/**
 * The text keeps clear of the button by a padding of 84 + 2 * 18 = 120 at its end. `start` and
 * `end` are used in place of left and right, so the layout turns around in right-to-left
 * languages.
 */
const styles = StyleSheet.create({
  parent: { width: '100%', height: HEIGHT },
  half: { height: HEIGHT / 2 },
  bottom: {
    justifyContent: 'center',
    borderTopWidth: 1,
    borderColor: colors.black,
    backgroundColor: colors.white,
    paddingStart: ICON_END,
    paddingEnd: ICON_HEIGHT + 2 * ICON_END,
  },
  text: { fontSize: 20 },
  button: {
    position: 'absolute',
    end: ICON_END,
    top: (HEIGHT - ICON_HEIGHT) / 2,
    width: ICON_HEIGHT,
    height: ICON_HEIGHT,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1,
    borderColor: colors.black,
    borderRadius: ICON_HEIGHT / 2,
    backgroundColor: colors.white,
  },
  icon: { fontSize: ICON_SIZE, color: colors.black },
  over: { ...StyleSheet.absoluteFill, opacity: 0, alignItems: 'center', justifyContent: 'center' },
})
