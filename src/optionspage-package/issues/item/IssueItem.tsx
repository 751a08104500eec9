/** An issue that opens when it is pressed. */
import type { IssueCallbacks } from '../../container/ContainerProps'
import type { Issue } from '../../editions/Issue'
import { BaseItemWithImage, type BaseItemWithImageProps } from './BaseItemWithImage'
import { ISSUE } from './formats'

export type IssueItemProps = Omit<BaseItemWithImageProps, 'onPress' | 'badgeText' | 'label'> & {
  issueCallbacks?: IssueCallbacks
  /** What the badge says, with "edition" and "issue" in the places of the issue's labels. */
  textFormat?: string
}

export function IssueItem({ issueCallbacks = {}, textFormat = ISSUE, ...props }: IssueItemProps) {
  const { item } = props
  if (!item) return null
  const edition = item.getEditionLabel()
  const date = item.getDateLabelAccessibility() || item.getDateLabel()
  return (
    <BaseItemWithImage
      {...props}
      onPress={issueCallbacks.onIssuePress}
      badgeText={fillBadge(textFormat, { edition, issue: item.getDateLabel() })}
      label={[edition, date].filter(Boolean).join(', ')}
    />
  )
}

/** Only the first place of each word is filled, and none in the labels: they can hold these words too. */
export function fillBadge(format: string, labels: Record<'edition' | 'issue', string>): string {
  const left: Record<string, string | undefined> = { ...labels }
  return format.replace(/edition|issue/g, word => {
    const label = left[word] ?? word
    left[word] = undefined
    return label
  })
}

/** The identity of an issue in a list. */
export const issueItemKey = (item: Issue, index: number): string => `${item.getIssue()}_${index}`
