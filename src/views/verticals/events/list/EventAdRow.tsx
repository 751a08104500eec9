/** Advertisements between the events, and the paper's notice above them. */
import { useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { getAdsConfig } from '../../../../lib/ads/AdsConfig'
import { AdsHelper } from '../../../../lib/ads/AdsHelper'
import { VelmoraPlatformUtils } from '../../../../lib/utils/VelmoraPlatformUtils'
import type { EventAd } from '../../../../lib/verticals/events/eventSections'
import { VelmoraButton } from '../../../shared/buttons/VelmoraButton'
import { ImageComponent } from '../../../shared/image/ImageComponent'
import { ProgressCircle } from '../../../shared/progress/ProgressCircle'
import type { EventsEntry } from '../VerticalTabNavigator'

/**
 * A size may be text or a number. parseInt takes the digits in front, so "320px" gives 320. Text
 * without them gives NaN, and both NaN and 0 fall to the other value.
 */
const sizeOf = (value: string | number, otherwise: number) => Number.parseInt(String(value), 10) || otherwise

/**
 * A promotion is drawn only if it has a picture and an address as well. If either is lacking, the
 * ad unit of the entry takes the row.
 */
export function EventAdRow({ ad, entry }: { ad: EventAd; entry: EventsEntry }) {
  const { adUnitId: unitId, adFallback: fallback, adWidth, adHeight } = entry
  const width = sizeOf(adWidth, 300)
  const { promoImage, destinationUrl } = ad
  if (promoImage && destinationUrl)
    return <PromotionPicture image={promoImage} url={destinationUrl} width={width} />
  // The height of the entry counts only here, as a promotion is square. Without a component the
  // row is null, so that no empty margin of 20 stays between the events.
  const view = AdsHelper.getNativeAdComponent({ unitId, fallback, width, height: sizeOf(adHeight, 250) })
  return view ? <View style={styles.ad}>{view}</View> : null
}

/**
 * The box is as high as it is wide, and "contain" fits the whole picture into it whatever its
 * shape. Its place is therefore fixed before the picture has loaded, and the circle stands there
 * until onLoadEnd.
 */
function PromotionPicture({ image, url, width }: { image: string; url: string; width: number }) {
  const [isLoading, setLoading] = useState(true)
  return (
    <VelmoraButton
      role="link"
      aria-label={url}
      onPress={() => void VelmoraPlatformUtils.openURL(url)}
      style={[styles.ad, { width, height: width }]}
    >
      <ImageComponent
        source={image}
        resizeMode="contain"
        onLoadEnd={() => setLoading(false)}
        style={StyleSheet.absoluteFill}
      />
      {isLoading && <ProgressCircle />}
    </VelmoraButton>
  )
}

/**
 * The component is chosen by the ad event that the config names at this moment. The margin is
 * drawn only around something.
 */
export function EventNotice() {
  const ads = getAdsConfig()
  const view = ads.getAdComponent(ads.getAdEvent())
  return view ? <View style={styles.notice}>{view}</View> : null
}

const styles = StyleSheet.create({
  ad: { alignSelf: 'center', alignItems: 'center', marginVertical: 20 },
  notice: { margin: 10 },
})
