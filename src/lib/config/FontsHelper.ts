/** The stored fonts of one paper: the list as the server sent it, and the file time of the setup that announced it. */
import type { FontsJSON } from '../utils/FontUtils'
import { paperCopies } from './paperCopies'
import { NO_TIME } from './settings/startUp'

const FILETIME = 'filetime'

export class FontsHelper {
  constructor(readonly paper = '') {}

  /** undefined when nothing is stored. */
  async getItem(key: string): Promise<string | undefined> {
    return (await paperCopies.fonts.get<string>(this.paper))[key]
  }

  async getFiletime(): Promise<number> {
    return Number((await this.getItem(FILETIME)) || NO_TIME)
  }

  dump(): Promise<FontsJSON> {
    return paperCopies.fonts.get(this.paper)
  }

  /** The list stays. */
  setFiletime(filetime: number): Promise<void> {
    return paperCopies.fonts.change(this.paper, { [FILETIME]: String(filetime) })
  }

  replace(fonts: FontsJSON, filetime: number): Promise<void> {
    return paperCopies.fonts.replace(this.paper, { ...fonts, [FILETIME]: String(filetime) })
  }
}
