/**
 * What a web document carries to speak with the app: texts in both directions, scripts that the app wants run, and a
 * question before anything leads away from the document. It has to be the document's first script.
 *
 * Inside the app, and only there, documents find `ReactNativeWebView.postMessage(text)`. Commands to the app are links,
 * forms and frames with "local://" addresses; scripts call `window.open(address)`, which asks too.
 *
 * @param {string[]} apps Origins, without their ports, of the apps that may run scripts here.
 * @param {{ app: string, scripts: string[], isPage: boolean }} [text] Given to texts only: who shows them, what has to run before
 *   their own scripts, and whether they are web pages that the app has fetched.
 */
// biome-ignore lint/correctness/noUnusedVariables: called where this text is put into a document
function connectToApp(apps, text) {
  const isWebKit = CSS.supports('-webkit-hyphenate-limit-lines', '1')
  const isApp = origin => apps.includes(origin.replace(/:\d+$/, ''))
  // Older browsers don't tell.
  const { ancestorOrigins } = location
  const [app = '', ...around] = ancestorOrigins ?? [text?.app ?? appBefore()]
  if (window.ReactNativeWebView) return
  // Within an article. Elsewhere frames lead on in place.
  const isInText = !isApp(app) && (!ancestorOrigins || around.some(isApp))
  if (isInText && window.name === 'advertisement') openWindowsFrom(document)
  if (!isApp(app)) return

  const earlyScripts = text?.scripts ?? takeEarlyScripts()
  const line = takeLine() ?? greet()
  // The browser adds whether the reader has touched the document: nobody would take its own word for it.
  const tell = (type, details) => line.postMessage({ type, ...details }, { includeUserActivation: true })
  // To its scripts the document is the outermost one: they may define functions on its parent, and call them there.
  window.parent = window
  window.ReactNativeWebView = Object.freeze({ postMessage: text => tell('text', { text: String(text) }) })
  if (text) {
    lendStorage()
    // Else its page would be asked for before it is led there by another way. In the text's markup that is so already.
    document.createElement = (...values) => {
      const element = Document.prototype.createElement.apply(document, values)
      if (element instanceof HTMLIFrameElement) element.loading = 'lazy'
      return element
    }
  }
  earlyScripts?.forEach(run)

  /** The link that has led to another part of the document. */
  let wayBack
  const orders = {
    run: ({ script }) => run(script),
    post: ({ data }) => dispatchEvent(new MessageEvent('message', { data, origin: app })),
    stop: () => stop(),
    comeBack: () => wayBack.scrollIntoView({ block: 'center' }),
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
    const { parent } = window
    const greetAs = pageKey => {
      const greeting = { bridge: location.href, hasEarlyScripts: earlyScripts !== undefined, pageKey }
      parent.postMessage(greeting, app, [port2])
    }
    const [navigation] = performance.getEntriesByType('navigation')
    const pageKey = navigation?.serverTiming?.find(({ name }) => name === 'page-key')?.description
    if (pageKey || window.origin !== 'null' || !isWebKit) greetAs(pageKey)
    else findKeyInPolicy(greetAs)
    return port1
  }

  /**
   * WebKit hides the header from documents without an origin. What their policy forbids, it tells them with the whole policy. This
   * takes time: elsewhere the greeting would only come behind the end of the load.
   */
  function findKeyInPolicy(tellKey) {
    const end = key => {
      clearTimeout(latest)
      document.removeEventListener('securitypolicyviolation', read)
      tellKey(key)
    }
    const read = ({ originalPolicy }) => {
      const [, key] = /^base-uri https:\/\/([\w-]+)\.page-key\.invalid$/.exec(originalPolicy) ?? []
      if (key) end(key)
    }
    const latest = setTimeout(end, 100)
    document.addEventListener('securitypolicyviolation', read)
    const base = document.createElement('base')
    base.href = document.baseURI
    // Pages that are written as XML can lack a head.
    ;(document.head ?? document.documentElement).prepend(base)
    base.remove()
  }

  /**
   * Scripts that have to run before the document's own come in the frame's name. A page that was in the frame before
   * could have left a name there too: it counts only in a document that the app itself has opened.
   */
  function takeEarlyScripts() {
    const [navigation] = performance.getEntriesByType('navigation')
    const isOpenedByApp = navigation?.type === 'navigate' && document.referrer.startsWith(`${app}/`)
    const { name } = window
    window.name = ancestorOrigins ? '' : app
    return isOpenedByApp && name.startsWith('[') ? JSON.parse(name) : undefined
  }

  /** The first page knows it as the one that has led there, and leaves it to the next ones in the frame's name. */
  function appBefore() {
    const [referrer = ''] = document.referrer.match(/^https?:\/\/[^/]+/) ?? []
    return parent === window ? '' : [window.name, referrer].find(isApp)
  }

  /** Texts have none. Theirs lasts as long as they do, and most scripts are content with that. */
  function lendStorage() {
    for (const name of ['localStorage', 'sessionStorage'])
      Object.defineProperty(window, name, { configurable: true, value: newStorage() })
    const cookies = newStorage()
    Object.defineProperty(document, 'cookie', {
      configurable: true,
      get: () =>
        Object.entries(cookies)
          .map(pair => pair.join('='))
          .join('; '),
      set(text) {
        const [, name, value] = /^\s*([^=;]*)=?([^;]*)/.exec(text)
        const [, age] = /;\s*max-age=([^;]*)/i.exec(text) ?? []
        const [, end] = /;\s*expires=([^;]*)/i.exec(text) ?? []
        if (age === undefined ? Date.parse(end) <= Date.now() : age <= 0) delete cookies[name]
        else cookies[name] = value
      },
    })
  }

  function newStorage() {
    const texts = Object.create(null)
    const methods = {
      getItem: name => texts[name] ?? null,
      setItem(name, text) {
        texts[name] = String(text)
      },
      removeItem(name) {
        delete texts[name]
      },
      clear() {
        for (const name of Object.keys(texts)) delete texts[name]
      },
      key: index => Object.keys(texts)[index] ?? null,
    }
    // Its own methods aren't among its names.
    return new Proxy(texts, {
      get: (_, name) => (name === 'length' ? Object.keys(texts).length : (methods[name] ?? texts[name])),
      set(_, name, text) {
        texts[name] = String(text)
        return true
      },
    })
  }

  function run(text) {
    const script = document.createElement('script')
    script.textContent = text
    document.documentElement.append(script)
    script.remove()
  }

  // How far the document is

  addEventListener('DOMContentLoaded', () => {
    tell('ready', { title: document.title })
    // Its last picture can come much later.
    new PerformanceObserver(paints => {
      const hasContent = paints.getEntriesByName('first-contentful-paint').length > 0
      if (hasContent && !isLoaded) tell('readable')
    }).observe({ type: 'paint', buffered: true })
  })
  // Of a text that was written into its page, `readyState` says nothing.
  let isLoaded = false
  addEventListener('load', () => {
    isLoaded = true
    tell('loaded')
  })
  addEventListener('pagehide', () => tell('left'))

  // What leads away from it

  const { submit: submitNow } = HTMLFormElement.prototype
  let isAllowed = false
  /** The last one that the browser will refuse. */
  let submission

  const onClick = event => {
    const link = linkOf(event)
    const address = link && hrefOf(link)
    const url = link && wayOut(address)
    // A text can't be asked for again.
    if (url && !fillsFrame(link.getAttribute('target'), url))
      afterDocument(event, link, () => (text && !address) || follow(url, 'click', link))
  }
  const onSubmit = event => {
    const { target: form, submitter } = event
    const { url, target } = readForm(form, submitter)
    if (!url || fillsFrame(target, url)) return
    submission = { event, form }
    afterDocument(event, form, () => {
      submission = undefined
      submit(form, submitter)
    })
  }
  addEventListener('click', onClick, true)
  // The middle button opens a new window by itself.
  addEventListener('auxclick', event => event.button === 1 && onClick(event), true)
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
  // Logins have a window with a size, and speak with the page that has opened it.
  const { open } = window
  window.open = (address, target, features) => {
    const isReal = (!text || text.isPage) && /width|popup/i.test(features) && !isCommand(address)
    // Without a touch there is none.
    const isTouched = navigator.userActivation?.isActive !== false
    const opened = isReal && open(address, target, features)
    // Some windows hide from who has opened them.
    const isHidden = isReal && isTouched && /noopener|noreferrer/i.test(features)
    return isHidden ? null : opened || openWindow(address)
  }
  // Scripts that set the location can be stopped only in documents with an origin of their own. In texts those of buttons are
  // changed before they run.
  if (text) {
    window.appWindow = openWindow()
    addEventListener('click', onButton, true)
  }
  window.navigation?.addEventListener('navigate', event => {
    if (event.destination.sameDocument || !['push', 'replace'].includes(event.navigationType)) return
    if (!isAllowed) {
      event.preventDefault()
      ask(new URL(event.destination.url), 'other')
    }
    isAllowed = false
  })
  // Once the frame itself has the address, the browser looks for another app that knows the command, and hangs later clicks.
  const frames = HTMLIFrameElement.prototype
  const source = Object.getOwnPropertyDescriptor(frames, 'src')
  const { setAttribute } = frames
  const isCommand = address => /^\s*local:/i.test(address)
  Object.defineProperty(frames, 'src', {
    ...source,
    set(address) {
      if (isCommand(address)) ask(new URL(address), 'other')
      else source.set.call(this, address)
    },
  })
  frames.setAttribute = function (name, value) {
    if (/^src$/i.test(name) && isCommand(value)) this.src = value
    else setAttribute.call(this, name, value)
  }
  const frameObserver = new MutationObserver(changes => {
    const changed = changes.flatMap(({ type, target, addedNodes }) =>
      type === 'attributes' ? target : [...addedNodes].flatMap(framesIn),
    )
    for (const node of new Set(changed)) if (node instanceof HTMLIFrameElement) onFrame(node)
  })
  observeFrames(document)
  // Components draw in places of their own, of which the document hears nothing.
  const { attachShadow } = Element.prototype
  Element.prototype.attachShadow = function (options) {
    const place = attachShadow.call(this, options)
    observeFrames(place)
    return place
  }

  function observeFrames(place) {
    frameObserver.observe(place, { subtree: true, childList: true, attributeFilter: ['src'] })
    watchFrames(place)
  }

  function onButton(event) {
    for (const node of event.composedPath()) {
      const script = node.getAttribute?.('onclick') ?? ''
      if (askingApp(script) !== script) node.setAttribute('onclick', askingApp(script))
    }
  }

  /** Where the script sets the location of the document, it sets that of a window which asks the app. */
  function askingApp(script) {
    const place =
      /(?<![\w$.?&/=#-])((window|self|top|parent|document)\.)*location(?=\s*(\.\s*href\s*)?=(?!=)|\.(assign|replace)\b)/g
    return text ? script.replace(place, 'appWindow.location') : script
  }

  function framesIn(node) {
    return node instanceof Element ? [node, ...node.querySelectorAll('iframe')] : []
  }

  function onFrame(frame) {
    const url = wayOut(frame.getAttribute('src') || 'about:blank')
    // Papers' scripts give their commands to a hidden frame, so that the document itself stays.
    if (url?.protocol === 'local:') ask(url, 'other')
    if (!text) return
    // WebKit would load its own address after all once it comes into view. Others would now ask for both.
    if (isWebKit) frame.loading = 'eager'
    // Players that ask who shows them hear of the app. Written into `src`, the other address would cost them the full screen.
    // The page on the way has to know whose frame it is in.
    if (ancestorOrigins && /^https?:$/.test(url?.protocol) && !frame.hasAttribute('srcdoc'))
      frame.contentWindow?.location.replace(`${app}/player.html#${url.href}`)
    else frame.loading = 'eager'
  }

  /** Drawings have links, too, and many name their address in the older way. */
  function linkOf(event) {
    return event.composedPath().find(node => node.matches?.('a[*|href], area[href]'))
  }

  function hrefOf(link) {
    return link.getAttribute('href') ?? link.getAttributeNS('http://www.w3.org/1999/xlink', 'href')
  }

  /** Services draw advertisements in frames without an address. Windows don't hear what loads in them, their documents do. */
  function watchFrames(page) {
    const onLoad = ({ target: frame }) => {
      const isDrawn = /^($|about:|javascript:)/i.test(frame.getAttribute?.('src') ?? '')
      if (isDrawn && frame.localName === 'iframe') openWindowsFrom(frame.contentDocument)
    }
    for (const target of page.querySelectorAll('iframe')) onLoad({ target })
    page.addEventListener('load', onLoad, true)
  }

  /** An advertisement that fills a frame stays there, wherever its links lead. */
  function openWindowsFrom(page) {
    if (!page) return
    watchFrames(page)
    if (text) {
      page.defaultView.appWindow = window.appWindow
      page.addEventListener('click', onButton, true)
    }
    page.addEventListener(
      'click',
      event => {
        const link = linkOf(event)
        const address = link && hrefOf(link)
        if (link && /^https?:$/.test(wayOut(address)?.protocol) && !address.startsWith('#'))
          link.setAttribute('target', '_blank')
      },
      true,
    )
  }

  /** Scripts open a window, and often say later where it leads. This is none: the app gets each of its addresses. */
  function openWindow(address) {
    const go = to => {
      if (to && to !== 'about:blank') follow(new URL(to, document.baseURI), 'other')
    }
    const place = {
      assign: go,
      replace: go,
      get href() {
        return 'about:blank'
      },
      set href(to) {
        go(to)
      },
    }
    const ignore = () => {}
    go(address)
    return {
      closed: false,
      close() {
        this.closed = true
      },
      focus: ignore,
      blur: ignore,
      postMessage: ignore,
      document: document.implementation.createHTMLDocument(''),
      get location() {
        return place
      },
      set location(to) {
        go(to)
      },
    }
  }

  /** Nothing for a broken address. */
  function wayOut(address) {
    return URL.canParse(address, document.baseURI) ? new URL(address, document.baseURI) : undefined
  }

  /**
   * Acts in the browser's place once the document's own scripts have had the event, however they end it. Where they keep
   * it from the window, the browser still acts: until then it leads to the app's own page, which the sandbox forbids.
   */
  function afterDocument(event, element, act) {
    const target = element.getAttribute('target')
    let isPrevented
    const preventLast = current => {
      if (current !== event) return
      isPrevented = event.defaultPrevented
      if (!hasOwnSwitch(event, element)) event.preventDefault()
    }
    element.setAttribute('target', '_top')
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

  function follow(url, cause, link) {
    const [place, fragment] = url.href.split('#')
    if (fragment === undefined || place !== document.baseURI.split('#')[0]) return ask(url, cause)
    location.replace(`${location.href.split('#')[0]}#${fragment}`)
    // The views around the frame scroll, too.
    const target = /^(top)?$/i.test(fragment) ? document.documentElement : document.querySelector(':target')
    if (!target) return
    target.scrollIntoView()
    if (!link) return
    wayBack = link
    tell('jumped')
  }

  /** One of the document's own, as polls have for their results. */
  function fillsFrame(target, { protocol }) {
    const frames = target ? [...document.getElementsByName(target)] : []
    return /^https?:$/.test(protocol) && frames.some(frame => frame instanceof HTMLIFrameElement)
  }

  /** Forms that only close a dialogue lead nowhere. */
  function readForm(form, submitter) {
    const read = name => submitter?.getAttribute(`form${name}`) ?? form.getAttribute(name) ?? ''
    const method = read('method').toLowerCase()
    const url = method === 'dialog' ? undefined : wayOut(read('action'))
    return { isPost: method === 'post', target: read('target'), url }
  }

  function submit(form, submitter) {
    const { url, isPost, target } = readForm(form, submitter)
    if (!url || fillsFrame(target, url)) return submitNow.call(form)
    if (isPost && /^https?:$/.test(url.protocol)) return post(form, submitter, url)
    // A blank is "%20" to everybody, but "+" only to servers.
    const fields = new URLSearchParams(new FormData(form, submitter)).toString().replaceAll('+', '%20')
    if (!isScript(url)) url.search = fields
    ask(url, 'formsubmit')
  }

  /** Unasked: what a form posts only the document itself can send. In place, but that a text stays where it is told so. */
  function post(form, submitter, url) {
    const { name, value } = submitter ?? {}
    if (name) form.append(Object.assign(document.createElement('input'), { type: 'hidden', name, value }))
    form.setAttribute('action', url.href)
    form.setAttribute('method', 'post')
    if (text && /^_blank$/i.test(readForm(form, submitter).target)) form.target = '_blank'
    else form.removeAttribute('target')
    isAllowed = true
    submitNow.call(form)
  }

  function ask(url, cause) {
    // Browsers run them only in documents with an origin of their own.
    if (isScript(url)) return run(askingApp(decode(url.href.slice(url.protocol.length))))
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

  for (const type of ['pointerdown', 'pointerup', 'click', 'keydown'])
    addEventListener(type, ({ isTrusted }) => isTrusted && tell('touched'), true)

  // Some browsers tell only the document with the focus of the system's Back. Escape comes there, too.
  let isEscape = false
  const watchBack = () => {
    new CloseWatcher().onclose = () => {
      if (!isEscape) tell('back')
      watchBack()
    }
  }
  if (window.CloseWatcher) watchBack()

  for (const name of ['down', 'up']) {
    addEventListener(
      `key${name}`,
      ({ code, repeat, target }) => {
        isEscape = code === 'Escape' && name === 'down'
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
    timeStamp,
  }) => {
    if (type === 'pointerdown') pressed.add(pointerId)
    else if (!pressed.has(pointerId)) return
    // A mouse that marks text moves nothing.
    const marksText = type === 'pointermove' && pointerType === 'mouse' && !getSelection().isCollapsed
    const name = marksText ? 'pointercancel' : type
    if (name === 'pointerup' || name === 'pointercancel') pressed.delete(pointerId)
    const time = performance.timeOrigin + timeStamp
    tell('pointer', { name, x, y, time, pointer: { pointerId, pointerType, isPrimary, button, buttons } })
  }
  for (const name of ['pointerdown', 'pointermove', 'pointerup', 'pointercancel']) {
    addEventListener(name, onPointer, true)
  }
}
