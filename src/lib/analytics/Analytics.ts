/**
 * The way to the trackers. Whoever reports something calls it and goes on: what the reader doesn't allow, the paper doesn't
 * want or was just sent is dropped here, and no failure comes back.
 */
import type { ATTValue } from '../consent/consentState'
import { addDebugOperation } from '../core/debugOperations'
import { LiveConfig } from '../core/LiveConfig'
import { getActivePSetup, getMainPSetup } from '../core/Services'
import { NetworkUtils } from '../utils/NetworkUtils'
import { analyticsScreenTypes } from './analyticsNames'
import { mapParamsToFirebaseCustomDimensions, type Report } from './customDimensions'
import { gaBreakout, getScreenString } from './screenPaths'
import { TrackersManager } from './TrackersManager'

/** For the trackers of Firebase alone. */
export type FirebaseEvent = { customEvent: string; customParams?: Report }

/** A notice that fills the screen, by what it is called there. */
type FullscreenNotice = { getId(): number; getScreenType(): string; getScreenName(): string }

let manager: TrackersManager | undefined

export function getTrackers(): TrackersManager {
  manager ??= new TrackersManager()
  return manager
}

// What they are told about paper and reader

/** They ask what the reader allows while they are being made. */
export async function initAnalytics(): Promise<void> {
  await getTrackers().init()
}

/** Each time one of the app's two sides opens: it may count on a site of its own. */
export function initMatomo(): void {
  getTrackers().begin('matomoTracker')
}
export function initMatomoTracker(): void {
  getTrackers().begin('matomoMasTracker')
}

export async function initGoogleAnalyticsFirebase(force = false): Promise<void> {
  await getTrackers().begin('firebaseTracker')
  await getTrackers().begin('webTracker', force)
}

/** Another paper may be read now. */
export async function updateAnalytics(): Promise<void> {
  await getTrackers().followPaper()
  addDebugOperation('updateAnalytics', 'done')
}

/** After a login or a logout they know the reader by another number. */
export async function sendExternalIdToAnalytics(): Promise<void> {
  if (getMainPSetup().firebaseAnalyticsSendExternalId) await initGoogleAnalyticsFirebase(true)
}

/** What was sent lately counts again. */
export function clearRecently(): void {
  getTrackers().clearRecently()
}

// Screens and events: true for what wasn't sent just before

/** A screen by its path. The news feed tells of each, however often. */
export function trackScreen(screen: string, params?: Report): boolean {
  const isNew = getTrackers().recentlyScreenVisited.add(String(screen))
  if (!isNew && !LiveConfig.isRssSide()) return false
  getTrackers().trackScreen(screen, params)
  return true
}

export function trackEvent(params: Report): boolean {
  if (!getTrackers().recentlyEventVisited.add(JSON.stringify(params))) return false
  getTrackers().trackEvent(params)
  return true
}

export function trackCustomFirebaseEvent({ customEvent, customParams }: FirebaseEvent): boolean {
  const trackers = getTrackers()
  const entry = `${customEvent}_${JSON.stringify(customParams)}`
  if (!trackers.recentlyFirebaseEventVisited.add(entry)) return false
  trackers.tell('firebaseTracker', tracker => tracker.trackEvent(customEvent, customParams))
  trackers.tell('webTracker', tracker => tracker.trackEvent(customEvent, customParams))
  return true
}

export function trackCustomFirebaseScreen(screenName: string, pagePath = '', params: Report = {}): boolean {
  const trackers = getTrackers()
  const entry = pagePath ? `${screenName}_${pagePath}` : screenName
  if (!trackers.recentlyFirebaseScreenVisited.add(entry)) return false
  const dimensions = mapParamsToFirebaseCustomDimensions(params)
  const { machine } = getActivePSetup()
  const pageLocation = machine ? NetworkUtils.addDefaultProtocol(machine) + pagePath : undefined
  trackers.tell('firebaseTracker', tracker => tracker.trackScreen(screenName, dimensions))
  trackers.tell('webTracker', tracker => tracker.trackScreen(screenName, { pageLocation, ...dimensions }))
  return true
}

/** An article, a page or a section, for the service that counts only those. */
export function trackRempAccount(rParam: unknown): boolean {
  const trackers = getTrackers()
  if (!trackers.recentlyRempVisited.add(String(rParam))) return false
  trackers.tell('rempTracker', tracker => tracker.trackScreen(rParam))
  return true
}

// Adobe

export function trackADBMobileAction(action: string, params: Report): void {
  getTrackers().tell('admobileTracker', tracker => tracker.trackAction(action, params))
}
export function resetAdobeAnalyticsFirstScrolledSent(): void {
  getTrackers().resetAdobeAnalyticsFirstScrolledSent()
}

// What happens around reading

export function trackStartup(): void {}

export function trackEnterForeground(): void {
  const trackers = getTrackers()
  trackers.tell('comscoreTracker', tracker => tracker.onEnterForeground())
  trackers.tell('admobileTracker', tracker => tracker.start())
  trackers.tell('chartbeatTracker', tracker => tracker.onEnterForeground())
}

export function trackEnterBackground(): void {
  const trackers = getTrackers()
  trackers.tell('comscoreTracker', tracker => tracker.onExitForeground())
  trackers.tell('admobileTracker', tracker => tracker.pause())
  trackers.tell('matomoTracker', tracker => tracker.dispatch())
  trackers.tell('chartbeatTracker', tracker => tracker.onExitForeground())
}

/** The reader's answer to the system's question about tracking. */
export function trackATTPermission(action: ATTValue): void {
  if (action === 'unavailable') return
  const device = gaBreakout()
  trackEvent({ category: 'apple_att_permission', action, device })
  sendCustomEvent('apple_att_permission', { action }, { action, device })
}

/** An advertisement of a network has come, or not. Sizes as in "300x250". */
export function sendAdSuccess(params: { unitId?: string; size: string }): void {
  sendCustomEvent('advertisement_loaded', params)
}
export function sendAdFailedError(params: { unitId?: string; error: unknown; size: string }): void {
  sendCustomEvent('advertisement_failed', params)
}

export function trackWebInterstitial(model: FullscreenNotice | undefined, action: string): void {
  if (!model) return
  const [type, name, id] = [model.getScreenType(), model.getScreenName(), model.getId()]
  const screen = getScreenString({ type: analyticsScreenTypes.NOTICE_FULLSCREEN, name, id })
  const params = { id, name, action, screen, type: 'web' }
  sendCustomEvent(type, params)
  trackScreen(screen, { event: type, ...params })
}

/** With what the paper wants to know besides. */
function sendCustomEvent(customEvent: string, known: Report, params: Report = known): void {
  trackCustomFirebaseEvent({
    customEvent,
    customParams: { ...mapParamsToFirebaseCustomDimensions(known), ...params },
  })
}

export const Analytics = {
  initAnalytics,
  initMatomo,
  initMatomoTracker,
  updateAnalytics,
  sendExternalIdToAnalytics,
  trackStartup,
  trackATTPermission,
}
