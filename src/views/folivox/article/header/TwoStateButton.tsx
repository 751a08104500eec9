/** A header button that is on or off, and looks like it. */
import { useLayoutEffect, useState } from 'react'
import type { AppEventName } from '../../../../lib/core/AppEvents'
import { EventRegister } from '../../../../lib/core/EventRegister'
import { SimpleButton, type SimpleButtonProps } from '../../../shared/buttons/SimpleButton'

type TwoStateButtonProps = Omit<SimpleButtonProps, 'onPress'> & {
  /** In place of `source` while it is on. */
  activeSource?: SimpleButtonProps['source']
  /** It also changes when something else has switched it. */
  active: boolean
  /** They switch it on and off without a press. */
  toActiveEvent?: AppEventName
  toInactiveEvent?: AppEventName
  /** Gets the state before the press, which then flips. */
  onPress: (wasActive: boolean) => void
}

export function TwoStateButton({
  source,
  activeSource,
  active,
  toActiveEvent,
  toInactiveEvent,
  onPress,
  ...props
}: TwoStateButtonProps) {
  const [isActive, setActive] = useState(active)
  const [given, setGiven] = useState(active)
  if (given !== active) {
    setGiven(active)
    setActive(active)
  }
  // Articles tell how they are shown as soon as they are drawn.
  useLayoutEffect(() => {
    const listeners = [
      toActiveEvent && EventRegister.on(toActiveEvent, () => setActive(true)),
      toInactiveEvent && EventRegister.on(toInactiveEvent, () => setActive(false)),
    ]
    return () => {
      for (const listener of listeners) if (listener) EventRegister.rm(listener)
    }
  }, [toActiveEvent, toInactiveEvent])
  const press = () => {
    onPress(isActive)
    setActive(!isActive)
  }
  const shown = isActive ? (activeSource ?? source) : source
  return <SimpleButton {...props} source={shown} pressed={isActive} onPress={press} />
}
