/** Messages for the reader, one above the other at the bottom of the newsstand. Each stays until he closes it. */
import { useEffect, useState } from 'react'
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native'
import { EventRegister } from '../../lib/core/EventRegister'
import type { ErrorRecord } from '../../lib/newsstand/ErrorRecord'
import { Css } from '../../views/shared/css/Css'
import { Events } from '../Events'
import { log } from '../utils/log'
import { ErrorToast } from './ErrorToast'

/** Records can be equal, or even the same: each has a toast of its own. */
type Shown = { id: number; error: ErrorRecord }

let lastId = 0

export function Errors({ style }: { style?: StyleProp<ViewStyle> }) {
  const [errors, setErrors] = useState<Shown[]>([])

  useEffect(() => {
    const listener = EventRegister.on(Events.ON_ERROR, ({ error }) => {
      if (!error) return
      log.debug('add', error, 'to errors view')
      const id = ++lastId
      setErrors(shown => [...shown, { id, error }])
    })
    return () => EventRegister.rm(listener)
  }, [])

  const remove = ({ id, error }: Shown) => {
    log.debug('remove', error, 'from errors')
    setErrors(shown => shown.filter(one => one.id !== id))
  }
  return (
    <Css classes={['opt-errors-container']}>
      <View style={[styles.container, style]} pointerEvents="box-none">
        <Css classes={['opt-errors-list']}>
          <View style={styles.list} pointerEvents="box-none">
            {errors.map(shown => (
              <ErrorToast key={shown.id} error={shown.error} onRemove={() => remove(shown)} />
            ))}
          </View>
        </Css>
      </View>
    </Css>
  )
}

const styles = StyleSheet.create({
  container: { alignItems: 'flex-end', padding: 10 },
  list: { maxWidth: 500 },
})
