/** Tells whether an item is saved, and follows what becomes of that. */
import { useEffect, useEffectEvent, useState } from 'react'
import type { AppEventName } from '../../../../lib/core/AppEvents'
import { EventRegister } from '../../../../lib/core/EventRegister'
import { getRssFavoritesConfig } from '../../../../lib/news/index/RssFavoritesConfig'
import { Css } from '../../../shared/css/Css'
import { ImageIconChooser } from '../../../shared/icon/ImageIconChooser'
import { type IconStyle, VelmoraIconType } from '../../../shared/icon/VelmoraIcon'

type IconFavoriteProps<Item> = {
  item: Item
  isFavoriteChecker: (item: Item) => boolean
  /** An item was saved or removed. */
  toggleFavoritesEventName?: AppEventName
  /** Whether it was this one; without it any may have been. */
  eventToggleItemChecker?: (item: Item, payload: unknown) => boolean
  /** None is saved any more. */
  clearFavoritesEventName?: AppEventName
  size?: number
  color?: string
  style?: IconStyle
}

const SIZE_IN_MENU = 27

export function IconFavorite<Item>({
  item,
  isFavoriteChecker,
  toggleFavoritesEventName,
  eventToggleItemChecker = () => true,
  clearFavoritesEventName,
  size = SIZE_IN_MENU,
  color,
  style,
}: IconFavoriteProps<Item>) {
  // The answer is kept together with the item it was given for, so that one about a former item
  // can be told apart and is not shown for the present one.
  const [checked, setChecked] = useState({ item, isFavorite: isFavoriteChecker(item) })
  // A list may give its place to another item.
  const isFavorite = checked.item === item ? checked.isFavorite : isFavoriteChecker(item)

  // An effect event sees the item and checkers of the latest render, so the effect below need not
  // subscribe again when they change.
  const onToggle = useEffectEvent((payload: unknown) => {
    // The checker is asked again instead of the old answer being reversed, so an event that comes
    // twice does no harm.
    if (eventToggleItemChecker(item, payload)) setChecked({ item, isFavorite: isFavoriteChecker(item) })
  })
  // Needs no question to the checker, since after clearing the answer is no for whatever item is
  // shown.
  const onClear = useEffectEvent(() => setChecked({ item, isFavorite: false }))
  useEffect(() => {
    const listeners = [
      toggleFavoritesEventName && EventRegister.on(toggleFavoritesEventName, payload => onToggle(payload)),
      clearFavoritesEventName && EventRegister.on(clearFavoritesEventName, () => onClear()),
    ]
    return () => {
      for (const listener of listeners) EventRegister.rm(listener)
    }
  }, [toggleFavoritesEventName, clearFavoritesEventName])

  // The outlined form is found by its name alone: 'heart' would become 'heart-outline'. A
  // configured icon therefore needs a twin of that name in the Material Community font.
  const icon = getRssFavoritesConfig().getIcon()
  return (
    <Css classes={['icon-favorite']}>
      <ImageIconChooser
        type={VelmoraIconType.MATERIAL_COMMUNITY_ICONS}
        name={isFavorite ? icon : `${icon}-outline`}
        style={[{ fontSize: size, color }, style]}
      />
    </Css>
  )
}
