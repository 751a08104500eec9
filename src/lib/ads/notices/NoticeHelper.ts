/** What the device keeps of notices: the document that describes those of a paper, and when each of them showed last. */
import { getMainPSetup, type PSetup } from '../../config/loadedSetups'
import { paperCopies } from '../../config/paperCopies'
import { parseRecord } from '../../utils/json'
import { Logger } from '../../utils/Logger'
import { NetworkUtils } from '../../utils/NetworkUtils'
import { StorageUtils } from '../../utils/StorageUtils'
import { leadingInteger } from './leadingInteger'
import { NoticeService } from './NoticeService'

const SP = { cooldowns: 'notices_cooldowns' } as const

/** Papers number their notices alike. */
function keyOf(setup: PSetup, noticeNumber: string | number): string {
  const { storageKey } = setup
  return storageKey === getMainPSetup().storageKey
    ? `notice_${noticeNumber}`
    : `notice_${noticeNumber}_${storageKey}`
}

/** As the server sends them, by subject. */
type Notices = Record<string, unknown>

export class NoticeHelper {
  static readonly SP = SP

  static setNotices({ storageKey = '' }: PSetup, notices: Notices): Promise<void> {
    return paperCopies.notices.replace(storageKey, notices)
  }
  /** Nothing for a paper that wasn't asked yet. */
  static async getNotices({ storageKey = '' }: PSetup): Promise<Notices | undefined> {
    const text = await paperCopies.notices.getText(storageKey)
    return text ? parseRecord(text) : undefined
  }

  static setCoolDown(setup: PSetup, noticeNumber: string | number, timestamp: number): Promise<void> {
    return StorageUtils.setItem(SP.cooldowns, keyOf(setup, noticeNumber), timestamp)
  }
  static async getCoolDown(setup: PSetup, noticeNumber: string | number): Promise<number | undefined> {
    return leadingInteger(await StorageUtils.getItem(SP.cooldowns, keyOf(setup, noticeNumber)))
  }

  /** An answer without notices ends those that were there. Nothing when the server can't be asked: then they stay. */
  static async download(setup: PSetup): Promise<Notices | undefined> {
    const answer = NetworkUtils.isOnline() ? await NoticeService.getNotices(setup).catch(ignore) : undefined
    if (answer) NoticeHelper.setNotices(setup, answer)
    return answer
  }
}

function ignore(error: unknown): undefined {
  Logger.warn('The server can’t be asked for the paper’s notices:', error)
}
