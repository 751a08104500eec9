/** What the reader sees until the issue can be read. */
import { useEffect, useState } from 'react'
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
  /** Nothing else tells the reader how long it takes. */
  isOpening: boolean
  waitsFor: IssuePhase['inView']
}

/** Milliseconds. A shorter wait needs no sign. */
const PATIENCE = 1000

export function IssueWait({ isChecking, isOpening, waitsFor }: IssueWaitProps) {
  // The spinner's usual colour steps in only when the class leaves `color` undefined. The download
  // view further down doesn't use this value.
  const { color = FolivoxUtils.getSpinnerColor() } = Css.getStyleByCssClasses(['folivox-screen'])
  // Comes before the look at `waitsFor`, so a login check hides even a running download.
  if (isChecking) return <ProgressCircle spinnerColor={String(color)} spinnerStyle={styles.wait} />
  // Whatever isn't a download ends here, 'issue' included.
  if (waitsFor !== 'download')
    return <LaunchPicture isOpening={isOpening} isElsewhere={waitsFor === 'otherPaper'} />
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

function LaunchPicture({ isOpening, isElsewhere }: { isOpening: boolean; isElsewhere: boolean }) {
  const [isLate, setLate] = useState(false)
  useEffect(() => {
    // Without an opening no timer runs, and the loading sign then depends on `isElsewhere` alone.
    if (!isOpening) return
    const timer = setTimeout(() => setLate(true), PATIENCE)
    // Runs when `isOpening` changes and on unmount. An opening that ends after 400 ms never
    // becomes late; one that ends after 3000 ms was late from 1000 ms on, and the reset makes the
    // next one wait its full second again.
    return () => {
      clearTimeout(timer)
      setLate(false)
    }
  }, [isOpening])
  return (
    <WallpaperLoading
      showLoading={isElsewhere || isLate}
      ignoreSafeArea={isElsewhere}
      retryEvent="PAPER_SETUP_API_RETRY"
    />
  )
}

const styles = StyleSheet.create({
  wait: { flex: 1 },
  download: { position: 'relative', flex: 1 },
})
