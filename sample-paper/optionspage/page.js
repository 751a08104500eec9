// Commands to the app, the answers that it gives by calling functions of the page, and what the tabs do with them.
const isInFrame = window.parent !== window && !window.ReactNativeWebView
/**
 * Runs `act` only where somebody can answer: in the app's web view, or in a frame whose parent
 * passes commands on. In a plain browser nothing happens.
 */
const inApp = act => (window.ReactNativeWebView || isInFrame) && act()
const all = selector => [...document.querySelectorAll(selector)]

/** The app reads the title of the tab with it. */
const $ = selector => ({ html: () => document.querySelector(selector)?.innerHTML })

function ask(name, parameters = {}) {
  const pairs = Object.entries(parameters).map(([key, value]) => `${key}=${encodeURIComponent(value)}`)
  send(`local://${name}?${pairs.join('&')}`)
}

/** In a frame of another page, that page speaks with the app. */
function send(command) {
  // The second argument lets the browser deliver the message only if the parent page has the same
  // origin.
  if (isInFrame) window.parent.postMessage({ command }, location.origin)
  else window.open(command)
}

// Links and forms with a `local:` address would otherwise make the frame itself navigate. Both are
// caught at the window and sent to the parent; all others keep their usual course.
if (isInFrame) {
  addEventListener('click', event => {
    const link = event.target.closest?.('a[href^="local:"]')
    if (!link) return
    event.preventDefault()
    send(link.getAttribute('href'))
  })
  addEventListener('submit', event => {
    const action = event.target.getAttribute('action') ?? ''
    if (!action.startsWith('local:')) return
    event.preventDefault()
    // URLSearchParams writes a space as `+` and a real plus as `%2B`, so replacing each `+`
    // touches spaces only: "a b+c" becomes `a%20b%2Bc`.
    send(`${action}?${new URLSearchParams(new FormData(event.target)).toString().replaceAll('+', '%20')}`)
  })
}

/** The app can load a tab without showing it, to be led on from there. */
function onHidden(act) {
  if (innerWidth === 0) act()
}

// Issues

function xcj_getSavedIssues(text) {
  // Issue and edition together make the key, as one edition of a day can be saved without the
  // other.
  const saved = new Set(JSON.parse(text).map(({ issue, edition }) => `${issue} ${edition}`))
  // The forced toggle also takes the mark away from links that are no longer in the list, so a
  // later answer replaces an earlier one.
  for (const link of all('[data-issue]'))
    link.classList.toggle('saved', saved.has(`${link.dataset.issue} ${link.dataset.edition}`))
}

function onSearch() {
  const form = document.querySelector('.search')
  form.addEventListener('submit', event => {
    event.preventDefault()
    const words = encodeURIComponent(form.elements.words.value)
    ask('openInAppBrowser', { url: `${form.dataset.search}&words=${words}` })
  })
}

// The account

/** By the server's codes. */
const REFUSALS = {
  2: 'The password is not right.',
  4: 'We could not reach the desk. Please try again.',
  20: 'We know no reader with this e-mail.',
}
/**
 * Compared after Number(), so the code may come as a number or as a string.
 */
const ACCEPTED = [0, 13]

function onLogin() {
  const form = document.querySelector('.login')
  const say = text => {
    form.querySelector('[role=alert]').textContent = text
  }
  // Clears the last refusal, so that it doesn't stand there while a new attempt is under way.
  form.addEventListener('submit', () => say(''))
  const { username, password } = form.elements
  const library = form.querySelector('[data-card]')
  library.addEventListener('click', () => open(library.dataset.card, 'library', 'width=400,height=500'))
  addEventListener('message', ({ data }) => {
    if (!data.password) return
    username.value = data.username
    password.value = data.password
    // Unlike `submit()`, this fires the submit event, on which both the clearing of the message
    // and the forwarding out of a frame depend.
    form.requestSubmit()
  })
  window.xcj_loginResults = (_id, text) => {
    const { protError } = JSON.parse(text)
    if (ACCEPTED.includes(Number(protError))) send(form.dataset.next)
    else say(REFUSALS[protError] ?? 'This account can’t be used here. Please write to the desk.')
  }
}

function onLogout() {
  window.xcj_getFromKey = value => {
    if (value) document.querySelector('[data-username]').textContent = value
  }
  const link = document.querySelector('[data-logout]')
  // The link's own address goes out first; half a second later the page is replaced, which leaves
  // no entry for it in the history.
  link.addEventListener('click', () => setTimeout(() => location.replace(link.dataset.logout), 500))
}

// The device

function onModes() {
  // Remembers the tapped link until the app calls `chosen`, the callback named in the link's
  // command. Only then does the pressed state move.
  let pressed
  for (const link of all('.modes a')) {
    link.addEventListener('click', () => {
      pressed = link
    })
    // A link answers to Enter by itself but not to the space bar, which a button must. Without
    // preventDefault the page would scroll too.
    link.addEventListener('keydown', event => {
      if (event.key !== ' ') return
      event.preventDefault()
      link.click()
    })
  }
  window.chosen = () => {
    for (const link of all('.modes a')) link.ariaPressed = link === pressed
  }
  // 12345678 bytes are shown as 12.3 MB. With no issues the page's first sentence stays.
  window.xcj_getIssuesUsedSpaceResult = (bytes, _papers, issues) => {
    const size = new Intl.NumberFormat('en', { maximumFractionDigits: 1 }).format(bytes / 1e6)
    const text = issues === 1 ? 'One issue takes' : `${issues} issues take`
    if (issues > 0) document.querySelector('[data-space]').textContent = `${text} ${size} MB.`
  }
}

// For those who build papers

function printAnswers() {
  const print =
    name =>
    (...values) => {
      const line = document.createElement('li')
      line.textContent = `${name}(${values.map(value => JSON.stringify(value)).join(', ')})`
      document.querySelector('.answers').prepend(line)
    }
  // Overwrites the page's handlers, xcj_getSavedIssues among them, so that answers are listed,
  // newest first, instead of used.
  const names = 'loginResults getFromKey getUserInfo storeUserInfo getSavedIssues getConfigDump'
  for (const name of `${names} getIssuesUsedSpaceResult rotateWindow`.split(' '))
    window[`xcj_${name}`] = print(`xcj_${name}`)
  window.awaitPostMessage = print('awaitPostMessage')
  window.answers = { done: print('answers.done') }
}

// What the tabs' own scripts and the app call.
Object.assign(window, {
  $,
  ask,
  inApp,
  onHidden,
  onSearch,
  onLogin,
  onLogout,
  onModes,
  printAnswers,
  xcj_getSavedIssues,
})
