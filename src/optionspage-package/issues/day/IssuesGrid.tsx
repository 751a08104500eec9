/** Issues of a day as a grid of cards, with a place at its end to add more. */
import type { ReactNode } from 'react'
import { StyleSheet, View } from 'react-native'
import type { IssueCallbacks } from '../../container/ContainerProps'
import type { Issue } from '../../editions/Issue'
import { MAX_SCREEN_WIDTH } from '../../style/commonStyles'
import { IssueCardItem } from '../item/IssueCardItem'
import { type Size, useMeasuredSize } from '../useMeasuredSize'
import { Grid } from './Grid'

export type IssueEntry = {
  issue: Issue
  /** What its badge says. */
  label: string
}

type IssuesGridProps = {
  data: readonly IssueEntry[]
  issueCallbacks?: IssueCallbacks
  issueSize?: Size
  /** For adding more. */
  EmptyComponent?: ReactNode
}

/** An empty grid that is narrower has no cells: what adds the first one is a strip then. */
const MIN_WIDTH_FOR_CELL = 450
const ADD = 'add'

export function IssuesGrid({
  data,
  issueCallbacks,
  issueSize = { width: 150, height: 200 },
  EmptyComponent,
}: IssuesGridProps) {
  const [area, onLayout] = useMeasuredSize()
  const isInCell = data.length > 0 || (area?.width ?? 0) >= MIN_WIDTH_FOR_CELL
  const cells: (IssueEntry | typeof ADD)[] = EmptyComponent && isInCell ? [...data, ADD] : [...data]
  return (
    <View style={styles.area} onLayout={onLayout}>
      {area && (
        <>
          <Grid
            data={cells}
            baseItemSize={issueSize}
            renderItem={cell =>
              cell === ADD ? (
                EmptyComponent
              ) : (
                <IssueCardItem
                  item={cell.issue}
                  showHighRes
                  issueCallbacks={issueCallbacks}
                  textFormat={cell.label}
                  style={styles.card}
                />
              )
            }
          />
          {EmptyComponent && !isInCell && <View style={styles.strip}>{EmptyComponent}</View>}
        </>
      )}
    </View>
  )
}

const styles = StyleSheet.create({
  area: { width: '100%', maxWidth: MAX_SCREEN_WIDTH },
  /** The grid has its own gaps. */
  card: { marginHorizontal: 0 },
  strip: { height: 50, marginBottom: 30 },
})
