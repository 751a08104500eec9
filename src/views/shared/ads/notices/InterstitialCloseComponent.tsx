/** Lets the reader close a notice, after a while. */
import { useEffect, useEffectEvent, useState } from 'react'
import { DeviceUtils } from '../../../../lib/utils/DeviceUtils'
import { Css } from '../../css/Css'
import { CloseComponent } from './CloseComponent'

type InterstitialCloseProps = {
  /** Milliseconds. */
  showAfter?: number
  onClose: () => void
  /** From now on he can. */
  onShow?: () => void
}

const LEAST_TOP = 20

export function InterstitialCloseComponent({ showAfter, onClose, onShow }: InterstitialCloseProps) {
  // With no delay the button is there from the first drawing. A delay of 0 still goes through a
  // timer, so the button comes just after that drawing.
  const [isVisible, setVisible] = useState(showAfter === undefined)
  useEffect(() => {
    if (showAfter === undefined) return
    const timer = setTimeout(() => setVisible(true), showAfter)
    return () => clearTimeout(timer)
  }, [showAfter])
  // Reads the newest onShow without being a dependency, so a parent that passes a new function
  // doesn't get told a second time.
  const tell = useEffectEvent(() => onShow?.())
  useEffect(() => {
    if (isVisible) tell()
  }, [isVisible])

  if (!isVisible) return null
  // An inset of 0 still leaves the button 20 from the top, while an inset of 47 puts it at 47.
  const { top, left } = DeviceUtils.getSafeAreaInsets()
  return (
    <CloseComponent
      onClose={onClose}
      cssClasses={['interstitial-close-icon']}
      containerStyle={[
        { top: Math.max(top, LEAST_TOP), left },
        Css.getStyleByCssClasses(['interstitial-close-container']),
      ]}
    />
  )
}
