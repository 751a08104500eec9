/** The rows of the accessible issue list, in one flat list: the way out, and each edition before its issues. */
import { ACTIONS } from '../../../lib/buttons/ACTIONS'
import { strings } from '../../../lib/core/Services'
import { isRecord, textOf } from '../../../lib/utils/json'
import { StringUtils } from '../../../lib/utils/StringUtils'

export type CloseRow = { type: 'close' }
export type EditionModel = { type: 'edition'; edition: string; labelEdition: string }
export type IssueModel = {
  type: 'issue'
  /** A date such as "20240305". */
  issue: string
  dateLabelAccessibility: string
  /** The paper that has the issue, and its server. */
  pSetup: string
  machine: string
  /** The place of the edition's row. */
  editionIndex: number
}
export type IssueListRow = CloseRow | EditionModel | IssueModel

/** From the server's answer, which lists issues by edition and date. Fails when it isn't such a list. */
export function makeStructure({ edition: editions, pics }: Record<string, unknown>): IssueListRow[] {
  if (!isRecord(pics)) throw new Error('The answer lists no issues')
  const rows: IssueListRow[] = [{ type: 'close' }]
  for (const [edition, issues] of Object.entries(pics)) {
    if (!isRecord(editions)) throw new Error('The answer describes no editions')
    const described = editions[edition]
    if (!isRecord(described)) continue
    const editionIndex = rows.length
    rows.push({ type: 'edition', edition, labelEdition: textOf(described.label_edition) })
    // Dates are numbers, which records keep in ascending order.
    const newestFirst = isRecord(issues) ? Object.entries(issues).reverse() : []
    for (const [issue, details] of newestFirst) {
      const { dateLabelAccessibility, pSetup, machine } = isRecord(details) ? details : {}
      rows.push({
        type: 'issue',
        issue,
        dateLabelAccessibility: textOf(dateLabelAccessibility),
        pSetup: textOf(pSetup),
        machine: textOf(machine),
        editionIndex,
      })
    }
  }
  return rows
}

export function shownText(row: IssueListRow): string {
  if (row.type === 'close') return strings(ACTIONS.closeEditions.defaultLabelKey)
  if (row.type === 'edition') return StringUtils.decodeHTML(row.labelEdition)
  return `${StringUtils.BULLET}  ${StringUtils.decodeHTML(row.dateLabelAccessibility)}`
}

/** An issue's row also names its edition. */
export function spokenText(row: IssueListRow, rows: readonly IssueListRow[]): string {
  const edition = row.type === 'issue' ? rows[row.editionIndex] : undefined
  return edition ? `${shownText(edition)} ${shownText(row)}` : shownText(row)
}
