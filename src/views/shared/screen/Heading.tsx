import type { ReactNode } from 'react'
import { View } from 'react-native'

type HeadingProps = { level: number; children: ReactNode }

/** Screen readers lead from one to the next. It has no look and no place of its own. */
export function Heading({ level, children }: HeadingProps) {
  return (
    <View role="heading" aria-level={level} style={{ display: 'contents' }}>
      {children}
    </View>
  )
}
