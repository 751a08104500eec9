/*
 * Opens a sample paper under different privacy laws, hands over answers in Iubenda's form and
 * looks at what may track afterwards. The answers go in through CmpUtils and end up in the one
 * consent object that the whole module shares. Because that object outlives a test, it is emptied
 * after each one. The later tests cover the iOS refusal, Google's two kinds of advertisements and
 * the script put into ad pages.
 */
import { afterEach, beforeEach, expect, inject, test } from 'vitest'
import { setLaunchSettings } from '../../host/launch/LaunchSettings'
import { openPaper } from '../core/testPaper'
import { CmpUtils } from './CmpUtils'
import { ATT_VALUES, consent, forgetAnswers } from './consentState'

const MATOMO = 'matomo'
const FIREBASE = 'firebaseGoogleAnalytics'
const OTHER = 'adobe'
/**
 * The order counts: allowed() filters this list, and toEqual compares arrays place by place. The
 * three stand for the tracker that is always allowed, one without the whole address, and any
 * other.
 */
const SERVICES = [MATOMO, FIREBASE, OTHER]

const allowed = () => ({
  trackers: SERVICES.filter(CmpUtils.isAnalyticsTrackingAllowed),
  ads: CmpUtils.isAdTrackingAllowed(),
})
/**
 * The second text is appended directly to the laws, so it has to bring its own separator, as
 * '.googleAdsPresent=1' does.
 */
const open = (laws: string, more = '') =>
  openPaper(inject('paper'), `sample.consent.referencePrivacyLaws=${laws}${more}`)

beforeEach(() => setLaunchSettings())
afterEach(() => {
  // forgetAnswers() keeps the answer to the system, so it has to be set back by hand, or a DENIED
  // would reach the next test.
  consent.attUserChoice = ATT_VALUES.UNAVAILABLE
  forgetAnswers()
})

// Under 'us' without an answer everybody may track, since there it is enough to object. Under
// 'gdpr' only Matomo may. A refusal under 'us' still leaves Firebase, because that law concerns
// only services that aren't anonymous.
test.each([
  // Before anybody has answered
  ['gdpr', undefined, [MATOMO], false],
  ['lgpd', undefined, [MATOMO, FIREBASE], false],
  ['us', undefined, SERVICES, true],
  ['US, GDPR', undefined, [MATOMO], false],
  ['none', undefined, SERVICES, true],

  ['gdpr', { perPurposeConsents: { 4: false, 5: false } }, [MATOMO], false],
  ['gdpr', { perPurposeConsents: { 4: true, 5: false } }, SERVICES, false],
  ['gdpr', { perPurposeConsents: { 4: true, 5: true } }, SERVICES, true],
  ['gdpr', {}, [MATOMO], false],
  ['gdpr', { consentNotNeeded: true }, SERVICES, true],
  ['us', { usprPurposesConsents: { s: true, sh: false, adv: true } }, [MATOMO, FIREBASE], true],
  ['gdpr,us', { usprPurposesConsents: { s: true, sh: true } }, SERVICES, false],
])('under the law %s the answer %j allows only what it says', async (laws, answer, trackers, ads) => {
  await open(laws)
  // Rows without an answer leave trackingConsent undefined, which is told apart from false.
  if (answer) CmpUtils.setConsentsIubenda(answer)
  expect(allowed()).toEqual({ trackers, ads })
})

test('a paper that asks nobody may track, except where the system has been told otherwise', async () => {
  await openPaper(inject('paper'), 'sample')
  expect(allowed()).toEqual({ trackers: SERVICES, ads: true })
  setLaunchSettings({ system: 'ios' })
  // Off iOS this value would not be read for a paper that asks nobody. On iOS it decides about
  // advertisements, while the analytics services never look at it.
  consent.advertisingTrackingConsent = false
  expect(allowed()).toEqual({ trackers: SERVICES, ads: false })
})

test('who has told the system that nobody may track him is not given away by an answer', async () => {
  await open('gdpr')
  const answer = { perPurposeConsents: { 4: true, 5: true }, consentStrings: { tc: 'CPa', usp: '1YNN' } }
  CmpUtils.setConsentsIubenda(answer)
  expect([CmpUtils.getTCConsentString(), CmpUtils.getUSPConsentString()]).toEqual(['CPa', '1YNN'])
  // The same answer is given a second time, so only the system's refusal can explain the empty
  // string.
  consent.attUserChoice = ATT_VALUES.DENIED
  CmpUtils.setConsentsIubenda(answer)
  expect([CmpUtils.getTCConsentString(), CmpUtils.isAdTrackingAllowed()]).toEqual(['', false])
})

test('Google shows advertisements, but no personal ones, to who has allowed just that', async () => {
  await open('gdpr', '.googleAdsPresent=1')
  const purposes = { 1: true, 2: true, 7: true, 9: true, 10: true }
  // Refused are purpose 3 of the TCF and number 5 of the service's own purposes; the rest is
  // allowed.
  const answer = {
    perPurposeConsents: { 5: false },
    perTCFPurposeConsents: { ...purposes, 3: false, 4: true },
  }
  CmpUtils.setConsentsIubenda(answer)
  expect(consent).toMatchObject({
    googleNonPersonalizedAdsConsent: true,
    googlePersonalizedAdsConsent: false,
  })
})

test('pages of advertisements are told to ask for the answer, where the law wants it', async () => {
  const page = '<html><head><title>Ad</title></head></html>'
  await open('us')
  expect(CmpUtils.addCMPScript(page)).toBe(page)
  await open('gdpr')
  // The script has to stand directly behind the opening head tag, before anything else in the
  // page's head.
  expect(CmpUtils.addCMPScript(page)).toMatch(
    /^<html><head> <script>[^<]*tcf_support = true[^<]*<\/script><title>/,
  )
})
