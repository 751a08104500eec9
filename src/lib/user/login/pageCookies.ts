/**
 * A paper's pages know the reader by cookies, which only their server can remove: after a logout without a connection that
 * stays due until there is one.
 */
import { cookies } from '../../../host/cookies/Cookies'
import { StorageUtils } from '../../utils/StorageUtils'

const DUE = 'cookiesToClear'

/** The last request to each server. */
const requests = new Map<string, AbortController>()

/** Nobody waits for the server: the next reader may be logging in already. */
export async function clearPageCookies(server: string): Promise<void> {
  await StorageUtils.setItem(DUE, server, 1)
  askToClear(server)
}

/** The reader has logged in again, and a late answer would take his new cookies. */
export function keepPageCookies(server: string): Promise<void> {
  requests.get(server)?.abort()
  return StorageUtils.clear(DUE, server)
}

export async function clearDuePageCookies(): Promise<void> {
  await Promise.all(Object.keys(await StorageUtils.multiGet(DUE)).map(askToClear))
}

async function askToClear(server: string): Promise<void> {
  const request = new AbortController()
  requests.get(server)?.abort()
  requests.set(server, request)
  if (await cookies.clear(server, request.signal)) await StorageUtils.clear(DUE, server)
}
