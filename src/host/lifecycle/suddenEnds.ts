/**
 * Phones end an app that takes all their memory, and nothing is left that could notice it. So what a start begins with leaves a
 * mark, until the app has lived with it for a while, or the reader has left.
 */
import { appState } from './AppState.ts'

const MARK = 'begun-with'

/** Milliseconds after which it isn't to blame. */
const TRIAL = 30_000

/** The first can be an accident. */
const ENDS = 2

let isTried = false

/** Whether the last runs, too, began with this and came to a sudden end. Asked once in each run. */
export function endsApp(beginning: string): boolean {
  if (isTried) return false
  isTried = true
  const forget = () => localStorage.removeItem(MARK)
  // A digit, and what it counts for.
  const mark = localStorage.getItem(MARK) ?? ''
  const ends = mark.slice(1) === beginning ? Number(mark[0]) : 0
  if (ends === ENDS) {
    forget()
    return true
  }
  try {
    localStorage.setItem(MARK, `${ends + 1}${beginning}`)
  } catch {
    // A full device takes no mark, and goes without.
  }
  setTimeout(forget, TRIAL)
  appState.onChange(state => {
    if (state === 'background') forget()
  })
  return false
}
