/** The paper's logo: that of the side that is open, or its name where there is none. */
import { useState } from 'react'
import { useNetworkReturn } from '../../../host/network/useNetworkReturn'
import { LiveConfig } from '../../../lib/core/LiveConfig'
import { getRssIndex } from '../../../lib/core/Services'
import { ApplicationManager } from '../../../lib/store/ApplicationManager'
import { ImageComponent, type ImageComponentProps, pictureSize } from '../image/ImageComponent'
import { nameBanner } from './nameBanner'

export function LogoImage(props: Omit<ImageComponentProps, 'source'>) {
  const logo = LiveConfig.isEpaperSide()
    ? ApplicationManager.getDefaultArticleTextBanner()
    : getRssIndex().headerLogoURL
  const [missing, setMissing] = useState('')
  const isMissing = missing === logo
  // The name stays until the logo can be had.
  useNetworkReturn(isMissing, () =>
    pictureSize(logo).then(
      () => setMissing(''),
      () => {},
    ),
  )
  return (
    <ImageComponent
      resizeMode="contain"
      {...props}
      source={isMissing ? nameBanner() : { uri: logo, cache: 'default' }}
      onError={() => setMissing(logo)}
    />
  )
}
