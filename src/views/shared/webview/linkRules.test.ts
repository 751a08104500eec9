/*
 * Checks where followLink sends a link, by recording each effect as a short text. Screens, the
 * browser outside and commands to the app all write to the one list, which is renewed before each
 * test, and follow adds "loads" when the web view may go on itself. An empty list thus means that
 * the link was refused or handled without a trace.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { setLaunchSettings } from '../../../host/launch/LaunchSettings'
import type { LoadRequest } from '../../../host/webview/WebView'
import { onScreenOpened } from '../../../lib/navigation/testNavigator'
import { VelmoraPlatformUtils } from '../../../lib/utils/VelmoraPlatformUtils'
import { followLink, type LinkHandlers } from './linkRules'

/** What became of a link, in a word and the address that it came to. */
let outcome: string[] = []

beforeEach(() => {
  outcome = []
  onScreenOpened((route, params) => outcome.push(`${route} ${(params as { url: string }).url}`))
  // The new length of the list is above 0, so the replacement resolves to true, as if the address
  // had been opened.
  vi.spyOn(VelmoraPlatformUtils, 'openURL').mockImplementation(
    async url => outcome.push(`outside ${url}`) > 0,
  )
})
afterEach(() => {
  vi.restoreAllMocks()
  setLaunchSettings()
})

const FIRST = 'https://paper.example/first'
const ELSEWHERE = 'https://paper.example/elsewhere'

/**
 * By default a click by hand that leads to a new page. The handlers of a case come last and may
 * replace onLocal.
 */
function follow(url: string, handlers: LinkHandlers = {}, request: Partial<LoadRequest> = {}): string[] {
  const loads = followLink(
    { url, mainDocumentURL: url, navigationType: 'click', sender: FIRST, isByHand: true, ...request },
    {
      onLocal({ domain, getParams }, sender) {
        expect(sender).toBe(FIRST)
        outcome.push(`command ${domain} ${JSON.stringify(getParams)}`)
      },
      ...handlers,
    },
    url => url === FIRST,
  )
  return loads ? [...outcome, 'loads'] : outcome
}

// The order of the rules shows here: an ignored address is refused even in a browser. From the
// xhttps address the leading x and the xhttp parameter go, while the other parameters, their
// encoding and the fragment stay as they are.
test.each<[url: string, handlers: LinkHandlers, outcome: string[]]>([
  ['about:srcdoc', {}, ['loads']],
  ['https://comments.viafoura.example/a', {}, ['loads']],
  ['local://closeOptionPage?from=a%20b', {}, ['command closeOptionPage {"from":"a b"}']],
  [
    "local://xc_execJavascriptInMainApplication?hybrid_openOptionTab('home')",
    {},
    [expect.stringMatching(/^command openTabHome /)],
  ],
  [
    'local://xc_execJavascriptInMainApplication?do=clearStorage()',
    {},
    [expect.stringMatching(/^command clearStorage /)],
  ],
  ['local://xc_execJavascriptInMainApplication', {}, ['command xc_execJavascriptInMainApplication {}']],
  [`${ELSEWHERE}?mobileUpload=1`, { browser: true }, [`outside ${ELSEWHERE}?mobileUpload=1`]],
  [
    'xhttps://shop.example/a?b=1+2&b=3%2F&xhttp=1#c',
    { browser: true },
    ['outside https://shop.example/a?b=1+2&b=3%2F#c'],
  ],
  [`${ELSEWHERE}?xhttps=1`, {}, [`outside ${ELSEWHERE}`]],
  ['mailto:desk@paper.example', { browser: true }, ['outside mailto:desk@paper.example']],
  ['about:blank', {}, ['loads']],
  ['http://localhost/elsewhere', {}, []],
  [FIRST, {}, ['loads']],
  [ELSEWHERE, {}, [`WebScreen ${ELSEWHERE}`]],
  [ELSEWHERE, { onLinkClicked: () => true }, []],
  [ELSEWHERE, { onLinkClicked: () => false }, [`WebScreen ${ELSEWHERE}`]],
  [ELSEWHERE, { onRedirect: () => true }, ['loads']],
  [ELSEWHERE, { ignoreUrls: [ELSEWHERE], browser: true }, []],
  [ELSEWHERE, { browser: true }, ['loads']],
  [`${ELSEWHERE}/Terms.PDF?v=2`, { browser: true }, [`outside ${ELSEWHERE}/Terms.PDF?v=2`]],
])('a link to %s, with %o', (url, handlers, expected) => {
  expect(follow(url, handlers)).toEqual(expected)
})

// Only commands about visibility, browsers and kinds of documents with the right to lead get
// through. The comments service is refused too, because the touch is checked before it.
test.each<[url: string, handlers: LinkHandlers, outcome: string[]]>([
  [ELSEWHERE, {}, []],
  ['mailto:desk@paper.example', {}, []],
  ['local://openEedition?issue=1', {}, []],
  ['local://setViewVisibility?visible=1', {}, ['command setViewVisibility {"visible":"1"}']],
  [ELSEWHERE, { browser: true }, ['loads']],
  [ELSEWHERE, { kind: 'paperPage' }, [`WebScreen ${ELSEWHERE}`]],
  ['local://closeOptionPage', { kind: 'paperPage' }, ['command closeOptionPage {}']],
  ['https://shop.example/?viafoura', {}, []],
])('without a touch of the reader’s a script that leads to %s, with %o', (url, handlers, expected) => {
  expect(follow(url, handlers, { isByHand: false })).toEqual(expected)
})

// An "other" request whose main document is still the first page is something loaded within it,
// such as a frame, so it stays in place. With its own address as main document it is a new page.
test.each<[Partial<LoadRequest>, string[]]>([
  [{ navigationType: 'click' }, [`WebScreen ${ELSEWHERE}`]],
  [{ navigationType: 'other' }, [`WebScreen ${ELSEWHERE}`]],
  [{ navigationType: 'other', mainDocumentURL: FIRST }, ['loads']],
  [{ navigationType: 'formsubmit' }, ['loads']],
])('on iOS only new pages get a screen of their own: %o', (request, expected) => {
  setLaunchSettings({ system: 'ios' })
  expect(follow(ELSEWHERE, {}, request)).toEqual(expected)
})
