/** A list of issues. Where they are of several editions, each says of which. */
import { useContext } from 'react'
import type { StyleProp, ViewStyle } from 'react-native'
import type { IssueCallbacks } from '../../container/ContainerProps'
import type { Issue } from '../../editions/Issue'
import { AspectRatioContext } from '../AspectRatioContext'
import { EDITION_AND_ISSUE } from '../item/formats'
import { IssueCardItem } from '../item/IssueCardItem'
import { IssueFlatItem } from '../item/IssueFlatItem'
import { issueItemKey } from '../item/IssueItem'
import { LayoutList } from './LayoutList'
import { List, type OwnListProps } from './List'
import type { Row } from './rows'
import { THUMBNAIL_HR_THRESHOLD } from './sizes'

/**
 * The props left out are those that the list sets itself, from `issues` and its two kinds of
 * items.
 */
type IssueListProps = Omit<
  OwnListProps<Issue>,
  'data' | 'keyExtractor' | 'renderItem' | 'renderVerticalItem' | 'renderHorizontalItem'
> & {
  issues: readonly Issue[]
  issueCallbacks?: IssueCallbacks
  /** Gives the cells their size. Without it `itemSize` does. */
  useLayoutList?: boolean
  itemStyle?: StyleProp<ViewStyle>
  /** Also in small cells. */
  showHighRes?: boolean
  issueLabelFormat?: string
}

/**
 * `formatFor` runs only where no format is given, and needs `issues` to be taken out before it.
 */
export function IssueList({
  issues,
  issueCallbacks,
  useLayoutList = true,
  itemStyle,
  showHighRes = false,
  issueLabelFormat = formatFor(issues),
  ...props
}: IssueListProps) {
  const aspectRatio = useContext(AspectRatioContext)
  // `size` is that of the cell. With an aspect ratio of 0.7 a cell 260 high is 182 wide, and sharp
  // since 260 is above 200. In an area 126 wide it shrinks to 180 high and gets the small picture,
  // unless `showHighRes` asks for more.
  const propsOf = ({ item, size }: Row<Issue>) => ({
    item,
    issueCallbacks,
    style: itemStyle,
    textFormat: issueLabelFormat,
    showHighRes: showHighRes || (size?.height ?? 0) > THUMBNAIL_HR_THRESHOLD,
  })
  const rows = {
    data: issues,
    keyExtractor: issueItemKey,
    renderVerticalItem: (row: Row<Issue>) => <IssueCardItem {...propsOf(row)} />,
    renderHorizontalItem: (row: Row<Issue>) => <IssueFlatItem {...propsOf(row)} />,
  }
  if (!useLayoutList) return <List {...props} {...rows} />
  // `LayoutList` reckons the size of cells from its own measured area, and the style of the
  // container belongs to `List` alone, so neither may go on.
  const { itemSize: _, listContainerStyle: __, ...others } = props
  return <LayoutList {...others} {...rows} aspectRatio={aspectRatio} />
}

/**
 * Compares each label with the first. An empty list or a single issue isn't mixed, and `undefined`
 * lets `IssueItem` fall back to its own format.
 */
function formatFor([first, ...others]: readonly Issue[]): string | undefined {
  const isMixed = others.some(issue => issue.getEditionLabel() !== first?.getEditionLabel())
  return isMixed ? EDITION_AND_ISSUE : undefined
}
