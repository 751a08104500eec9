/** Where logins are stored, of all papers. The key of a value begins with the paper's database of readers. */
import { secrets } from '../user/secrets'
import { StorageUtils } from '../utils/StorageUtils'

export class LoginHelper {
  static readonly SP = {
    name: 'login',
    keys: {
      VMUID: 'VMUID',
      TOKEN: 'TOKEN',
      universal_link_token: 'universalLinkToken',
      one_time_token: 'oneTimeToken',
      has_access: 'hasAccess',
      challenge: 'challenge',
      username: 'username',
      password: 'password',
      extid: 'extid',
      extra_user_info: 'extraUserInfo',
      last_login_time: 'last_login_time',
      ad_free: 'adFree',
      allowed_ip_user: 'allowedIPUser',
    },
  } as const

  /** undefined when nothing is stored. */
  static getItem(key: string): Promise<string | undefined> {
    return StorageUtils.getItem(LoginHelper.SP.name, key)
  }

  static setItem(key: string, value: unknown): Promise<void> {
    return StorageUtils.setItem(LoginHelper.SP.name, key, value)
  }

  static removeItem(key: string): Promise<void> {
    return StorageUtils.clear(LoginHelper.SP.name, key)
  }

  /** The logins of all papers, passwords and tokens included. */
  static async clearAll(): Promise<void> {
    await Promise.all([StorageUtils.clearAll(LoginHelper.SP.name), secrets.clear(LoginHelper.SP.name)])
  }
}
