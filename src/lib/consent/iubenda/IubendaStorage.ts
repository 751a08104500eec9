/** The reader's answer to the consent page, for the next start. */
import { JSUtils } from '../../utils/JSUtils'
import { parseRecord } from '../../utils/json'
import { CmpStorage, type ConsentData } from '../iab/CmpStorage'
import { IubendaHelper } from './IubendaHelper'

/** As the page posts it. */
export type Preference = Record<string, unknown>

const { keys } = IubendaHelper.SP

/**
 * Memory in front of the device for the preference and the opt-out. In both fields `undefined`
 * means not read yet, while an empty record or `false` means read and nothing found, so the device
 * isn't asked again before `reset`.
 */
export class IubendaStorage {
  static preference?: Preference
  static ccpaOptOut?: boolean

  static async setPreference(preference: Preference): Promise<void> {
    // Memory comes before the device: when the write fails, the caller gets the error, but the
    // answer still counts until `reset`.
    IubendaStorage.preference = preference
    await IubendaHelper.setItem(keys.preference, preference)
  }

  /** Empty when there is none. */
  static async getPreference(): Promise<Preference> {
    IubendaStorage.preference ??= parseRecord(await IubendaHelper.getItem(keys.preference))
    return IubendaStorage.preference
  }

  static async setCCPAOptOut(isOut: boolean): Promise<void> {
    IubendaStorage.ccpaOptOut = isOut
    await IubendaHelper.setItem(keys.ccpaOptOut, isOut ? '1' : '0')
  }

  static async getCCPAOptOut(): Promise<boolean> {
    IubendaStorage.ccpaOptOut ??= (await IubendaHelper.getItem(keys.ccpaOptOut)) === '1'
    return IubendaStorage.ccpaOptOut
  }

  /** Without a time the page has spoken. */
  static async setSilence(time?: number): Promise<void> {
    // A time of 0 clears the entry too, as it is falsy.
    await (time ? IubendaHelper.setItem(keys.silence, time) : IubendaHelper.clearItem(keys.silence))
  }

  static async wasSilentSince(time: number): Promise<boolean> {
    // A missing time becomes NaN, and no comparison with NaN is true: without a stored silence the
    // result is false.
    return Number(await IubendaHelper.getItem(keys.silence)) > time
  }

  /**
   * Called through this class, these get `IubendaStorage` as `this`, so their code must not count
   * on `this` being `CmpStorage`.
   */
  static setTCData = CmpStorage.setTCData
  static getTCData = CmpStorage.getTCData
  static clearTCData = CmpStorage.clearTCData
  static setUSPData = CmpStorage.setUSPData
  static getUSPData = CmpStorage.getUSPData

  static async getOldTCData(): Promise<ConsentData> {
    return parseRecord(await IubendaHelper.getItem(keys.tcData))
  }
  static async getOldUSPData(): Promise<ConsentData> {
    return parseRecord(await IubendaHelper.getItem(keys.uspData))
  }

  static async clearUSData(): Promise<void> {
    IubendaStorage.ccpaOptOut = undefined
    await IubendaHelper.clearItem(keys.ccpaOptOut)
    await CmpStorage.clearUSData()
  }

  /** The next question reads what is stored. */
  static reset(): void {
    IubendaStorage.preference = undefined
    IubendaStorage.ccpaOptOut = undefined
  }

  static async init(): Promise<Preference> {
    // Without this, `getPreference` could answer from memory instead of the device.
    IubendaStorage.reset()
    CmpStorage.reset()
    const preference = await IubendaStorage.getPreference()
    await IubendaStorage.getCCPAOptOut()

    const oldTCData = await IubendaStorage.getOldTCData()
    if (JSUtils.isEmpty(oldTCData)) await CmpStorage.getTCData()
    else {
      // Stored in the new place before the old one is cleared: a start that breaks off in between
      // finds the old copy and moves it again.
      await CmpStorage.setTCData(oldTCData)
      await IubendaHelper.clearItem(keys.tcData)
    }
    const oldUSPData = await IubendaStorage.getOldUSPData()
    if (JSUtils.isEmpty(oldUSPData)) await CmpStorage.getUSPData()
    else {
      await CmpStorage.setUSPData(oldUSPData)
      await IubendaHelper.clearItem(keys.uspData)
    }
    return preference
  }

  /** That his data may not be sold, the reader has said apart from his answer. */
  static async clearAll(): Promise<void> {
    IubendaStorage.reset()
    await IubendaHelper.clearItem(keys.preference)
    // With the silence forgotten, the next question gets its full patience instead of a wait of 0.
    await IubendaStorage.setSilence()
    await CmpStorage.clearAll()
  }
}
