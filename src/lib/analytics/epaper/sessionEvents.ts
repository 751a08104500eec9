/** What the reader does with an issue, for the session of that issue. */
import { getActivePSetup } from '../../core/Services'
import type { Report } from '../customDimensions'
import { NewspaperSessionManager } from '../sessions/NewspaperSessionManager'

/**
 * `action` and `event` are taken out, so they are neither stored nor compared when the session
 * looks for repeats.
 */
export function trackSessionAction(name: string, { action, event, ...params }: Report): void {
  if (isCollected(params)) NewspaperSessionManager.addAction(name, params)
}

export function trackSessionRoute(route: string, params: Report): void {
  if (isCollected(params)) NewspaperSessionManager.addRoute(route, params)
}

/**
 * The first report that passes names the session's paper, edition and issue, so an empty one is
 * refused too.
 */
function isCollected({ paper, edition, issue }: Report): boolean {
  return getActivePSetup().enableSessionCollection && Boolean(paper && edition && issue)
}
