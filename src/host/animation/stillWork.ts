/**
 * Work that takes longer than a frame, one piece after another: first what lies nearest to the middle of the screen, and
 * only while nothing moves. A piece that a movement interrupts is begun anew afterwards.
 */
import { minBy } from 'es-toolkit'
import { stillness } from './stillness.ts'

type Piece = {
  /** Where on the screen the result will be seen. What has no place there waits for all the rest. */
  element?: Element
  /** Rejects once the signal is raised, or goes on if it takes next to no time. */
  work: (signal: AbortSignal) => Promise<void>
}

const pieces = new Set<Piece>()
let running: { piece: Piece; abort: AbortController } | undefined
let isBusy = false

stillness.onDisturb(() => running?.abort.abort(new Error('Something moves')))

/** Ends with the returned function. `work` reports its own failures. */
export function doWhenStill(element: Element | undefined, work: Piece['work']): () => void {
  const piece = { element, work }
  pieces.add(piece)
  // Whoever asks in the same moment has the same chance.
  queueMicrotask(goOn)
  return () => {
    pieces.delete(piece)
    if (running?.piece === piece) running.abort.abort(new Error('Nobody wants it any more'))
  }
}

/** The same for work that gives something, and is seen nowhere. */
export function resultWhenStill<Result>(work: (signal: AbortSignal) => Promise<Result>): Promise<Result> {
  return new Promise((resolve, reject) =>
    doWhenStill(undefined, async signal => {
      try {
        resolve(await work(signal))
      } catch (error) {
        signal.throwIfAborted()
        reject(error)
      }
    }),
  )
}

async function goOn(): Promise<void> {
  if (isBusy || pieces.size === 0) return
  isBusy = true
  await stillness.wait()
  const piece = next()
  const abort = new AbortController()
  try {
    if (piece) {
      running = { piece, abort }
      await piece.work(abort.signal)
    }
  } catch (error) {
    if (!abort.signal.aborted) reportError(error)
  }
  running = undefined
  isBusy = false
  if (piece && !abort.signal.aborted) pieces.delete(piece)
  goOn()
}

function next(): Piece | undefined {
  return minBy([...pieces], ({ element }) => distanceToMiddle(element))
}

/** Nothing for what covers the middle. */
function distanceToMiddle(element: Element | undefined): number {
  if (!element) return Number.POSITIVE_INFINITY
  const { left, right, top, bottom } = element.getBoundingClientRect()
  const [x, y] = [window.innerWidth / 2, window.innerHeight / 2]
  return Math.hypot(Math.max(left - x, x - right, 0), Math.max(top - y, y - bottom, 0))
}
