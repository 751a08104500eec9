/** What readers do, one road after the other. Each begins with a start of the app, in a paper of its own. */
import { setTimeout as pause } from 'node:timers/promises'
import { type SamplePaper, type SamplePaperOptions, startSamplePaper } from '../../sample-paper/server.ts'
import { type EngineBrowser, PHONE } from './EngineBrowser.ts'

/** Seconds for each step: both engines are slower than on phones, and one of them draws without a graphics card. */
const PATIENCE = 90

/** Milliseconds in which pages that don't stop would have gone on. */
const REST = 3000

/**
 * Half of 412 by 915, which is 206 and 457.5.
 */
const MIDDLE = { x: PHONE.width / 2, y: PHONE.height / 2 }

const STORY = { title: 'The bridge that would not come down', text: 'Port Ellory has learned to row' }

/** It has a film and, below that, a post, each with a page of its own. */
const PLAYERS = { title: 'Five questions about the bridge', post: 'The ferry has a new bell' }
/** Of the film, without its storage or a word of who shows it. */
const REFUSAL = "This film can't be shown"

/** Over the news, and the page to which it leads. */
const ADVERT = 'Holroyd stoves'
const SHOP = 'Open for business'

const PAGE_WITH_NOTICE = 'A3'

/** In the first of two categories that lie side by side. */
const MATCH = 'Ellory reach the final'

/**
 * These give source text, not elements: it is put into larger expressions that the page evaluates.
 * A tile is found by a part of its label, a button by the whole of it.
 */
const tile = (title: string) => `document.querySelector('[role=button][aria-label*="${title}"]')`
const button = (label: string) => `document.querySelector('[aria-label="${label}"]')`

/** A browser on its way, with the server of the paper that it reads. */
export class Trip {
  /**
   * Set by `startServer`, which has to come before any of the methods that open the app.
   */
  paper!: SamplePaper
  readonly browser: EngineBrowser
  readonly #name: string
  readonly #app: SamplePaperOptions['app']

  constructor(name: string, browser: EngineBrowser, app: SamplePaperOptions['app']) {
    this.#name = name
    this.browser = browser
    this.#app = app
  }

