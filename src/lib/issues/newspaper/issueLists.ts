/**
 * What a paper's server has. Nothing without a network. Without an answer it is what the setup names: small papers have no
 * lists, and in the morning a server can be overloaded.
 */
import { HttpError } from '../../../host/http/Http'
import type { ListedIssue } from '../../core/epaper/questions'
import { FolivoxAJAX } from '../../core/FolivoxAJAX'
import type { PSetup } from '../../core/Services'
import { NetworkUtils } from '../../utils/NetworkUtils'

const GONE = [404, 410]

/** The newest one. */
export async function getLatestIssue(setup: PSetup, edition?: string): Promise<ListedIssue | undefined> {
  if (!NetworkUtils.isOnline()) return undefined
  const [latest] = await FolivoxAJAX.getIssues(setup, edition).catch(() => [])
  const { lastIssue, lastEdition = '' } = setup
  return (
    latest ?? (lastIssue ? { issue: lastIssue, mainEdition: edition || lastEdition, pSetup: '' } : undefined)
  )
}

/** Of one whose setup no longer comes, either. */
export function isWithdrawn(setup: PSetup): Promise<boolean> {
  return FolivoxAJAX.get(setup, { action: 'issues', maxIssues: 1 }).then(
    () => false,
    error => error instanceof HttpError && GONE.includes(error.response?.status ?? 0),
  )
}

export async function getEditions(setup: PSetup, issue: string): Promise<string[]> {
  if (!NetworkUtils.isOnline()) return []
  const editions = await FolivoxAJAX.getEditions(setup, issue).catch(() => [])
  const { lastIssue, lastEdition } = setup
  if (editions.length === 0 && issue === lastIssue && lastEdition) return [lastEdition]
  return editions.map(({ edition }) => edition)
}
