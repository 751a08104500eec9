/**
 * Keeps the reader's answer where packages in the app look for it: under the names and in the forms of the IAB, one digit for
 * each vendor or purpose. The app itself reads a copy of the whole.
 */
import { numberOf, parseRecord, recordOf, textOf } from '../../utils/json'
import { CmpHelper } from './CmpHelper'

/** As the consent service gives it: most of it is only kept. */
export type ConsentData = Record<string, unknown>

const { keys } = CmpHelper.IABTCF

/** In the order in which they are written. */
const SINGLE_VALUES: readonly (readonly [key: string, read: (tcData: ConsentData) => unknown])[] = [
  [keys.CmpSdkID, ({ cmpId }) => cmpId],
  [keys.CmpSdkVersion, ({ cmpVersion }) => cmpVersion],
  [keys.gdprApplies, ({ gdprApplies }) => digit(gdprApplies)],
  [keys.PolicyVersion, ({ tcfPolicyVersion }) => tcfPolicyVersion],
  [keys.PublisherCC, ({ publisherCC }) => publisherCC],
  [keys.PurposeOneTreatment, ({ purposeOneTreatment }) => digit(purposeOneTreatment)],
  [keys.UseNonStandardStacks, ({ useNonStandardStacks }) => digit(useNonStandardStacks)],
  [keys.TCString, ({ tcString }) => tcString],
]

/**
 * PublisherRestrictions is only a prefix, so clearTCData() can't clear it like the others and
 * builds those keys from the stored answer.
 */
const { PublisherRestrictions, ...ANSWER_KEYS } = keys

type SectionKeys = { consents: string; legitimateInterests: string }

const VENDOR: SectionKeys = {
  consents: keys.VendorConsents,
  legitimateInterests: keys.VendorLegitimateInterests,
}
const PURPOSE: SectionKeys = {
  consents: keys.PurposeConsents,
  legitimateInterests: keys.PurposeLegitimateInterests,
}
const PUBLISHER: SectionKeys = {
  consents: keys.PublisherConsent,
  legitimateInterests: keys.PublisherLegitimateInterests,
}
const CUSTOM_PURPOSE: SectionKeys = {
  consents: keys.PublisherCustomPurposesConsents,
  legitimateInterests: keys.PublisherCustomPurposesLegitimateInterests,
}

/**
 * All state is static and so shared by the whole app. A new answer goes first into memory, then
 * into the app's own copy, then key by key into the shared set. init() brings memory and storage
 * into line at the start.
 */
export class CmpStorage {
  /** The reader has told the system that nobody may track him: then nothing is written. */
  static attDenied = false
  static tcData?: ConsentData
  static uspData?: ConsentData

  static setATTDenied(isDenied: boolean): void {
    // Only stops later writes. To remove what is already stored as well, call init(true).
    CmpStorage.attDenied = isDenied
  }

  /** "101": the first and the third are allowed. */
  static computeBinaryString(flags: unknown, lastId?: number): string {
    // Ids without a flag become 0, and ids above lastId are dropped. Without a lastId the text is
    // empty.
    return eachId(lastId, id => digit(recordOf(flags)[id]))
  }

  /** "102": each digit is a kind of restriction. */
  static computeTypeString(types: unknown, lastId?: number): string {
    // With the types { 1: 1, 3: 2 } and a lastId of 4 this gives "1020".
    return eachId(lastId, id => recordOf(types)[id] ?? 0)
  }

  static getMaxId(byId: unknown): string | undefined {
    // Compared as numbers, since as text "10" would come before "4".
    const ids = Object.keys(recordOf(byId)).sort((a, b) => Number.parseInt(a, 10) - Number.parseInt(b, 10))
    return ids.at(-1)
  }

  // What isn't known stays as it was

  static async setVendorData(vendor: unknown, maxVendorId?: number): Promise<void> {
    if (vendor && maxVendorId !== undefined) await writeSection(VENDOR, vendor, () => maxVendorId)
  }

  static async setPurposeData(purpose: unknown, maxPurposeId?: number): Promise<void> {
    if (purpose && maxPurposeId !== undefined) await writeSection(PURPOSE, purpose, () => maxPurposeId)
  }

