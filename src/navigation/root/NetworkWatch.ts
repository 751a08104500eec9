/**
 * Tells the app when its connection has changed and stays so. Phones lose the network for a moment all the time, and
 * some systems don't report every change: so the device is also asked once a minute.
 */
import { API } from '../../lib/core/API'
import { EventRegister } from '../../lib/core/EventRegister'
import { getActivePSetup } from '../../lib/core/Services'
import { clearDuePageCookies } from '../../lib/user/login/pageCookies'
import { DeviceUtils } from '../../lib/utils/DeviceUtils'
import { JSUtils } from '../../lib/utils/JSUtils'
import { type ConnectionInfo, NetworkUtils } from '../../lib/utils/NetworkUtils'
import { triggerCheckConfigUpdateOnPSetup } from '../update/configUpdate'

/** Milliseconds between two questions, and until a change counts, by who has reported it. */
const INTERVAL_ID_VALUE = 60_000
const CONNECTIVITY_TIMEOUT_FROM_SYSTEM = 2000
const CONNECTIVITY_TIMEOUT_FROM_INTERVAL = 8000

export class NetworkWatch {
  /** The last one that the app was told of. */
  #connectionInfo?: ConnectionInfo
  #poll?: ReturnType<typeof setInterval>
  #settling?: ReturnType<typeof setTimeout>

  /** The connection that the app starts with. Nobody is told of it. */
  async init(): Promise<void> {
    this.#connectionInfo = await NetworkUtils.getConnectionInfo()
    API.setTimeout()
    if (NetworkUtils.isOnline()) clearDuePageCookies()
  }

  listen(): void {
    NetworkUtils.addConnectionChangeEventListener(info =>
      this.#handleConnectivityChange(info, CONNECTIVITY_TIMEOUT_FROM_SYSTEM),
    )
  }

  startNetworkStatusCheck(): void {
    this.clearNetworkStatusCheck()
    this.checkNetworkStatus(CONNECTIVITY_TIMEOUT_FROM_SYSTEM)
    this.#poll = setInterval(
      () => this.checkNetworkStatus(CONNECTIVITY_TIMEOUT_FROM_INTERVAL),
      INTERVAL_ID_VALUE,
    )
  }

  clearNetworkStatusCheck(): void {
    clearInterval(this.#poll)
  }

  clearConnectivityChangeTimeout(): void {
    clearTimeout(this.#settling)
  }

  end(): void {
    this.clearNetworkStatusCheck()
    this.clearConnectivityChangeTimeout()
    NetworkUtils.removeConnectionChangeEventListener()
  }

  async checkNetworkStatus(settlingTime: number): Promise<void> {
    this.#handleConnectivityChange(await NetworkUtils.getConnectionInfo(), settlingTime)
  }

  #handleConnectivityChange(connection: ConnectionInfo, settlingTime: number): void {
    if (!DeviceUtils.isAppActive()) return
    // One that was about to be told has gone again.
    this.clearConnectivityChangeTimeout()
    if (this.#isKnown(connection)) return
    this.#settling = setTimeout(() => this.#announce(connection), settlingTime)
  }

  #announce(connection: ConnectionInfo): void {
    if (this.#isKnown(connection)) return
    this.#connectionInfo = connection
    API.setTimeout()
    const online = NetworkUtils.isOnline()
    EventRegister.emit('ON_CONNECTIVITY_CHANGE', { ...connection, online })
    if (!online) return
    triggerCheckConfigUpdateOnPSetup({ config: getActivePSetup() })
    clearDuePageCookies()
  }

  #isKnown(connection: ConnectionInfo): boolean {
    return JSUtils.areEqualShallow(connection, this.#connectionInfo)
  }
}
