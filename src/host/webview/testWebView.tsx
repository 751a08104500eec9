/** Draws a web view for a test and keeps what it reports. */
import { createRoot } from 'react-dom/client'
import { expect, onTestFinished, vi } from 'vitest'
import { page } from 'vitest/browser'
import { pause } from '../../../tools/pause.ts'
import { type LoadRequest, WebView, type WebViewHandle, type WebViewProps } from './WebView.tsx'

/** Milliseconds. Until Chromium has drawn a frame, the app's window gets the touches on it. */
const TOUCHABLE = 100

type Event = [name: string, details: unknown]

export function showWebView(props: WebViewProps, around = (webView: React.ReactNode) => webView) {
  const element = document.body.appendChild(document.createElement('div'))
  element.style.cssText = 'display:flex;flex-direction:column;width:400px;height:900px'
  const root = createRoot(element)
  onTestFinished(() => {
    root.unmount()
    element.remove()
  })

  const events: Event[] = []
  const report =
    <Details,>(name: string, listener?: (details: Details) => void) =>
    (details: Details) => {
      events.push([name, details])
      listener?.(details)
    }
  const named = <Details,>(wanted: string) =>
    events.filter(([name]) => name === wanted).map(([, details]) => details as Details)

  const view = {
    handle: undefined as unknown as WebViewHandle,
    events,
    draw(changes: Partial<WebViewProps> = {}) {
      const { onLoadStart, onShouldStartLoadWithRequest, ...others } = { ...props, ...changes }
      root.render(
        around(
          <WebView
            style={{ flex: 1 }}
            {...others}
            ref={handle => {
              if (handle) view.handle = handle
            }}
            onLoadStart={report('start', onLoadStart)}
            onLoadProgress={report('progress')}
            onLoadEnd={report('end')}
            onError={report('error')}
            onMessage={report('message')}
            onNavigationStateChange={report('state')}
            onShouldStartLoadWithRequest={request => {
              events.push(['ask', request])
              return onShouldStartLoadWithRequest?.(request) ?? false
            }}
          />,
        ),
      )
    },
    async loaded(times = 1) {
      await vi.waitFor(() => expect(named('end')).toHaveLength(times))
      await pause(TOUCHABLE)
    },
    asked: () => named<LoadRequest>('ask'),
    /** What a message of this type brought. */
    message: (type: string) =>
      vi.waitFor(() => {
        const messages = named<{ data: string }>('message').map(({ data }) => JSON.parse(data))
        const found = messages.findLast(message => message.type === type)
        expect(found, `a message ${type}`).toBeDefined()
        return found.content
      }),
    /** What the person sees in the frame. */
    page: () => page.frameLocator(page.elementLocator(element.querySelector('iframe') as Element)),
    element,
  }
  view.draw()
  return view
}
