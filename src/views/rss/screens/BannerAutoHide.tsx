/** An advertisement that takes room only while it has something to show. */
import { useState } from 'react'
import { LayoutAnimation, View } from 'react-native'
import { getAdsConfig } from '../../../lib/ads/AdsConfig'
import { type AdConfiguration, AdsHelper } from '../../../lib/ads/AdsHelper'

type BannerAutoHideProps = {
  /** What the paper has written for the category. */
  data?: string
  configuration: AdConfiguration & { onShow?: () => void; onHide?: () => void }
}

export function BannerAutoHide({ data, configuration }: BannerAutoHideProps) {
  const { onShow, onHide, ...place } = configuration
  const model = AdsHelper.getModelFromConfiguration(data, place)
  const [isShown, setShown] = useState(() => !(model?.isWeb && waitsForItself(model.url || model.unitId)))
  if (!model) return null

  const turn = (shown: boolean, tell?: () => void) => () => {
    if (shown !== isShown) {
      LayoutAnimation.configureNext(LayoutAnimation.Presets.linear)
      setShown(shown)
    }
    tell?.()
  }
  return (
    <View style={[model.isWeb && { width: '100%' }, !isShown && { height: 0, overflow: 'hidden' }]}>
      {getAdsConfig().getAdComponent(model, {
        ...place,
        onShow: turn(true, onShow),
        onHide: turn(false, onHide),
      })}
    </View>
  )
}

/** Its page tells when it has something. */
function waitsForItself(address = ''): boolean {
  return address.includes('shouldWaitForLocal=1')
}
