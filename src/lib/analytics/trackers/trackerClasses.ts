/** All trackers, in the order in which they begin. Only papers that have some load them. */
import { AdmobileTracker } from './AdmobileTracker'
import { BlueconicTracker } from './BlueconicTracker'
import { ChartbeatTracker } from './ChartbeatTracker'
import { ComscoreTracker } from './ComscoreTracker'
import { FacebookTracker } from './FacebookTracker'
import { FirebaseTracker } from './FirebaseTracker'
import { MatherTracker } from './MatherTracker'
import { MatomoMasTracker } from './MatomoMasTracker'
import { MatomoTracker } from './MatomoTracker'
import { RempTracker } from './RempTracker'
import { WebTracker } from './WebTracker'

/**
 * The order of the lines matters, since an object keeps such keys as they were written: a new
 * tracker goes where it should begin. The values are the classes themselves, so nothing is
 * constructed here, but importing this object loads the modules of all of them.
 */
export const trackerClasses = {
  firebaseTracker: FirebaseTracker,
  webTracker: WebTracker,
  rempTracker: RempTracker,
  matherTracker: MatherTracker,
  matomoTracker: MatomoTracker,
  matomoMasTracker: MatomoMasTracker,
  admobileTracker: AdmobileTracker,
  facebookTracker: FacebookTracker,
  comscoreTracker: ComscoreTracker,
  chartbeatTracker: ChartbeatTracker,
  blueconicTracker: BlueconicTracker,
}
