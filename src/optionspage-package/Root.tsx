/** The newsstand as its host draws it: what its parts report becomes the host's callbacks. */
import { useEffect } from 'react'
import { Linking } from 'react-native'
import type { AppEvents } from '../lib/core/AppEvents'
import { EventRegister } from '../lib/core/EventRegister'
import { Css } from '../views/shared/css/Css'
import { Container } from './container/Container'
import type { ContainerProps } from './container/ContainerProps'
import { Events } from './Events'

type HostCallbacks = {
  onClose(): void
  /** A web page asks for something by a "local://" link, or by a message. */
  onLocal?(request: AppEvents['webview_on_local']): void
  onMessage?(request: AppEvents['webview_on_message']): void
  /** Without it the system opens the address. */
  externalLinkCallbacks?: { onClick?(url: string): void }
  actionCallbacks?: { onClick?(action: string): void }
}

export type RootProps = HostCallbacks &
  ContainerProps & {
    /** The host draws the styles' provider itself. */
    needsCssProvider?: boolean
  }

export function Root({
  onClose,
  onLocal,
  onMessage,
  externalLinkCallbacks,
  actionCallbacks,
  needsCssProvider = true,
  ...props
}: RootProps) {
  // biome-ignore lint/correctness/useExhaustiveDependencies: the callbacks of the start stay.
  useEffect(() => listen({ onClose, onLocal, onMessage, externalLinkCallbacks, actionCallbacks }), [])
  const container = <Container {...props} />
  return needsCssProvider ? <Css.Provider>{container}</Css.Provider> : container
}

function listen(host: HostCallbacks): () => void {
  const openLink = host.externalLinkCallbacks?.onClick ?? ((url: string) => Linking.openURL(url))
  const listeners = [
    EventRegister.on(Events.ON_CLOSE, () => host.onClose?.()),
    EventRegister.on(Events.WEBVIEW_ON_LOCAL, request => host.onLocal?.(request)),
    EventRegister.on(Events.WEBVIEW_ON_MESSAGE, request => host.onMessage?.(request)),
    EventRegister.on(Events.ON_EXTERNAL_LINK_CLICK, ({ url }) => openLink(url)),
    EventRegister.on(Events.ON_ACTION_CLICK, ({ action }) => host.actionCallbacks?.onClick?.(action)),
  ]
  return () => {
    for (const listener of listeners) EventRegister.rm(listener)
  }
}
