/**
 * What must not be cut short holds the restarts that the app makes by itself: whoever begins something like that calls
 * `holdRestart`, and lets go at its end.
 */
import { app } from '../core/AppValues'
import { EventRegister } from '../core/EventRegister'

/** Milliseconds that a restart waits for what may never end. */
export const LONGEST_WAIT = 900_000
/** One thing leads to the next, such as a notice to its story. */
const PAUSE = 500

type Hold = {
  /** For what is easier to ask than to follow. */
  isGoingOn?: () => boolean
  /** Such as a download over a dead line. */
  mayNeverEnd?: boolean
}

const holds = new Set<Hold>()

/** Until the returned function is called. */
export function holdRestart(what: Hold = {}): () => void {
  const hold = { ...what }
  holds.add(hold)
  return () => void holds.delete(hold)
}

/** As soon as nothing holds it. */
export async function restartWhenFree(restart: () => void): Promise<void> {
  const { startupTime } = app
  await untilRestartMay()
  // Another restart may have come first, such as a link's.
  if (app.startupTime === startupTime) restart()
}

/** Resolves at once when nothing holds a restart, else when nothing has held it for a moment. */
async function untilRestartMay(): Promise<void> {
  askScreen()
  let wasFree = true
  for (let looks = LONGEST_WAIT / PAUSE; looks > 0; ) {
    const present = [...holds].filter(({ isGoingOn }) => isGoingOn?.() ?? true)
    const isFree = present.length === 0
    if (isFree && wasFree) return
    wasFree = isFree
    if (!isFree && present.every(({ mayNeverEnd }) => mayNeverEnd)) looks -= 1
    await new Promise(resolve => setTimeout(resolve, PAUSE))
  }
}

/** The screen in view is asked, too. While one makes way for the next nobody answers: then the next one is asked. */
let isAnswered = true
holdRestart({ isGoingOn: () => !isAnswered })

/** For screens that answer, when they come into view. */
export function askUnanswered(): void {
  if (!isAnswered) askScreen()
}

function askScreen(): void {
  isAnswered = false
  const resolve = () => {
    isAnswered = true
  }
  EventRegister.emit('ON_POSTPONE_ACTION', { resolve })
}
