/** A place that stays empty until the reader sees a good part of it. What comes then stays for as long as the place does. */
import { type ComponentRef, type ReactNode, useEffect, useRef, useState } from 'react'
import { type StyleProp, View, type ViewStyle } from 'react-native'
import { watchRootSizes } from '../screen/rootSizes.ts'

type OnceSeenProps = {
  style?: StyleProp<ViewStyle>
  /** For a place that is only as large as what comes. */
  unseenStyle?: StyleProp<ViewStyle>
  children: ReactNode
}

const GOOD_PART = 0.25

/** Until so many milliseconds after a turn of the device, much is in view that will lie elsewhere. */
const TURN = 1000
let turnedAt = -TURN
watchRootSizes(() => {
  turnedAt = performance.now()
})

export function OnceSeen({ style, unseenStyle, children }: OnceSeenProps) {
  const place = useRef<ComponentRef<typeof View>>(null)
  const [isSeen, setSeen] = useState(false)
  useEffect(() => {
    if (isSeen) return
    let timer: ReturnType<typeof setTimeout> | undefined
    const observer = new IntersectionObserver(
      entries => {
        clearTimeout(timer)
        if (!entries.at(-1)?.isIntersecting) return
        const turning = turnedAt + TURN - performance.now()
        if (turning > 0) timer = setTimeout(look, turning)
        else setSeen(true)
      },
      { threshold: GOOD_PART },
    )
    /** The browser tells once more what is in view: on a slow device it could not yet say that this has gone. */
    const look = () => {
      observer.disconnect()
      observer.observe(place.current as unknown as HTMLElement)
    }
    look()
    return () => {
      clearTimeout(timer)
      observer.disconnect()
    }
  }, [isSeen])
  return (
    <View ref={place} style={[style, !isSeen && unseenStyle]}>
      {isSeen && children}
    </View>
  )
}
