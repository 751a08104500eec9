/** Controls the downloads of the pictures that enlarged pages ask for themselves. */
import { tiles } from '../../host/tiles/Tiles'

export class HrUtility {
  static readonly pauseQueue = tiles.pauseQueue
  static readonly resumeQueue = tiles.resumeQueue
  static readonly clearQueue = tiles.clearQueue
  static readonly setPoolSize = tiles.setPoolSize
}
