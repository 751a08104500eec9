/** The newsstand's own view of the connection: the app's record has one listener, and that isn't the newsstand. */
import { reachability } from '../../host/network/Reachability'
import { type ConnectionInfo, NetworkUtils } from '../../lib/utils/NetworkUtils'

export class Network {
  /** Of addresses that name no protocol. */
  static isHTTPS = true
  /** Offline until the first report. */
  static connectionInfo: ConnectionInfo = { type: 'unknown', effectiveType: 'unknown' }
  private static unsubscribe?: () => void

  static addDefaultProtocol(url: string): string {
    return NetworkUtils.addDefaultProtocol(url, Network.isHTTPS)
  }

  /** Takes the place of an earlier listener. Ends when the connection is known. */
  static async addConnectionChangeEventListener(callback?: (info: ConnectionInfo) => void): Promise<void> {
    if (!callback) return
    Network.removeConnectionChangeEventListener()
    const report = (connection: Parameters<typeof NetworkUtils.returnConnectionInfo>[0]) => {
      Network.connectionInfo = NetworkUtils.returnConnectionInfo(connection)
      callback(Network.connectionInfo)
    }
    const unsubscribe = reachability.subscribe(report)
    Network.unsubscribe = unsubscribe
    const connection = await reachability.current()
    if (Network.unsubscribe === unsubscribe) report(connection)
  }

  static removeConnectionChangeEventListener(): void {
    Network.unsubscribe?.()
    Network.unsubscribe = undefined
  }

  /** What is undetermined counts as reachable. */
  static isOnline(): boolean {
    const { type, isInternetReachable } = Network.connectionInfo
    return type !== 'none' && type !== 'unknown' && isInternetReachable !== false
  }
}
