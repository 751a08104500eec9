/** The advertisement at the bottom of a screen. It takes room only while it has something to show, and some can be folded. */
import { memo, useState } from 'react'
import { LayoutAnimation, type LayoutChangeEvent, StyleSheet, View } from 'react-native'
import { getAdsConfig } from '../../../lib/ads/AdsConfig'
import { type AdConfiguration, AdsHelper } from '../../../lib/ads/AdsHelper'
import { strings } from '../../../lib/core/Services'
import { JSUtils } from '../../../lib/utils/JSUtils'
import { Css } from '../../shared/css/Css'
import { useHeld } from '../../shared/useHeld'
import { FooterAccordion } from './FooterAccordion'

type FooterBannerProps = {
  /** The screen's entry of the menu, or anything else that names an advertisement. */
  item?: { adUnitId?: string }
  configuration?: AdConfiguration
  onLayout?: (event: LayoutChangeEvent) => void
}

/** A new screen with the same advertisement keeps it as it is. */
export const FooterBanner = memo(
  Banner,
  (before, after) =>
    before.item?.adUnitId === after.item?.adUnitId &&
    !before.item === !after.item &&
    JSUtils.areEqualShallow(before.configuration ?? {}, after.configuration ?? {}),
)

function Banner({ item, configuration, onLayout }: FooterBannerProps) {
  const [isHidden, setHidden] = useState(true)
  const [isCollapsed, setCollapsed] = useState(false)
  const model = useHeld(
    item && configuration && AdsHelper.getModelFromConfiguration(item.adUnitId, configuration),
  )
  if (!model || !configuration) return null

  const backgroundColor = getAdsConfig().getBackgroundColor() ?? Css.getDefaultBackgroundColor()
  const isFolded = model.collapsable && isCollapsed
  const fold = (collapsed: boolean) => {
    LayoutAnimation.linear()
    setCollapsed(collapsed)
  }
  return (
    <View
      onLayout={onLayout}
      style={[
        { backgroundColor, height: isHidden || isFolded ? 0 : model.height },
        !!model.width && styles.centred,
      ]}
    >
      {model.collapsable && !isHidden && (
        <FooterAccordion
          label={strings('str_advertisement')}
          collapsed={isCollapsed}
          backgroundColor={backgroundColor}
          onToggle={fold}
        />
      )}
      <View style={[styles.advertisement, !!model.width && styles.centred]}>
        {getAdsConfig().getAdComponent(model, {
          ...configuration,
          onShow: () => setHidden(false),
          onHide: () => setHidden(true),
        })}
      </View>
    </View>
  )
}

const styles = StyleSheet.create({
  centred: { alignItems: 'center' },
  /** Folded it stays as it is, out of sight. */
  advertisement: { height: '100%', overflow: 'hidden' },
})
