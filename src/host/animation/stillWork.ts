/**
 * Work that takes longer than a frame: first what lies nearest to the middle of the screen, and only while nothing moves. A
 * piece that is interrupted, by a movement or by what the reader sees, is begun anew afterwards.
 */
import { minBy } from 'es-toolkit'
import { isOnScreen } from './onScreen.ts'
import { stillness } from './stillness.ts'

type Piece = {
  /** Where on the screen the result will be seen. What has no place there waits for all the rest. */
  element?: Element
  /** Rejects once the signal is raised, or goes on if it takes next to no time. */
  work: (signal: AbortSignal) => Promise<void>
}

type Line = {
  pieces: Set<Piece>
  running: Map<Piece, AbortController>
  mostAtOnce: number
  /** A piece that is interrupted costs no more. */
  canStop: boolean
}

const line = (mostAtOnce: number, canStop: boolean): Line => ({
  pieces: new Set(),
  running: new Map(),
  mostAtOnce,
  canStop,
})

/** The browser decodes on threads of its own: enough to keep them busy, not so much that a touch finds them so for long. */
const lines = { decoding: line(3, false), painting: line(1, true) }

stillness.onDisturb(() => {
  for (const { running } of Object.values(lines))
    for (const abort of running.values()) abort.abort(new Error('Something moves'))
})

/** Ends with the returned function. `work` reports its own failures. */
export function doWhenStill(
  kind: keyof typeof lines,
  element: Element | undefined,
  work: Piece['work'],
): () => void {
  const line = lines[kind]
  const piece = { element, work }
  line.pieces.add(piece)
  // Whoever asks in the same moment has the same chance. And to look for the nearest amid a change would lay out all of it twice.
  setTimeout(() => goOn(line))
  return () => {
    line.pieces.delete(piece)
    line.running.get(piece)?.abort(new Error('Nobody wants it any more'))
  }
}

/** Paints something that is seen nowhere. */
export function resultWhenStill<Result>(work: (signal: AbortSignal) => Promise<Result>): Promise<Result> {
  return new Promise((resolve, reject) =>
    doWhenStill('painting', undefined, async signal => {
      try {
        resolve(await work(signal))
      } catch (error) {
        signal.throwIfAborted()
        reject(error)
      }
    }),
  )
}

async function goOn(line: Line): Promise<void> {
  await stillness.wait()
  while (line.running.size < line.mostAtOnce) {
    const piece = next(line)
    if (!piece) return
    run(line, piece)
  }
  if (line.canStop) makeWay(line)
}

/** What the reader sees doesn't wait for what he doesn't. */
function makeWay(line: Line): void {
  const isSeen = (piece?: Piece) => !!piece?.element && isOnScreen(piece.element)
  if (!isSeen(next(line))) return
  for (const [piece, abort] of line.running)
    if (!isSeen(piece)) abort.abort(new Error('Something in view comes first'))
}

async function run(line: Line, piece: Piece): Promise<void> {
  const abort = new AbortController()
  line.running.set(piece, abort)
  try {
    await piece.work(abort.signal)
  } catch (error) {
    if (!abort.signal.aborted) reportError(error)
  }
  line.running.delete(piece)
  if (!abort.signal.aborted) line.pieces.delete(piece)
  goOn(line)
}

function next({ pieces, running }: Line): Piece | undefined {
  const waiting = [...pieces].filter(piece => !running.has(piece))
  return minBy(waiting, ({ element }) => distanceToMiddle(element))
}

/** Nothing for what covers the middle. */
function distanceToMiddle(element: Element | undefined): number {
  if (!element) return Number.POSITIVE_INFINITY
  const { left, right, top, bottom } = element.getBoundingClientRect()
  const [x, y] = [window.innerWidth / 2, window.innerHeight / 2]
  return Math.hypot(Math.max(left - x, x - right, 0), Math.max(top - y, y - bottom, 0))
}
