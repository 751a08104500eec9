// What the app calls, and what the frame has to tell it.
const frame = document.querySelector('iframe')
const post = message => window.ReactNativeWebView?.postMessage(JSON.stringify(message))

// The key `saved` is the `asyncKey` sent along with getSavedIssues below; by it the answer finds
// its way to the frame's handler.
window.VmOptionsPage = {
  awaitPostMessage(key, method, result) {
    if (key === 'saved' && method === 'resolve') frame.contentWindow.xcj_getSavedIssues?.(result)
  },
  iframeInjection(script) {
    frame.contentWindow.eval(decodeURIComponent(script))
  },
}

addEventListener('message', ({ source, data }) => {
  if (source !== frame.contentWindow || !data.command) return
  // With `http:` in front the address is parsed like a web address, with host and query apart.
  // `content.protocol` is therefore `http:`.
  const { protocol, host, searchParams } = new URL(data.command.replace('local:', 'http:'))
  const content = { protocol, ...Object.fromEntries(searchParams) }
  // An address has its host in small letters.
  const [, type = host] = data.command.match(/^local:\/\/([^/?]+)/) ?? []
  if (type === 'getSavedIssues') post({ type, asyncKey: 'saved' })
  else if (type === 'xc_initPage_setNewspaperAndRead') post({ type: 'ON_ISSUE_PRESS', content })
  else post({ type, content })
})

// Runs after each page that the frame loads, and turns the tab `home` back into the route
// `newsstand`. Reading the frame's address works only while it has this page's origin.
frame.addEventListener('load', () => {
  const tab = new URL(frame.contentWindow.location.href).searchParams.get('tab') ?? 'home'
  post({ type: 'ON_ROUTE_CHANGE', content: { route: tab === 'home' ? 'newsstand' : tab } })
})

document.querySelector('button')?.addEventListener('click', () => post({ type: 'ON_CLOSE' }))
