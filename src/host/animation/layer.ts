/**
 * A view with a layer of its own is moved and scaled as the picture that the browser has of it: quick, but no sharper
 * than it was. Without one it is drawn anew at its size.
 */
import type { HostInstance } from 'react-native'

export function setOwnLayer(view: HostInstance | null, hasOwn: boolean): void {
  // In the browser a view's handle is its element.
  const element = view as unknown as HTMLElement | null
  if (element) element.style.willChange = hasOwn ? 'translate, scale' : ''
}
