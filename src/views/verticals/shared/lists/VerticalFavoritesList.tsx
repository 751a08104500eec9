/** All that the reader has kept of one listing. It follows what he keeps and removes elsewhere. */

import { type ReactNode, useEffect, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { EventRegister } from '../../../../lib/core/EventRegister'
import { strings } from '../../../../lib/core/Services'
import type { VerticalConfig } from '../../../../lib/verticals/VerticalConfig'
import type { TextName } from '../../../../locale/english'
import { Css } from '../../../shared/css/Css'
import { EmptyComponent } from '../../../shared/input/EmptyComponent'
import { VelmoraFlatList } from '../../../shared/scroll/VelmoraFlatList'
import { inkOf } from '../inkOf'
import { TotalBanner } from './TotalBanner'

type VerticalFavoritesListProps<Item extends object> = {
  searchVerticalManager: VerticalConfig<Item>
  color: string
  renderItem: (item: Item) => ReactNode
  onEmptyPress: () => void
  totalKey?: TextName
}

/**
 * The store's event drives what is shown. With two favorites, one removed elsewhere takes the
 * banner from 2 to 1; when the last one goes, the message replaces both banner and rows.
 */
export function VerticalFavoritesList<Item extends object>({
  searchVerticalManager: store,
  color,
  renderItem,
  onEmptyPress,
  totalKey,
}: VerticalFavoritesListProps<Item>) {
  Css.use()
  // Passed as a function, so the store is read on the first render only and not at each later one.
  const [items, setItems] = useState(() => store.getFavorites())
  useEffect(() => {
    // The whole list is read anew instead of being patched, so its order stays that of the store.
    // It has to be another array than before, since React skips an update to the identical value.
    const listener = EventRegister.on(store.favoriteEvent, () => setItems(store.getFavorites()))
    // Without this a closed list would still be called, and another `store` would leave the
    // listener of the former one behind.
    return () => EventRegister.rm(listener)
  }, [store])

  return (
    <View style={[styles.full, { backgroundColor: Css.getDefaultBackgroundColor() }]}>
      {items.length === 0 ? (
        <EmptyComponent
          enableIcon
          color={inkOf(color)}
          message={strings('msg_empty_favorites')}
          onPress={onEmptyPress}
        />
      ) : (
        <>
          {totalKey && <TotalBanner color={color} totalKey={totalKey} total={items.length} />}
          <VelmoraFlatList
            data={items}
            keyExtractor={item => store.favoriteKey(item)}
            renderItem={({ item }) => <>{renderItem(item)}</>}
          />
        </>
      )}
    </View>
  )
}

const styles = StyleSheet.create({ full: { flex: 1 } })
