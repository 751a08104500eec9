/** Where the reader was in a paper, as far as that still lies on his device. */
import type { PaperSetupConfig } from '../../../lib/config/PaperSetupConfig'
import type { Choice } from '../../../lib/issues/newspaper/Opening'
import { FolivoxDatabasesManager } from '../../../lib/store/FolivoxDatabasesManager'
import { NetworkUtils } from '../../../lib/utils/NetworkUtils'

/** A date and an edition's name. */
export type NamedIssue = Pick<Choice, 'issue' | 'edition'>

/** An old issue that has gone isn't fetched again only because it was the last one: then it is the newest. */
export async function placeIn(setup: PaperSetupConfig, last: NamedIssue): Promise<NamedIssue> {
  const { lastIssue: issue, lastEdition: edition } = setup
  const isWanted = !NetworkUtils.isOnline() || !last.issue || !issue || last.issue === issue
  return isWanted || (await isOnDevice(setup, last)) ? last : { issue, edition }
}

export async function isOnDevice(
  setup: PaperSetupConfig,
  { issue = '', edition = '' }: NamedIssue,
): Promise<boolean> {
  return (await storedEditions(setup, issue)).includes(edition)
}

export async function storedEditions({ xpaper, pSetup }: PaperSetupConfig, issue: string): Promise<string[]> {
  const issues = await FolivoxDatabasesManager.getIssuesByDates([issue]).catch(() => [])
  return issues
    .filter(stored => stored.getPaper() === xpaper && stored.getPSetup() === pSetup)
    .map(stored => stored.getEdition())
}
