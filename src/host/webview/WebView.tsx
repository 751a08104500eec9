/**
 * Shows web documents apart from the app: they reach nothing of its storage, and speak with it by messages alone.
 *
 * Texts given as `html` and the paper's own pages carry our bridge, which everything but showing them needs. Of other
 * pages the app only learns that they have loaded.
 */
import { type ComponentRef, type Ref, useEffect, useImperativeHandle, useLayoutEffect, useRef } from 'react'
import { View, type ViewProps } from 'react-native'
import { Browsing } from './Browsing.ts'
import { type DocumentKind, policyOf } from './rights.ts'
import { steadyPlaceIn } from './steadyPlace.ts'
import * as textFrames from './TextFrame.ts'

export type HtmlSource = {
  html: string
  /** For relative addresses. */
  baseUrl?: string
  /** Where the device's files lie that the text may show, beside the packaged ones: its scripts can send them anywhere. */
  folders: readonly string[]
}

export type WebViewSource =
  | HtmlSource
  /**
   * With headers the page is fetched and shown as a text, where the other side allows it. No other server to which it is
   * redirected gets them.
   */
  | { uri: string; headers?: Record<string, string> }

export type LoadRequest = {
  url: string
  /** The same: pages within pages aren't asked for. */
  mainDocumentURL: string
  navigationType: 'click' | 'formsubmit' | 'other'
  /** The address of the document that asks, empty when it isn't certain. */
  sender: string
  /** The reader has just touched the app or the document: no script can say so of itself. */
  isByHand: boolean
}

/** `url` is empty for a document that hides where it comes from. */
export type NavigationState = {
  url: string
  loading: boolean
  canGoBack: boolean
  /** At the end of a load that has failed. A page that says "not found" has not. */
  error?: string
}

export type MediaProps = {
  mediaPlaybackRequiresUserAction?: boolean
  allowsFullscreenVideo?: boolean
}

export type WebViewProps = ViewProps &
  MediaProps & {
    source: WebViewSource
    /** Settles what it may do. Without one a text is the paper's, and a page anybody's. */
    kind?: DocumentKind
    /**
     * Without it, and where the document is too short to scroll, fingers scroll what lies around the web view. Pages without
     * our bridge always scroll.
     */
    scrollEnabled?: boolean
    /** What scripts in the document read; requests carry the browser's own. */
    userAgent?: string
    injectedJavaScriptBeforeContentLoaded?: string
    injectedJavaScript?: string
    /**
     * Asked before a link, a form or a script leads away from the document, or to a new window. False refuses; web
     * addresses otherwise load in place, and commands to the app lead nowhere. What a form posts to a web address goes
     * out from the document itself, in place and unasked.
     */
    onShouldStartLoadWithRequest?(request: LoadRequest): boolean
    /** Of a page to which a link leads in place. */
    headersFor?(url: string): Record<string, string> | undefined
    onLoadStart?(state: NavigationState): void
    /** From 0 to 1, which comes before the end of each load. A link is on its way before the load of its page begins. */
    onLoadProgress?(event: { progress: number }): void
    /** The document is there, though much in it may still be on its way. Can come more than once, and not after an error. */
    onArrived?(): void
    /** After an error too. */
    onLoadEnd?(state: NavigationState): void
    onError?(event: { url: string; description: string }): void
    /**
     * The first page has come with an error status. Only known of pages without our bridge, from servers that let the app read
     * how they answer.
     */
    onHttpError?(event: { url: string; statusCode: number }): void
    onNavigationStateChange?(state: NavigationState): void
    /** As the document names itself. Pages of other sites never do. */
    onTitle?(title: string): void
    /** A text that the document has posted, and the sender's address, empty when it isn't certain. */
    onMessage?(event: { data: string; url: string }): void
  }

export type WebViewHandle = ComponentRef<typeof View> & {
  /** Runs at once, or as soon as the document that is loading can take it, in the order of the calls. */
  injectJavaScript(script: string): void
  /** Arrives as the document's own `message` event. A `Blob` can be shown there as a picture. */
  postMessage(data: unknown): void
  /** Tells from then on whether the document that is there now still is. Who answers it late asks first. */
  watchDocument(): () => boolean
  /** False when there is nothing to go back to. */
  goBack(): boolean
  reload(): void
  stopLoading(): void
  requestFocus(): void
  /** Films and sounds of a page without our bridge, in browsers that can do it. To others scripts say so. */
  pauseMedia(): void
}

/** Texts with these settings are there at once, until the returned function is called. */
export const expectTexts = (props: MediaProps): (() => void) =>
  textFrames.expectTexts(policyOf('text', props))

export function WebView({ ref, ...props }: WebViewProps & { ref?: Ref<WebViewHandle> }) {
  const view = useRef<ComponentRef<typeof View>>(null)
  const browsing = useRef<Browsing>(undefined)
  const latest = useRef(props)
  latest.current = props

  useLayoutEffect(() => {
    const element = view.current as unknown as HTMLElement
    const isAd = latest.current.kind === 'advertisement'
    const place = isAd ? steadyPlaceIn(element, () => opened.throwOut()) : element
    const opened = new Browsing(place, () => latest.current)
    browsing.current = opened
    return () => opened.close()
  }, [])

  useImperativeHandle(
    ref,
    () =>
      Object.assign(view.current as ComponentRef<typeof View>, {
        injectJavaScript: (script: string) => browsing.current?.order({ type: 'run', script }),
        postMessage: (data: unknown) => browsing.current?.order({ type: 'post', data }),
        watchDocument: () => browsing.current?.watchDocument() ?? (() => false),
        goBack: () => browsing.current?.goBack() ?? false,
        reload: () => browsing.current?.reload(),
        stopLoading: () => browsing.current?.stop(),
        requestFocus: () => browsing.current?.focus(),
        pauseMedia: () => browsing.current?.pauseMedia(),
      }),
    [],
  )

  // Owners make new objects at each drawing: only what they hold counts.
  const { uri, headers, html, baseUrl } = {
    uri: undefined,
    headers: undefined,
    html: undefined,
    baseUrl: undefined,
    ...props.source,
  }
  const headerText = JSON.stringify(headers)
  // biome-ignore lint/correctness/useExhaustiveDependencies: see above
  useEffect(() => browsing.current?.open(latest.current.source), [uri, headerText, html, baseUrl])

  return <View {...props} ref={view} />
}
