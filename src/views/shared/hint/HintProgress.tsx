/** A hint that shows how far something has come, and goes when that is done. */
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { EventRegister } from '../../../lib/core/EventRegister'
import type { ClassList } from '../../../lib/style/Look'
import { CssUtils } from '../../../lib/utils/CssUtils'
import { colors } from '../../../lib/utils/colors'
import { Css } from '../css/Css'
import { ProgressCircle } from '../progress/ProgressCircle'
import { Hint, type HintProps } from './Hint'

export type HintProgressProps = HintProps & {
  color?: string
  /** Of the ring. */
  size?: number
  cssProgressClasses?: ClassList
}

/**
 * `onHide` is taken out of the props and isn't handed to Hint, so closing the hint by hand doesn't
 * call it: only a progress that ends the hint does.
 */
export function HintProgress({
  config,
  color = colors.black,
  size = 40,
  visible = true,
  cssProgressClasses = [],
  onHide,
  ...hintProps
}: HintProgressProps) {
  Css.use()
  // `visible` counts for the first render only; afterwards the progress decides.
  const [isVisible, setVisible] = useState(visible)
  const circle = useRef<ProgressCircle>(null)
  const event = config?.event

  // As an effect event it sees the latest `isVisible` and `onHide`, so the listener needn't be
  // renewed when they change.
  const follow = useEffectEvent((progress: number) => {
    // 0.42 goes on, while 0 and 100 end the hint. A later progress between the two shows it again.
    const goesOn = progress > 0 && progress < 100
    // Once the hint is hidden, a repeated 100 doesn't call `onHide` again.
    if (isVisible && !goesOn) onHide?.()
    circle.current?.updateProgress(progress)
    setVisible(goesOn)
  })
  useEffect(() => {
    const listener = event && EventRegister.on(event, ({ progress }) => follow(progress))
    return () => EventRegister.rm(listener)
  }, [event])

  if (!isVisible) return null
  const spinnerStyle = Css.getStyleObjByCssClasses(['hint-progress-spinner'])
  return (
    <Hint
      {...hintProps}
      config={config}
      IconComponent={
        <ProgressCircle
          ref={circle}
          advanced
          spinnerStyle={[{ flex: 0 }, spinnerStyle]}
          spinnerTextStyle={Css.getStyleObjByCssClasses(['hint-progress-spinner-text'])}
          spinnerColor={(spinnerStyle.color as string) ?? color}
          spinnerSize={CssUtils.getAttributeFromStyle<number>('size', spinnerStyle) ?? size}
          cssClasses={['hint-progress-spinner', ...cssProgressClasses]}
        />
      }
    />
  )
}
