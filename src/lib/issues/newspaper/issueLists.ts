/** What a paper's server has. Nothing without a network, or without an answer. */
import type { ListedIssue } from '../../core/epaper/questions'
import { FolivoxAJAX } from '../../core/FolivoxAJAX'
import type { PSetup } from '../../core/Services'
import { NetworkUtils } from '../../utils/NetworkUtils'

/** The newest one. */
export async function getLatestIssue(setup: PSetup, edition?: string): Promise<ListedIssue | undefined> {
  if (!NetworkUtils.isOnline()) return undefined
  const [latest] = await FolivoxAJAX.getIssues(setup, edition).catch(() => [])
  return latest
}

export async function getEditions(setup: PSetup, issue: string): Promise<string[]> {
  if (!NetworkUtils.isOnline()) return []
  const editions = await FolivoxAJAX.getEditions(setup, issue).catch(() => [])
  return editions.map(({ edition }) => edition)
}
