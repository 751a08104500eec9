/** A tab that stands for an edition: its issues, or the editions in it. */
import { useEffect, useState } from 'react'
import type { IssueCallbacks } from '../container/ContainerProps'
import type { Edition } from '../editions/Edition'
import { EditionList } from '../issues/editions/EditionList'
import { loadIssues } from '../issues/editions/lazyIssues'
import { IssueList } from '../issues/lists/IssueList'
import { LiveConfig } from '../settings/LiveConfig'

type EditionsNestedProps = { main: Edition; issueCallbacks: IssueCallbacks }

export function EditionsNested({ main, issueCallbacks }: EditionsNestedProps) {
  const group = main.getGroup()
  const [first = main] = group
  if (group.length <= 1) return <IssuesOfEdition edition={first} issueCallbacks={issueCallbacks} />
  if (LiveConfig.getPSetup().showMultiEditionsFlat)
    return <IssueList issues={newestFirst(group)} horizontal={false} issueCallbacks={issueCallbacks} />
  return <EditionList edition={main} horizontal={false} issueCallbacks={issueCallbacks} />
}

const newestFirst = (editions: Edition[]) =>
  editions
    .flatMap(edition => edition.getIssues())
    .sort((one, other) => Number(other.getIssue()) - Number(one.getIssue()))

/** Those that come late are asked for here: no other place of the newsstand would. */
function IssuesOfEdition({ edition, issueCallbacks }: { edition: Edition; issueCallbacks: IssueCallbacks }) {
  const [issues, setIssues] = useState(edition.getIssues())
  useEffect(() => {
    let isShown = true
    setIssues(edition.getIssues())
    loadIssues(edition, edition).then(hasMore => hasMore && isShown && setIssues(edition.getIssues()))
    return () => {
      isShown = false
    }
  }, [edition])
  return <IssueList issues={issues} horizontal={false} issueCallbacks={issueCallbacks} />
}
