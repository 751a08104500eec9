/** The news feed's indexes, by paper setup. */
import { getRSSActivePSetup } from '../../core/Services'
import { NetworkUtils } from '../../utils/NetworkUtils'
import { StorageUtils } from '../../utils/StorageUtils'
import { IndexHelper } from './IndexHelper'
import { IndexService } from './IndexService'
import { type IndexDocument, RssIndexConfig } from './RssIndexConfig'

/** `paper` is the paper's code, under which earlier versions of the app kept the index. */
export type RssIndexRequest = { pSetup?: string; paper?: string; fromCache?: boolean }

export class RssIndexManager {
  private readonly indexes = new Map<string, RssIndexConfig>()

  async init(request: RssIndexRequest = {}): Promise<{ success: boolean; fromServer: boolean }> {
    const { pSetup = activePSetup() } = request
    const index = this.getIndex(pSetup)
    const { json, fromServer } = await RssIndexManager.download({ ...request, pSetup })
    const success = await index.init(json)
    this.indexes.set(pSetup, index)
    return { success, fromServer }
  }

  /** A new one, without a menu and colours, while the setup's own is not loaded. */
  getIndex(pSetup = activePSetup()): RssIndexConfig {
    return this.indexes.get(pSetup) ?? new RssIndexConfig(pSetup)
  }

  /** The server's index, or the stored one when it is wanted or nothing better can be had. */
  static async download({
    pSetup = activePSetup(),
    paper = getRSSActivePSetup().paper,
    fromCache = false,
  }: RssIndexRequest = {}): Promise<{ json: IndexDocument; fromServer: boolean }> {
    const name = IndexHelper.storageName(pSetup)
    const stored = await StorageUtils.multiGet(name)
    const isStored = isUsable(stored)
    if (!NetworkUtils.isOnline() || (fromCache && isStored)) return { json: stored, fromServer: false }

    const json = await IndexService.getJson()
    const isWorse = isStored && !isUsable(json)
    if (isWorse || Object.keys(json).length === 0) return { json: stored, fromServer: false }
    store(name, json, [IndexHelper.SP.name, IndexHelper.storageName(paper)])
    return { json, fromServer: true }
  }
}

const activePSetup = () => getRSSActivePSetup().pSetup ?? ''

/** In place of an index the server can send an error. */
function isUsable(document: IndexDocument): boolean {
  return Object.keys(document).length > 0 && String(document.error) !== '1'
}

async function store(name: string, json: IndexDocument, formerNames: readonly string[]): Promise<void> {
  await Promise.all([name, ...formerNames].map(former => StorageUtils.clearAll(former)))
  await StorageUtils.multiSet(name, json)
}
