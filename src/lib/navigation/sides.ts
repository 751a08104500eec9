/**
 * The two sides of the app: the printed edition and the news. Which of them the reader's paper has, on which the app has
 * started, and where he gets who leaves one.
 */
import { tabFromTop } from '../../host/keys/tabFromTop'
import { isGenericAppConfigured } from '../config/loadedSetups'
import { app, VmAddonNeedsCloseButton } from '../core/AppValues'
import { EventRegister } from '../core/EventRegister'
import { LiveConfig } from '../core/LiveConfig'
import { getActivePSetup, getMainPSetup, getRSSActivePSetup, getUserSettings } from '../core/Services'
import { shouldForceFolivoxWithStartupParams } from '../core/StartupParams'
import { PlatformUtils } from '../utils/PlatformUtils'
import { SDKUtils } from '../utils/SDKUtils'
import { NavigationService } from './NavigationService'

/** The routes of the root's screens. */
export const SIDES = { printedEdition: 'FolivoxNavigator', news: 'RssNavigator' } as const

export function hasNews(): boolean {
  return Boolean(getRSSActivePSetup().rssIsEnabled)
}

export function openNews(params?: object): void {
  openSide(SIDES.news, params)
}

/** Menus of papers with news alone can still offer it: of that there are only its pages, such as the login. */
export function openPrintedEdition(params?: { tab?: string; [name: string]: unknown }): void {
  if (!hasNewsAlone()) openSide(SIDES.printedEdition, params)
  else if (params?.tab) EventRegister.emit('OPEN_OPTIONSPAGE', { tab: params.tab })
}

export function hasNewsAlone({ pSetup, foliVoxIsEnabled } = getActivePSetup()): boolean {
  return pSetup !== undefined && !foliVoxIsEnabled
}

function openSide(route: string, params?: object): void {
  NavigationService.main.reset(route, params)
  tabFromTop()
}

// The start

/** Where the app doesn't ask the reader. */
export function beginsWithNews(): boolean {
  const wantsNews = app.lastAppSide ? LiveConfig.isRssSide(app.lastAppSide) : getUserSettings().startInRss
  return hasNews() && (hasNewsAlone() || (wantsNews && !shouldForceFolivoxWithStartupParams()))
}

/** Of the device, when the side was opened: an app that was made for a phone has to start anew on a tablet. */
let startedAsTablet: boolean | undefined

export function hasDeviceChanged(): boolean {
  return startedAsTablet !== undefined && startedAsTablet !== PlatformUtils.isTablet()
}

/** From now on that side counts as the one on which the app has started. */
export function setStartSide(route: string): void {
  startedAsTablet = PlatformUtils.isTablet()
  LiveConfig.setStartUpNavigator(route)
  if (route === SIDES.news) LiveConfig.setRssSide()
  else LiveConfig.setEpaperSide()
}

/** Whoever goes back from there leaves the app. */
export function hasStartedOnPrintedEdition(): boolean {
  return LiveConfig.getStartUpNavigator() === SIDES.printedEdition
}

// Ways out of the printed edition

/** Back to the app that this one runs in, or else to the news: the reader's own, where a paper that he visits has none. */
export function leaveForNews(): void {
  if (VmAddonNeedsCloseButton()) SDKUtils.close()
  else openNews()
}

export function canLeaveForNews(): boolean {
  return hasNews() || Boolean(getMainPSetup().rssIsEnabled) || VmAddonNeedsCloseButton()
}

/**
 * For a reader who has no issue open: the news, else the choice of papers, else the paper from which a link has led him here.
 * Otherwise what `goBack` does.
 */
export function leaveWithoutIssue(goBack?: () => void): void {
  if (hasNews()) openNews()
  else if (isGenericAppConfigured()) openPublications()
  else if (isLinkedPaper()) {
    EventRegister.emit('CLOSE_OPTIONSPAGE', { byApp: true })
    EventRegister.emit('FOLIVOX_ON_LOAD_MAIN_EDITION_FROM_SPECIAL')
  } else goBack?.()
}

export function canLeaveWithoutIssue(): boolean {
  return hasNews() || isGenericAppConfigured() || isLinkedPaper()
}

const isLinkedPaper = () => getActivePSetup().pSetup !== getMainPSetup().pSetup

/** The page on which readers of an app of several papers choose one. */
export function openPublications(): void {
  NavigationService.main.navigate('PublicationsPageScreen')
}
