/** The place of one item in a list. What it holds can change the place's style without a new list, once nobody sees it. */
import { type ReactNode, useCallback, useEffect, useEffectEvent, useRef, useState } from 'react'
import { type StyleProp, View, type ViewInstance, type ViewStyle } from 'react-native'
import { whenUnseen } from '../../../../host/animation/inView'
import type { Article } from '../../../../lib/news/content/Article'
import type { KeptTile } from '../scroll/KeptTile'

/** Without a style the place stays as it is. */
export type ChangeContainerStyle = (itemID: number, style?: ViewStyle) => void

/** It counts for these news: with others the item has its place again. */
export type ChangedPlace = { style: ViewStyle; news?: readonly Article[] }

type ItemBoxProps = {
  style: StyleProp<ViewStyle>
  /** The changes in a list so far, by its items' places: an advertisement that failed leaves no gap when it comes back into view. */
  changes: Map<string, ChangedPlace>
  onChange?: () => void
  news?: readonly Article[]
  /** The item and where it stands. */
  place: string
  item: Article
  kept: KeptTile
  children: (changeStyle: ChangeContainerStyle) => ReactNode
}

export function ItemBox({ style, changes, onChange, news, place, item, kept, children }: ItemBoxProps) {
  const box = useRef<ViewInstance>(null)
  const [changed, setChanged] = useState(changes.get(place))
  const endWait = useRef<() => void>(undefined)

  const change = useEffectEvent((style?: ViewStyle) => {
    const next = style && { style, news }
    if (next) changes.set(place, next)
    else changes.delete(place)
    setChanged(next)
    onChange?.()
  })
  /** In view it would move the stories under the reader's finger. */
  const changeUnseen = useEffectEvent((style?: ViewStyle) => {
    endWait.current?.()
    endWait.current =
      box.current && (style || changed) ? whenUnseen(box.current, () => change(style)) : undefined
  })
  const [changeStyle] = useState((): ChangeContainerStyle => (_itemID, style) => changeUnseen(style))
  useEffect(() => {
    if (changed && changed.news !== news) changeUnseen()
  }, [changed, news])
  useEffect(() => () => endWait.current?.(), [])

  const { feedId, kind } = item
  // Nobody reads on at an advertisement.
  const register = useCallback(
    (view: ViewInstance | null) => {
      box.current = view
      return kind === 'advertisement' ? undefined : kept.register(feedId, view)
    },
    [kept, feedId, kind],
  )
  return (
    <View ref={register} style={[style, changed && [changed.style, { padding: 0, overflow: 'hidden' }]]}>
      {!changed && children(changeStyle)}
    </View>
  )
}
