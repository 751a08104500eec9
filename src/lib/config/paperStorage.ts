/** What each paper keeps by itself, and what earlier versions of the app kept for all papers together. */
import { getMainPSetup, type PSetup } from '../core/Services'
import { StorageUtils } from '../utils/StorageUtils'
import { markOf, nameOnDevice } from './paperCodes'

/** An app of several papers has none of its own: there the first one that the reader opens counts. */
export function isOwnPaper(paper: PSetup): boolean {
  const main = getMainPSetup()
  return main.isGenericApp ? !markOf(paper.paper ?? '') : nameOnDevice(paper) === nameOnDevice(main)
}

/** Moves what earlier versions have stored. Nothing is deleted that hasn't arrived. */
export async function takeOver(shared: string, own: string): Promise<void> {
  const earlier = await StorageUtils.multiGet(shared)
  if (Object.keys(earlier).length === 0) return
  await StorageUtils.multiSet(own, earlier)
  const arrived = await StorageUtils.multiGet(own)
  const moved = Object.keys(earlier).filter(key => arrived[key] === earlier[key])
  await StorageUtils.clearAllByKeys(shared, moved)
}
