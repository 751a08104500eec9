/** How long the app waits for servers, by the speed of its network. */
import { NetworkUtils } from '../../utils/NetworkUtils'

const DEFAULT_CONNECTION_TIMEOUT_2G = 60_000
const DEFAULT_READ_TIMEOUT_2G = 240_000
const DEFAULT_CONNECTION_TIMEOUT_3G = 30_000
const DEFAULT_READ_TIMEOUT_3G = 120_000
const DEFAULT_CONNECTION_TIMEOUT_4G = 15_000
const DEFAULT_READ_TIMEOUT_4G = 60_000

/**
 * Until a server answers, and between two pieces of its answer, in milliseconds; 0 = no limit. What is under way keeps the
 * limits that it began with.
 */
export const timeouts = { connection: 0, read: 0 }

export function setReadAndNetworkTimeouts(read: number, connection: number): void {
  Object.assign(timeouts, { connection, read })
}

export function set2GTimeout(): void {
  setReadAndNetworkTimeouts(DEFAULT_READ_TIMEOUT_2G, DEFAULT_CONNECTION_TIMEOUT_2G)
}

export function set3GTimeout(): void {
  setReadAndNetworkTimeouts(DEFAULT_READ_TIMEOUT_3G, DEFAULT_CONNECTION_TIMEOUT_3G)
}

export function set4GTimeout(): void {
  setReadAndNetworkTimeouts(DEFAULT_READ_TIMEOUT_4G, DEFAULT_CONNECTION_TIMEOUT_4G)
}

/** By the network as it is now; Wi-Fi, and an unknown one, count as fast. */
export function setTimeoutForNetwork(): void {
  if (NetworkUtils.is2G()) set2GTimeout()
  else if (NetworkUtils.is3G()) set3GTimeout()
  else set4GTimeout()
}
