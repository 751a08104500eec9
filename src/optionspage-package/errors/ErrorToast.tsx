/*
 * Shows one error record as a card with its icon, its text and a close button; the card grows in
 * when it appears and shrinks away when closed. It keeps no React state: both movements go through
 * the ref to the view itself, and the record leaves the list only by the parent's `onRemove`.
 */
import { useLayoutEffect, useRef } from 'react'
import { StyleSheet, View, type ViewInstance } from 'react-native'
import { transition } from '../../host/animation/transition'
import { strings } from '../../lib/core/Services'
import type { ErrorRecord } from '../../lib/newsstand/ErrorRecord'
import { colors } from '../../lib/utils/colors'
import { VelmoraButton } from '../../views/shared/buttons/VelmoraButton'
import { Css } from '../../views/shared/css/Css'
import { ErrorIcon } from '../icons/ErrorIcon'
import { IcCloseCircleOutline } from '../icons/icons'
import { VmImageIcon } from '../icons/VmImageIcon'
import { ANIMATION_DURATION, commonStyles } from '../style/commonStyles'
import { VmText } from '../style/VmText'

const HIDDEN = { opacity: 0, scale: '0' }
const SHOWN = { opacity: 1, scale: '1' }

export function ErrorToast({ error, onRemove }: { error: ErrorRecord; onRemove(): void }) {
  const toast = useRef<ViewInstance>(null)
  // A layout effect runs before the browser paints, so the toast is set to `HIDDEN` before it can
  // flash at full size. With no dependencies, a new render doesn't replay the entry.
  useLayoutEffect(() => {
    transition(toast.current, HIDDEN, 0)
    transition(toast.current, SHOWN, ANIMATION_DURATION)
  }, [])
  // `onRemove` is handed over with the transition. Called right here, it would make the parent
  // unmount the toast before any of the fading could be seen.
  const hide = () => transition(toast.current, HIDDEN, ANIMATION_DURATION, undefined, onRemove)
  return (
    <Css classes={['opt-error-container']}>
      <View ref={toast} style={[styles.toast, commonStyles.shadow]} role="alert">
        <ErrorIcon type={error.type} />
        <Css classes={['opt-error-text']}>
          <VmText style={styles.text}>{error.text}</VmText>
        </Css>
        <Css classes={['opt-error-close-container']}>
          <VelmoraButton style={styles.close} onPress={hide} aria-label={strings('btn_close')}>
            <Css classes={['opt-error-close']}>
              <VmImageIcon
                DefaultComponent={<IcCloseCircleOutline fill={colors.grey300} width={25} height={25} />}
              />
            </Css>
          </VelmoraButton>
        </Css>
      </View>
    </Css>
  )
}

const styles = StyleSheet.create({
  toast: {
    flexDirection: 'row',
    alignItems: 'center',
    margin: 5,
    padding: 10,
    borderRadius: 5,
    backgroundColor: colors.grey900,
  },
  text: { flex: 1, padding: 10, color: colors.white },
  close: { justifyContent: 'center', padding: 10 },
})
