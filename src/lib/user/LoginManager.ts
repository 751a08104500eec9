/** Logs the reader in to a paper, keeps him logged in, and logs him out. What takes time is told which paper is meant. */
import { getActivePSetup } from '../core/Services'
import {
  checkClassicLoginStatus,
  checkClassicUdbLoginStatus,
  classicDatabase,
  clearClassicLoginStatus,
  getClassicDatabaseFilePath,
} from './login/classicLogins'
import { credentialsLogin, performCredentialsLogin } from './login/credentialsLogin'
import { clearAll, logout } from './login/logout'
import { checkAllowedIP } from './login/networkAddress'
import { login } from './login/pageLogin'
import { isExpiredVMUID, recheckLogin, resetAllowedIP } from './login/recheck'
import { autoLogin, callToLogin } from './login/request'
import { triggerRestart } from './login/restart'
import { hasLoggedInSince } from './login/storedLogin'
import { tokenLogin, tokenLoginFromUniversalLink } from './login/tokenLogin'

export const LoginManager = {
  callToLogin,
  login,
  autoLogin,
  performCredentialsLogin,
  credentialsLogin,

  recheckLogin,
  isExpiredVMUID,
  hasLoggedInSince,
  tokenLogin,
  tokenLoginFromUniversalLink,
  checkAllowedIP,
  resetAllowedIP,
  triggerRestart,

  /** Of the open paper: a field of the stored login, for pages that know it by the key under which it is stored. */
  async getLoginConfigValue(key: string) {
    const { loginStatus, udb } = getActivePSetup()
    const prefix = `${udb}_`
    return key.startsWith(prefix) ? loginStatus?.getValue(key.slice(prefix.length)) : undefined
  },

  // What he does himself, in the paper that he has open
  logout: () => logout(getActivePSetup()),
  /** On all papers. */
  clearAll: () => clearAll(getActivePSetup()),

  get database() {
    return classicDatabase()
  },
  getClassicDatabaseFilePath,
  checkClassicLoginStatus,
  checkClassicUdbLoginStatus,
  clearClassicLoginStatus: () => clearClassicLoginStatus(getActivePSetup()),
}
