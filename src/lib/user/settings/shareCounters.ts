/** How often each issue was shared today. Papers allow so many a day. */
import { isRecord, parseJson } from '../../utils/json'

type Counters<Value> = Record<string, Value>

/** By paper, edition, issue and date. An issue has the date of its last share only. */
export type ShareCounters = Counters<Counters<Counters<Counters<number>>>>

export type SharedIssue = { paper: string; edition: string; issue: string; date: string }

export function readCounters(text: string): ShareCounters {
  const counters = parseJson(text)
  return isCounters(counters) ? counters : {}
}

export function countShares(counters: ShareCounters, { paper, edition, issue, date }: SharedIssue): number {
  return counters[paper]?.[edition]?.[issue]?.[date] ?? 0
}

export function addShare(counters: ShareCounters, shared: SharedIssue): ShareCounters {
  const { paper, edition, issue, date } = shared
  const issues = { ...counters[paper]?.[edition], [issue]: { [date]: countShares(counters, shared) + 1 } }
  return { ...counters, [paper]: { ...counters[paper], [edition]: issues } }
}

function isCounters(value: unknown): value is ShareCounters {
  return isRecord(value)
}
