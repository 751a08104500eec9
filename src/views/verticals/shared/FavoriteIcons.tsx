/** The two small buttons of each listed thing: to hand it on, and to keep it. */
import type { StyleProp, ViewStyle } from 'react-native'
import { strings } from '../../../lib/core/Services'
import type { VerticalConfig } from '../../../lib/verticals/VerticalConfig'
import { IconFavorite } from '../../rss/layouts/header/IconFavorite'
import { IconTile } from '../../rss/layouts/header/IconTile'
import { VelmoraIcon, VelmoraIconType } from '../../shared/icon/VelmoraIcon'
import { shareLink } from '../../shared/links/shareLink'
import { useRedrawAfter } from '../../shared/useRedrawAfter'
import { inkOf } from './inkOf'

type FavoriteIconsProps<Item extends object> = {
  item: Item
  manager: VerticalConfig<Item>
  /** Tells one item from others of its kind. */
  idKey: keyof Item
  /** What is handed on. */
  link: { url: string; text: string }
  color: string
  availableSpace?: number
  border?: boolean
  style?: StyleProp<ViewStyle>
}

/**
 * Whether the item is kept is known to the manager alone; this component reads it while drawing
 * and stores no copy. Titles, icons and presses go to IconTile as a list, share first and
 * favourite second.
 */
export function FavoriteIcons<Item extends object>({
  item,
  manager,
  idKey,
  link,
  color,
  availableSpace = 5,
  border,
  style,
}: FavoriteIconsProps<Item>) {
  // The title below changes between saving and removing. Without a redraw after the manager's
  // event it would still offer what has just been done.
  useRedrawAfter(manager.favoriteEvent)
  const isFavorite = manager.favoriteIsStored(item)
  return (
    <IconTile
      item={item}
      tintColor={inkOf(color)}
      availableSpace={availableSpace}
      border={border}
      parentStyle={style}
      icons={[
        {
          title: strings('action_share'),
          component: look => <VelmoraIcon type={VelmoraIconType.MATERIAL_ICONS} name="share" style={look} />,
          // The promise is dropped on purpose: the press does not wait for the sharing to end.
          onPress: () => void shareLink(link),
        },
        {
          title: strings(isFavorite ? 'action_remove_from_favorites' : 'action_save_for_later'),
          // Items are matched by their idKey and not as objects. With the key 'id', a toggled job
          // with id 7 matches another copy of it with id 7, while one with id 8 does not. The
          // comparison is strict, so the number 7 and the text '7' differ.
          component: look => (
            <IconFavorite
              item={item}
              size={20}
              style={look}
              isFavoriteChecker={item => manager.favoriteIsStored(item)}
              toggleFavoritesEventName={manager.favoriteEvent}
              eventToggleItemChecker={(item, toggled) => (toggled as Item)[idKey] === item[idKey]}
            />
          ),
          // The press changes the manager's store and nothing here; the new title comes with the
          // redraw after favoriteEvent.
          onPress: item => manager.toggleFavorite(item),
        },
      ]}
    />
  )
}
