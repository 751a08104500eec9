/**
 * Before the app restarts by itself, the screen in view is asked: it may want to be left first. Some screens don't
 * answer; then the next one that comes into view is asked.
 */
import { EventRegister } from '../core/EventRegister'

const unanswered: (() => void)[] = []

/** Resolves when the app may restart. */
export function askToRestart(): Promise<void> {
  return new Promise(ask)
}

/** For screens that answer, when they come into view. */
export function askUnanswered(): void {
  for (const resolve of unanswered.splice(0)) ask(resolve)
}

function ask(resolve: () => void): void {
  if (EventRegister.hasListeners('ON_POSTPONE_ACTION')) EventRegister.emit('ON_POSTPONE_ACTION', { resolve })
  else unanswered.push(resolve)
}
