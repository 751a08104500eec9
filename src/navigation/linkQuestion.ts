/**
 * Anybody can write a link that opens a paper of his own server, and a web page can open it in a new window with one tap. The
 * window that is opened last has the app: so the reader is asked first, in the device's language.
 */
import { launchSettings, loadLaunchSettings } from '../host/launch/LaunchSettings'
import { links } from '../host/links/Links'
import { originOf } from '../lib/utils/trustedServer'
import { WebUtils } from '../lib/utils/WebUtils'
import { loadLanguage, tables } from '../locale/languages'
import { translations } from '../locale/translations'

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
