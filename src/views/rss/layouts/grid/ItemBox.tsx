/** The place of one item in a list. What it holds can change the place's style at once, without a new list. */
import { type ReactNode, useCallback, useState } from 'react'
import { type StyleProp, View, type ViewInstance, type ViewStyle } from 'react-native'
import type { Article } from '../../../../lib/news/content/Article'
import type { KeptTile } from '../scroll/KeptTile'

export type ChangeContainerStyle = (itemID: number, style: ViewStyle) => void

type ItemBoxProps = {
  style: StyleProp<ViewStyle>
  /** The changes in a list so far, by its items' places: an advertisement that failed leaves no gap when it comes back into view. */
  changes: Map<string, ViewStyle>
  onChange?: () => void
  /** The item and where it stands. */
  place: string
  item: Article
  kept: KeptTile
  children: (changeStyle: ChangeContainerStyle) => ReactNode
}

export function ItemBox({ style, changes, onChange, place, item, kept, children }: ItemBoxProps) {
  const [changed, setChanged] = useState(changes.get(place))
  const [changeStyle] = useState(() => (_itemID: number, change: ViewStyle) => {
    changes.set(place, change)
    setChanged(change)
    onChange?.()
  })
  const { feedId, kind } = item
  // Nobody reads on at an advertisement.
  const register = useCallback(
    (view: ViewInstance | null) => (kind === 'advertisement' ? undefined : kept.register(feedId, view)),
    [kept, feedId, kind],
  )
  return (
    <View ref={register} style={[style, changed, changed && { padding: 0, overflow: 'hidden' }]}>
      {children(changeStyle)}
    </View>
  )
}
