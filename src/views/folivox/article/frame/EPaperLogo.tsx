/** The logo that the paper's layout of buttons names, or the edition's own. */
import { useEffect, useEffectEvent, useState } from 'react'
import type { DimensionValue, StyleProp, ViewStyle } from 'react-native'
import { actionOf } from '../../../../lib/buttons/ACTIONS'
import type { Logo } from '../../../../lib/buttons/models/Logo'
import { strings } from '../../../../lib/core/Services'
import { StringUtils } from '../../../../lib/utils/StringUtils'
import { VelmoraButton } from '../../../shared/buttons/VelmoraButton'
import { Css } from '../../../shared/css/Css'
import { LOGO_HEIGHT, LOGO_PARENT_HEIGHT } from '../../../shared/css/layout'
import { pictureSize } from '../../../shared/image/ImageComponent'
import { AlignImage } from './AlignImage'

type EPaperLogoProps = {
  logo?: Logo
  getDefaultLogoUrl: () => Promise<string>
  /** Gets what the layout has the logo do. */
  onPress?: (action: string) => void
  /** Within the box around the picture, whose height `parentHeight` is. */
  padding?: number
  parentHeight?: number
  logoHeight?: DimensionValue
  style?: StyleProp<ViewStyle>
}

const ALIGNMENTS = new Map<string, ViewStyle['justifyContent']>([
  ['left', 'flex-start'],
  ['center', 'center'],
])

export function EPaperLogo({
  logo,
  getDefaultLogoUrl,
  onPress,
  padding = 3,
  parentHeight = LOGO_PARENT_HEIGHT,
  logoHeight = LOGO_HEIGHT,
  style,
}: EPaperLogoProps) {
  const own = webAddress(logo?.getUrl())
  const [url, setUrl] = useState<string>()
  const findDefault = useEffectEvent(() => getDefaultLogoUrl())
  // The paper can change its layout while the logo is in view.
  useEffect(() => {
    let isWanted = true
    const show = (found: string) => isWanted && setUrl(found)
    const found = own ? pictureSize(own).then(() => own, findDefault) : findDefault()
    found.then(show, () => {})
    return () => {
      isWanted = false
    }
  }, [own])
  if (!url) return null

  const justifyContent = logo ? (ALIGNMENTS.get(logo.getAlignment()) ?? 'flex-end') : 'flex-start'
  const box: ViewStyle = {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    height: parentHeight,
    padding,
  }
  return (
    <Css classes={['epaper-logo-container']}>
      <VelmoraButton
        accessibilityLabel={labelOf(logo)}
        style={[box, { justifyContent }, style]}
        onPress={() => logo && onPress?.(logo.getAction())}
      >
        <Css classes={['epaper-logo-image']}>
          <AlignImage source={url} style={{ height: logoHeight }} />
        </Css>
      </VelmoraButton>
    </Css>
  )
}

/** What it leads to: its picture says which paper this is. */
function labelOf(logo?: Logo): string | undefined {
  const { defaultLabelKey } = actionOf(logo?.getAction() ?? '') ?? {}
  return defaultLabelKey && strings(defaultLabelKey)
}

const webAddress = (url?: string) => (url && StringUtils.isUrl(url) ? url : undefined)
