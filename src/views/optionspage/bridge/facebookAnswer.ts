/** A login through Facebook, as the page that waits for it is told of its end. */
import { facebookLogin } from '../../../lib/user/facebookLogin'
import { messageOf } from '../../../lib/utils/messageOf'

export type PageAnswer = readonly [method: 'resolve' | 'reject', result: string]

export async function facebookAnswer({ appId }: Record<string, unknown>): Promise<PageAnswer> {
  try {
    const profile = await facebookLogin({ appId: appId === undefined ? undefined : String(appId) })
    return ['resolve', JSON.stringify(profile)]
  } catch (error) {
    return ['reject', messageOf(error)]
  }
}
