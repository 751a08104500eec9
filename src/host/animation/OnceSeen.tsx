/** A place that stays empty until the reader sees a good part of it. What comes then stays for as long as the place does. */
import { type ComponentRef, type ReactNode, useEffect, useRef, useState } from 'react'
import { type StyleProp, View, type ViewStyle } from 'react-native'

type OnceSeenProps = {
  style?: StyleProp<ViewStyle>
  /** For a place that is only as large as what comes. */
  unseenStyle?: StyleProp<ViewStyle>
  children: ReactNode
}

const GOOD_PART = 0.25

export function OnceSeen({ style, unseenStyle, children }: OnceSeenProps) {
  const place = useRef<ComponentRef<typeof View>>(null)
  const [isSeen, setSeen] = useState(false)
  useEffect(() => {
    if (isSeen) return
    const observer = new IntersectionObserver(
      entries => setSeen(entries.some(({ isIntersecting }) => isIntersecting)),
      { threshold: GOOD_PART },
    )
    observer.observe(place.current as unknown as HTMLElement)
    return () => observer.disconnect()
  }, [isSeen])
  return (
    <View ref={place} style={[style, !isSeen && unseenStyle]}>
      {isSeen && children}
    </View>
  )
}
