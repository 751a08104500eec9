/**
 * A place that stays empty until the reader sees a good part of it. What comes then stays for as long as the place does, and his
 * visit lasts.
 */
import { type ComponentRef, type ReactNode, useEffect, useRef, useState } from 'react'
import { flushSync } from 'react-dom'
import { type StyleProp, View, type ViewStyle } from 'react-native'
import { onFramesLost } from '../webview/movedFrames.ts'
import { whenSeen } from './inView.ts'
import { visits } from './visits.ts'

type OnceSeenProps = {
  style?: StyleProp<ViewStyle>
  /** For a place that is only as large as what comes. */
  unseenStyle?: StyleProp<ViewStyle>
  children: ReactNode
}

export function OnceSeen({ style, unseenStyle, children }: OnceSeenProps) {
  const place = useRef<ComponentRef<typeof View>>(null)
  const [isSeen, setSeen] = useState(false)
  useEffect(() => {
    const view = place.current
    if (!view) return
    if (!isSeen) return whenSeen(view, () => setSeen(true))
    const empty = () => setSeen(false)
    // At once: what is in it may load anew by itself when it is seen in the new visit, and would count twice.
    const ends = [visits.onBegin(() => flushSync(empty)), onFramesLost(view, empty)]
    return () => {
      for (const end of ends) end()
    }
  }, [isSeen])
  return (
    <View ref={place} style={[style, !isSeen && unseenStyle]}>
      {isSeen && children}
    </View>
  )
}
