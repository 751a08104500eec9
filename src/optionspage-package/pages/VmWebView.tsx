/**
 * A web page in the newsstand. It asks the app for things by "local://" links and by messages; both go to the newsstand's
 * host, with the way back to the document that has asked.
 */
import { useEffect, useEffectEvent, useRef } from 'react'
import { type LoadRequest, WebView } from '../../host/webview/WebView'
import { EventRegister } from '../../lib/core/EventRegister'
import { Message } from '../../lib/newsstand/Message'
import { PlatformUtils } from '../../lib/utils/PlatformUtils'
import { WebUtils } from '../../lib/utils/WebUtils'
import { guarded } from '../../views/optionspage/bridge/pageCalls'
import { VelmoraKeyboardAvoidingView } from '../../views/shared/modal/VelmoraKeyboardAvoidingView'
import {
  LoadingStatePosition,
  type ProgressHandle,
  ProgressTypes,
  WebViewProgress,
} from '../../views/shared/progress/WebViewProgress'
import type { PageHandle, PageProps } from '../container/ContainerProps'
import { Events } from '../Events'
import { LiveConfig } from '../settings/LiveConfig'
import { addProtocol, isVelmoraDomain, segmentURL } from '../utils/addresses'
import { log } from '../utils/log'

type VmWebViewProps = Omit<PageProps, 'ref'> & {
  /** The host's own web view shows the page, where it has one. */
  canUseCustomComponent?: boolean
}
type Script = { js?: string }

const LOCAL = 'local://'
const WEB = /^(x?https?|about|blob|data):/i
/** Before "http" it says that the address opens outside the newsstand. */
const EXTERNAL = 'xhttp'
/** What a page can't show in its place: the system opens it, or keeps it. */
const FILE = /\.(pdf|zip|epub|docx?|xlsx?|pptx?|od[pst]|rtf|csv|ics)$/i

export function VmWebView({ canUseCustomComponent = false, ...props }: VmWebViewProps) {
  const page = useRef<PageHandle>(null)
  const run = useEffectEvent(({ js }: Script = {}) => {
    if (js) page.current?.injectJavaScript(guarded(js))
  })
  useEffect(() => {
    const listener = EventRegister.on(Events.JS_INJECTION, script => run(script))
    return () => EventRegister.rm(listener)
  }, [])

  /** For the document that is there now: none that comes after it gets the answer. */
  const wayBack = () => {
    const isStillThere = page.current?.watchDocument()
    return ({ js }: Script = {}) => {
      if (js && isStillThere?.()) page.current?.injectJavaScript(guarded(js))
    }
  }
  const handlers: Partial<PageProps> = {
    onShouldStartLoadWithRequest({ url, sender, isByHand }: LoadRequest) {
      if (url.startsWith(LOCAL)) {
        const uri = segmentURL(url)
        log.debug(`domain: ${uri.getDomain()}`)
        EventRegister.emit(Events.WEBVIEW_ON_LOCAL, { uri, sender, jsInjection: wayBack() })
        return false
      }
      // Phones and mail: the system's own.
      if (!WEB.test(url)) {
        if (isByHand) openOutside(url)
        return false
      }
      if (!url.includes(EXTERNAL) && !FILE.test(segmentURL(url).getURL()?.pathname ?? '')) return true
      openOutside(url.startsWith(EXTERNAL) ? url.slice(1) : url)
      return false
    },
    onMessage(event) {
      const message = new Message(event)
      EventRegister.emit(Events.WEBVIEW_ON_MESSAGE, { message, sender: event.url, jsInjection: wayBack() })
    },
    onLoadEnd({ url }) {
      if (PlatformUtils.isAndroid() && isForeign(url))
        page.current?.injectJavaScript(WebUtils.getTargetBlankPatch())
    },
  }

  const HostWebView = canUseCustomComponent ? LiveConfig.WebViewComponent : undefined
  const Page = HostWebView ?? OwnWebView
  return (
    <Page kind="paperPage" userAgent={LiveConfig.getCustomUserAgent()} {...props} {...handlers} ref={page} />
  )
}

const openOutside = (url: string) => EventRegister.emit(Events.ON_EXTERNAL_LINK_CLICK, { url })

/** Links to new windows would lead nowhere there. */
function isForeign(url: string): boolean {
  const domain = url && segmentURL(url).getDomain()
  return Boolean(domain) && !isVelmoraDomain(domain, addProtocol(LiveConfig.getServer()))
}

/** Clear of the on-screen keyboard, and with a sign that the page is loading. */
function OwnWebView({ ref, ...props }: PageProps) {
  const indicator = useRef<ProgressHandle>(null)
  return (
    <VelmoraKeyboardAvoidingView>
      <WebViewProgress
        loadingPosition={LoadingStatePosition.top}
        progressType={ProgressTypes.bar}
        progressColor={LiveConfig.getSupportColor()}
        onLoadingRef={handle => {
          indicator.current = handle
        }}
      />
      <WebView
        {...props}
        ref={ref as never}
        onLoadProgress={({ progress }) => {
          if (progress < 1) indicator.current?.show()
          else indicator.current?.hide()
          indicator.current?.updateProgress(progress)
        }}
      />
    </VelmoraKeyboardAvoidingView>
  )
}
