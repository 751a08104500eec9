/*
 * Stores one sample answer and reads the keys back the way packages in the app would. The first
 * test compares the written digits, the second checks that a refusal to the system removes them
 * and blocks new ones. CmpStorage keeps its state in static fields, so init() runs around each
 * test to lift a refusal left by the one before.
 */
import { afterEach, beforeEach, expect, test } from 'vitest'
import { StorageUtils } from '../../utils/StorageUtils'
import { CmpStorage } from './CmpStorage'

/**
 * Carries no maxVendorId or maxPurposeId, so the lengths have to come from the vendor list.
 */
const answer = {
  cmpId: 7,
  gdprApplies: true,
  tcString: 'CPa',
  vendor: { consents: { 1: true, 3: true }, legitimateInterests: {} },
  purpose: { consents: { 2: true } },
  publisher: { customPurpose: { consents: { 2: true }, legitimateInterests: { 1: true, 4: false } } },
  restrictions: { 2: { 1: 1, 3: 2 } },
  specialFeatureOptins: { 1: true },
}
/**
 * The largest vendor id is 10, though there are only three vendors, so vendor strings get ten
 * digits. The three purposes give three. The empty specialPurposes give no length, and so no
 * opt-ins are written.
 */
const vendorList = {
  vendors: { 1: {}, 10: {}, 4: {} },
  purposes: { 1: {}, 2: {}, 3: {} },
  specialPurposes: {},
}

/** What packages in the app find. */
const readKey = (key: string) => StorageUtils.getItemFromDefaultPreferences(undefined, key)

beforeEach(() => CmpStorage.init())
afterEach(() => CmpStorage.init())

test('packages in the app find the answer in the forms of the IAB', async () => {
  await CmpStorage.setTCData(answer, vendorList)
  await CmpStorage.setUSPData({ uspString: '1YNN' })
  const expected = {
    IABTCF_CmpSdkID: '7',
    IABTCF_gdprApplies: '1',
    IABTCF_UseNonStandardStacks: '0',
    IABTCF_TCString: 'CPa',
    IABTCF_PublisherCC: undefined,
    IABTCF_VendorConsents: '1010000000',
    IABTCF_VendorLegitimateInterests: undefined,
    IABTCF_PurposeConsents: '010',
    IABTCF_PublisherRestrictions2: '1020000000',
    IABTCF_PublisherCustomPurposesConsents: '01',
    IABTCF_PublisherCustomPurposesLegitimateInterests: '1000',
    IABTCF_SpecialFeaturesOptIns: undefined,
    IABUSPrivacy_String: '1YNN',
  }
  const found = Object.keys(expected).map(async key => [key, await readKey(key)])
  expect(Object.fromEntries(await Promise.all(found))).toEqual(expected)
})

test('a refusal to the system takes everything back, also what an earlier start has written', async () => {
  await CmpStorage.setTCData(answer, vendorList)
  // Forgets the copy in memory, as a new start would, so that init(true) has to find the
  // restrictions in the stored one.
  CmpStorage.reset()
  await CmpStorage.init(true)
  await CmpStorage.setTCData(answer, vendorList)
  expect(await CmpStorage.getTCData()).toEqual({})
  // The last key has a purpose number in it and can only be found through the stored answer's
  // restrictions.
  const left = ['IABTCF_TCString', 'IABTCF_VendorConsents', 'IABTCF_PublisherRestrictions2'].map(readKey)
  expect(await Promise.all(left)).toEqual([undefined, undefined, undefined])
})
