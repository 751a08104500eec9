/** What the app knows of its connection, without asking the device each time. */
import { type Connection, reachability } from '../../host/network/Reachability'

export type ConnectionInfo = {
  type: Connection['type']
  /** The cellular generation, such as "4g". */
  effectiveType: NonNullable<Connection['generation']> | 'unknown'
  /** undefined while undetermined, which counts as reachable. */
  isInternetReachable?: boolean
}

/** Join the labels of a host name on the paper servers' own domains. */
export const HTTP_DOMAIN_SEPARATOR = '.'
export const HTTPS_DOMAIN_SEPARATOR = '-'

const UNKNOWN: ConnectionInfo = { type: 'unknown', effectiveType: 'unknown' }

export class NetworkUtils {
  /** The app counts as offline until the first report. */
  static connectionInfo = UNKNOWN
  /** The protocol of addresses that name none. */
  static isHTTPS = true
  /** The device's public address as the paper's server last reported it. */
  static IP = 'n/a'
  /** Ends the one subscription to changes. */
  static eventListener?: () => void

  /** Whatever begins with "http" counts as having a protocol, host names too. */
  static addDefaultProtocol(address: string, isHTTPS = NetworkUtils.isHTTPS): string {
    if (address.toLowerCase().startsWith('http')) return address
    const protocol = isHTTPS ? 'https:' : 'http:'
    return address.startsWith('//') ? protocol + address : `${protocol}//${address}`
  }

  /** Takes the place of an earlier listener. */
  static addConnectionChangeEventListener(callback?: (info: ConnectionInfo) => void): void {
    if (!callback) return
    NetworkUtils.removeConnectionChangeEventListener()
    NetworkUtils.eventListener = reachability.subscribe(connection => {
      NetworkUtils.connectionInfo = NetworkUtils.returnConnectionInfo(connection)
      callback(NetworkUtils.connectionInfo)
    })
  }

  static removeConnectionChangeEventListener(): void {
    NetworkUtils.eventListener?.()
    NetworkUtils.eventListener = undefined
  }

  static returnConnectionInfo({ type, generation, reachable }: Connection): ConnectionInfo {
    return { type, effectiveType: generation ?? 'unknown', isInternetReachable: reachable }
  }

  /** Asks the device. When that fails, the caller sees an unknown connection and the stored one stays. */
  static async getConnectionInfo(): Promise<ConnectionInfo> {
    try {
      NetworkUtils.connectionInfo = NetworkUtils.returnConnectionInfo(await reachability.current())
      return NetworkUtils.connectionInfo
    } catch {
      return UNKNOWN
    }
  }

  static isOnline(): boolean {
    const { type } = NetworkUtils.connectionInfo
    return type !== 'none' && type !== 'unknown' && NetworkUtils.isInternetReachable()
  }

  static isInternetReachable(): boolean {
    return NetworkUtils.connectionInfo.isInternetReachable !== false
  }

  static isWiFi(): boolean {
    return NetworkUtils.connectionInfo.type === 'wifi'
  }

  static isCellular(): boolean {
    return NetworkUtils.connectionInfo.type === 'cellular'
  }

  /** Fast enough for large downloads. */
  static isHighSpeedNetwork(): boolean {
    return NetworkUtils.isWiFi() || NetworkUtils.is4G()
  }

  static is2G(): boolean {
    return NetworkUtils.isCellularOnBand('2g')
  }

  static is3G(): boolean {
    return NetworkUtils.isCellularOnBand('3g')
  }

  static is4G(): boolean {
    return NetworkUtils.isCellularOnBand('4g')
  }

  static isCellularOnBand(generation: ConnectionInfo['effectiveType']): boolean {
    return NetworkUtils.isCellular() && NetworkUtils.connectionInfo.effectiveType === generation
  }

  static getIP(): string {
    return NetworkUtils.IP
  }

  static setIP(address: string): void {
    NetworkUtils.IP = address
  }

  /** The device is in one of the maker's own networks, which opens the developers' fields. */
  static isVelmoraIP(): boolean {
    return officeAddresses().some(address =>
      /[.:]$/.test(address) ? NetworkUtils.IP.startsWith(address) : NetworkUtils.IP === address,
    )
  }
}

/** A build setting: separated by commas; one that ends in "." or ":" stands for all addresses that begin with it. */
function officeAddresses(): string[] {
  const setting: string = import.meta.env.VITE_OFFICE_ADDRESSES ?? ''
  return setting
    .split(',')
    .map(address => address.trim())
    .filter(Boolean)
}
