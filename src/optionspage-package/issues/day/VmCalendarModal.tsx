/*
 * Shows the calendar in a window that fades in, while its owner keeps the state. `visible` opens
 * it, and a press beside it or Back only calls `onClose`, so it stays until the owner changes
 * `visible`. A chosen day goes straight to `onDateChange` and closes nothing by itself.
 */
import { StyleSheet, View } from 'react-native'
import { ModalWindow } from '../../../host/modal/ModalWindow'
import { Css } from '../../../views/shared/css/Css'
import { LiveConfig } from '../../settings/LiveConfig'
import { type CalendarCommons, VmCalendar } from './VmCalendar'

type VmCalendarModalProps = CalendarCommons & { onClose: () => void; visible?: boolean }

/** The calendar over the page. A press beside it, or Back, closes it. */
export function VmCalendarModal({ onClose, visible = false, ...calendar }: VmCalendarModalProps) {
  return (
    <ModalWindow
      isOpen={visible}
      way="fade"
      aria-label={LiveConfig.getLocale().strings('str_custom')}
      onBackdropPress={onClose}
      onBackButtonPress={onClose}
      style={styles.window}
    >
      <Css classes={['opt-modal-calendar-container']}>
        <View style={styles.calendar}>
          <VmCalendar {...calendar} />
        </View>
      </Css>
    </ModalWindow>
  )
}

const styles = StyleSheet.create({
  window: { alignItems: 'center', justifyContent: 'center', padding: 10 },
  calendar: { width: '100%', maxWidth: 380 },
})
