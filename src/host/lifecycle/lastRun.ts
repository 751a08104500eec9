/**
 * Whether the app stopped answering in its last run. Documents bring scripts of their own, and one that never ends hangs the whole
 * app where both run in the same process. It can't say so itself: the worker for files notices it.
 */
import { fileWorker } from '../files/fileWorkerClient.ts'
import { appState } from './AppState.ts'

/** Milliseconds. */
const PAUSE = 1000

let isWatched = false

/** Tells so once. From then on this run is watched. */
export async function hasLastRunHung(): Promise<boolean> {
  if (isWatched) return false
  isWatched = true
  // Browsers let an app sleep that nobody sees.
  const giveSign = () => fileWorker().hearApp(appState.current() === 'background' ? undefined : PAUSE)
  const hasHung = await fileWorker().takeMark()
  // The article that opens next can hang the app before a second has passed.
  giveSign()
  setInterval(giveSign, PAUSE)
  appState.onChange(giveSign)
  return hasHung
}