  /** Where it was before. */
  async startServer(): Promise<void> {
    // Both ports are zero at the first start. Later they are read from the addresses of the paper
    // before, because what a browser has stored belongs to an origin, and the port is a part of
    // that.
    const [port = 0, pagesPort = 0] = this.paper
      ? [this.paper.origin, this.paper.pagesOrigin].map(origin => Number(new URL(origin).port))
      : []
    this.paper = await startSamplePaper({ port, pagesPort, app: this.#app })
  }

  /** With these switches from then on. */
  async openPaper(switches: string): Promise<void> {
    // The switches are set before the app opens, so that its first requests already meet them.
    await fetch(`${this.paper.origin}/switches/sample`, { method: 'POST', body: switches })
    await this.open()
  }

  /** WebKit trusts the device only by this name. */
  open(): Promise<void> {
    return this.browser.open(this.paper.origin.replace('127.0.0.1', 'localhost'))
  }

  /**
   * Asks twice a second until the answer is truthy. A question that fails counts as "not yet", so
   * it may touch elements that don't exist so far. It is asked again and again, so whatever it
   * does besides asking, such as scrolling or clicking, happens anew each time.
   */
  async reach(step: string, question: () => Promise<unknown>): Promise<void> {
    const latest = Date.now() + PATIENCE * 1000
    while (!(await question().catch(() => false))) {
      if (Date.now() > latest) throw new Error(`stopped before: ${step}`)
      await pause(500)
    }
    console.log(`${this.#name}: ${step}`)
  }

  isThere(element: string): Promise<boolean> {
    return this.browser.ask(`Boolean(${element})`)
  }

  /**
   * The click comes from a script, wherever the element lies. The expression ends in `true`, so it
   * can be a question for `reach`: a missing element throws and is tried again, a click that
   * worked ends the wait.
   */
  press(element: string): Promise<unknown> {
    return this.browser.ask(`(${element}.click(), true)`)
  }

  /**
   * Measures the element's middle and lets the driver touch there, so whatever lies on top gets
   * the tap, as with a real finger. `press` goes past that.
   */
  async tap(element: string): Promise<void> {
    const place = `(box => [box.x + box.width / 2, box.y + box.height / 2])(${element}.getBoundingClientRect())`
    await this.browser.tap(...(await this.browser.ask<[number, number]>(place)))
  }

  async says(text: string): Promise<boolean> {
    return (await this.browser.framedText()).includes(text)
  }

  /**
   * An image has no natural width until its data has arrived, so an element that is merely in
   * place does not count.
   */
  readonly pageIsDrawn = () => this.browser.ask('document.querySelector("[role=img] img")?.naturalWidth > 0')
  readonly hasArticle = async () => (await this.browser.framedText()).length > 200
  readonly hasStory = () => this.says(STORY.text)

  scrollOn(): Promise<void> {
    // Goes from the element in the middle of the screen up through its parents and moves each one
    // down by half a screen, unless its overflow is hidden. Those with nothing to scroll stay
    // where they are, so the caller needn't know which one scrolls.
    return this.browser.ask(`(() => {
      let view = document.elementFromPoint(${MIDDLE.x}, ${MIDDLE.y})
      for (; view; view = view.parentElement)
        if (getComputedStyle(view).overflowY !== 'hidden') view.scrollTop += ${MIDDLE.y}
    })()`)
  }

  async openPlayers(): Promise<void> {
    // Each attempt scrolls half a screen further before it looks.
    await this.reach('a story further down', async () => {
      await this.scrollOn()
      return this.isThere(tile(PLAYERS.title))
    })
    await this.press(tile(PLAYERS.title))
  }
}

export const roads: Record<string, (trip: Trip) => Promise<void>> = {
  async edition(trip) {
    await trip.openPaper('')
    await trip.reach('the first page', trip.pageIsDrawn)
    await trip.browser.tap(MIDDLE.x, PHONE.height * 0.7)
    await trip.reach('an article of the printed edition', trip.hasArticle)
    const next = button('Next article')
    await trip.reach('its buttons', () => trip.isThere(next))
    // Reads the first number of a text such as "3 of 12", which gives 3. While no such text is
    // there, it throws, and `reach` asks again.
    const place = () => trip.browser.ask<number>('Number(document.body.innerText.match(/(\\d+) of \\d+/)[1])')
    const first = await place()
    await trip.press(next)
    // An app that turned on by itself would have passed the next article by now. The comparison
    // asks for exactly one more than before, so two steps fail as well as none.
    await pause(REST)
    await trip.reach('the next one, and no further', async () => (await place()) === first + 1)

    // The server may only stop once this list is in the cache; before that, the app could not
    // start without it.
    await trip.reach('the app is on the device', () =>
      trip.browser.ask('caches.match("/app-files.json").then(Boolean)'),
    )
    await trip.paper.close()
    try {
      await trip.open()
      // Where the reader was.
      await trip.reach('the article without a network', trip.hasArticle)
    } finally {
      // Runs after a failure too: the caller closes `trip.paper` at the end, and that should be a
      // running server again.
      await trip.startServer()
    }
  },

  async news(trip) {
    await trip.openPaper('news-only')
    await trip.reach('the news', () => trip.isThere(tile(STORY.title)))
    await trip.press(tile(STORY.title))
    await trip.reach('an article of the news', trip.hasStory)
    // A new start leads from the article back to the news.
    await trip.open()
    await trip.openPlayers()
    await trip.reach('a post in an article', async () => {
      await trip.scrollOn()
      return trip.says(PLAYERS.post)
    })
    // That a text is missing is true at once, before the film has had time to fail. So the check
    // waits first.
    await pause(REST)
    await trip.reach('its film', async () => !(await trip.says(REFUSAL)))
  },

  async advertisements(trip) {
    await trip.openPaper('news-only late-ads')
    await trip.reach('an advertisement', () => trip.says(ADVERT))
    await trip.tap(`document.querySelector('iframe[src*="/ads/top.html"]')`)
    // The advertisement is tapped first and the story half a second later, so the first tap's page
    // could still arrive. The shop's text must not turn up even after a rest.
    await pause(500)
    await trip.tap(tile(STORY.title))
    await trip.reach('the story for which the reader has left it', trip.hasStory)
    await pause(REST)
    await trip.reach('nothing else', async () => !(await trip.says(SHOP)))

    await trip.openPaper('news-only restless-ads')
    await trip.openPlayers()
    const article = `document.querySelector('iframe[title*="${PLAYERS.title}"]')`
    await trip.reach('an advertisement whose pictures fill the browser’s history', () =>
      trip.browser.ask(`history.length >= 50 && Boolean(${article})`),
    )
    await trip.press(button('Back'))
    await trip.reach('the news behind it', async () => !(await trip.isThere(article)))
  },

  async search(trip) {
    await trip.openPaper('news-only prying-ads')
    await trip.reach('an advertisement that listens', () => trip.says(ADVERT))
    await trip.press(button('Search'))
    const field = `document.querySelector('input')`
    await trip.reach('the search', () => trip.isThere(field))
    // Leaves the search open beside the listening advertisement for a while before anything is
    // typed.
    await pause(REST)
    await trip.tap(field)
    await pause(500)
    await trip.browser.type('bridge')
    // Compares the whole value, so one letter that went elsewhere fails the step.
    await trip.reach('all that was typed there', () => trip.browser.ask(`${field}.value === 'bridge'`))
  },

  async notices(trip) {
    await trip.openPaper('ads')
    await trip.reach('the printed edition with notices', trip.pageIsDrawn)
    await trip.reach('one that can be closed', () => trip.press(button('Close')))
    const turnPage = () =>
      trip.browser.ask(`['keydown', 'keyup'].forEach(type =>
        dispatchEvent(new KeyboardEvent(type, { code: 'ArrowRight' })))`)
    // Looks before it turns, so that it doesn't leave the page it seeks. After turning it returns
    // nothing, which makes `reach` ask again.
    await trip.reach('the page over which one lies', async () => {
      if (await trip.browser.ask(`document.body.innerText.includes('${PAGE_WITH_NOTICE}')`)) return true
      await turnPage()
      await pause(REST)
    })
    // It comes once the reader looks at the page more closely.
    await trip.browser.ask(`document.elementFromPoint(${MIDDLE.x}, ${MIDDLE.y}).dispatchEvent(new WheelEvent('wheel', {
      ctrlKey: true, deltaY: -20, clientX: ${MIDDLE.x}, clientY: ${MIDDLE.y}, bubbles: true, cancelable: true
    }))`)
    const notice = `document.querySelector('iframe[src$="&n=3"]')`
    // Another one fills the screen for some seconds.
    await trip.reach('one over a page', () =>
      trip.browser.ask(`${notice}.clientHeight > 0 && !document.querySelector('[role=dialog]')`),
    )
    await trip.browser.tap(MIDDLE.x, MIDDLE.y)
    await trip.reach('its shop in a new window', () =>
      trip.browser.askNewWindow(`document.body.innerText.includes('${SHOP}') && (close(), true)`),
    )
    if (!trip.browser.swipe) return
    // Leftwards by 250 points, at the height of the notice.
    await trip.browser.swipe({ x: 300, y: MIDDLE.y }, { x: 50, y: MIDDLE.y })
    await trip.reach('the page without it', async () => !(await trip.isThere(notice)))
  },

  async login(trip) {
    await trip.openPaper('members')
    // Each text leads to the page with the next one, so a tap that got no answer shows up as the
    // next text missing.
    for (const text of ['The whole paper', 'Log in', 'Use your library card']) {
      await trip.reach(`"${text}"`, () => trip.says(text))
      // The page with the link may be gone before the driver has its answer.
      await trip.browser.tapText(text).catch(() => {})
    }
    // `askNewWindow` fails until the window exists, and the click on its button fails until that
    // is there; both are retried.
    await trip.reach('a login in a new window', () =>
      trip.browser.askNewWindow(`(document.querySelector('button').click(), true)`),
    )
    await trip.reach('the issue that it opens', trip.pageIsDrawn)

    await trip.press(button('More'))
    const account = `document.evaluate('//*[text()="Account"]', document, null, 9).singleNodeValue`
    await trip.reach('the way to the account', () => trip.press(account))
    const invoice = 'Last invoice'
    await trip.reach('the account', () => trip.says(invoice))
    await trip.browser.tapText(invoice)
    // The text is there already. The rest gives the page time to be replaced, if the tap were to
    // do that.
    await pause(REST)
    await trip.reach('the same page, since an invoice is a file', () => trip.says(invoice))
    await trip.browser.tapText('Devices and invoices').catch(() => {})
    await trip.reach('the page behind a link', () => trip.says('Kitchen tablet'))
  },

  async menu(trip) {
    const { browser } = trip
    if (!browser.swipe) return
    const entry = `document.evaluate('//*[text()="Sport"]', document, null, 9).singleNodeValue`
    // Being in the document is not enough: the entry must be outside any inert part, and its left
    // edge must not lie beyond the screen's.
    const menuIsOpen = () =>
      browser.ask(`!${entry}.closest('[inert]') && ${entry}.getBoundingClientRect().x >= 0`)
    // Begins 10 points from the left edge and draws 240 points to the right.
    const drawOut = () => browser.swipe?.({ x: 10, y: MIDDLE.y }, { x: 250, y: MIDDLE.y })
    await trip.openPaper('news-only')
    await trip.reach('the news again', () => trip.isThere(tile(STORY.title)))
    await drawOut()
    await trip.reach('the menu under a finger', menuIsOpen)
    await browser.tap(100, await browser.ask<number>(`${entry}.getBoundingClientRect().y + 10`))
    // The tile near the left edge, at half the height. Its label tells which category stands
    // there.
    const tileBelow = `document.elementFromPoint(20, ${MIDDLE.y}).closest('[role=button]')`
    await trip.reach('categories side by side', () =>
      browser.ask(`${tileBelow}.getAttribute('aria-label').includes('${MATCH}')`),
    )
    // The same gesture now begins over categories that lie side by side, and still has to bring
    // out the menu.
    await drawOut()
    await trip.reach('the menu beside them', menuIsOpen)
  },
}
