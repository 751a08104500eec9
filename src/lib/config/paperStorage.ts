/** What each paper keeps by itself, and what earlier versions of the app kept for all papers together. */
import { StorageUtils } from '../utils/StorageUtils'
import { getMainPSetup, type PSetup } from './loadedSetups'
import { markOf, nameOnDevice } from './paperCodes'

/** An app of several papers has none of its own: there the first one that the reader opens counts. */
function isOwnPaper(paper: PSetup): boolean {
  const main = getMainPSetup()
  return main.isGenericApp ? !markOf(paper.paper ?? '') : nameOnDevice(paper) === nameOnDevice(main)
}

/** Things of one kind that a paper keeps, by their keys. */
export class PaperStorage {
  /** Another one for each paper. */
  readonly name: string
  /** The place of earlier versions, when the paper has inherited it. */
  readonly #former?: string

  constructor(kind: string, paper: PSetup) {
    this.name = `${kind}_${nameOnDevice(paper)}`
    if (isOwnPaper(paper)) this.#former = kind
  }

  /** What still lies in the former place moves, and is read there for as long as the device has no room for that. */
  async read(): Promise<Record<string, string>> {
    const kept = await StorageUtils.multiGet(this.name)
    const former = this.#former ? await StorageUtils.multiGet(this.#former) : {}
    if (Object.keys(former).length === 0) return kept
    const all = { ...former, ...kept }
    await StorageUtils.multiSet(this.name, all)
    const arrived = await StorageUtils.multiGet(this.name)
    const moved = Object.keys(former).filter(key => key in arrived)
    if (this.#former) await StorageUtils.clearAllByKeys(this.#former, moved)
    return all
  }

  set(values: Record<string, unknown>): Promise<void> {
    return StorageUtils.multiSet(this.name, values)
  }

  remove(keys: readonly string[]): void {
    for (const place of this.#places()) StorageUtils.clearAllByKeys(place, keys)
  }

  clear(): void {
    for (const place of this.#places()) StorageUtils.clearAll(place)
  }

  #places(): string[] {
    return this.#former ? [this.name, this.#former] : [this.name]
  }
}
