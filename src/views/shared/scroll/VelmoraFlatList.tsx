import type { Ref } from 'react'
import { FlatList, type FlatListProps } from 'react-native'

/** The app's list: it ends without a glow or a bounce. */
export function VelmoraFlatList<Item>(props: FlatListProps<Item> & { ref?: Ref<FlatList<Item>> }) {
  return <FlatList overScrollMode="never" {...props} />
}

VelmoraFlatList.displayName = 'FlatList'
