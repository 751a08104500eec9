/**
 * The page of the consent service, over the whole app. It loads unseen until it says that it has something to show, since
 * many readers need not be asked. Only the page that was asked is heard: what it leads to could answer in the reader's name.
 */
import { useEffect, useEffectEvent, useState } from 'react'
import { ActivityIndicator, StyleSheet, View } from 'react-native'
import { back } from '../../host/back/Back'
import { nameOf } from '../../host/launch/sites'
import { links } from '../../host/links/Links'
import { FocusScope } from '../../host/modal/FocusScope'
import { setInert } from '../../host/touch/setInert'
import { type LoadRequest, WebView, type WebViewProps } from '../../host/webview/WebView'
import type { Iubenda } from '../../lib/consent/iubenda/Iubenda'
import { strings } from '../../lib/core/Services'
import { isRecord, parseRecord, recordOf } from '../../lib/utils/json'
import { Logger } from '../../lib/utils/Logger'
import { Toast } from '../shared/toast/Toast'

type IubendaWebViewProps = Pick<WebViewProps, 'injectedJavaScript'> & {
  source: { uri?: string }
  /** The reader has asked for it, and sees that it is on its way. */
  isWanted?: boolean
  /** Whether it shows a question. */
  onShown?(hasQuestion: boolean): void
  onPreferenceExpressed: typeof Iubenda.onPreferenceExpressed
  onPreferenceNotNeeded(): void
  onOptOut(): void
  /** The page closes itself or fails, or the reader leaves it. */
  onClose(): void
}

/** Milliseconds for which a reader waits in vain for a page that he wants. */
const PATIENCE = 20_000

export function IubendaWebView({ source, isWanted = false, onClose, ...props }: IubendaWebViewProps) {
  const [hasQuestion, setQuestion] = useState(false)
  const isVisible = hasQuestion || isWanted
  const close = useEffectEvent(onClose)
  const fail = () => {
    if (isWanted) Toast.show(strings('err_internet_connection'))
    onClose()
  }
  const giveUp = useEffectEvent(fail)
  const tell = useEffectEvent((hasQuestion: boolean) => props.onShown?.(hasQuestion))

  useEffect(() => tell(hasQuestion), [hasQuestion])
  useEffect(() => {
    if (isVisible) return back.openOverlay(() => close())
  }, [isVisible])
  useEffect(() => {
    if (!isWanted || hasQuestion) return
    const patience = setTimeout(() => giveUp(), PATIENCE)
    return () => clearTimeout(patience)
  }, [isWanted, hasQuestion])

  /** By the messages of the page. All others only tell how it is getting on. */
  const commands: Partial<Record<string, (content: Record<string, unknown>) => void>> = {
    'banner-shown': () => setQuestion(true),
    'preference-expressed': ({ preference, tcData, vendorList, uspData }) => {
      if (!isRecord(preference)) return
      props.onPreferenceExpressed(preference, recordOf(tcData), recordOf(vendorList), recordOf(uspData))
    },
    'preference-not-needed': props.onPreferenceNotNeeded,
    'ccpa-opt-out': props.onOptOut,
    close: onClose,
  }
  const onMessage = ({ data, url }: { data: string; url: string }) => {
    if (!isSamePage(url, source.uri)) return
    const { type, content } = parseRecord(data)
    if (typeof type === 'string' && Object.hasOwn(commands, type)) commands[type]?.(recordOf(content))
  }

  if (!source.uri) return null
  return (
    // Without a size it would never be drawn, and a page that waits for that would say nothing.
    <View
      ref={view => {
        setInert(view, !isVisible)
        // Else it could not take the focus when it appears.
        return () => setInert(view, false)
      }}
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
          onError={fail}
          onHttpError={fail}
        />
      </FocusScope>
    </View>
  )
}

/** Senders go by the name of their site. What stands behind "#" is the page's own business. */
function isSamePage(sender: string, asked = ''): boolean {
  const [one, other] = [sender, nameOf(asked)].map(
    url => URL.canParse(url) && new URL(url).href.split('#', 1)[0],
  )
  return one !== false && one === other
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
