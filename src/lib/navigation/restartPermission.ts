/**
 * Before the app restarts by itself, the screen in view is asked: it may want to be left first. Some screens don't
 * answer; then the next one that comes into view is asked.
 */
import { EventRegister } from '../core/EventRegister'

type Question = { isWanted: () => boolean; resolve: () => void }

/** Reasons to restart come and go while the reader stays where he is. */
const waiting: Question[] = []

/** Resolves when the app may restart, if that is still wanted then. One restart is enough for all who wait. */
export function askToRestart(isWanted = () => true): Promise<void> {
  return new Promise(resolve => {
    waiting.push({ isWanted, resolve })
    ask()
  })
}

/** For screens that answer, when they come into view. */
export function askUnanswered(): void {
  if (waiting.length > 0) ask()
}

function ask(): void {
  EventRegister.emit('ON_POSTPONE_ACTION', { resolve: permit })
}

function permit(): void {
  const wanted = waiting.splice(0).findLast(({ isWanted }) => isWanted())
  wanted?.resolve()
}
