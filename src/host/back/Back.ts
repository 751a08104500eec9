/**
 * The system's back key: on a keyboard Escape, on phones whose browsers tell of it the key itself, elsewhere the browser's
 * history.
 *
 * There Back comes only as a step in the page's own history, and steps that were made without a person's doing are skipped. So
 * steps are made in taps and key presses alone, one for each open view and a few to spare.
 */
import { touch } from '../touch/Touch.ts'

export interface Back {
  /**
   * Asked newest first; `true` consumes. When all refuse, the next press leaves the app. What lies over all screens is
   * asked before them, also before those that open under it.
   */
  onBack(handler: () => boolean, isOverScreens?: boolean): () => void
  /** One history entry for each open screen or overlay, made in the tap that opens it; ends with the returned call. */
  enter(): () => void
  /** For what lies over all screens until the returned call: both of the above, and Back ends there. */
  openOverlay(onBack: () => void): () => void
  /**
   * For a web document that has led on by itself, whose steps the browser keeps beside the app's. To be asked by a handler; false
   * when those steps are used up.
   */
  stepInDocument(): boolean
  /** How many steps of web documents the browser's history holds: browsers don't tell whose they are. */
  documentSteps(): number
  /** The key was pressed in a web document, which alone has heard of it. */
  press(): void
}

/**
 * For presses that close nothing, or close what no tap has opened: from the news to the article that was left open, its pages,
 * the newsstand, and the question whether to leave.
 */
const SPARE_STEPS = 5
/** Milliseconds for a step that some browsers never tell of, since it was a web document's. */
const PATIENCE = 1000

type Step = { backStep?: number } | null

type Handler = { ask(): boolean; isOverScreens: boolean }

const handlers: Handler[] = []
let openViews = 0
/** The step that the browser stands on, counted from the app's first page. */
let current = stepHere()
/** By which its history has grown for steps of the app. */
let growth = 0
/** Since the last press of Back. */
let touched = false
let isMoving = false
/** The press has come from the browser's history, which has gone through the steps of web documents first. */
let isFromHistory = false
/** Another page is about to take the place of this one. A move in its history would call that off. */
let isLeaving = false
/**
 * Hears of the next press before any step is taken, however many steps the documents in the page have left on top. WebKit has none,
 * and Firefox's own button doesn't ask it: there the pictures that an advertisement has turned take presses, of which nobody is
 * told. Steps of the app's own on top of them would also lie over those of a page that the reader wants to go back in.
 */
let watcher: CloseWatcher | undefined

export const back: Back = {
  onBack(ask, isOverScreens = false) {
    const handler = { ask, isOverScreens }
    handlers.push(handler)
    settleSoon()
    return once(() => {
      handlers.splice(handlers.indexOf(handler), 1)
      settleSoon()
    })
  },
  enter() {
    openViews += 1
    settleOnceSeen()
    return once(() => {
      openViews -= 1
      settleSoon()
    })
  },
  openOverlay(onBack) {
    const leave = back.enter()
    const end = back.onBack(() => {
      onBack()
      return true
    }, true)
    return () => {
      leave()
      end()
    }
  },
  stepInDocument() {
    if (isFromHistory || current === 0) return false
    history.back()
    return true
  },
  documentSteps: () => history.length - growth,
  press() {
    if (ask()) return watch()
    touched = false
    // The next one is for the browser, which asks whoever has the focus first.
    if (document.activeElement instanceof HTMLElement) document.activeElement.blur()
    moveTo(0)
  },
}

touch.onInteraction(kind => {
  if (kind !== 'press') return
  touched = true
  isLeaving = false
  settleOnceSeen()
})

// Some browsers don't tell.
window.navigation?.addEventListener('navigate', ({ destination, downloadRequest }) => {
  if (!destination.sameDocument && downloadRequest === null) isLeaving = true
})

window.addEventListener('popstate', () => {
  if (isMoving) return
  // The event's own state can be that of a move made here, which new steps have followed since.
  const step = stepHere()
  const isPress = step < current
  current = step
  if (!isPress) return settleSoon()
  touched = false
  isFromHistory = true
  const isTaken = ask()
  isFromHistory = false
  if (!isTaken) moveTo(0)
})

window.addEventListener('keydown', event => {
  if (event.code !== 'Escape' || event.isComposing || event.defaultPrevented) return
  const isTaken = !event.repeat && ask()
  // Else the watcher would hear of it, too.
  if (isTaken || watcher) event.preventDefault()
})

function ask(): boolean {
  const newestFirst = handlers.toReversed()
  const inOrder = [true, false].flatMap(isOver =>
    newestFirst.filter(handler => handler.isOverScreens === isOver),
  )
  return inOrder.some(handler => handler.ask())
}

function watch() {
  if (!('CloseWatcher' in window) || watcher || handlers.length === 0) return
  watcher = new CloseWatcher()
  watcher.onclose = () => {
    watcher = undefined
    back.press()
  }
}

/**
 * A step can take longer than drawing what the touch leads to, and nobody presses Back before he sees that. The first frame only
 * answers the touch.
 */
function settleOnceSeen() {
  requestAnimationFrame(() => requestAnimationFrame(settleSoon))
}

/** One view often closes as another opens: then the step stays. */
function settleSoon() {
  setTimeout(settle)
}

function settle() {
  if (isMoving || isLeaving) return
  current = stepHere()
  const wanted = handlers.length + openViews > 0 ? openViews + SPARE_STEPS : 0
  if (current > wanted) return void moveTo(wanted)
  if (!touched) return
  watch()
  const before = history.length
  while (current < wanted) history.pushState({ backStep: ++current } satisfies Step, '')
  growth += history.length - before
}

async function moveTo(step: number) {
  const before = current
  if (step === before) return
  isMoving = true
  await (window.navigation ? moveByKey : moveByNumber)(step - before)
  isMoving = false
  // Where there is no way to that step any more, this one takes its place.
  if (stepHere() === before) history.replaceState({ backStep: step } satisfies Step, '')
  current = stepHere()
  // Trying the same again and again would hold up the app for good.
  if (current !== before) settle()
}

/** Web documents in the page may have put steps of their own between those of the app. */
async function moveByKey(steps: number): Promise<void> {
  const target = navigation.entries()[(navigation.currentEntry?.index ?? 0) + steps]
  const { committed, finished } = target ? navigation.traverseTo(target.key) : {}
  // Fails when the person leaves the page meanwhile, and when the browser has just dropped the step.
  await Promise.allSettled([committed, finished])
}

function moveByNumber(steps: number): Promise<unknown> {
  const moved = new Promise(resolve => {
    window.addEventListener('popstate', resolve, { once: true })
    setTimeout(resolve, PATIENCE)
  })
  history.go(steps)
  return moved
}

/**
 * Browsers keep some fifty steps, those of web documents among them, and drop the oldest: there can be fewer below than were
 * made.
 */
function stepHere(): number {
  const step = (history.state as Step)?.backStep ?? 0
  return Math.min(step, window.navigation?.currentEntry?.index ?? step)
}

function once(end: () => void): () => void {
  let ended = false
  return () => {
    if (!ended) end()
    ended = true
  }
}
