/**
 * Whatever a document shows within itself, most browsers bring into view in all that lies around its frame, too: a carousel in
 * an advertisement would lead the reader back to it with each picture.
 *
 * Browsers tell nobody that it was the document. So its frame lies in a box with some room. Fingers and wheels never
 * scroll that, but whatever is brought into view does, wherever it is: then the views around it go back before anything is
 * drawn.
 */
import type { HostInstance } from 'react-native'

/** In pixels, above and below: what scrolls smoothly begins with a few of them. */
const ROOM = 10
/** Nothing in it is ever in view. */
const BOX = `position:absolute;inset:-${ROOM}px 0 0;overflow:hidden;scroll-padding-bottom:100%;clip-path:inset(${ROOM}px 0 0)`
const PLACE = `position:absolute;inset:${ROOM}px 0 auto;height:calc(100% - ${ROOM}px);box-sizing:content-box;border-bottom:${ROOM}px solid transparent`

/** Milliseconds in which a document that holds others can say that one of them has moved the reader. */
const MEMORY = 500
/** Until the app hears of it. */
const DELAY = 100
/** Milliseconds in which a document may go on with it, and what is a pause in that. */
const PATIENCE = 2000
const PAUSE = 300

/** The views around a frame can begin a smooth scroll before its place does. More would take back what the reader himself scrolls. */
const FRAME = 20

type Offset = { time: number; top: number; left: number }
const START: Offset = { time: 0, top: 0, left: 0 }

/** Where views stood when they were drawn, the last time at the end. Others have never been scrolled. */
const offsets = new WeakMap<Element, Offset[]>()
const scrolled = new Set<Element>()

/** Whoever goes on by Tab, or by the browser's search, wants to see what is there. */
let leadsIntoDocuments = false

const onScroll = ({ target }: Event) => {
  const view = target === document ? document.documentElement : (target as Element)
  if (scrolled.size === 0) requestAnimationFrame(keepOffsets)
  scrolled.add(view)
}

function keepOffsets() {
  const time = Date.now()
  for (const view of scrolled) {
    const kept = (offsets.get(view) ?? [START]).filter(
      (_, index, all) => time - (all[index + 1]?.time ?? time) < MEMORY,
    )
    offsets.set(view, [...kept, { time, top: view.scrollTop, left: view.scrollLeft }])
  }
  scrolled.clear()
}

const options = { capture: true, passive: true }
window.addEventListener('scroll', onScroll, options)
for (const type of ['pointerdown', 'wheel', 'keydown'])
  window.addEventListener(type, event => (leadsIntoDocuments = isSearch(event)), options)

const isSearch = (event: Event) =>
  event instanceof KeyboardEvent && (event.ctrlKey || event.metaKey || /^(Tab|F\d+)$/.test(event.code))

/**
 * For a document's frame, as large as the view, from which it never moves what lies around. But while it is brought back the
 * reader himself can't scroll: one that goes on without a pause has to go.
 */
export function steadyPlaceIn(view: HTMLElement, onRestless: () => void): HTMLElement {
  let begin = 0
  let last = 0
  const box = view.appendChild(document.createElement('div'))
  box.style.cssText = BOX
  box.addEventListener('scroll', () => {
    const { scrollTop } = box
    if (scrollTop === 0) return
    box.scrollTop = 0
    const now = performance.now()
    if (now - last > PAUSE) begin = now
    last = now
    if (now - begin > PATIENCE) return onRestless()
    if (scrollTop < ROOM) stopScroll(view, FRAME)
    else bringBack(view)
  })
  const place = box.appendChild(document.createElement('div'))
  place.style.cssText = PLACE
  return place
}

/** A document in the view says that one of those in it has moved what lies around. */
export const bringBackAround = (view: HostInstance): void => stopScroll(view as unknown as Element, DELAY)

/** Smooth ones go on: in the next frame the browser adds what they have done since the last one. */
function stopScroll(view: Element, delay: number) {
  const time = Date.now() - delay
  const back = () => bringBack(view, time)
  back()
  requestAnimationFrame(() => {
    back()
    requestAnimationFrame(back)
  })
}

/** All around the view go to where they were before that time. */
function bringBack(view: Element, time = Number.POSITIVE_INFINITY) {
  if (leadsIntoDocuments) return
  for (let around = view.parentElement; around; around = around.parentElement) {
    const [first = START, ...later] = offsets.get(around) ?? []
    const { top, left } = later.findLast(offset => offset.time < time) ?? first
    if (around.scrollTop !== top) around.scrollTop = top
    if (around.scrollLeft !== left) around.scrollLeft = left
  }
}
