/** A tab that stands for an edition: its issues, or the editions in it. */
import { useEffect, useState } from 'react'
import type { IssueCallbacks } from '../container/ContainerProps'
import type { Edition } from '../editions/Edition'
import { EditionList } from '../issues/editions/EditionList'
import { loadIssues } from '../issues/editions/lazyIssues'
import { IssueList } from '../issues/lists/IssueList'
import { LiveConfig } from '../settings/LiveConfig'

type EditionsNestedProps = { main: Edition; issueCallbacks: IssueCallbacks }

/**
 * Works down to the edition whose issues can be shown. A group of several becomes a flat list or a
 * list of editions; a group of one or none is unwrapped first.
 */
export function EditionsNested({ main, issueCallbacks }: EditionsNestedProps) {
  const group = main.getGroup()
  // An empty group falls back to main itself, so first is never undefined.
  const [first = main] = group
  if (group.length <= 1) {
    // Goes one level down only when that leads to another edition with a group of its own. Without
    // the test against main, an edition that stands alone in its own group would draw itself
    // without end.
    const hasMore = first !== main && first.getGroup().length > 0
    const Content = hasMore ? EditionsNested : IssuesOfEdition
    return <Content main={first} issueCallbacks={issueCallbacks} />
  }
  if (LiveConfig.getPSetup().showMultiEditionsFlat)
    return <IssueList issues={newestFirst(group)} horizontal={false} issueCallbacks={issueCallbacks} />
  return <EditionList edition={main} horizontal={false} issueCallbacks={issueCallbacks} />
}

/**
 * Sorts by issue number, highest first: 7, 12, 9 becomes 12, 9, 7. flatMap builds a new array, so
 * the editions' own lists keep their order.
 */
const newestFirst = (editions: Edition[]) =>
  editions
    .flatMap(edition => edition.getIssues())
    .sort((one, other) => Number(other.getIssue()) - Number(one.getIssue()))

/** Those that come late are asked for here: no other place of the newsstand would. */
function IssuesOfEdition({ main: edition, issueCallbacks }: EditionsNestedProps) {
  const [issues, setIssues] = useState(edition.getIssues())
  useEffect(() => {
    // Cleared when the edition changes or the tab goes away, so that a late answer can't put one
    // edition's issues under another.
    let isShown = true
    loadIssues(edition, edition).then(() => isShown && setIssues(edition.getIssues()))
    return () => {
      isShown = false
    }
  }, [edition])
  return <IssueList issues={issues} horizontal={false} issueCallbacks={issueCallbacks} />
}
