/**
 * Starts the logic that was fetched in place of the packaged one. It must never lock the reader out: what is not for this
 * version of the app, not signed or doesn't start is given up, and the packaged logic runs.
 */
import { bundle, type LogicChoice, PACKAGED_LOGIC } from './Bundle.ts'

/** What the app's logic exports. */
export type Logic = {
  startApp(
    root: HTMLElement,
    properties: Record<string, unknown>,
    /** For a fetched logic that only changes something about the packaged one. */
    packagedLogic?: () => Promise<Logic>,
  ): void | Promise<void>
}

/** A reader may close the app before it has shown itself; a logic that never does so is given up after as many starts. */
const MOST_DOUBTFUL_STARTS = 3

/** Milliseconds after which a logic that shows something counts as started. */
const PROOF_TIME = 5000

/** Tells whether it runs. */
export async function startFetchedLogic(
  choice: LogicChoice,
  root: HTMLElement,
  properties: Record<string, unknown>,
  packagedLogic: () => Promise<Logic>,
): Promise<boolean> {
  if (!choice.path) return false
  try {
    const { startApp } = await load(choice, String(properties.appVersionName ?? ''))
    await startApp(root, properties, packagedLogic)
    setTimeout(trust, PROOF_TIME, choice, root)
    return true
  } catch (error) {
    console.error('The packaged logic runs in place of the fetched one:', error)
    await bundle.chooseLogic(PACKAGED_LOGIC)
    return false
  }
}

async function load(choice: LogicChoice, appVersion: string): Promise<Logic> {
  const { path, doubtfulStarts = 0 } = choice
  if (choice.appVersion !== appVersion) {
    throw new Error(`It is for version "${choice.appVersion}" of the app, not "${appVersion}"`)
  }
  if (doubtfulStarts >= MOST_DOUBTFUL_STARTS)
    throw new Error(`It did not show itself in ${doubtfulStarts} starts`)
  await bundle.chooseLogic({ ...choice, doubtfulStarts: doubtfulStarts + 1 })

  // What was checked is what runs: the file is not read a second time.
  const address = URL.createObjectURL(new Blob([await bundle.readLogic(path)], { type: 'text/javascript' }))
  try {
    const logic: unknown = await import(/* @vite-ignore */ address)
    if (isLogic(logic)) return logic
    throw new Error(`${path} exports no startApp`)
  } finally {
    URL.revokeObjectURL(address)
  }
}

/** React takes everything from the page when a start fails. Meanwhile another logic may have been fetched. */
async function trust({ path, appVersion }: LogicChoice, root: HTMLElement): Promise<void> {
  if (root.childElementCount === 0 || (await bundle.chosenLogic()).path !== path) return
  await bundle.chooseLogic({ path, appVersion })
}

function isLogic(module: unknown): module is Logic {
  return (
    typeof module === 'object' &&
    module !== null &&
    'startApp' in module &&
    typeof module.startApp === 'function'
  )
}
