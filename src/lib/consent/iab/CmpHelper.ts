/** Where the reader's answer lies, under the names that the IAB has given to its parts. */
import { StorageUtils } from '../../utils/StorageUtils'

/**
 * Two places are served here. getItem, setItem and clearItem work on the app's own set, named by
 * SP. The methods with StandardUserDefaults in their names work on the shared set, under the keys
 * of US and IABTCF. CmpStorage fills both, and has to clear both.
 */
export class CmpHelper {
  /** The app's own copy. */
  static readonly SP = { name: 'cmp', keys: { tcData: 'tcData', uspData: 'uspData' } } as const

  /**
   * Outside packages look for exactly this text, so the value must not change; the property name
   * is free.
   */
  static readonly US = { keys: { USPrivacy: 'IABUSPrivacy_String' } } as const

  /**
   * CmpStorage clears by walking these values, so a key added here is cleared too.
   * PublisherRestrictions is left out of that walk, being only the beginning of a key.
   */
  static readonly IABTCF = {
    keys: {
      CmpSdkID: 'IABTCF_CmpSdkID',
      CmpSdkVersion: 'IABTCF_CmpSdkVersion',
      PolicyVersion: 'IABTCF_PolicyVersion',
      gdprApplies: 'IABTCF_gdprApplies',
      PublisherCC: 'IABTCF_PublisherCC',
      PurposeOneTreatment: 'IABTCF_PurposeOneTreatment',
      UseNonStandardStacks: 'IABTCF_UseNonStandardStacks',
      TCString: 'IABTCF_TCString',
      VendorConsents: 'IABTCF_VendorConsents',
      VendorLegitimateInterests: 'IABTCF_VendorLegitimateInterests',
      PurposeConsents: 'IABTCF_PurposeConsents',
      PurposeLegitimateInterests: 'IABTCF_PurposeLegitimateInterests',
      SpecialFeaturesOptIns: 'IABTCF_SpecialFeaturesOptIns',
      /** Followed by the number of a purpose. */
      PublisherRestrictions: 'IABTCF_PublisherRestrictions',
      PublisherConsent: 'IABTCF_PublisherConsent',
      PublisherLegitimateInterests: 'IABTCF_PublisherLegitimateInterests',
      PublisherCustomPurposesConsents: 'IABTCF_PublisherCustomPurposesConsents',
      PublisherCustomPurposesLegitimateInterests: 'IABTCF_PublisherCustomPurposesLegitimateInterests',
      AddtlConsent: 'IABTCF_AddtlConsent',
    },
  } as const

  /** The device's standard set, which outside packages read. */
  static getDefaultPreferencesName(): undefined {
    return undefined
  }

  static setStandardUserDefaultsValue(key: string, value: unknown): Promise<void> {
    return StorageUtils.setItemInDefaultPreferences(CmpHelper.getDefaultPreferencesName(), key, value)
  }

  /**
   * Removes a single key, because the set is shared with others and must not be emptied as a
   * whole.
   */
  static clearStandardUserDefaultsItem(key: string): Promise<void> {
    return StorageUtils.clearItemFromDefaultPreferences(CmpHelper.getDefaultPreferencesName(), key)
  }

  /**
   * An object that was stored comes back as text, which the caller has to parse.
   */
  static getItem(key: string): Promise<string | undefined> {
    return StorageUtils.getItem(CmpHelper.SP.name, key)
  }
  static setItem(key: string, value: unknown): Promise<void> {
    return StorageUtils.setItem(CmpHelper.SP.name, key, value)
  }
  static clearItem(key: string): Promise<void> {
    return StorageUtils.clear(CmpHelper.SP.name, key)
  }
}
