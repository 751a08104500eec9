/** What the reader sees until the issue can be read. */
import { useEffect, useState } from 'react'
import { StyleSheet } from 'react-native'
import { EventRegister } from '../../../lib/core/EventRegister'
import { strings } from '../../../lib/core/Services'
import { FolivoxUtils } from '../../../lib/store/FolivoxUtils'
import { VelmoraButton } from '../../shared/buttons/VelmoraButton'
import { Css } from '../../shared/css/Css'
import { FontText } from '../../shared/css/FontText'
import { ProgressCircle } from '../../shared/progress/ProgressCircle'
import { openEditions } from '../article/mode/indexRequests'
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
    <>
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
      <WayOut />
    </>
  )
}

/** A line that breaks off again and again can take long: other issues may be on the device. */
function WayOut() {
  const [isNeeded, setNeeded] = useState(false)
  useEffect(() => {
    const listener = EventRegister.on('FOLIVOX_DB_DOWNLOAD_RETRY', () => setNeeded(true))
    return () => EventRegister.rm(listener)
  }, [])
  if (!isNeeded) return null
  const color = FolivoxUtils.getSpinnerColor()
  return (
    <VelmoraButton style={[styles.wayOut, { borderColor: color }]} onPress={() => openEditions(false)}>
      <FontText style={{ color }}>{strings('btn_editions')}</FontText>
    </VelmoraButton>
  )
}

const styles = StyleSheet.create({
  wait: { flex: 1 },
  download: { position: 'relative', flex: 1 },
  wayOut: { position: 'absolute', bottom: 40, alignSelf: 'center', padding: 15, borderWidth: 0.5 },
})
