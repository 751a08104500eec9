/** What the reader sees until the issue can be read. */
import { StyleSheet } from 'react-native'
import { strings } from '../../../lib/core/Services'
import { FolivoxUtils } from '../../../lib/store/FolivoxUtils'
import { Css } from '../../shared/css/Css'
import { ProgressCircle } from '../../shared/progress/ProgressCircle'
import { WallpaperLoading } from '../loading/WallpaperLoading'
import type { IssuePhase } from './issuePhase'
import { ProgressDownload } from './ProgressDownload'

type IssueWaitProps = {
  /** The login is being checked. */
  isChecking: boolean
  waitsFor: IssuePhase['inView']
}

export function IssueWait({ isChecking, waitsFor }: IssueWaitProps) {
  const { color = FolivoxUtils.getSpinnerColor() } = Css.getStyleByCssClasses(['folivox-screen'])
  if (isChecking) return <ProgressCircle spinnerColor={String(color)} spinnerStyle={styles.wait} />
  if (waitsFor !== 'download') {
    const showLoading = waitsFor === 'otherPaper'
    return (
      <WallpaperLoading
        showLoading={showLoading}
        ignoreSafeArea={showLoading}
        retryEvent="PAPER_SETUP_API_RETRY"
      />
    )
  }
  return (
    <Css classes={['folivox-screen']}>
      <ProgressDownload
        color={FolivoxUtils.getSpinnerColor()}
        text={strings('msg_download_edition')}
        event="FOLIVOX_DB_DOWNLOAD_PROGRESS"
        retryEvent="FOLIVOX_DB_DOWNLOAD_RETRY"
        style={styles.download}
        cssClasses={['folivox-download-circle']}
        cssTextClasses={['folivox-download-circle-text']}
      />
    </Css>
  )
}

const styles = StyleSheet.create({
  wait: { flex: 1 },
  download: { position: 'relative', flex: 1 },
})
