/**
 * Anybody can write a link that opens a paper of his own server, and a web page can open it in a new window with one tap. So the
 * reader is asked first, once for each server: before the new window takes the app, in the device's language, or else at the
 * start.
 */
import { launchSettings, loadLaunchSettings } from '../host/launch/LaunchSettings'
import { links } from '../host/links/Links'
import { CustomAlert } from '../lib/core/CustomAlert'
import { strings } from '../lib/core/Services'
import { originOf } from '../lib/utils/trustedServer'
import { WebUtils } from '../lib/utils/WebUtils'
import { loadLanguage, tables } from '../locale/languages'
import { translations } from '../locale/translations'

/** To their papers the reader has agreed in this run. */
const agreed = new Set<string>()

/** Nothing for a link that names no other server. */
export async function linkQuestion(): Promise<string | undefined> {
  const server = originOf(WebUtils.parseUniversalLink(links.initial())?.machine ?? '')
  if (!server) return undefined
  await loadLaunchSettings()
  const { machine: own, language } = launchSettings.properties
  if (server === originOf(String(own))) return undefined
  await loadLanguage(String(language))
  Object.assign(translations, { tables, locale: language })
  return translations.translate('msg_open_here', { server: new URL(server).host })
}

export function noteAgreement(address: unknown): void {
  agreed.add(originOf(String(address)) ?? '')
}

export async function agreesTo(address: string): Promise<boolean> {
  const server = originOf(address)
  if (!server) return false
  if (agreed.has(server)) return true
  const isAllowed = await new Promise<boolean>(resolve => {
    const buttons = [
      { text: strings('btn_cancel'), onPress: () => resolve(false) },
      { text: strings('btn_ok'), onPress: () => resolve(true) },
    ]
    const message = strings('msg_open_from', { server: new URL(server).host })
    CustomAlert.alert('', message, buttons, { cancelable: false })
  })
  if (isAllowed) agreed.add(server)
  return isAllowed
}
