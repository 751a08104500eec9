/**
 * What a paper's server has. Nothing without a network. Without an answer it is what the setup names: small papers have no
 * lists, and in the morning a server can be overloaded.
 */
import type { ListedIssue } from '../../core/epaper/questions'
import { FolivoxAJAX } from '../../core/FolivoxAJAX'
import type { PSetup } from '../../core/Services'
import { NetworkUtils } from '../../utils/NetworkUtils'

/** The newest one. */
export async function getLatestIssue(setup: PSetup, edition?: string): Promise<ListedIssue | undefined> {
  if (!NetworkUtils.isOnline()) return undefined
  const [latest] = await FolivoxAJAX.getIssues(setup, edition).catch(() => [])
  const { lastIssue, lastEdition = '' } = setup
  return (
    latest ?? (lastIssue ? { issue: lastIssue, mainEdition: edition || lastEdition, pSetup: '' } : undefined)
  )
}

export async function getEditions(setup: PSetup, issue: string): Promise<string[]> {
  if (!NetworkUtils.isOnline()) return []
  const editions = await FolivoxAJAX.getEditions(setup, issue).catch(() => [])
  const { lastIssue, lastEdition } = setup
  if (editions.length === 0 && issue === lastIssue && lastEdition) return [lastEdition]
  return editions.map(({ edition }) => edition)
}
