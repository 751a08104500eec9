/**
 * The page of the consent service, over the whole app. It loads unseen until it says that it has something to show, since
 * many readers need not be asked.
 */
import { useEffect, useEffectEvent, useState } from 'react'
import { ActivityIndicator, StyleSheet, View } from 'react-native'
import { back } from '../../host/back/Back'
import { links } from '../../host/links/Links'
import { FocusScope } from '../../host/modal/FocusScope'
import { setInert } from '../../host/touch/setInert'
import { type LoadRequest, WebView, type WebViewProps } from '../../host/webview/WebView'
import type { Iubenda } from '../../lib/consent/iubenda/Iubenda'
import { isRecord, parseRecord, recordOf } from '../../lib/utils/json'
import { Logger } from '../../lib/utils/Logger'

type IubendaWebViewProps = Pick<WebViewProps, 'injectedJavaScript'> & {
  source: { uri?: string }
  onPreferenceExpressed: typeof Iubenda.onPreferenceExpressed
  onPreferenceNotNeeded(): void
  onOptOut(): void
  /** The page closes itself, fails or says nothing, or the reader leaves it. */
  onClose(): void
}

/** Milliseconds in which a page has to show its question or to answer it: the app's start waits for that. */
const PATIENCE = 20_000

export function IubendaWebView({ source, onClose, ...props }: IubendaWebViewProps) {
  const [isVisible, setVisible] = useState(false)
  const close = useEffectEvent(onClose)

  useEffect(() => {
    if (isVisible) return back.openOverlay(() => close())
    const patience = setTimeout(() => close(), PATIENCE)
    return () => clearTimeout(patience)
  }, [isVisible])

  /** By the messages of the page. All others only tell how it is getting on. */
  const commands: Partial<Record<string, (content: Record<string, unknown>) => void>> = {
    'banner-shown': () => setVisible(true),
    'preference-expressed': ({ preference, tcData, vendorList, uspData }) => {
      if (!isRecord(preference)) return
      props.onPreferenceExpressed(preference, recordOf(tcData), recordOf(vendorList), recordOf(uspData))
    },
    'preference-not-needed': props.onPreferenceNotNeeded,
    'ccpa-opt-out': props.onOptOut,
    close: onClose,
  }
  const onMessage = ({ data }: { data: string }) => {
    const { type, content } = parseRecord(data)
    if (typeof type === 'string' && Object.hasOwn(commands, type)) commands[type]?.(recordOf(content))
  }

  if (!source.uri) return null
  return (
    // Without a size it would never be drawn, and a page that waits for that would say nothing.
    <View
      ref={view => setInert(view, !isVisible)}
      style={[StyleSheet.absoluteFill, !isVisible && styles.unseen]}
    >
      <FocusScope isActive={isVisible} style={[StyleSheet.absoluteFill, styles.backdrop]}>
        {isVisible && <ActivityIndicator size="large" color="white" style={StyleSheet.absoluteFill} />}
        <WebView
          source={{ uri: source.uri }}
          style={StyleSheet.absoluteFill}
          injectedJavaScript={props.injectedJavaScript}
          onShouldStartLoadWithRequest={mayFollow}
          onMessage={onMessage}
          onError={onClose}
          onHttpError={onClose}
        />
      </FocusScope>
    </View>
  )
}

/** What the page links to opens beside the app: in the page's place nobody could answer any more. */
function mayFollow({ url, navigationType }: LoadRequest): boolean {
  if (navigationType !== 'click') return true
  links.open(url).catch(error => Logger.warn('A link of the consent page doesn’t open:', error))
  return false
}

const styles = StyleSheet.create({
  unseen: { opacity: 0, pointerEvents: 'none' },
  backdrop: { backgroundColor: 'rgba(0, 0, 0, 0.8)' },
})