  static async setPublisherCustomPurposeData(customPurpose: unknown): Promise<void> {
    // The answer gives no largest id for these, so each part is as long as its own largest id:
    // consents { 2: true } become "01", legitimate interests { 1: true, 4: false } become "1000".
    if (customPurpose) await writeSection(CUSTOM_PURPOSE, customPurpose, largestId)
  }

  static async setPublisherData(publisher: unknown, maxPurposeId?: number): Promise<void> {
    if (!publisher || maxPurposeId === undefined) return
    await writeSection(PUBLISHER, publisher, () => maxPurposeId)
    await CmpStorage.setPublisherCustomPurposeData(recordOf(publisher).customPurpose)
  }

  static async setRestrictionsData(restrictions: unknown, maxVendorId?: number): Promise<void> {
    if (maxVendorId === undefined) return
    // One key for each purpose, one digit for each vendor: { 2: { 1: 1, 3: 2 } } with ten vendors
    // puts "1020000000" under IABTCF_PublisherRestrictions2.
    const writes = Object.entries(recordOf(restrictions)).map(([purpose, types]) =>
      CmpHelper.setStandardUserDefaultsValue(
        PublisherRestrictions + purpose,
        CmpStorage.computeTypeString(types, maxVendorId),
      ),
    )
    await Promise.all(writes)
  }

  /** The service's list of vendors tells how many there are of what the answer doesn't count. */
  static async setTCData(tcData: ConsentData, vendorList?: ConsentData): Promise<void> {
    // Returns before memory is touched too, so after a refusal getTCData() doesn't give the new
    // answer either.
    if (CmpStorage.attDenied) return
    CmpStorage.tcData = tcData
    // The own copy goes first: clearTCData() finds the restriction keys through it, even if a
    // later write fails.
    await CmpHelper.setItem(CmpHelper.SP.keys.tcData, tcData)
    for (const [key, read] of SINGLE_VALUES) await CmpHelper.setStandardUserDefaultsValue(key, read(tcData))

    const { vendors, purposes, specialPurposes } = vendorList ?? {}
    // The answer's own number comes first. Otherwise the largest id counts, not the number of
    // vendors, because ids have gaps: 1, 4 and 10 need ten digits.
    const maxVendorId = numberOf(tcData.maxVendorId) ?? largestId(vendors)
    // Here the purposes are counted. Zero becomes undefined, so that without a list nothing is
    // written instead of an empty text.
    const maxPurposeId =
      numberOf(tcData.maxPurposeId) ?? (Object.keys(recordOf(purposes)).length || undefined)
    const maxSpecialFeatureId = numberOf(tcData.maxSpecialFeatureId) ?? largestId(specialPurposes)

    await CmpStorage.setVendorData(tcData.vendor, maxVendorId)
    // The keys name purposes, but the digits stand for vendors, hence the vendors' length.
    await CmpStorage.setRestrictionsData(tcData.restrictions, maxVendorId)
    await CmpStorage.setPurposeData(tcData.purpose, maxPurposeId)
    await CmpStorage.setPublisherData(tcData.publisher, maxPurposeId)
    if (tcData.specialFeatureOptins && maxSpecialFeatureId !== undefined) {
      const optIns = CmpStorage.computeBinaryString(tcData.specialFeatureOptins, maxSpecialFeatureId)
      await CmpHelper.setStandardUserDefaultsValue(keys.SpecialFeaturesOptIns, optIns)
    }
    await CmpHelper.setStandardUserDefaultsValue(keys.AddtlConsent, tcData.addtlConsent)
  }

  /** Empty when there is none. */
  static async getTCData(): Promise<ConsentData> {
    // Reads the storage once. An empty record counts as read too, until reset() or a clearing sets
    // the field back to undefined. Callers get the kept object itself, so changing it changes the
    // state.
    CmpStorage.tcData ??= parseRecord(await CmpHelper.getItem(CmpHelper.SP.keys.tcData))
    return CmpStorage.tcData
  }

