/**
 * Tells views where they are, for `onLayout` and `measure`. The library reads the way up to the window anew for each of
 * them, and lets the browser draw in between: here those that ask together are read together, and then told. A view
 * without a box, on a screen that another one covers, is left alone: it keeps the size that it had.
 */
import { UIManager } from 'react-native-web'

type Place = { left: number; top: number; scrollLeft: number; scrollTop: number }
type Answer = Parameters<typeof UIManager.measure>[1]

let asked: { view: HTMLElement; answer: Answer }[] = []

Object.assign(UIManager, {
  measure(view: HTMLElement, answer: Answer) {
    if (asked.length === 0) setTimeout(answerAll)
    asked.push({ view, answer })
  },
})

function answerAll() {
  const places = new Map<Element, Place>()
  const answers = asked.map(({ view, answer }) => {
    const around = view.parentElement
    if (!view.isConnected || !around || view.getClientRects().length === 0) return () => {}
    const [place, outer] = [placeOf(view, places), placeOf(around, places)]
    const [x, y] = [place.left - outer.left, place.top - outer.top]
    const { offsetWidth, offsetHeight } = view
    const [left, top] = [place.left - place.scrollLeft, place.top - place.scrollTop]
    return () => answer(x, y, offsetWidth, offsetHeight, left, top)
  })
  asked = []
  for (const answer of answers) {
    try {
      answer()
    } catch (error) {
      reportError(error)
    }
  }
}

/** In the page, and how far what lies around it has scrolled. */
function placeOf(view: HTMLElement, known: Map<Element, Place>): Place {
  const before = known.get(view)
  if (before) return before
  const around = view.offsetParent as HTMLElement | null
  const outer = around && placeOf(around, known)
  const place = {
    left: view.offsetLeft + (around && outer ? outer.left + around.clientLeft : 0),
    top: view.offsetTop + (around && outer ? outer.top + around.clientTop : 0),
    scrollLeft: around && outer ? outer.scrollLeft + around.scrollLeft : window.scrollX,
    scrollTop: around && outer ? outer.scrollTop + around.scrollTop : window.scrollY,
  }
  known.set(view, place)
  return place
}

export { UIManager }
