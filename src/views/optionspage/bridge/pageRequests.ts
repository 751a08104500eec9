/**
 * What all hosts of the options page do for it in the same way, however its request has arrived. An operation that gives
 * a text gives the script that answers the page, empty when there is nothing to say.
 */
import { sendFolivoxLoginEvent } from '../../../lib/analytics/FolivoxAnalytics'
import { EventRegister } from '../../../lib/core/EventRegister'
import { getFolivoxConfig, strings } from '../../../lib/core/Services'
import { NavigationService } from '../../../lib/navigation/NavigationService'
import { openNews } from '../../../lib/navigation/sides'
import { PROT_ERROR } from '../../../lib/user/LoginError'
import { LoginManager } from '../../../lib/user/LoginManager'
import type { PageLoginResult } from '../../../lib/user/login/pageLogin'
import { PlatformUtils } from '../../../lib/utils/PlatformUtils'
import { callPage, pageFunctions } from './pageCalls'
import { askForPage } from './pageQuestions'

/** The parameters of a request. Which ones there are is up to the page. */
export type PageRequest = Partial<Record<string, string>>

export const PageRequests = {
  returnFromLogin(request: PageRequest): Promise<PageLoginResult> {
    sendFolivoxLoginEvent('start login')
    // An empty `TOKEN` falls through to `token`, because `||` skips empty texts.
    return LoginManager.login({ ...request, token: request.TOKEN || request.token })
  },

  async logout(): Promise<void> {
    await LoginManager.logout()
    // Comes after the logout has ended. If that rejects, nothing is emitted and the caller gets
    // the error.
    EventRegister.emit('FOLIVOX_RELOAD_EDITION')
  },

  openBrowser({ url }: PageRequest): void {
    if (!url) return
    // For other addresses this is `false`, and spreading `false` below adds no parameters.
    const archive = url.includes('archiveSearch=1') && {
      screenTitle: strings('btn_archive'),
      isArchive: true,
    }
    const onClose = () => PlatformUtils.colorBars()
    NavigationService.main.navigate('WebScreen', { url, onClose, ...archive })
  },

  showAlert({ title = '', message = '', okLabel }: PageRequest): void {
    askForPage(title, message, [{ text: okLabel || strings('btn_ok') }])
  },

  // Returns at once. The answer comes through `onAnswer` when a button is pressed; a question that
  // `askForPage` turns down gives no answer.
  showConfirm(request: PageRequest, onAnswer: (isConfirmed: boolean) => void): void {
    const { title = '', message = '', okLabel, cancelLabel } = request
    const buttons = [
      { text: cancelLabel || strings('btn_cancel'), onPress: () => onAnswer(false) },
      { text: okLabel || strings('btn_ok'), onPress: () => onAnswer(true) },
    ]
    askForPage(title, message, buttons)
  },

  goToRssNavigator(): void {
    openNews()
  },

  // The login's value comes first. An empty or otherwise falsy one falls through to the
  // preferences. The key goes back as second argument, so that the page can tell which of its
  // questions is answered.
  async getKey({ key }: PageRequest): Promise<string> {
    if (!key) return ''
    const value = (await LoginManager.getLoginConfigValue(key)) || (await getFolivoxConfig().getValue(key))
    return callPage(pageFunctions.key, asPageValue(value), key)
  },

  // Without a key nothing is stored, yet the callback still runs. A missing or malformed callback
  // name gives an empty script.
  setKey({ key, value = '', callback }: PageRequest): string {
    if (key) getFolivoxConfig().setValue(key, value)
    return callPage(callback)
  },

  async removeKey({ key }: PageRequest): Promise<void> {
    if (key) await getFolivoxConfig().removeValue(key)
  },

  setPrefEdi({ key, value = '' }: PageRequest): void {
    if (key) getFolivoxConfig().setValue(key, value)
  },
}

/** Tells the page how a login has ended. */
export function loginAnswer({ VMUID, data }: PageLoginResult): string {
  // Both outcomes have the same form, a reader's number and then a JSON text. Without data the
  // number is -1 and the JSON carries the error code.
  if (!data) return callPage(pageFunctions.loginResults, -1, `{"protError":${PROT_ERROR.NOT_LOGGEDIN}}`)
  return callPage(pageFunctions.loginResults, asNumber(VMUID), JSON.stringify(data))
}

/** Readers' numbers also come as texts. */
export function asNumber(id: string | number = -1): string | number {
  // "12" becomes 12 and "-1" becomes -1, while "12a" and an empty text stay texts. Without an id
  // the result is -1.
  return /^-?\d+$/.test(String(id)) ? Number(id) : id
}

/**
 * Reduces a stored value to what `callPage` accepts: `true` becomes "1" and `false` "0", objects
 * become JSON texts, and `undefined` becomes `null`.
 */
function asPageValue(value: unknown): string | number | null {
  if (typeof value === 'string' || typeof value === 'number') return value
  if (typeof value === 'boolean') return String(Number(value))
  return value === undefined || value === null ? null : JSON.stringify(value)
}
