/** Sends the run's log to the people who look after the paper's servers, and tells whether it has arrived. */
import { StyleSheet } from 'react-native'
import { API } from '../../../lib/core/API'
import { strings } from '../../../lib/core/Services'
import { colors } from '../../../lib/utils/colors'
import { Logger } from '../../../lib/utils/Logger'
import { VelmoraButton, type VelmoraButtonProps } from '../../shared/buttons/VelmoraButton'
import { FontText } from '../../shared/css/FontText'
import { LoadingOverlay } from '../../shared/progress/LoadingOverlay'
import { Toast } from '../../shared/toast/Toast'

type LogButtonProps = Pick<VelmoraButtonProps, 'style' | 'onLayout'> & {
  /** Called first. */
  onSending?: () => void
}

const WAIT = 'log'

export function LogButton({ onSending, ...props }: LogButtonProps) {
  const send = async () => {
    onSending?.()
    LoadingOverlay.show({ id: WAIT, text: strings('uploading') })
    await Logger.areLogsStored()
    const isSent = await API.sendLog()
    LoadingOverlay.hide({ id: WAIT })
    Toast.show(strings(isSent ? 'msg_sent' : 'msg_failed'), { position: 'top' })
  }
  return (
    <VelmoraButton {...props} onPress={send}>
      <FontText style={styles.text}>{strings('btn_disable_log_file')}</FontText>
    </VelmoraButton>
  )
}

const styles = StyleSheet.create({
  text: { color: colors.black, backgroundColor: colors.md_orange_800, fontSize: 18 },
})
