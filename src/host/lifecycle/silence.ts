/** The part of the file worker in `lastRun`: it hears the app, and leaves a mark when that has been silent for long. */
import { exists, mkdir, unlink } from '../files/fileTasks.ts'

/** So many signs of life have to be missing. */
const PATIENCE = 5

const MARK = '/silence'

let clock: ReturnType<typeof setInterval> | undefined
let marking: Promise<unknown> | undefined

export async function takeMark(): Promise<boolean> {
  const isMarked = await exists(MARK)
  if (isMarked) await unlink(MARK)
  return isMarked
}

/** A sign of life. The next one comes after so many milliseconds, if it is to come. */
export function hearApp(pause?: number): void {
  clearInterval(clock)
  // It was only busy, or the system had stopped it.
  marking?.then(() => unlink(MARK)).catch(console.warn)
  marking = undefined
  let missed = 0
  const listen = () => {
    missed += 1
    if (missed === PATIENCE) marking = mkdir(MARK).catch(console.warn)
  }
  if (pause !== undefined) clock = setInterval(listen, pause)
}
