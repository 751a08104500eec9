/** Where a system's shell would keep the size of the app's window. Here the device's own facts tell it. */
import type { ReactNode } from 'react'
import type { LayoutRectangle } from 'react-native'

export function RootContainerLayoutContextProvider({ children }: { children?: ReactNode }) {
  return children
}

export function setRootContainerLayout(_layout: Partial<LayoutRectangle> = {}): void {}
