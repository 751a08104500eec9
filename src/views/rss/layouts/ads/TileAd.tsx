/** An advertisement of a network among the tiles. */
import { memo } from 'react'
import { StyleSheet } from 'react-native'
import { OnceSeen } from '../../../../host/animation/OnceSeen'
import { getAdsConfig } from '../../../../lib/ads/AdsConfig'
import { AdsHelper } from '../../../../lib/ads/AdsHelper'
import type { ArticleAdConfig } from '../../../../lib/news/content/Article'
import { Css } from '../../../shared/css/Css'
import type { ChangeContainerStyle } from '../grid/ItemBox'
import { TileParent } from '../tiles/TileParent'

/**
 * Shared with CardNativeAd. itemID is what the callback gets to tell which cell to change; index
 * goes to the network's component.
 */
export type NativeAdProps = {
  item: ArticleAdConfig
  backgroundColor?: string
  index?: number
  itemID: number
  changeContainerStyleCallback?: ChangeContainerStyle
}
type TileAdProps = NativeAdProps & { grid: boolean; realSize: { width: number; height: number } }

/** Around one that looks like the tiles beside it. */
const GRID_MARGIN = 6

/** One that fails keeps its place in the grid, in the list it gives it up once nobody sees that. */
export const TileAd = memo((props: TileAdProps) => {
  const { item, grid, index, itemID, realSize, changeContainerStyleCallback } = props
  Css.use()
  const { id: unitId, provider, targeting, width, height } = item
  // Nativo fills the cell, so it gets the cell's size: 180 by 180 becomes 174 by 174 in the grid
  // and stays 180 by 180 in the list. Other networks get the size the item asks for.
  const isNativo = getAdsConfig().useNativo(provider)
  const margin = grid ? GRID_MARGIN : 0
  const ad = AdsHelper.getNativeAdComponent({
    ...{ unitId, provider, targeting, index, grid },
    width: isNativo ? realSize.width - margin : width,
    height: isNativo ? realSize.height - margin : height,
    // Reported without a style, in contrast to a failure in the list, which sends height 0.
    onAdLoaded: () => changeContainerStyleCallback?.(itemID),
    onAdFailed() {
      if (!grid) changeContainerStyleCallback?.(itemID, { height: 0 })
    },
  })
  // Nativo's layouts for rows and tiles bring a TileParent of their own, so one here would be a
  // second frame around them.
  if (isNativo) return <OnceSeen style={styles.full}>{ad}</OnceSeen>

  // The paper's classes come first, then the colour passed in. With neither, a row in the list
  // takes its colour by index like its neighbours, and a tile in the grid gets none.
  const ownColor = Css.getStyleObjByCssClasses(['tile-ad', 'tile-native-ad']).backgroundColor
  const bgColor = (ownColor ?? props.backgroundColor) as string | undefined
  return (
    <TileParent index={index} bgColor={bgColor} bgColorByIndex={!grid && !bgColor} enableBorderEffect={grid}>
      <OnceSeen style={styles.centred}>{ad}</OnceSeen>
    </TileParent>
  )
})

const styles = StyleSheet.create({
  full: { flex: 1 },
  centred: { flex: 1, alignItems: 'center', justifyContent: 'center' },
})
