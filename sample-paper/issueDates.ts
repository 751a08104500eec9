/**
 * The paper appears every morning and keeps its issues for two weeks. Dates are those of the machine's own clock, in
 * the form "20240305". Nothing here needs Node: tests in the browser may ask for the date of an issue too.
 */

/** Issues that the paper lists: this morning's and those of the thirteen days before. */
export const LISTED_ISSUES = 14

export function issueDate(daysAgo: number, now = new Date()): string {
  const day = new Date(now.getFullYear(), now.getMonth(), now.getDate() - daysAgo)
  return [day.getFullYear(), day.getMonth() + 1, day.getDate()]
    .map(part => `${part}`.padStart(2, '0'))
    .join('')
}

/** How many mornings ago the issue appeared; not a number for a text that is no date. */
export function daysSince(issue: string, now = new Date()): number {
  const [, year, month, day] = issue.match(/^(\d{4})(\d{2})(\d{2})$/) ?? []
  const today = Date.UTC(now.getFullYear(), now.getMonth(), now.getDate())
  return (today - Date.UTC(Number(year), Number(month) - 1, Number(day))) / 86_400_000
}
