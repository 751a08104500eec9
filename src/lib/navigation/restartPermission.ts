/**
 * Before the app restarts by itself, the screen in view is asked: it may want to be left first. Some screens don't
 * answer; then the next one that comes into view is asked.
 */
import { EventRegister } from '../core/EventRegister'

/** More reasons can come while the reader stays where he is. */
const waiting: (() => void)[] = []

/** Resolves when the app may restart. One restart is enough for all who wait. */
export function askToRestart(): Promise<void> {
  return new Promise(resolve => {
    waiting.push(resolve)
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
  waiting.splice(0).at(-1)?.()
}
