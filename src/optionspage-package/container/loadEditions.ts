/** Loads what the newsstand shows. Without a network that is what lies on the device. */
import { EventRegister } from '../../lib/core/EventRegister'
import { ErrorType } from '../../lib/newsstand/ErrorRecord'
import { getEditions, getSpecials } from '../api/API'
import { Events } from '../Events'
import type { Edition } from '../editions/Edition'
import { EditionsHelper } from '../editions/EditionsHelper'
import { TABS } from '../navigation/TABS'
import { RouteHeader } from '../routes/RouteHeader'
import { RouteSeparator } from '../routes/RouteSeparator'
import { RoutesHelper } from '../routes/RoutesHelper'
import { LiveConfig } from '../settings/LiveConfig'
import { log } from '../utils/log'
import { Network } from '../utils/Network'
import type { ContainerProps, NewsstandData } from './ContainerProps'
import { getIssueAspectRatio } from './issueAspectRatio'
import { secondsSince } from './loadConfiguration'
import { markSavedIssues } from './savedIssues'

export const askForEditions = () => getEditions({ pSetup: LiveConfig.getMainPSetupName() })

/** Ends early, without a result, when the newsstand is closed. */
export async function loadData(
  { initialRoute }: Pick<ContainerProps, 'initialRoute'>,
  closed: AbortSignal,
  asked = askForEditions(),
): Promise<NewsstandData | undefined> {
  const start = Date.now()
  const answer = await asked
  if (closed.aborted) return undefined
  const settings = LiveConfig.getSettings()
  settings.setEditions(answer?.text)
  const parsed = EditionsHelper.parseEditions(answer ?? (await settings.recallEditions()))
  await markSavedIssues(parsed)
  const editions = EditionsHelper.filterEditions(parsed, issue => Network.isOnline() || issue.isDownloaded())
  // Without an answer the picture would only keep the reader waiting.
  const measured = answer && EditionsHelper.getFirstValidIssue(editions)
  const aspectRatio = await getIssueAspectRatio(measured)
  if (closed.aborted) return undefined
  log.debug(`Load data in: ${secondsSince(start)}s`)
  return { editions, aspectRatio, ...makeRoutes(editions, initialRoute) }
}

/** The newsstand comes first, and is where the reader begins unless he asks for another place. */
export function makeRoutes(
  editions: Edition[],
  initialRoute?: string,
): Pick<NewsstandData, 'drawerRoutes' | 'initialRoute'> {
  const { drawerRoutes: others, tabsRoutes } = RoutesHelper.getRoutes(LiveConfig.getPSetup().tabs)
  const newsstand = RoutesHelper.getMainRoute(editions, tabsRoutes)
  const routes = [newsstand, ...others]
  const title = LiveConfig.getLocale().strings('str_tabs')
  const isNewsstand = !initialRoute || initialRoute === TABS.HOME
  return {
    drawerRoutes: title ? [new RouteHeader(title), new RouteSeparator(), ...routes] : routes,
    initialRoute: isNewsstand ? newsstand : (RoutesHelper.getInitialRoute(routes, initialRoute) ?? ''),
  }
}

export async function loadSpecials(editions: Edition[]): Promise<NewsstandData['specials']> {
  const sections = EditionsHelper.parseSpecials(await getSpecials())
  return [...EditionsHelper.getShortuctEditions(editions), ...sections]
}

/** What the reader sees is as old as the last answer. */
export function tellOfFailure(): void {
  const text = LiveConfig.getLocale().strings('msg_rss_update_error')
  EventRegister.emit(Events.ON_ERROR, { error: { text, type: ErrorType.WARNING } })
}
