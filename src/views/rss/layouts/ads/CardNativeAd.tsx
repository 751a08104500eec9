/** An advertisement of a network among the cards. One that fails gives up its place. */
import { memo, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { getAdsConfig } from '../../../../lib/ads/AdsConfig'
import { AdsHelper } from '../../../../lib/ads/AdsHelper'
import { Css } from '../../../shared/css/Css'
import { CardParent } from '../cards/CardParent'
import { NATIVO_CARD_HEIGHT } from './nativo/measures'
import type { NativeAdProps } from './TileAd'

export const CardNativeAd = memo((props: NativeAdProps) => {
  const { item, index, itemID, backgroundColor, changeContainerStyleCallback } = props
  const [isHidden, setHidden] = useState(false)
  if (isHidden) return null

  const { id: unitId, provider, targeting, width, height } = item
  const ad = AdsHelper.getNativeAdComponent({
    ...{ unitId, provider, targeting, index, width, height },
    card: true,
    onAdFailed() {
      changeContainerStyleCallback?.(itemID, { height: 0 })
      setHidden(true)
    },
  })
  if (getAdsConfig().useNativo(provider)) {
    return <CardParent style={{ height: NATIVO_CARD_HEIGHT }}>{ad}</CardParent>
  }
  return (
    <CardParent>
      <Css classes={['card-ad', 'card-native-ad']}>
        <View style={[styles.centred, { backgroundColor }]}>{ad}</View>
      </Css>
    </CardParent>
  )
})

const styles = StyleSheet.create({ centred: { flex: 1, alignItems: 'center', justifyContent: 'center' } })
