/** The stored fonts of one paper: the list as the server sent it, and the file time of the setup that announced it. */
import type { FontsJSON } from '../utils/FontUtils'
import { StorageUtils } from '../utils/StorageUtils'
import { NO_TIME } from './settings/startUp'

const FILETIME = 'filetime'

export class FontsHelper {
  private readonly name: string

  constructor(readonly paper = '') {
    this.name = paper ? `${paper}_fonts` : 'fonts'
  }

  /** undefined when nothing is stored. */
  getItem(key: string): Promise<string | undefined> {
    return StorageUtils.getItem(this.name, key)
  }

  async getFiletime(): Promise<number> {
    return Number((await this.getItem(FILETIME)) || NO_TIME)
  }

  setFiletime(filetime: number): Promise<void> {
    return StorageUtils.setItem(this.name, FILETIME, filetime)
  }

  dump(): Promise<FontsJSON> {
    return StorageUtils.multiGet(this.name)
  }

  /** The file time goes too: until there is a new one, the next start asks the server. */
  async replace(fonts: FontsJSON): Promise<void> {
    await this.clearAll()
    await StorageUtils.multiSet(this.name, fonts)
  }

  clearAll(): Promise<void> {
    return StorageUtils.clearAll(this.name)
  }
}
