/** The editions of a paper, one level of their tree at a time. */
import { useIsFocused } from '@react-navigation/native'
import { useContext, useEffect, useState } from 'react'
import { useBackToClose } from '../../../views/shared/useBackToClose'
import type { IssueCallbacks } from '../../container/ContainerProps'
import { Edition } from '../../editions/Edition'
import { EditionsHelper } from '../../editions/EditionsHelper'
import type { Issue } from '../../editions/Issue'
import { EscapeKey } from '../../navigation/drawer/EscapeKey'
import { AspectRatioContext } from '../AspectRatioContext'
import { EDITION_AND_ISSUE, ISSUE } from '../item/formats'
import { issueItemKey } from '../item/IssueItem'
import { LayoutList, type LayoutListProps } from '../lists/LayoutList'
import type { ListPlace } from '../lists/rows'
import { type EditionChoice, EditionListItem } from './EditionListItem'
import { loadIssues } from './lazyIssues'

type Item = Edition | Issue

type EditionListProps = EditionChoice &
  Omit<LayoutListProps<Item>, 'data' | 'keyExtractor' | 'renderItem' | 'aspectRatio'> & {
    edition: Edition
    issueCallbacks?: IssueCallbacks
    /** Also in small cells. */
    showHighRes?: boolean
  }

/**
 * `parent` is the open edition, undefined at the top. `open` and `goBack` only change it; the
 * items, the place in the list and the handling of Back follow from it at the next drawing. Below
 * the top the open edition itself is the first item, which becomes the way back.
 */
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
  const [parent, setParent] = useParent(root)
  // One place object for each level, kept over all drawings, so that a level shown again gets the
  // same object back.
  const [places] = useState(() => new Map<string, ListPlace>())
  const place = places.get(levelOf(parent)) ?? { list: levelOf(parent), firstInView: 0 }
  places.set(place.list, place)
  const open = (edition: Edition) => {
    // Where only folders open, a press on an edition without a group does nothing.
    if (edition.getGroup().length === 0 && onlyGroup) return
    // An opened level starts at its top again. Going back deletes nothing, so the level above is
    // found where it was left.
    places.delete(levelOf(edition))
    setParent(edition)
  }
  // Without a level above, this sets undefined, which is the top.
  const goBack = () => setParent(parent && EditionsHelper.getPreviousLevel(root, parent)?.parent)
  // Tabs out of view stay drawn. Among the favourites Back closes their window.
  const takesBack = useIsFocused() && parent !== undefined && !onlyGroup
  useBackToClose(takesBack, goBack)
  const items: readonly Item[] = itemsOf(parent ?? root, !parent)

  return (
    <>
      {takesBack && <EscapeKey of="folder" onPress={goBack} />}
      <LayoutList<Item>
        {...props}
        aspectRatio={aspectRatio}
        place={place}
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
    </>
  )
}

/** A folder's editions, else the issues. */
const itemsOf = (edition: Edition, isRoot: boolean): readonly Item[] =>
  isRoot || edition.getGroup().length > 0 ? edition.getGroup() : edition.getIssues()

/** The edition whose content is shown: none at the top. The newer one takes its place once all its issues are there. */
function useParent(root: Edition) {
  // `parent` can come from an older tree than `root`. It stays in view while the issues of its
  // counterpart in the new tree load, then that one replaces it.
  const [parent, setParent] = useState<Edition>()
  const [, redraw] = useState({})
  // After a refresh the tree can consist of new objects, so the edition is looked up by name and
  // label, not by identity.
  const current = parent && findAgain(root, parent)
  useEffect(() => {
    let isWanted = true
    // Setting the same edition again draws nothing new in React. The fresh object makes it draw
    // when `loadIssues` answers that there is more.
    const show = (hasMore: boolean) => {
      if (!isWanted) return
      setParent(current)
      if (hasMore) redraw({})
    }
    if (current) loadIssues(current, root).then(show)
    else show(false)
    // An answer that comes after the tree or the edition has changed is dropped, else it would
    // bring back a level that was left.
    return () => {
      isWanted = false
    }
  }, [root, current])
  // An edition that is gone from the new tree counts as closed at once, before the effect has
  // cleared it.
  return [current && parent, setParent] as const
}

/** Days of an archive have their edition's name in common. */
const levelOf = (edition?: Edition) => (edition ? `${edition.getName()} ${edition.getLabel()}` : '')

/**
 * Depth first: a child is compared before its own group is searched. The root itself is never
 * found.
 */
function findAgain(root: Edition, edition: Edition): Edition | undefined {
  for (const child of root.getGroup()) {
    if (levelOf(child) === levelOf(edition)) return child
    const found = findAgain(child, edition)
    if (found) return found
  }
  return undefined
}

/**
 * The index keeps editions of the same name apart.
 */
const editionItemKey = (edition: Edition, index: number) => `${edition.getName()}_${index}`

/** Issues of the paper's first edition say their date alone. */
function topFormat(root: Edition, item: Item): string {
  // Under a main root only editions named other than the first one add their name to the date.
  // With no editions, the date alone is used.
  if (!root.isMain()) return EDITION_AND_ISSUE
  const first = root.getGroup()[0]
  const isOther = first && item instanceof Edition && item.getName() !== first.getName()
  return isOther ? EDITION_AND_ISSUE : ISSUE
}
