/** The paper's name as a picture: that of the side that is open, or the app's own where there is none. */
import { useEffect, useState } from 'react'
import { EventRegister } from '../../../lib/core/EventRegister'
import { LiveConfig } from '../../../lib/core/LiveConfig'
import { getRssIndex } from '../../../lib/core/Services'
import { ApplicationManager } from '../../../lib/store/ApplicationManager'
import { ImageComponent, type ImageComponentProps } from '../image/ImageComponent'
import textBanner from './text-banner.svg'

export function LogoImage(props: Omit<ImageComponentProps, 'source'>) {
  const [failed, setFailed] = useState(false)
  useEffect(() => {
    if (!failed) return
    const listener = EventRegister.on('ON_CONNECTIVITY_CHANGE', ({ online }) => setFailed(!online))
    return () => EventRegister.rm(listener)
  }, [failed])
  const logo = LiveConfig.isEpaperSide()
    ? ApplicationManager.getDefaultArticleTextBanner()
    : getRssIndex().headerLogoURL
  return (
    <ImageComponent
      resizeMode="contain"
      {...props}
      source={!failed && logo ? { uri: logo, cache: 'default' } : textBanner}
      onError={() => setFailed(true)}
    />
  )
}
