/** The system's top bar. Its colour is the screen's affair; its icons choose theirs by it. */
import { useEffect } from 'react'
import type { StatusBarProps } from 'react-native'
import { screen } from '../../screen/Screen.ts'

export function StatusBar({ hidden }: StatusBarProps) {
  useEffect(() => {
    if (hidden === undefined) return
    screen.hideStatusBar(hidden)
    return () => screen.hideStatusBar(false)
  }, [hidden])
  return null
}

StatusBar.setHidden = (hidden: boolean) => screen.hideStatusBar(hidden)
StatusBar.setBarStyle = () => {}
