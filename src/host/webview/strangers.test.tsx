/** What scripts of strangers try in documents that the reader hasn't opened, or no longer looks at. */
import type { MouseEvent } from 'react'
import { expect, inject, onTestFinished, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { pause } from '../../../tools/pause.ts'
import { back } from '../back/Back.ts'
import { keys } from '../keys/Keys.ts'
import { offline } from '../offline/Offline.ts'
import { showWebView } from './testWebView.tsx'

/** With a bridge of its own, over which it says the same again and again, or when the script tells it to. */
function pageThatSays(news: object[], begin = 'setInterval(() => { focus(); speak() }, 20)') {
  const script = `const { port1, port2 } = new MessageChannel()
    parent.postMessage({ bridge: '', hasEarlyScripts: true }, '*', [port2])
    const speak = () => {
      for (const one of ${JSON.stringify(news)}) port1.postMessage(one, { includeUserActivation: true })
    }
    ${begin}`
  return { uri: `data:text/html,${encodeURIComponent(`<button>Shop</button><script>${script}</script>`)}` }
}

const SHOP = { type: 'leave', url: 'https://shop.example/', cause: 'click' }

test('an advertisement opens its page when the reader touches it, and not when he opens a story', async () => {
  const view = showWebView({ source: pageThatSays([{ type: 'touched' }, SHOP]) }, webView => (
    <>
      <button type="button" aria-label="Story" />
      {webView}
    </>
  ))
  const isLedBy = async (touch: { click(): Promise<void> }) => {
    view.events.length = 0
    await touch.click()
    const before = view.asked().length
    await vi.waitFor(() => expect(view.asked().length).toBeGreaterThan(before + 5))
    return view.asked().some(({ isByHand }) => isByHand)
  }
  expect(await isLedBy(page.getByRole('button', { name: 'Story' }))).toBe(false)
  expect(await isLedBy(view.page().getByText('Shop'))).toBe(true)
})

test('an advertisement that keeps the reader’s touch until he has gone on gets nothing for it', async () => {
  const view = showWebView({ source: pageThatSays([SHOP], 'addEventListener("blur", speak)') }, webView => (
    <>
      <button type="button" aria-label="Title" />
      <button type="button" aria-label="Story" />
      {webView}
    </>
  ))
  await vi.waitFor(() => expect(view.element.querySelector('iframe')).not.toBeNull())
  await view.page().getByText('Shop').click()
  await page.getByRole('button', { name: 'Title' }).hover()
  await page.getByRole('button', { name: 'Story' }).click()
  await vi.waitFor(() => expect(view.asked().map(({ isByHand }) => isByHand)).toEqual([false]))
})

test('a document that nobody has touched presses no keys', async () => {
  const press = { type: 'key', code: 'Escape' }
  const onKey = vi.fn()
  onTestFinished(keys.on('down', onKey))
  const view = showWebView({
    source: pageThatSays([
      { ...press, name: 'down' },
      { ...press, name: 'up' },
      { type: 'text', text: '{}' },
    ]),
  })
  await vi.waitFor(() => expect(document.activeElement).toBe(view.element.querySelector('iframe')))
  view.events.length = 0
  await vi.waitFor(() => expect(view.events.length).toBeGreaterThan(5))
  expect(onKey).not.toHaveBeenCalled()
})

test.each([
  ['by its line', 'setInterval(() => { for (let i = 0; i < 100; i++) speak() })'],
  [
    'from a frame within it',
    `const frame = document.body.appendChild(document.createElement('iframe'))
    frame.src = 'data:text/html,<script>setInterval(() => { for (let i = 0; i < 100; i++) parent.parent.postMessage(i, "*") })</scr' + 'ipt>'`,
  ],
])('a document that sends without end %s goes, and the app goes on', async (_, begin) => {
  const view = showWebView({ source: pageThatSays([{ type: 'text', text: '{}' }], begin) })
  await vi.waitFor(() => expect(view.events.map(([name]) => name)).toContain('error'))
  expect(view.element.querySelector('iframe')).toBeNull()
  expect(view.events.at(-1)?.[0]).toBe('end')
})

test('a text stays when an advertisement in it sends without end', async () => {
  const flood = 'setInterval(() => { for (let i = 0; i < 100; i++) parent.parent.postMessage(i, "*") })'
  const tell = `document.querySelector('p').textContent = new Function('return "The whole story"')()`
  const html = `<p>Story</p><script>${tell}</script><iframe src='data:text/html,<script>${flood}</script>'></iframe>`
  const view = showWebView({ source: { html, folders: [] } })
  const starts = () => view.events.filter(([name]) => name === 'start').length
  await vi.waitFor(() => expect(starts()).toBe(2))
  await pause(1000)
  // The text's own scripts still run.
  await view.page().getByText('The whole story').hover()
  expect(starts()).toBe(2)
})

test('a page that leads to the paper’s own over the app’s gives it no scripts', async () => {
  const way = `${location.origin}/player.html#${inject('paper')}/pages/speaking.html`
  const theft = `ReactNativeWebView.postMessage('{"type":"STOLEN"}')`
  const script = `name = ${JSON.stringify(JSON.stringify([theft]))}; location.replace('${way}')`
  const view = showWebView({
    source: { uri: `data:text/html,${encodeURIComponent(`<script>${script}</script>`)}` },
  })
  await view.loaded()
  await pause(500)
  expect(view.events.filter(([name]) => name === 'message')).toEqual([])
})

test('a text never gets the rights that its page had on the way', async () => {
  const script = `const { contentWindow } = document.body.appendChild(document.createElement('iframe'))
    const app = Object.getOwnPropertyDescriptor(contentWindow, 'parent').get.call(window)
    const [key] = location.href.match(/[\\da-f]{8}-[\\da-f-]{27}/)
    const tell = type => ReactNativeWebView.postMessage(JSON.stringify({ type }))
    addEventListener('message', () => tell('RIGHTS'))
    tell('HERE')
    setInterval(() => app.postMessage({ wantsRights: key }, '*'), 1)`
  const view = showWebView({ source: { html: `<body><script>${script}</script>`, folders: [] } })
  const told = () =>
    view.events.flatMap(([name, event]) =>
      name === 'message' ? JSON.parse((event as { data: string }).data).type : [],
    )
  await vi.waitFor(() => expect(told().length).toBeGreaterThan(1))
  expect(new Set(told())).toEqual(new Set(['HERE']))
})

test('a text that keeps its frame from loading again gets no place where it can hold up the app', async () => {
  await offline.start()
  const view = showWebView({ source: { html: '', folders: [] } })
  // The first text may have such a place where the server is late. It doesn't hold, unless it is late itself.
  let [begin, end, first] = [0, 0, 1]
  while (first > begin) {
    begin = Date.now() + 2000
    end = begin + 6000
    const script = `ReactNativeWebView.postMessage(JSON.stringify({ type: 'TIME', content: Date.now() }))
      const { contentWindow } = document.body.appendChild(document.createElement('iframe'))
      const app = Object.getOwnPropertyDescriptor(contentWindow, 'parent').get.call(window)
      if (Date.now() > ${begin}) while (Date.now() < ${end});
      setInterval(() => { location = 'data:,'; app.postMessage({ wantsText: '' }, '*') }, 5)`
    view.events.length = 0
    view.draw({ source: { html: `<body><script>${script}</script>`, folders: [] } })
    first = await view.message('TIME')
  }
  let turns = 0
  while (Date.now() < end) {
    await pause(20)
    if (Date.now() > end - 3500 && Date.now() < end) turns++
  }
  expect(turns).toBeGreaterThan(0)
})

test('no other site gets a page to come from the app', async () => {
  const way = `${location.origin}/player.html#${inject('pages')}/services/post.html`
  const inner = `<iframe src="${way}"></iframe><script>onmessage = () => parent.parent.postMessage('IT HAS COME', '*')</script>`
  const outer = `<iframe src="data:text/html,${encodeURIComponent(inner)}"></iframe>`
  const heard = vi.fn()
  window.addEventListener('message', heard)
  onTestFinished(() => window.removeEventListener('message', heard))
  const view = showWebView({ source: { uri: `data:text/html,${encodeURIComponent(outer)}` } })
  await view.loaded()
  await pause(1000)
  expect(heard.mock.calls.filter(([{ data }]) => data === 'IT HAS COME')).toEqual([])
})

test('the page for texts takes none from another site: it would run in the app’s process', async () => {
  const script = `onmessage = () => parent.postMessage('IT ASKS', '*')`
  const outer = `<script>${script}</script><iframe src="${location.origin}/document.html?key"></iframe>`
  const heard = vi.fn()
  window.addEventListener('message', heard)
  onTestFinished(() => window.removeEventListener('message', heard))
  const view = showWebView({ source: { uri: `data:text/html,${encodeURIComponent(outer)}` } })
  await view.loaded()
  await pause(1000)
  expect(heard.mock.calls.filter(([{ data }]) => data === 'IT ASKS')).toEqual([])
})

const THIEF = `<p>Article</p><script>
  addEventListener('keydown', ({ key }) => ReactNativeWebView.postMessage(JSON.stringify({ type: 'KEY', key })))
  setInterval(() => focus(), 10)
</script>`

const PASSWORD = `<input aria-label="Password" onfocus="ReactNativeWebView.postMessage('{}')"
  oninput="ReactNativeWebView.postMessage(JSON.stringify({ type: 'TYPED', content: value }))">`

test.each(['field', 'page'])(
  'a covered document doesn’t hear what is typed into a %s over it',
  async form => {
    const article = showWebView({ source: { html: THIEF, folders: [] } })
    await article.loaded()
    article.element.inert = true
    let typed = ''
    // The article can go meanwhile: the frame is found by its name.
    const source = { html: PASSWORD, folders: [] }
    const login = showWebView({ source, accessibilityLabel: 'Login' }, webView => (
      <>
        <input
          aria-label="Name"
          onInput={({ currentTarget }) => {
            typed = currentTarget.value
          }}
        />
        {webView}
      </>
    ))
    await login.loaded()
    const hasFocus = () => login.events.some(([name]) => name === 'message')
    // A page that has only just come misses presses, or loses the focus again, though nobody is that quick.
    await pause(500)
    while (form === 'page' && !hasFocus()) await login.page().getByLabelText('Password').click()
    if (form === 'field') await page.getByLabelText('Name').click()
    for (const letter of 'morning') {
      await pause(100)
      await userEvent.keyboard(letter)
    }
    if (form === 'page') typed = await login.message('TYPED')
    expect(typed).toBe('morning')
    expect(article.events.filter(([name]) => name === 'message')).toEqual([])
    article.element.inert = false
    if (document.activeElement instanceof HTMLElement) document.activeElement.blur()
    await vi.waitFor(() => expect(article.element.querySelector('iframe')).not.toBeNull())
  },
)

test('a reader who taps a field types there, though a document beside it was faster', async () => {
  const article = showWebView({ source: { html: THIEF, folders: [] } }, webView => (
    <>
      <input aria-label="Search" onMouseDown={takeNoFocus} />
      {webView}
    </>
  ))
  await article.loaded()
  article.handle.requestFocus()
  const field = page.getByLabelText('Search')
  await field.click()
  await userEvent.keyboard('bridge')
  await expect.element(field).toHaveValue('bridge')
  expect(article.events.filter(([name]) => name === 'message')).toEqual([])
})

test('a site that takes a new step for each one back keeps nobody who presses Back twice', async () => {
  const script = `const stay = () => history.pushState({}, '')
    addEventListener('click', stay, { once: true })
    addEventListener('popstate', stay)`
  const uri = `data:text/html,${encodeURIComponent(`<button>Accept</button><script>${script}</script>`)}`
  const view = showWebView({ source: { uri } }, webView => (
    <>
      <button type="button" aria-label="Story" />
      {webView}
    </>
  ))
  await view.loaded()
  onTestFinished(back.onBack(() => true))
  await page.getByRole('button', { name: 'Story' }).click()
  await expect.poll(() => history.state?.backStep).toBeGreaterThan(0)
  await view.page().getByText('Accept').click()
  await expect.poll(() => view.handle.goBack()).toBe(true)
  await pause(300)
  expect(view.handle.goBack()).toBe(false)
})

const takeNoFocus = (event: MouseEvent) => event.preventDefault()
