/**
 * What a web document carries to speak with the app: texts in both directions, scripts that the app wants run, and a
 * question before anything leads away from the document. It has to be the document's first script.
 *
 * Inside the app, and only there, documents find `ReactNativeWebView.postMessage(text)`. Commands to the app are links,
 * forms and frames with "local://" addresses; scripts call `window.open(address)`, which asks too.
 *
 * @param {string[]} apps Origins, without their ports, of the apps that may run scripts here.
 * @param {string[]} [textScripts] Given to texts only: what has to run before their own scripts.
 */
// biome-ignore lint/correctness/noUnusedVariables: called where this text is put into a document
function connectToApp(apps, textScripts) {
  const app = location.ancestorOrigins[0] ?? ''
  if (window.ReactNativeWebView || !apps.includes(app.replace(/:\d+$/, ''))) return

  const earlyScripts = textScripts ?? takeEarlyScripts()
  const line = takeLine() ?? greet()
  const tell = (type, details) => line.postMessage({ type, ...details })
  // To its scripts the document is the outermost one: they may define functions on its parent, and call them there.
  window.parent = window
  window.ReactNativeWebView = Object.freeze({ postMessage: text => tell('text', { text: String(text) }) })
  earlyScripts?.forEach(run)

  const orders = {
    run: ({ script }) => run(script),
    post: ({ data }) => dispatchEvent(new MessageEvent('message', { data, origin: app })),
    stop: () => stop(),
    tap({ x, y }) {
      const place = { clientX: x, clientY: y, bubbles: true, cancelable: true, composed: true }
      document.elementFromPoint(x, y)?.dispatchEvent(new MouseEvent('click', place))
    },
    setTouchRule({ touchAction }) {
      document.documentElement.style.touchAction = touchAction
    },
  }
  line.onmessage = ({ data }) => orders[data.type](data)

  /** The page for texts has one to the app already. Nobody else may find it. */
  function takeLine() {
    const { lineToApp } = window
    delete window.lineToApp
    return lineToApp
  }

  function greet() {
    const { port1, port2 } = new MessageChannel()
    const [navigation] = performance.getEntriesByType('navigation')
    const pageKey = navigation?.serverTiming?.find(({ name }) => name === 'page-key')?.description
    const greeting = { bridge: location.href, hasEarlyScripts: earlyScripts !== undefined, pageKey }
    parent.postMessage(greeting, app, [port2])
    return port1
  }

  /**
   * Scripts that have to run before the document's own come in the frame's name. A page that was in the frame before
   * could have left a name there too: it counts only in a document that the app itself has opened.
   */
  function takeEarlyScripts() {
    const [navigation] = performance.getEntriesByType('navigation')
    const isOpenedByApp = navigation?.type === 'navigate' && document.referrer.startsWith(`${app}/`)
    const { name } = window
    window.name = ''
    return isOpenedByApp && name ? JSON.parse(name) : undefined
  }

  function run(text) {
    const script = document.createElement('script')
    script.textContent = text
    document.documentElement.append(script)
    script.remove()
  }

  // How far the document is

  addEventListener('DOMContentLoaded', () => tell('ready', { title: document.title }))
  addEventListener('load', () => tell('loaded'))
  addEventListener('pagehide', () => tell('left'))

  // What leads away from it

  const { submit: submitNow } = HTMLFormElement.prototype
  let isAllowed = false
  /** The last one that the browser will refuse. */
  let submission

  const onClick = event => {
    const link = event
      .composedPath()
      .find(node => node instanceof Element && node.matches('a[href], area[href]'))
    const url = link && wayOut(link.getAttribute('href'))
    if (url) afterDocument(event, link, () => follow(url))
  }
  const onSubmit = event => {
    const { target: form, submitter } = event
    if (!readForm(form, submitter).url) return
    submission = { event, form }
    afterDocument(event, form, () => {
      submission = undefined
      submit(form, submitter)
    })
  }
  addEventListener('click', onClick, true)
  addEventListener('submit', onSubmit, true)
  // Where the browser still acts, it reads the fields behind the document's scripts, and writes the address that it refuses
  // to its console: without them it holds no password.
  const onFormData = event => {
    const { event: submit, form } = submission ?? {}
    if (form !== event.target || submit.eventPhase !== Event.NONE || submit.defaultPrevented) return
    submission = undefined
    event.stopImmediatePropagation()
    for (const name of [...event.formData.keys()]) event.formData.delete(name)
  }
  addEventListener('formdata', onFormData, true)
  HTMLFormElement.prototype.submit = function () {
    submit(this)
  }
  window.open = (address = 'about:blank') => {
    ask(new URL(address, document.baseURI), 'other')
    return null
  }
  // Scripts that set the location can be stopped only in documents with an origin of their own.
  window.navigation?.addEventListener('navigate', event => {
    if (event.destination.sameDocument || !['push', 'replace'].includes(event.navigationType)) return
    if (!isAllowed) {
      event.preventDefault()
      ask(new URL(event.destination.url), 'other')
    }
    isAllowed = false
  })
  // Papers' scripts give their commands to a hidden frame, so that the document itself stays.
  new MutationObserver(changes => {
    const changed = changes.flatMap(({ target, addedNodes }) => [target, ...addedNodes])
    for (const node of new Set(changed)) {
      const command = node instanceof HTMLIFrameElement && wayOut(node.getAttribute('src') ?? '')
      if (command && command.protocol === 'local:') ask(command, 'other')
    }
  }).observe(document, { subtree: true, childList: true, attributeFilter: ['src'] })

  /** Nothing for a broken address. */
  function wayOut(address) {
    return URL.canParse(address, document.baseURI) ? new URL(address, document.baseURI) : undefined
  }

  /**
   * Acts in the browser's place once the document's own scripts have had the event, however they end it. Where they keep
   * it from the window, the browser still acts: until then it leads to a new window, and the sandbox opens none.
   */
  function afterDocument(event, element, act) {
    const target = element.getAttribute('target')
    let isPrevented
    const preventLast = current => {
      if (current !== event) return
      isPrevented = event.defaultPrevented
      if (!hasOwnSwitch(event, element)) event.preventDefault()
    }
    element.setAttribute('target', '_blank')
    // Only now, so that it comes behind all others there.
    addEventListener(event.type, preventLast)
    setTimeout(() => {
      removeEventListener(event.type, preventLast)
      if (target === null) element.removeAttribute('target')
      else element.setAttribute('target', target)
      if (!(isPrevented ?? event.defaultPrevented)) act()
    })
  }

  /** A box to tick within a link would lose its tick again. */
  function hasOwnSwitch(event, element) {
    const path = event.composedPath()
    return path.slice(0, path.indexOf(element)).some(node => node.matches?.('input, label'))
  }

  function follow(url) {
    const [place, fragment] = url.href.split('#')
    if (fragment === undefined || place !== document.baseURI.split('#')[0]) return ask(url, 'click')
    location.replace(`${location.href.split('#')[0]}#${fragment}`)
  }

  /** Forms that only close a dialogue lead nowhere. */
  function readForm(form, submitter) {
    const read = name => submitter?.getAttribute(`form${name}`) ?? form.getAttribute(name) ?? ''
    const method = read('method').toLowerCase()
    return { isPost: method === 'post', url: method === 'dialog' ? undefined : wayOut(read('action')) }
  }

  function submit(form, submitter) {
    const { url, isPost } = readForm(form, submitter)
    if (!url) return submitNow.call(form)
    if (isPost && /^https?:$/.test(url.protocol)) return post(form, submitter, url)
    // A blank is "%20" to everybody, but "+" only to servers.
    const fields = new URLSearchParams(new FormData(form, submitter)).toString().replaceAll('+', '%20')
    if (!isScript(url)) url.search = fields
    ask(url, 'formsubmit')
  }

  /** In place and unasked: what a form posts only the document itself can send. */
  function post(form, submitter, url) {
    const { name, value } = submitter ?? {}
    if (name) form.append(Object.assign(document.createElement('input'), { type: 'hidden', name, value }))
    form.setAttribute('action', url.href)
    form.setAttribute('method', 'post')
    form.removeAttribute('target')
    isAllowed = true
    submitNow.call(form)
  }

  function ask(url, cause) {
    // Browsers run them only in documents with an origin of their own.
    if (isScript(url)) return run(decode(url.href.slice(url.protocol.length)))
    tell('leave', { url: url.href, cause })
  }

  function isScript(url) {
    return url.protocol === 'javascript:'
  }

  /** A percent sign may also stand for itself. */
  function decode(text) {
    return decodeURIComponent(text.replace(/%(?![\da-f]{2})/gi, '%25'))
  }

  // What the person does in it

  for (const type of ['pointerdown', 'pointerup', 'keydown'])
    addEventListener(type, ({ isTrusted }) => isTrusted && tell('touched'), true)

  for (const name of ['down', 'up']) {
    addEventListener(
      `key${name}`,
      ({ code, repeat, target }) => {
        const isTyped = target.isContentEditable || target.matches?.('input, select, textarea')
        const isPressed = code === 'Enter' && target.matches?.('a, button, summary, [role=button]')
        const isKept = name === 'down' && code !== 'Escape' && (isTyped || isPressed)
        if (!repeat && !isKept) tell('key', { name, code })
      },
      true,
    )
  }
  addEventListener('focus', () => tell('focus'))
  addEventListener('blur', () => tell('blur'))

  /** The fingers and the mouse button that are down. */
  const pressed = new Set()
  const onPointer = ({
    type,
    pointerId,
    pointerType,
    isPrimary,
    button,
    buttons,
    clientX: x,
    clientY: y,
  }) => {
    if (type === 'pointerdown') pressed.add(pointerId)
    else if (!pressed.has(pointerId)) return
    // A mouse that marks text moves nothing.
    const marksText = type === 'pointermove' && pointerType === 'mouse' && !getSelection().isCollapsed
    const name = marksText ? 'pointercancel' : type
    if (name === 'pointerup' || name === 'pointercancel') pressed.delete(pointerId)
    tell('pointer', { name, x, y, pointer: { pointerId, pointerType, isPrimary, button, buttons } })
  }
  for (const name of ['pointerdown', 'pointermove', 'pointerup', 'pointercancel']) {
    addEventListener(name, onPointer, true)
  }
}
