/** Addresses that leave the app, and addresses that the app was opened with. */
import { createFeed } from '../feed.ts'
import { placeOf } from '../launch/sites.ts'

export interface Links {
  /** False for schemes that would run or show something in the app's own name: javascript, data, blob, about and the like. */
  canOpen(url: string): boolean
  /** Opens outside, without a way back to this page; rejects when refused or blocked. */
  open(url: string): Promise<void>
  /** The address the app was started with. */
  initial(): string | undefined
  /** Takes that address, with all that it carries, out of the address bar and the history. */
  forgetInitial(): void
  /** Addresses that arrive while the app runs. */
  onOpened(listener: (url: string) => void): () => void
}

/** Hands over the addresses that an installed app is opened with. Not every browser has it. */
type LaunchQueue = { setConsumer(consumer: (launch: { targetURL?: string }) => void): void }

/** The browser would run or show them itself, in the place of the app. */
const OWN_NAME_SCHEMES = [
  ...['javascript:', 'vbscript:', 'data:', 'blob:', 'about:'],
  ...['file:', 'filesystem:', 'view-source:', 'chrome:'],
]
const WEB_SCHEMES = ['http:', 'https:']

/** Milliseconds in which the browser hands a link over, or asks whether it may. */
const TIME_TO_START = 10_000

const startAddress = location.href
const opened = createFeed<string>()

export const links: Links = {
  canOpen: url => {
    const scheme = schemeOf(url)
    return scheme !== undefined && !OWN_NAME_SCHEMES.includes(scheme)
  },

  async open(url) {
    if (!links.canOpen(url)) throw new Error(`Links of the kind "${schemeOf(url) ?? 'none'}" are not opened`)
    if (!WEB_SCHEMES.includes(schemeOf(url) ?? '')) return startOtherApp(url)

    // With "noopener" the browser would not tell a blocked window from an open one.
    const page = window.open('about:blank')
    if (!page) throw new Error('The browser blocked the new window')
    page.opener = null
    page.location.replace(placeOf(url))
  },

  initial: () => startAddress,

  forgetInitial() {
    if (location.href === startAddress) history.replaceState(history.state, '', '/')
  },

  onOpened: opened.listen,
}

/**
 * Mail, telephone and store links. A window of their own would stay behind empty, and in the app's place the browser shows
 * pages of its own for some kinds that no list is sure to name: those end unseen in this frame.
 */
function startOtherApp(url: string) {
  const frame = document.createElement('iframe')
  frame.hidden = true
  frame.setAttribute('sandbox', 'allow-popups allow-top-navigation-to-custom-protocols')
  frame.src = url
  document.body.append(frame)
  setTimeout(() => frame.remove(), TIME_TO_START)
}

followLaunches((window as { launchQueue?: LaunchQueue }).launchQueue)

function followLaunches(queue: LaunchQueue | undefined) {
  // A fresh page is told the address it was started with as well.
  let isStart = true
  queue?.setConsumer(({ targetURL }) => {
    const repeatsStart = isStart && targetURL === startAddress
    isStart = false
    if (targetURL && !repeatsStart) opened.send(targetURL)
  })
}

/** As the browser reads it: in lower case, without the white space that may surround and split it. */
function schemeOf(url: string): string | undefined {
  return URL.canParse(url) ? new URL(url).protocol : undefined
}
