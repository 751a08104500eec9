import { useEffect } from 'react'
import { lendFocus } from '../../../host/modal/lendFocus'
import { ScreenHeading } from './ScreenHeading'
import { tellScreen } from './tellScreen'

/** Drawn in a screen that covers others: readers who don't see it hear its name, and are back at their place when it closes. */
export function OpenedScreen({ name }: { name: string }) {
  useEffect(() => {
    tellScreen(name)
    return lendFocus()
  }, [name])
  return <ScreenHeading name={name} />
}
