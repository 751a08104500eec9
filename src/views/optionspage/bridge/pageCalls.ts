/** The scripts by which the app answers the options page: each calls one function of the page. */
import { scriptLiteral } from '../../../lib/utils/scriptLiteral'

export const pageFunctions = {
  rotateWindow: 'xcj_rotateWindow',
  usedSpace: 'xcj_getIssuesUsedSpaceResult',
  configDump: 'xcj_getConfigDump',
  key: 'xcj_getFromKey',
  loginResults: 'xcj_loginResults',
  userInfoStored: 'xcj_storeUserInfo',
  userInfo: 'xcj_getUserInfo',
  savedIssues: 'xcj_getSavedIssues',
  answer: 'awaitPostMessage',
} as const

type Value = string | number | boolean | null

/** "done" or "page.done": anything else in its place would run as a script in the paper's page. */
const NAME = /^[A-Za-z_$][\w$]*(?:\.[A-Za-z_$][\w$]*)*$/

/** Empty without a function to call. */
export function callPage(name: string | undefined, ...values: Value[]): string {
  if (!name || !NAME.test(name)) return ''
  return `${name}(${values.map(scriptLiteral).join(', ')});`
}

/** What fails in the script is no concern of the page. */
export function guarded(script: string): string {
  return `try { ${script}\n} catch (error) { console.debug(String(error)) }`
}
