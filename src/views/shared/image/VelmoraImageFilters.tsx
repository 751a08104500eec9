/** Draws its children through colour filters. */
import type { ComponentType, ReactNode } from 'react'
import { View, type ViewProps } from 'react-native'
import { type ColorMatrix, filterOf } from '../../../host/images/colorMatrix'
import { FILTERS, type FilterList, matrixOf } from './colorFilters'

export { FILTERS }

/** Without filters there is no view around the children. */
export function VelmoraImageFilters({
  filters,
  children,
  ...props
}: ViewProps & { filters?: FilterList; children?: ReactNode }) {
  if (!Array.isArray(filters) || filters.length === 0) return children
  return (
    <MatrixView {...props} matrix={matrixOf(filters)}>
      {children}
    </MatrixView>
  )
}

type FilterView = ComponentType<ViewProps & { matrix?: ColorMatrix; params?: readonly unknown[] }>

const filterViews = new Map<string, FilterView>(
  Object.values(FILTERS).map(filter => [
    filter,
    filter === FILTERS.COLORMATRIX
      ? MatrixView
      : ({ params, ...props }) => <MatrixView {...props} matrix={matrixOf([{ filter, params }])} />,
  ]),
)

/** The view that draws through this one filter, with its parameters as `params`; "colormatrix" takes a `matrix`. */
export const getFilterComponent = (name: string): FilterView | undefined => filterViews.get(name)

function MatrixView({ matrix, style, ...props }: ViewProps & { matrix?: ColorMatrix }) {
  return <View {...props} style={[style, matrix && { filter: filterOf(matrix) }]} />
}