  static async clearTCData(): Promise<void> {
    // They name the purposes whose restrictions lie under keys of their own.
    const { restrictions } = await CmpStorage.getTCData()
    // Must not move above the reading: the restrictions would be gone from memory, and after the
    // next line from the storage as well.
    CmpStorage.tcData = undefined
    await CmpHelper.clearItem(CmpHelper.SP.keys.tcData)
    for (const key of Object.values(ANSWER_KEYS)) await CmpHelper.clearStandardUserDefaultsItem(key)
    const purposes = Object.keys(recordOf(restrictions))
    await Promise.all(
      purposes.map(purpose => CmpHelper.clearStandardUserDefaultsItem(PublisherRestrictions + purpose)),
    )
  }

  static async setUSPData(uspData: ConsentData): Promise<void> {
    if (CmpStorage.attDenied) return
    CmpStorage.uspData = uspData
    await CmpHelper.setItem(CmpHelper.SP.keys.uspData, uspData)
    // Packages get only the text, such as "1YNN"; the whole record stays in the app's own copy.
    await CmpHelper.setStandardUserDefaultsValue(CmpHelper.US.keys.USPrivacy, uspData.uspString)
  }

  /** Empty when there is none. */
  static async getUSPData(): Promise<ConsentData> {
    CmpStorage.uspData ??= parseRecord(await CmpHelper.getItem(CmpHelper.SP.keys.uspData))
    return CmpStorage.uspData
  }

  static async clearUSData(): Promise<void> {
    CmpStorage.uspData = undefined
    await CmpHelper.clearItem(CmpHelper.SP.keys.uspData)
    // A single fixed key, so nothing has to be read before clearing.
    await CmpHelper.clearStandardUserDefaultsItem(CmpHelper.US.keys.USPrivacy)
  }

  /** The next question reads what is stored. */
  static reset(): void {
    CmpStorage.tcData = undefined
    CmpStorage.uspData = undefined
  }

  static async init(attDenied = false): Promise<void> {
    // Set before the clearing, so that an answer arriving meanwhile is turned away.
    CmpStorage.setATTDenied(attDenied)
    if (attDenied) return CmpStorage.clearAll()
    // Without this the two reads below would keep what is in memory and never look at the storage.
    CmpStorage.reset()
    await CmpStorage.getTCData()
    await CmpStorage.getUSPData()
  }

  /**
   * Works whether or not tracking is denied, since the clearing methods don't check attDenied.
   */
  static async clearAll(): Promise<void> {
    await CmpStorage.clearTCData()
    await CmpStorage.clearUSData()
  }
}

/**
 * A missing flag counts as 0. So an answer without useNonStandardStacks still writes "0", while
 * one without publisherCC leaves its key without a value.
 */
const digit = (flag: unknown) => (flag ? 1 : 0)

function eachId(lastId: number | undefined, read: (id: number) => unknown): string {
  // Ids begin at 1 and the index at 0, so the digit for id 3 is the third. Each read has to give
  // one character, or all later ids would shift.
  return Array.from({ length: lastId || 0 }, (_, index) => textOf(read(index + 1))).join('')
}

function largestId(byId: unknown): number | undefined {
  const id = CmpStorage.getMaxId(byId)
  // Undefined, not 0, when there are no ids: the callers take it as "length unknown" and write
  // nothing.
  return id === undefined ? undefined : Number.parseInt(id, 10)
}

/** Nobody has to tell an empty answer from none. */
async function writeSection(
  section: SectionKeys,
  answers: unknown,
  lastIdOf: (flags: unknown) => number | undefined,
): Promise<void> {
  // The two parts are handled apart, so one can be written while the other is cleared.
  for (const part of ['consents', 'legitimateInterests'] as const) {
    const flags = recordOf(recordOf(answers)[part])
    // Clearing removes the digits of an earlier answer. Only a part without any ids is empty: { 1:
    // false } is still written, as zeros.
    await (Object.keys(flags).length === 0
      ? CmpHelper.clearStandardUserDefaultsItem(section[part])
      : CmpHelper.setStandardUserDefaultsValue(
          section[part],
          CmpStorage.computeBinaryString(flags, lastIdOf(flags)),
        ))
  }
}
