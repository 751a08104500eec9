/** Draws web views for tests, in a column like a phone's screen, and keeps what their owners are told. */
import { type Component, type ComponentClass, createElement, type ReactNode } from 'react'
import { View } from 'react-native'
import { expect, vi } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import type { BaseWebViewProps } from './BaseWebView'
import type { WebViewMessage } from './WebViewMessage'

export async function showPage<WebView extends Component<Omit<BaseWebViewProps, 'innerRef'>>>(
  Kind: new (props: WebView['props']) => WebView,
  props: WebView['props'],
  around = (webView: ReactNode) => webView,
) {
  const messages: WebViewMessage[] = []
  const loads: unknown[] = []
  let handle: WebView | null = null
  const draw = (changes: Partial<WebView['props']> = {}) => {
    const drawn = {
      ...props,
      ...changes,
      ref(current: WebView | null) {
        handle = current
      },
      onMessage(message: WebViewMessage) {
        messages.push(message)
      },
      onLoadEnd(state: unknown) {
        loads.push(state)
      },
    }
    return (
      <View style={{ width: 400, height: 600 }}>
        {around(createElement(Kind as ComponentClass<WebView['props']>, drawn))}
      </View>
    )
  }
  const screen = await render(draw())
  return {
    handle: handle as unknown as WebView,
    messages,
    loads,
    redraw: (changes?: Partial<WebView['props']>) => screen.rerender(draw(changes)),
    unmount: screen.unmount,
    element: screen.container,
    /** Without counting what has only come to a halt. */
    loaded: (times = 1) => vi.waitFor(() => expect(loads.filter(Boolean)).toHaveLength(times)),
    /** The last message of this type. */
    message: (type: string) =>
      vi.waitFor(() => {
        const message = messages.findLast(message => message.type === type)
        if (!message) throw new Error(`No message ${type}`)
        return message
      }),
    /** What the reader sees in the page. */
    page: () => page.frameLocator(page.elementLocator(screen.container.querySelector('iframe') as Element)),
  }
}
