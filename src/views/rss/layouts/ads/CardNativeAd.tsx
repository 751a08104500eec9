/** An advertisement of a network among the cards. One that fails gives up its place once nobody sees that. */
import { memo } from 'react'
import { StyleSheet } from 'react-native'
import { OnceSeen } from '../../../../host/animation/OnceSeen'
import { getAdsConfig } from '../../../../lib/ads/AdsConfig'
import { AdsHelper } from '../../../../lib/ads/AdsHelper'
import { Css } from '../../../shared/css/Css'
import { CardParent } from '../cards/CardParent'
import { NATIVO_CARD_HEIGHT } from './nativo/measures'
import type { NativeAdProps } from './TileAd'

/**
 * Needs item.height before the advertisement is there. memo skips a redraw only while all props
 * stay identical, so a parent passing a new callback each time draws this again.
 */
export const CardNativeAd = memo((props: NativeAdProps) => {
  const { item, index, itemID, backgroundColor, changeContainerStyleCallback } = props

  const { id: unitId, provider, targeting, width, height } = item
  const ad = AdsHelper.getNativeAdComponent({
    ...{ unitId, provider, targeting, index, width, height },
    card: true,
    onAdLoaded: () => changeContainerStyleCallback?.(itemID),
    // Height 0 asks the container to fold this card, while a loaded advertisement is reported
    // without a style. A card drawn without the callback keeps its place.
    onAdFailed: () => changeContainerStyleCallback?.(itemID, { height: 0 }),
  })
  // Nativo's own template draws the whole card 550 points high, so the frame takes that height and
  // ignores item.height.
  if (getAdsConfig().useNativo(provider)) {
    return (
      <CardParent style={{ height: NATIVO_CARD_HEIGHT }}>
        <OnceSeen style={styles.full}>{ad}</OnceSeen>
      </CardParent>
    )
  }
  // minHeight holds the room before OnceSeen adds the content: with 250, the cards below don't
  // move when it comes, and a higher one can still grow.
  return (
    <CardParent>
      <Css classes={['card-ad', 'card-native-ad']}>
        <OnceSeen style={[styles.centred, { backgroundColor, minHeight: height }]}>{ad}</OnceSeen>
      </Css>
    </CardParent>
  )
})

const styles = StyleSheet.create({
  full: { flex: 1 },
  centred: { flex: 1, alignItems: 'center', justifyContent: 'center' },
})
