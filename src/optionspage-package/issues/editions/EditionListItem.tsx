/** One cell of an edition list: the way back, an edition, or an issue. */
import type { IssueCallbacks } from '../../container/ContainerProps'
import { Edition } from '../../editions/Edition'
import type { Issue } from '../../editions/Issue'
import { EDITION, EDITION_AND_ISSUE, ISSUE } from '../item/formats'
import { IssueCardItem } from '../item/IssueCardItem'
import { THUMBNAIL_HR_THRESHOLD } from '../lists/sizes'
import type { Size } from '../useMeasuredSize'
import { EditionBackItem, EditionFavoriteItem, EditionFolderItem } from './editionCards'

export type EditionChoice = {
  /** Editions can be chosen as favourites. */
  onFavoritePress?: (edition: Edition) => void
  /**
   * Without it no edition counts as chosen.
   */
  isSelected?: (edition: Edition) => boolean
  /** Editions are never opened as lists of their issues. */
  onlyGroup?: boolean
}

type EditionListItemProps = EditionChoice & {
  item: Edition | Issue
  size?: Size
  /** The edition whose content is shown. */
  parent?: Edition
  issueCallbacks?: IssueCallbacks
  onItemPress: (edition: Edition) => void
  onBackPress: () => void
  showHighRes?: boolean
  /** At the top of the list. */
  singleIssueLabelFormat?: string
}

/**
 * The order of the cases matters. The open edition would pass as a card as well, so the way back
 * is tried first. Then come editions that need a card, and what remains is drawn as an issue, with
 * the format for the top only where no edition is open.
 */
export function EditionListItem({
  item,
  size,
  parent,
  issueCallbacks,
  onItemPress,
  onBackPress,
  showHighRes: isAlwaysSharp = false,
  singleIssueLabelFormat = ISSUE,
  ...choice
}: EditionListItemProps) {
  // A cell of unknown size counts as height 0, so it is sharp only on request.
  const showHighRes = isAlwaysSharp || (size?.height ?? 0) > THUMBNAIL_HR_THRESHOLD
  if (item instanceof Edition) {
    if (parent && item.getName() === parent.getName())
      return <EditionBackItem edition={parent} onItemPress={onBackPress} />
    if (isCard(item, choice.onlyGroup))
      return <EditionCard edition={item} showHighRes={showHighRes} onOpen={onItemPress} {...choice} />
  }
  // An edition that gets this far has exactly one issue.
  const issue = item instanceof Edition ? item.getIssues()[0] : item
  if (!issue) return null
  return (
    <IssueCardItem
      item={issue}
      issueCallbacks={issueCallbacks}
      textFormat={parent ? formatBelow(parent, issue) : singleIssueLabelFormat}
      showHighRes={showHighRes}
    />
  )
}

/** All others are shown as their one issue. */
function isCard(edition: Edition, onlyGroup = false): boolean {
  // One issue is not enough to be shown as that issue: an edition that is lazy or secondary keeps
  // its card. So does one without any issue, as its count isn't 1 either.
  const isFolder = edition.getGroup().length > 0
  return (
    onlyGroup || isFolder || edition.getIssues().length !== 1 || edition.isLazy() || edition.isSecondary()
  )
}

/** What the folder says already isn't said again. */
function formatBelow(parent: Edition, issue: Issue): string {
  // In a folder labelled with a day, the issues of that day say only their edition. In one
  // labelled like the edition they say only their date, and in any other folder both.
  if (parent.getLabel() === issue.getDateLabel()) return EDITION
  return parent.getLabel() === issue.getEditionLabel() ? ISSUE : EDITION_AND_ISSUE
}

type EditionCardProps = EditionChoice & {
  edition: Edition
  showHighRes: boolean
  onOpen: (edition: Edition) => void
}

/**
 * Where favourites can be chosen, an edition without a group can only be chosen: `onOpen` isn't
 * passed on to its card. A folder can still be opened, and be chosen too.
 */
function EditionCard({ edition, showHighRes, onOpen, onFavoritePress, isSelected }: EditionCardProps) {
  // Stays undefined without `onFavoritePress`, and the folder card then gets nothing to choose
  // with.
  const favorite = onFavoritePress && {
    selected: isSelected?.(edition) ?? false,
    onFavoriteIconPress: onFavoritePress,
  }
  if (favorite && edition.getGroup().length === 0)
    return <EditionFavoriteItem edition={edition} showHighRes={showHighRes} {...favorite} />
  return (
    <EditionFolderItem
      edition={edition}
      showHighRes={showHighRes}
      onFolderIconPress={onOpen}
      favorite={favorite}
    />
  )
}
