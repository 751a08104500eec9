/**
 * Tells the app when its connection has changed and stays so. Phones lose the network for a moment all the time, and
 * some systems don't report every change: so the device is also asked once a minute.
 */
import { API } from '../../lib/core/API'
import { EventRegister } from '../../lib/core/EventRegister'
import { getActivePSetup } from '../../lib/core/Services'
import { DeviceUtils } from '../../lib/utils/DeviceUtils'
import { JSUtils } from '../../lib/utils/JSUtils'
import { type ConnectionInfo, NetworkUtils } from '../../lib/utils/NetworkUtils'
import { triggerCheckConfigUpdateOnPSetup } from '../update/configUpdate'

/** Milliseconds. */
const POLL_INTERVAL = 60_000
const SETTLING_TIME = 2000
const SETTLING_TIME_OF_POLL = 8000

export class NetworkWatch {
  /** The last one that the app was told of. */
  #known?: ConnectionInfo
  #poll?: ReturnType<typeof setInterval>
  #settling?: ReturnType<typeof setTimeout>

  /** The connection that the app starts with. Nobody is told of it. */
  async init(): Promise<void> {
    this.#known = await NetworkUtils.getConnectionInfo()
    API.setTimeout()
  }

  listen(): void {
    NetworkUtils.addConnectionChangeEventListener(info => this.#follow(info, SETTLING_TIME))
  }

  start(): void {
    clearInterval(this.#poll)
    this.#ask(SETTLING_TIME)
    this.#poll = setInterval(() => this.#ask(SETTLING_TIME_OF_POLL), POLL_INTERVAL)
  }

  /** While nobody uses the app. */
  pause(): void {
    clearInterval(this.#poll)
    clearTimeout(this.#settling)
  }

  end(): void {
    this.pause()
    NetworkUtils.removeConnectionChangeEventListener()
  }

  async #ask(settlingTime: number): Promise<void> {
    this.#follow(await NetworkUtils.getConnectionInfo(), settlingTime)
  }

  #follow(connection: ConnectionInfo, settlingTime: number): void {
    if (!DeviceUtils.isAppActive() || this.#isKnown(connection)) return
    clearTimeout(this.#settling)
    this.#settling = setTimeout(() => this.#announce(connection), settlingTime)
  }

  #announce(connection: ConnectionInfo): void {
    if (this.#isKnown(connection)) return
    this.#known = connection
    API.setTimeout()
    const online = NetworkUtils.isOnline()
    EventRegister.emit('ON_CONNECTIVITY_CHANGE', { ...connection, online })
    if (online) triggerCheckConfigUpdateOnPSetup({ config: getActivePSetup() })
  }

  #isKnown(connection: ConnectionInfo): boolean {
    return JSUtils.areEqualShallow(connection, this.#known)
  }
}
