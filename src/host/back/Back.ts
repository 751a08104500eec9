/**
 * The system's back key: the browser's history and, on a keyboard, Escape.
 *
 * A browser offers a page its Back only as a step in the page's own history, and skips steps that were made without a
 * person's doing. So steps are made in taps and key presses alone, one for each open view and a few to spare.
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
}

/**
 * For presses that close nothing, or close what no tap has opened: from the news to the article that was left open, its pages,
 * the newsstand, and the question whether to leave.
 */
const SPARE_STEPS = 5

type Step = { backStep?: number } | null

type Handler = { ask(): boolean; isOverScreens: boolean }

const handlers: Handler[] = []
let openViews = 0
/** The step that the browser stands on, counted from the app's first page. */
let current = stepOf(history.state)
/** Since the last press of Back. */
let touched = false
let isMoving = false
/** The press has come from the browser's history, which has gone through the steps of web documents first. */
let isFromHistory = false
/** Another page is about to take the place of this one. A move in its history would call that off. */
let isLeaving = false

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
}

touch.onInteraction(kind => {
  if (kind !== 'press') return
  touched = true
  isLeaving = false
  settle()
})

// Some browsers don't tell.
window.navigation?.addEventListener('navigate', ({ destination, downloadRequest }) => {
  if (!destination.sameDocument && downloadRequest === null) isLeaving = true
})

window.addEventListener('popstate', () => {
  if (isMoving) return
  // The event's own state can be that of a move made here, which new steps have followed since.
  const step = stepOf(history.state)
  const isPress = step < current
  current = step
  if (!isPress) return settleSoon()
  touched = false
  isFromHistory = true
  const isTaken = press()
  isFromHistory = false
  if (!isTaken) moveTo(0)
})

window.addEventListener('keydown', event => {
  if (event.code !== 'Escape' || event.repeat || event.isComposing || event.defaultPrevented) return
  if (press()) event.preventDefault()
})

function press(): boolean {
  const newestFirst = handlers.toReversed()
  const inOrder = [true, false].flatMap(isOver =>
    newestFirst.filter(handler => handler.isOverScreens === isOver),
  )
  return inOrder.some(handler => handler.ask())
}

/** A step can take longer than drawing the view that it is for, and nobody presses Back before he sees it. */
function settleOnceSeen() {
  requestAnimationFrame(settleSoon)
}

/** One view often closes as another opens: then the step stays. */
function settleSoon() {
  setTimeout(settle)
}

function settle() {
  if (isMoving || isLeaving) return
  const wanted = handlers.length + openViews > 0 ? openViews + SPARE_STEPS : 0
  if (current > wanted) return void moveTo(wanted)
  if (!touched) return
  while (current < wanted) history.pushState({ backStep: ++current } satisfies Step, '')
}

async function moveTo(step: number) {
  if (step === current) return
  isMoving = true
  await (window.navigation ? moveByKey : moveByNumber)(step - current)
  isMoving = false
  current = stepOf(history.state)
  settle()
}

/** Web documents in the page may have put steps of their own between those of the app. */
async function moveByKey(steps: number): Promise<void> {
  const target = navigation.entries()[(navigation.currentEntry?.index ?? 0) + steps]
  // Fails when the person leaves the page meanwhile.
  if (target) await navigation.traverseTo(target.key).finished?.catch(() => undefined)
}

function moveByNumber(steps: number): Promise<unknown> {
  const moved = new Promise(resolve => window.addEventListener('popstate', resolve, { once: true }))
  history.go(steps)
  return moved
}

function stepOf(state: Step): number {
  return state?.backStep ?? 0
}

function once(end: () => void): () => void {
  let ended = false
  return () => {
    if (!ended) end()
    ended = true
  }
}
