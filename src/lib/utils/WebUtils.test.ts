/*
 * Pins down how addresses are read and completed, how markup is prepared, and what the generated
 * scripts do once a page runs them. Most cases compare plain strings, while the last test loads a
 * real view, injects the scripts and reads the result from posted messages. The machine id is
 * shared state that ends up in addresses and tokens, so it is set anew before each test.
 */
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { showWebView } from '../../host/webview/testWebView'
import { setupWith } from '../config/settings/paperSettings'
import { app } from '../core/AppValues'
import { Theme } from '../style/Theme'
import { DeviceUtils } from './DeviceUtils'
import { StringUtils } from './StringUtils'
import { WebUtils } from './WebUtils'

const DOMAIN = 'papers.example'

beforeEach(() => {
  app.machineId = 'device-1'
})

// The parameter counts by its exact name, in the query or the anchor, and its value doesn't
// matter: "xhttp=0" still leaves the app.
test.each([
  ['xhttps://paper.com', true],
  ['https://paper.com/?xhttps', true],
  ['https://paper.com/#a=1&xhttp=0', true],
  ['https://paper.com/?xhttpx=1', false],
])('%s leaves the app: %s', (url, expected) => {
  expect(WebUtils.isExternalUrl(url)).toBe(expected)
})

test.each([
  [
    'https://paper.com/load/pSetup=demo&issue=20240305',
    { schemaPath: 'load', pSetup: 'demo', issue: '20240305' },
  ],
  ['reader://ul?token=a%26b', { schemaPath: 'ul', token: 'a&b' }],
  [
    `https://paper.com/start/?machine=http%3A%2F%2Fdemo.ca.live.${DOMAIN}`,
    { schemaPath: 'start', machine: `https://demo-ca-live.${DOMAIN}` },
  ],
  ['https://paper.com/ul?machine=http://other.com', { schemaPath: 'ul', machine: 'http://other.com' }],
  ['https://paper.com/a/load/b?issue=1', undefined],
  ['https://paper.com/loading?issue=1', undefined],
  ['', undefined],
])('the link %s starts the app with %o', (url, params) => {
  expect(WebUtils.parseUniversalLink(url)).toEqual(params)
})

// An address without a query first gets "?", hence "?&". Only the first machine placeholder is
// filled, and a missing token leaves its parameter empty.
test.each([
  ['https://paper.com/news', 'https://paper.com/news?&MACHINEID=device-1'],
  ['https://paper.com/?id=##MACHINEID#&t=##MACHINEID#', 'https://paper.com/?id=device-1&t=##MACHINEID#'],
  ['https://paper.com/?id=##MACHINEID#&w=##WORDPRESS_TOKEN#', 'https://paper.com/?id=device-1&w='],
])('%s is completed', (url, expected) => {
  expect(WebUtils.replaceUrlPlaceHolder(url)).toBe(expected)
})

test('a stranger’s paper gets no site token by naming its place', () => {
  // Without a word the token is empty for every paper, and the two servers could not be told
  // apart.
  vi.stubEnv('VITE_SITE_TOKEN_WORD', 'fourteen-signs')
  onTestFinished(() => {
    vi.unstubAllEnvs()
  })
  app.server = 'https://paper.example'
  const address = 'https://paper.com/?w=##WORDPRESS_TOKEN#'
  const tokenFor = (originalMachine: string) =>
    WebUtils.replaceUrlPlaceHolder(address, setupWith({ originalMachine } as never)).match(/w=(\w*)/)?.[1]
  expect(tokenFor(app.server)).not.toBe('')
  expect(tokenFor('https://stranger.example')).toBe('')
})

test('the site token proves the shared word, the device and the time', () => {
  vi.stubEnv('VITE_SITE_TOKEN_WORD', 'fourteen-signs')
  vi.useFakeTimers({ now: 1_700_000_000_250 })
  onTestFinished(() => {
    vi.unstubAllEnvs()
    vi.useRealTimers()
  })
  const token = WebUtils.secretTokenForWordpress()
  const proof = StringUtils.getMd5(`${StringUtils.getMd5('fourteen-signs')}device-1`)
  // The time is in seconds with its fraction, 1700000000.25, and each character is written as its
  // hex code: "1" is 31, "." is 2e.
  expect(token).toBe(`${proof}_313730303030303030302e3235`)
  app.machineId = 'device-2'
  expect(WebUtils.secretTokenForWordpress().slice(0, 32)).not.toBe(proof)
})

test('a fragment becomes a document with a viewport, a whole one is left as it is', () => {
  const fragment = WebUtils.setupHtmlForWebView('text')
  // The space before a closing tag comes from addTags and appears only where the opening tag was
  // added too, so the body with a class below has none.
  expect(fragment).toBe('<html><body>text </body> </html>')
  expect(WebUtils.setupHtmlForWebView('<body class="a">text')).toBe(
    '<html><body class="a">text</body> </html>',
  )
  expect(WebUtils.setupHtmlForWebView('')).toBe('')

  const shown = new DOMParser().parseFromString(
    WebUtils.addViewportStyles(fragment, 'p { top: 0 }'),
    'text/html',
  )
  expect(shown.head.querySelector('meta')?.content).toBe('width=device-width, initial-scale=1')
  expect(shown.head.querySelector('style')?.textContent).toBe('p { top: 0 }')
})

