/** The news feed's indexes, by paper setup. */
import { once } from 'es-toolkit'
import { getPSetupConfig, getRSSActivePSetup, type PSetup } from '../../config/loadedSetups'
import { nameOnDevice } from '../../config/paperCodes'
import { paperCopies } from '../../config/paperCopies'
import { paperLayouts } from '../../user/settings/listLayouts'
import { JSUtils } from '../../utils/JSUtils'
import { isYes } from '../../utils/json'
import { Logger } from '../../utils/Logger'
import { NetworkUtils } from '../../utils/NetworkUtils'
import { IndexHelper } from './IndexHelper'
import { IndexService } from './IndexService'
import { type IndexDocument, RssIndexConfig } from './RssIndexConfig'

export type RssIndexRequest = { pSetup?: string; fromCache?: boolean }

const { keys, values } = IndexHelper.SP

export class RssIndexManager {
  private readonly indexes = new Map<string, RssIndexConfig>()

  async init(request: RssIndexRequest = {}): Promise<{ success: boolean; fromServer: boolean }> {
    const { pSetup = activePSetup() } = request
    const index = this.getIndex(pSetup)
    const { json, fromServer } = await RssIndexManager.download({ ...request, pSetup })
    return { success: await index.init(json), fromServer }
  }

  /** Without a menu and colours until it is loaded. */
  getIndex(pSetup?: string): RssIndexConfig {
    const name = nameOnDevice(setupOf(pSetup))
    const index = this.indexes.get(name) ?? new RssIndexConfig(name)
    this.indexes.set(name, index)
    return index
  }

  /** The server's index, or the stored one when it is wanted or nothing better can be had. */
  static async download({
    pSetup = activePSetup(),
    fromCache = false,
  }: RssIndexRequest = {}): Promise<{ json: IndexDocument; fromServer: boolean }> {
    const setup = setupOf(pSetup)
    const name = nameOnDevice(setup)
    const stored: IndexDocument = await paperCopies.menu.get(name)
    const isStored = isUsable(stored)
    if (fromCache && isStored) return { json: stored, fromServer: false }
    const keepStored = () => {
      // The setup may know the time of a newer one: whoever compares them next has to ask again.
      setup.setRssIndexFileTime?.()
      return { json: stored, fromServer: false }
    }
    if (!NetworkUtils.isOnline()) return keepStored()

    const json = await IndexService.getJson(setup)
    const isEmpty = JSUtils.isEmpty(json)
    const missing = isEmpty ? '' : await whatIsMissing(json)
    if (missing) Logger.warn(`The menu of the news that came from ${setup.machine} has ${missing}.`)
    const isWorse = missing && isStored && !(await whatIsMissing(stored))
    if (isWorse || isEmpty) return keepStored()
    // Nobody waits for it.
    paperCopies.menu.replace(name, json)
    return { json, fromServer: true }
  }
}

export const getRssIndexManager = once(() => {
  const manager = new RssIndexManager()
  paperLayouts.offered = () => manager.getIndex().availableLayouts
  return manager
})

/** That of the paper being read, unless another one is named. */
export const getRssIndex = (pSetup?: string): RssIndexConfig => getRssIndexManager().getIndex(pSetup)

const activePSetup = () => getRSSActivePSetup().pSetup ?? ''

/** One that isn't loaded is asked for at the server of the open paper. */
function setupOf(pSetup?: string): PSetup {
  const open = getRSSActivePSetup()
  if (pSetup === undefined || pSetup === open.pSetup) return open
  const setup = getPSetupConfig(pSetup)
  return setup.pSetup ? setup : { ...open, pSetup, paper: '' }
}

/** In place of an index the server can send an error. */
function isUsable(document: IndexDocument): boolean {
  return !JSUtils.isEmpty(document) && !isYes(document.error)
}

/** In words; empty for a menu that readers can use. */
async function whatIsMissing(document: IndexDocument): Promise<string> {
  if (!isUsable(document)) return 'an error in place of its entries'
  const index = new RssIndexConfig()
  await index.init(document)
  if (index.drawerItems.length === 0) return `no entries ("${keys.drawer_content}")`
  return index.homeCategory ? '' : `no entry of the type "${values.drawer.type.feed}"`
}
