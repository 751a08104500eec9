/** What readers see of each kind of item, and where a press on it leads. */
import type { ComponentType, ReactNode } from 'react'
import type { Article } from '../../../lib/news/content/Article'
import { isLow, type Kind } from '../../../lib/news/content/kinds'
import { type AdCardPlace, type AdTilePlace, adCard, adTile } from '../layouts/ads/adOf'
import { Card, type CardProps } from '../layouts/cards/Card'
import { CardDailymotion } from '../layouts/cards/CardDailymotion'
import { CardEpaper } from '../layouts/cards/CardEpaper'
import { CardHalfbox } from '../layouts/cards/CardHalfbox'
import { CardSchedule } from '../layouts/cards/CardSchedule'
import { TileEpaper } from '../layouts/tiles/TileEpaper'
import { TileGridImage } from '../layouts/tiles/TileGridImage'
import { TileHalfbox } from '../layouts/tiles/TileHalfbox'
import { TileList } from '../layouts/tiles/TileList'
import { TileListHalfbox } from '../layouts/tiles/TileListHalfbox'
import { TileNoImage } from '../layouts/tiles/TileNoImage'
import * as presses from './presses'

export type CardPlace = AdCardPlace & { onPress?: () => void }

type ItemView = {
  /** In the grid and in the list. `viewOf` knows what is too low for it. */
  tile: (item: Article, place: AdTilePlace) => ReactNode
  card: (item: Article, place: CardPlace) => ReactNode
  /** Where the item itself names nothing else. What has none can't be pressed. */
  press?: presses.Press
}

const story: ItemView = { tile: textTile, card: cardOf(Card), press: presses.openArticle }
const strip: ItemView = { tile: stripTile, card: cardOf(CardHalfbox), press: presses.openCategoryOfTitle }

export const ITEM_VIEWS: Record<Kind, ItemView> = {
  story,
  gallery: { ...story, press: presses.openPhotographs },
  clip: story,
  live: { ...story, card: cardOf(CardDailymotion) },
  event: { ...story, card: cardOf(CardSchedule) },
  strip,
  link: { ...story, tile: linkTile, press: presses.openCategoryOfTitle },
  block: { ...story, press: presses.openPageOfByline },
  edition: { tile: editionTile, card: cardOf(CardEpaper), press: presses.openEdition },
  advertisement: { tile: adTile, card: adCard },
}

/** How an item is drawn in a list of so many columns. */
export function viewOf(item: Article, columns: number): Pick<ItemView, 'tile' | 'card'> {
  return item.kind !== 'advertisement' && isLow(item, columns) ? strip : ITEM_VIEWS[item.kind]
}

function cardOf(CardOfKind: ComponentType<CardProps>): ItemView['card'] {
  return (item, { onPress }) => <CardOfKind item={item} onPress={onPress} />
}

function textTile(item: Article, { grid }: AdTilePlace): ReactNode {
  if (!grid && !item.isHighlightedBox) return <TileList item={item} />
  return item.image ? <TileGridImage item={item} grid={grid} /> : <TileNoImage item={item} grid={grid} />
}

function stripTile(item: Article, { grid }: AdTilePlace): ReactNode {
  return grid ? <TileHalfbox item={item} /> : <TileListHalfbox item={item} />
}

function linkTile(item: Article, place: AdTilePlace): ReactNode {
  return isLowInList(item) && !place.grid ? stripTile(item, place) : textTile(item, place)
}

function editionTile(item: Article, place: AdTilePlace): ReactNode {
  return item.isHighlightedBox ? textTile(item, place) : <TileEpaper item={item} grid={place.grid} />
}

/** A link with a picture needs no more there than a strip. */
export const isLowInList = ({ kind, image }: Article): boolean => kind === 'link' && image !== ''