// In a replacement text "$&" would stand for the match; it must arrive literally, which is why the
// code replaces through functions. Only a bare html tag gets a new head, so one with attributes
// leaves the markup unchanged.
test.each([
  [
    '<html><head><title></title></head></html>',
    '<html><head>$&<title></title></head></html>',
    '<html><head><title></title>$&</head></html>',
  ],
  ['<html><p>', '<html><head>$&</head><p>', '<html><head>$&</head><p>'],
  ['<html lang="en"><p>', '<html lang="en"><p>', '<html lang="en"><p>'],
])('%s gets something into its head', (markup, prepended, appended) => {
  expect(WebUtils.prependToHead(markup, '$&')).toBe(prepended)
  expect(WebUtils.appendToHead(markup, '$&')).toBe(appended)
})

test('a document gets the classes of the theme, if there is one', () => {
  const theme = vi.spyOn(Theme, 'getThemeClasses').mockReturnValue([])
  onTestFinished(() => theme.mockRestore())
  expect([WebUtils.getThemeClassesAttribute(), WebUtils.getThemeClassesScript()]).toEqual(['', ''])
  theme.mockReturnValue(['night', 'isDarkTheme'])
  expect(WebUtils.getThemeClassesAttribute()).toBe(" class='night isDarkTheme'")
  expect(WebUtils.getThemeClassesScript()).toBe('document.body.classList.add(...["night","isDarkTheme"]);')
})

test('links to the papers become safe ones', () => {
  // Dots before the domain become hyphens, but those in the path stay, and foreign hosts keep
  // http.
  const markup = `<a href="http://demo.ca.live.${DOMAIN}/a.b">1</a> http://paper.com http://x.ny.t.${DOMAIN}`
  expect(WebUtils.replaceHttpWithHttps(markup)).toBe(
    `<a href="https://demo-ca-live.${DOMAIN}/a.b">1</a> http://paper.com https://x-ny-t.${DOMAIN}`,
  )
})

// The smaller ratio wins, and a size of 0 counts as 1, giving min(360, 300) = 300. For 288 x 10 it
// is 360 / 288 = 1.25, rounded to 1.3.
test.each([
  [300, 250, 1.2],
  [0, 0, 300],
  [288, 10, 1.3],
])('a content of %i x %i fits into 360 x 300 in the scale %d', (width, height, zoom) => {
  expect(WebUtils.getZoom(width, height, 360, 300)).toBe(zoom)
})

test('page scripts do their work in a web view', async () => {
  // encodeURI leaves the apostrophe as it is, so the quoted address tests that the script's
  // literal can carry one.
  const [red, blue, quoted] = ['red', 'blue', '"\'</script>'].map(
    text => `data:text/plain,${encodeURI(text)}`,
  )
  if (!red || !blue || !quoted) throw new Error()
  const view = showWebView({
    source: { folders: [], html: `<a target="_blank" href="#">1</a><img src="${red}"><img src="${blue}">` },
  })
  await view.loaded()
  view.handle.injectJavaScript(WebUtils.getImagesInsidePage())
  expect(await view.message('GET_RESOURCES')).toEqual([red, blue])

  DeviceUtils.insets = { top: 20, right: 0, bottom: 10, left: 0 }
  // The order matters. The second viewport script rewrites the meta element that the first has
  // added; the other way round there would be two. Centring sets all margins to auto, so the safe
  // area must follow it to keep 20px and 10px.
  const scripts = [
    WebUtils.replaceResourcesInPage({ [red]: quoted }),
    WebUtils.addViewport(),
    WebUtils.getTarvelViewPort(300),
    WebUtils.getTargetBlankPatch(),
    WebUtils.getJSToCenterContent('black'),
    WebUtils.getJSToZoomContent(1, 2, 0.5),
    WebUtils.addSafeAreaToWebView(),
    `ReactNativeWebView.postMessage(JSON.stringify({ type: 'STATE', content: {
      pictures: Array.from(document.images, image => image.src),
      viewports: Array.from(document.querySelectorAll('meta'), meta => meta.content),
      targets: document.querySelectorAll('[target]').length,
      style: document.body.style.cssText,
    } }))`,
  ]
  // Both viewport scripts declare "meta", which works in one joined script because each is a block
  // of its own.
  view.handle.injectJavaScript(scripts.join('\n'))
  const { style, ...state } = await view.message('STATE')
  expect(state).toEqual({
    pictures: [quoted, blue],
    viewports: ['width=300, initial-scale=1.0, maximum-scale=1.0, user-scalable=no'],
    targets: 0,
  })
  for (const rule of ['left: 1px', 'top: 2px', 'scale(0.5)', 'background: black', 'margin: 20px auto 10px']) {
    expect(style).toContain(rule)
  }
})
