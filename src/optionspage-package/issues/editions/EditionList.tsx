/** The editions of a paper, one level of their tree at a time. */
import { useContext, useRef, useState } from 'react'
import type { IssueCallbacks } from '../../container/ContainerProps'
import { Edition } from '../../editions/Edition'
import { EditionsHelper } from '../../editions/EditionsHelper'
import type { Issue } from '../../editions/Issue'
import { AspectRatioContext } from '../AspectRatioContext'
import { EDITION_AND_ISSUE, ISSUE } from '../item/formats'
import { issueItemKey } from '../item/IssueItem'
import { LayoutList, type LayoutListProps } from '../lists/LayoutList'
import { type EditionChoice, EditionListItem } from './EditionListItem'
import { loadIssues } from './lazyIssues'

type Item = Edition | Issue
type Level = { items: readonly Item[]; parent?: Edition }

type EditionListProps = EditionChoice &
  Omit<LayoutListProps<Item>, 'data' | 'keyExtractor' | 'renderItem' | 'aspectRatio'> & {
    /** At the start only. */
    edition: Edition
    issueCallbacks?: IssueCallbacks
    /** Also in small cells. */
    showHighRes?: boolean
  }

export function EditionList({
  edition: root,
  issueCallbacks,
  showHighRes,
  onFavoritePress,
  isSelected,
  onlyGroup = false,
  ...props
}: EditionListProps) {
  const aspectRatio = useContext(AspectRatioContext)
  const [{ items, parent }, setLevel] = useState<Level>(() => ({ items: root.getGroup() }))
  /** The edition whose issues are shown. */
  const opened = useRef('')

  const open = async (edition: Edition) => {
    if (edition.getGroup().length > 0) return setLevel({ items: edition.getGroup(), parent: edition })
    if (onlyGroup) return
    const showIssues = () => setLevel({ items: edition.getIssues(), parent: edition })
    opened.current = edition.getName()
    showIssues()
    const hasMore = await loadIssues(edition, root)
    if (hasMore && opened.current === edition.getName()) showIssues()
  }
  const goBack = () => {
    const level = parent && EditionsHelper.getPreviousLevel(root, parent)
    opened.current = level?.parent?.getName() ?? ''
    setLevel(level ?? { items: root.getGroup() })
  }

  return (
    <LayoutList<Item>
      {...props}
      aspectRatio={aspectRatio}
      data={parent ? [parent, ...items] : items}
      keyExtractor={(item, index) =>
        item instanceof Edition ? editionItemKey(item, index) : issueItemKey(item, index)
      }
      renderItem={({ item, size }) => (
        <EditionListItem
          item={item}
          size={size}
          parent={parent}
          issueCallbacks={issueCallbacks}
          onItemPress={open}
          onBackPress={goBack}
          showHighRes={showHighRes}
          onFavoritePress={onFavoritePress}
          isSelected={isSelected}
          onlyGroup={onlyGroup}
          singleIssueLabelFormat={topFormat(root, item)}
        />
      )}
    />
  )
}

const editionItemKey = (edition: Edition, index: number) => `${edition.getName()}_${index}`

/** Issues of the paper's first edition say their date alone. */
function topFormat(root: Edition, item: Item): string {
  if (!root.isMain()) return EDITION_AND_ISSUE
  const first = root.getGroup()[0]
  const isOther = first && item instanceof Edition && item.getName() !== first.getName()
  return isOther ? EDITION_AND_ISSUE : ISSUE
}
