/** The news feed's indexes, by paper setup. */
import { RssIndexConfig } from './RssIndexConfig'

export type RssIndexRequest = { pSetup?: string; paper?: string; fromCache?: boolean }

export class RssIndexManager {
  private readonly indexes = new Map<string, RssIndexConfig>()

  /** No index is fetched yet: the empty one serves all setups. */
  async init(_request: RssIndexRequest = {}): Promise<{ success: boolean; fromServer: boolean }> {
    return { success: true, fromServer: false }
  }

  /** A new, empty one while the setup's own is not loaded. */
  getIndex(pSetup = ''): RssIndexConfig {
    return this.indexes.get(pSetup) ?? new RssIndexConfig()
  }
}
