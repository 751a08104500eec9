/** The small icons of an item of the news: how they look, what they are called, and what a press on them does. */
import type { ReactNode } from 'react'
import { strings } from '../../../../lib/core/Services'
import { NavigationService, type Navigator } from '../../../../lib/navigation/NavigationService'
import { openPrintedEdition } from '../../../../lib/navigation/sides'
import type { Article } from '../../../../lib/news/content/Article'
import {
  ACTION_LINK_TO_CATEGORY,
  ACTION_LOAD_EXTERNAL_URL,
  ACTION_OPEN_E_EDITION,
  ACTION_OPEN_GALLERY,
  ACTION_SAVE_FOR_LATER,
  ACTION_SHARE,
  type ItemAction,
} from '../../../../lib/news/content/itemActions'
import { navigateToCategory } from '../../../../lib/news/index/drawerRoutes'
import { getRssFavoritesConfig } from '../../../../lib/news/index/RssFavoritesConfig'
import { isRecord } from '../../../../lib/utils/json'
import { getAccentColor } from '../../../shared/css/accentColor'
import { type IconStyle, VelmoraIcon, VelmoraIconType } from '../../../shared/icon/VelmoraIcon'
import { shareLink } from '../../../shared/links/shareLink'
import { IconFavorite } from './IconFavorite'

/**
 * Without `icon` the sign for unknown actions is drawn, and without `getTitle` the title for
 * unknown ones is read out. An entry needs only `perform`.
 */
type IconAction = {
  /** Of an icon font. Favourites draw themselves. */
  icon?: { type: string; name: string }
  getTitle?: (action: ItemAction, tile: Article) => string
  perform: (action: ItemAction, tile: Article, navigation?: Navigator) => void
}

/**
 * The service is looked up at each call and not when this module loads, and navigate is called as
 * its method.
 */
const navigate: typeof NavigationService.default.navigate = (...to) =>
  NavigationService.default.navigate(...to)

/**
 * Look-ups go through `find`. A new action needs an entry here, and then has its look, title and
 * effect in one place.
 */
const ICON_ACTIONS: Record<string, IconAction> = {
  [ACTION_SHARE]: {
    icon: { type: VelmoraIconType.MATERIAL_ICONS, name: 'share' },
    getTitle: () => strings('action_share'),
    // Nobody waits for the sharing to end, so doAction returns while it may still be going on.
    perform: (_, { source: url, title }) => void shareLink({ url, title, text: title }),
  },
  [ACTION_SAVE_FOR_LATER]: {
    // Answers for the moment of the call. Whoever shows the title has to ask again when the
    // favourites change.
    getTitle: (_, tile) =>
      getRssFavoritesConfig().isFavorite(tile)
        ? strings('action_remove_from_favorites')
        : strings('action_save_for_later'),
    // Saves or removes, depending on the present state. The icon is not told from here but hears
    // of it through the events it listens to.
    perform: (_, tile) => getRssFavoritesConfig().toggleFavorite(tile),
  },
  [ACTION_OPEN_GALLERY]: {
    perform: (_, { gallery: items, category, title }, navigation) =>
      navigate(navigation, 'GalleryScreen', { items, category, title, caller: 'feedora' }),
  },
  [ACTION_OPEN_E_EDITION]: {
    icon: { type: VelmoraIconType.FONT_AWESOME_5, name: 'newspaper' },
    getTitle: () => strings('action_open_epaper'),
    // Takes no navigation, unlike the other actions that open a screen.
    perform: ({ issue, edition }) => openPrintedEdition({ isFromRss: true, issue, edition }),
  },
  [ACTION_LINK_TO_CATEGORY]: {
    icon: { type: VelmoraIconType.FONT_AWESOME_5, name: 'anchor' },
    // A link without a category gets an empty name, so that both the title and the navigation
    // receive a string.
    getTitle: ({ category = '' }) => strings('action_go_to_category', { anchor: category }),
    perform: ({ category = '' }, _, navigation) => navigateToCategory(navigation, category),
  },
  [ACTION_LOAD_EXTERNAL_URL]: {
    icon: { type: VelmoraIconType.FONT_AWESOME_5, name: 'link' },
    getTitle: () => strings('action_open_link'),
    perform: ({ url }, _, navigation) => navigate(navigation, 'WebScreen', { url }),
  },
}

const UNKNOWN_ICON = { type: VelmoraIconType.FONT_AWESOME_5, name: 'exclamation-circle' }

/** False for an action that this version doesn't know. */
export function doAction(
  action: ItemAction,
  { tile, navigation }: { tile: Article; navigation?: Navigator },
): boolean {
  // True means that the action has an entry here, not that its work is finished or went well.
  const known = find(action)
  known?.perform(action, tile, navigation)
  return known !== undefined
}

type IconParams = { tile: Article; style?: IconStyle; color?: string; size?: number }

/**
 * For icons of a font the colour comes last and wins over one in `style`, while the size comes
 * first and gives way to it.
 */
export function getIconAction(
  action: ItemAction,
  { tile, style, color = getAccentColor(), size }: IconParams,
): ReactNode {
  // The saved state can change while the icon is on the screen, so this one is a component that
  // listens, and not a fixed glyph.
  if (action.action === ACTION_SAVE_FOR_LATER) return <ArticleFavorite {...{ tile, style, color, size }} />
  const icon = find(action)?.icon ?? UNKNOWN_ICON
  return <VelmoraIcon {...icon} style={[{ fontSize: size }, style, { color }]} />
}

/** For those who don't see the icon. */
export function getTitleAction(action: ItemAction, { tile }: { tile: Article }): string {
  // The fallback also serves known actions without a title of their own, such as the gallery.
  return find(action)?.getTitle?.(action, tile) ?? strings('action_unknown')
}

/**
 * An event belongs to this article when its feedId is the same, so the payload need not be the
 * same object. As its type is unknown, it is checked to be a record before it is read.
 */
function ArticleFavorite({ tile, ...look }: IconParams) {
  return (
    <IconFavorite
      {...look}
      item={tile}
      isFavoriteChecker={item => getRssFavoritesConfig().isFavorite(item)}
      toggleFavoritesEventName="TOGGLE_FAVORITE"
      eventToggleItemChecker={({ feedId }, event) => isRecord(event) && event.feedId === feedId}
      clearFavoritesEventName="CLEAR_FAVORITES"
    />
  )
}

/**
 * Only the table's own keys count. A plain look-up of 'toString' would find the function that
 * every object inherits and take it for an entry.
 */
function find({ action = '' }: ItemAction): IconAction | undefined {
  return Object.hasOwn(ICON_ACTIONS, action) ? ICON_ACTIONS[action] : undefined
}
