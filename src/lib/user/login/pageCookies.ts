/**
 * A paper's pages know the reader by cookies, which only their server can remove: after a logout without a connection that
 * stays due until there is one.
 */
import { cookies } from '../../../host/cookies/Cookies'
import { StorageUtils } from '../../utils/StorageUtils'

const DUE = 'cookiesToClear'

export async function clearPageCookies(server: string): Promise<void> {
  await StorageUtils.setItem(DUE, server, 1)
  if (await cookies.clear(server)) await keepPageCookies(server)
}

/** The reader has logged in again. */
export function keepPageCookies(server: string): Promise<void> {
  return StorageUtils.clear(DUE, server)
}

export async function clearDuePageCookies(): Promise<void> {
  for (const server of Object.keys(await StorageUtils.multiGet(DUE))) await clearPageCookies(server)
}
