/** What the device keeps of notices: the document that describes them, and when each of them showed last. */
import { parseJson } from '../../utils/json'
import { NetworkUtils } from '../../utils/NetworkUtils'
import { StorageUtils } from '../../utils/StorageUtils'
import { leadingInteger } from './leadingInteger'
import { NoticeService } from './NoticeService'

const SP = {
  name: 'notices',
  cooldowns: 'notices_cooldowns',
  callscount: 'notices_callscount',
  keys: { notices: 'notices', paper: 'paper' },
} as const

const keyOf = (noticeNumber: string | number) => `notice_${noticeNumber}`

export class NoticeHelper {
  static readonly SP = SP

  /** Only a text that holds something takes the place of what is there. */
  static async setNotices(json: unknown): Promise<void> {
    if (typeof json === 'string' && json) await StorageUtils.setItem(SP.name, SP.keys.notices, json)
  }
  static getNotices(): Promise<string | undefined> {
    return NoticeHelper.getItem(SP.keys.notices)
  }
  static getItem(key: string): Promise<string | undefined> {
    return StorageUtils.getItem(SP.name, key)
  }

  /** The paper that was asked for them last. */
  static getPaper(): Promise<string | undefined> {
    return NoticeHelper.getItem(SP.keys.paper)
  }
  static setPaper(paper: string): Promise<void> {
    return StorageUtils.setItem(SP.name, SP.keys.paper, paper)
  }

  static setCoolDown(noticeNumber: string | number, timestamp: number | string): Promise<void> {
    return StorageUtils.setItem(SP.cooldowns, keyOf(noticeNumber), timestamp)
  }
  static async getCoolDown(noticeNumber: string | number): Promise<number | undefined> {
    return leadingInteger(await StorageUtils.getItem(SP.cooldowns, keyOf(noticeNumber)))
  }
  static setCallsCount(noticeNumber: string | number, count: number): Promise<void> {
    return StorageUtils.setItem(SP.callscount, keyOf(noticeNumber), count)
  }
  static async getCallsCount(noticeNumber: string | number): Promise<number | undefined> {
    return leadingInteger(await StorageUtils.getItem(SP.callscount, keyOf(noticeNumber)))
  }

  /** Without a network it is the one that came last. */
  static async download(): Promise<unknown> {
    const text = (await fetchNotices()) ?? (await NoticeHelper.getNotices())
    return parseJson(text) ?? []
  }
}

/** The empty text from a server that has none, or doesn't answer; nothing when it can't be asked. */
async function fetchNotices(): Promise<string | undefined> {
  if (!NetworkUtils.isOnline()) return undefined
  try {
    const text = (await NoticeService.getJson()) ?? ''
    NoticeHelper.setNotices(text)
    return text
  } catch {
    return undefined
  }
}
