/** What a web page of the newsstand can ask for, and of whom. */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { render } from 'vitest-browser-react'
import type { AppEvents } from '../../lib/core/AppEvents'
import { EventRegister, type ListenerId } from '../../lib/core/EventRegister'
import type { PageProps } from '../container/ContainerProps'
import { LiveConfig } from '../settings/LiveConfig'
import { configure } from '../testNewsstand'
import { VmWebView } from './VmWebView'

/**
 * Plays the document in the page: setting isThere to false is as if another had taken its place.
 */
const page = { isThere: true, injectJavaScript: vi.fn() }
const told = vi.fn()
let given: PageProps
let listeners: ListenerId[] = []

beforeEach(async () => {
  page.isThere = true
  configure()
  // Stands in for the host's web view. It keeps the handlers it was given, so that the tests can
  // call them directly, and fills the ref through which scripts are sent. The function from
  // watchDocument reads isThere only when it is called, so a later change counts.
  LiveConfig.WebViewComponent = ({ ref, ...props }) => {
    given = props
    const handle = { injectJavaScript: page.injectJavaScript, watchDocument: () => () => page.isThere }
    if (ref && 'current' in ref) ref.current = handle
    return null
  }
  listeners = (['on_external_link_click', 'webview_on_local', 'webview_on_message'] as const).map(name =>
    EventRegister.on(name, (payload: object) => told(name, payload)),
  )
  // Rendered last, because VmWebView picks the host's component while rendering.
  await render(<VmWebView source={{ uri: 'https://paper.example/help' }} canUseCustomComponent />)
})
afterEach(() => {
  for (const listener of listeners) EventRegister.rm(listener)
  LiveConfig.WebViewComponent = undefined
  vi.clearAllMocks()
})

/**
 * Returns the handler's verdict: true lets the page load the address itself. The click counts as
 * made by hand, without which mail and phone links would open nothing.
 */
const ask = (url: string) =>
  given.onShouldStartLoadWithRequest?.({
    url,
    mainDocumentURL: url,
    navigationType: 'click',
    sender: 'https://paper.example/help',
    isByHand: true,
  })

// The PDF is known by its path, whatever its case or query. A leading "xhttps" loses its x, while
// an "xhttp" further on sends the address outside unchanged.
test.each([
  ['https://paper.example/next', true, undefined],
  ['https://paper.example/form.PDF?v=2', false, 'https://paper.example/form.PDF?v=2'],
  ['xhttps://shop.example/', false, 'https://shop.example/'],
  ['mailto:desk@paper.example', false, 'mailto:desk@paper.example'],
  ['tel:+15550100', false, 'tel:+15550100'],
  ['https://paper.example/?to=xhttp://shop.example', false, 'https://paper.example/?to=xhttp://shop.example'],
])('the link %s stays in the page: %s', (url, stays, outside) => {
  expect(ask(url)).toBe(stays)
  expect(told.mock.calls).toEqual(outside ? [['on_external_link_click', { url: outside }]] : [])
})

test('a command and a message name their sender, and the answer goes to the document that has asked', () => {
  expect(ask('local://closeOptionPage?note=a+b%26c')).toBe(false)
  given.onMessage?.({ data: 'no JSON', url: 'https://stranger.example/' })
  const [[, command], [, posted]] = told.mock.calls as [
    [string, AppEvents['webview_on_local']],
    [string, AppEvents['webview_on_message']],
  ]
  expect(command.sender).toBe('https://paper.example/help')
  expect([command.uri.getDomain(), command.uri.getParams()]).toEqual(['closeOptionPage', { note: 'a b&c' }])
  expect([posted.message.getData(), posted.sender]).toEqual(['no JSON', 'https://stranger.example/'])

  command.jsInjection({ js: 'done() // said' })
  expect(page.injectJavaScript).toHaveBeenCalledOnce()
  // Building the function only parses the script. It would fail if the trailing "// said"
  // swallowed the code that is put after it.
  expect(() => new Function(page.injectJavaScript.mock.lastCall?.[0])).not.toThrow()
  page.isThere = false
  command.jsInjection({ js: 'done()' })
  // Still the one call from before: the second answer was dropped, as its document is gone.
  expect(page.injectJavaScript).toHaveBeenCalledOnce()
})
