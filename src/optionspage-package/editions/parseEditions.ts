/** Makes the newsstand's editions and issues of the server's answers. */
import { countBy } from 'es-toolkit'
import { isRecord, isSet, recordOf, textOf } from '../../lib/utils/json'
import { StringUtils } from '../../lib/utils/StringUtils'
import type { EditionsAnswer } from '../api/API'
import { LiveConfig } from '../settings/LiveConfig'
import { Edition } from './Edition'
import { Issue } from './Issue'
import type { Publication } from './Publication'
import { Special } from './Special'

/**
 * Asks for a character before the dashes and a digit after them: "Travel---2" fits, "---2" and
 * "Travel---" don't. Editions are less strict and count as lazy with any "---" in their names.
 */
const LAZY_SPECIAL = /.---\d/

export function parseEditions({ edition, pics }: EditionsAnswer = {}): Edition[] {
  const editions = parseLevel(edition, recordOf(pics))
  // Needs the finished tree, because names that occur twice may lie in different folders.
  tellApart(editions)
  return editions
}

export function parseSpecials(answer: Record<string, unknown> = {}): Special[] {
  return Object.keys(answer).map(name => {
    const special = new Special()
    // The name must be set before issuesOf is called, which finds the issues by it.
    special.setName(name)
    special.setLazy(LAZY_SPECIAL.test(name))
    special.setIssues(issuesOf(special, answer))
    return special
  })
}

/** Oldest first. `pics` has the issues of each publication by their dates. */
export function issuesOf(publication: Publication, pics: Record<string, unknown>): Issue[] {
  // The key is the whole name, with its ending: the issues of "Coast---2" are found under that,
  // though each of them is then given the edition "Coast".
  const byDate = recordOf(pics[publication.getName()])
  // Dates such as "20240301" are equally long, so their order as texts is their order in time.
  return Object.keys(byDate)
    .sort()
    .map(date => parseIssue(publication, date, recordOf(byDate[date])))
}

function parseLevel(entries: unknown, pics: Record<string, unknown>, isInSecondary = false): Edition[] {
  // Entries that aren't records are dropped here, so parseEdition can read fields without checking
  // again.
  const editions = Object.entries(recordOf(entries)).filter(
    (entry): entry is [string, Record<string, unknown>] => isRecord(entry[1]),
  )
  return sortByName(editions.map(([name, entry]) => parseEdition(name, entry, pics, isInSecondary)))
}

function parseEdition(
  name: string,
  entry: Record<string, unknown>,
  pics: Record<string, unknown>,
  isInSecondary: boolean,
): Edition {
  const pSetup = textOf(entry.pSetup) || undefined
  // The edition's own flag wins, even a "0"; only a missing or null one is taken from the folder.
  // The result is handed on to the group, so it reaches deeper levels until an edition says
  // otherwise.
  const isSecondary = isSet(entry.is_secondary_edition ?? isInSecondary)
  const edition = new Edition()
  edition.setName(name)
  edition.setPSetup(pSetup)
  edition.setIsMain(pSetup === LiveConfig.getMainPSetupName())
  edition.setLabel(StringUtils.decodeHTML(textOf(entry.label_edition) || name))
  edition.setIsSecondary(isSecondary)
  edition.setIsPlaceholder(isSet(entry.is_placeholder_edition))
  edition.setIsShortcut(isSet(entry.is_shortcut_edition))
  edition.setForcePosition(isSet(entry.force_position))
  edition.setGroup(parseLevel(entry.group, pics, isSecondary))
  edition.setIcon(textOf(entry.icon) || undefined)
  edition.setLazy(name !== edition.getBaseName())
  // Comes after the name and the label, since the lookup uses the one and the issues copy the
  // other. Turned round to be newest first, which getClosestIssue relies on when it takes the
  // first match.
  edition.setIssues(issuesOf(edition, pics).reverse())
  return edition
}

function parseIssue(publication: Publication, date: string, entry: Record<string, unknown>): Issue {
  const name = publication.getBaseName()
  const text = (key: string) => textOf(entry[key])
  // For texts that readers get to see or hear; file names and domains stay as they were sent.
  const decoded = (key: string) => StringUtils.decodeHTML(text(key))
  const issue = new Issue()
  issue.setIssue(date)
  issue.setEdition(name)
  issue.setEditionLabel(publication instanceof Edition ? publication.getLabel() : name)
  issue.setFilename(text('filename'))
  issue.setLastClosed(entry.lastClosed)
  issue.setDayOfWeek(text('dayOfWeek'))
  issue.setDayOfWeekComplete(decoded('dayOfWeekComplete'))
  issue.setPSetup(text('pSetup'))
  issue.setDateLabelAccessibility(decoded('dateLabelAccessibility'))
  issue.setDateLabel(decoded('dateLabel'))
  issue.setSiteDomain(text('siteDomain'))
  issue.setSiteDomainCDN(text('siteDomainCDN'))
  issue.setMachine(text('machine'))
  return issue
}

/**
 * The folder is the one directly around the edition, and is missing at the top level.
 */
type Leaf = { edition: Edition; folder?: Edition }

/** Several papers can have a local edition of one name: it gets that of its folder, too. */
function tellApart(editions: readonly Edition[]): void {
  const leaves = leavesOf(editions)
  // Counted before any label changes. With "Hills" in both Gazette and Packet the count stays 2,
  // so the second is renamed like the first. Folders themselves aren't counted.
  const labels = countBy(leaves, ({ edition }) => edition.getLabel())
  for (const { edition, folder } of leaves) {
    const label = edition.getLabel()
    // An edition at the top level has no folder to borrow from and keeps its label even if another
    // has the same.
    if (!folder || labels[label] === 1) continue
    edition.setLabel(`${folder.getLabel()} - ${label}`)
    // The issues took their copy of the label while being parsed, so they have to be told of the
    // new one.
    for (const issue of edition.getIssues()) issue.setEditionLabel(edition.getLabel())
  }
}

const leavesOf = (editions: readonly Edition[], folder?: Edition): Leaf[] =>
  editions.flatMap(edition =>
    edition.getGroup().length > 0 ? leavesOf(edition.getGroup(), edition) : [{ edition, folder }],
  )

/** Editions with a fixed position keep it, the others share the places between them. */
function sortByName(editions: Edition[]): Edition[] {
  // The filter makes a new array, so neither the sorting here nor the shifting below disturbs the
  // given one. Names are compared by character codes, which puts capitals before small letters.
  const byName = editions
    .filter(edition => !edition.isForcePosition())
    .sort((one, other) => (one.getName() < other.getName() ? -1 : 1))
  // From d, z, a, b with z fixed, the sorted rest is a, b, d, and the result a, z, b, d. There are
  // as many sorted editions as free places, so the last fallback just satisfies the type of shift.
  return editions.map(edition => (edition.isForcePosition() ? edition : (byName.shift() ?? edition)))
}
