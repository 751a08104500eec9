/** Tells the reader what he can't have without a network. The notice goes as soon as that is back. */
import { CustomAlert } from '../../core/CustomAlert'
import { EventRegister } from '../../core/EventRegister'
import { strings } from '../../core/Services'
import type { NewspaperIssue } from '../../store/NewspaperIssue'

const subject = 'no network'

export function showOfflineNotice(newspaper?: NewspaperIssue): void {
  const isIncomplete = newspaper && !newspaper.hasHighResolutionDownloaded()
  const message = strings(isIncomplete ? 'offline_download_warning' : 'err_offline')
  CustomAlert.alert(strings('title_offline'), message, undefined, { subject })
}

export function hideOfflineNotice(): void {
  EventRegister.emit('WITHDRAW_ALERT', { subject })
}
