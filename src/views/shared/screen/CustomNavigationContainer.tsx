/** Holds the screens of one navigator: those of the whole app, or those of one of its sides. */
import {
  DefaultTheme,
  NavigationContainer,
  type NavigationContainerRef,
  NavigationIndependentTree,
  type ParamListBase,
} from '@react-navigation/native'
import { type ComponentProps, type ReactNode, useCallback, useEffect, useMemo, useState } from 'react'
import { Css } from '../css/Css'
import { followNavigation } from './followNavigation'

type Container = NavigationContainerRef<ParamListBase>

type CustomNavigationContainerProps = Omit<ComponentProps<typeof NavigationContainer>, 'ref' | 'theme'> & {
  /** Its screens are none of those of the container around it. */
  independent?: boolean
  /** Behind a screen that isn't drawn yet. */
  background?: string
  onNavigationRef?: (container: Container) => void
}

export function CustomNavigationContainer({
  independent = false,
  background = String(Css.getDefaultBackgroundColor()),
  onNavigationRef,
  ...props
}: CustomNavigationContainerProps) {
  const [container, setContainer] = useState<Container | null>(null)
  const takeRef = useCallback(
    (container: Container | null) => {
      setContainer(container)
      if (container) onNavigationRef?.(container)
    },
    [onNavigationRef],
  )
  useEffect(() => (container ? followNavigation(container) : undefined), [container])

  const theme = useMemo(
    () => ({ ...DefaultTheme, colors: { ...DefaultTheme.colors, background } }),
    [background],
  )
  // The page's title is the paper's, not a screen's.
  const screens = (
    <NavigationContainer documentTitle={{ enabled: false }} {...props} theme={theme} ref={takeRef} />
  )
  return independent ? <NavigationIndependentTree>{screens}</NavigationIndependentTree> : screens
}

/** Around screens that need no safe area. They take the whole window as they are. */
export function CustomNavigationStyledContainer({ children }: { children?: ReactNode }) {
  return children
}
