/** Sends the run's log to the people who look after the paper's servers. */
import { FileUtils } from '../../utils/FileUtils'
import { LOG_BASE_PATH, Logger } from '../../utils/Logger'
import { StringUtils } from '../../utils/StringUtils'
import { serviceDomainOf } from '../../utils/strings/serverDomains'
import { getAppServer, isHTTPS } from '../AppValues'
import { baseUrl, getDefaultParams } from './requests'

/**
 * The server above the app's own: "server-state-admin" in place of "paper-state-type", with dots by http. Servers named
 * in any other way stand for themselves.
 */
export function getMaster(): string {
  const server = getAppServer()
  const domain = serviceDomainOf(server)
  if (!domain) return server
  const labels = StringUtils.removeProtocolFromURL(server)
    .slice(0, -domain.length - 1)
    .split(/[-.]/)
  const state = labels.at(-2)
  if (labels.length < 3 || labels.length > 4 || !state) return server
  return ['server', state, `admin.${domain}`].join(isHTTPS() ? '-' : '.')
}

/** Whether the server has taken the log. */
export async function sendLogToServer(): Promise<boolean> {
  const params = { ...getDefaultParams(), action: 'upload_log' }
  try {
    const { status } = await FileUtils.post(StringUtils.appendParams(baseUrl(getMaster()), params), {
      name: 'uploadedfile',
      filename: Logger.logSessionFileName,
      type: 'text/plain',
      data: FileUtils.wrap(`${LOG_BASE_PATH}/${Logger.logSessionFileName}`),
    })
    return status >= 200 && status < 300
  } catch {
    return false
  }
}

/** After a log that was taken a new one begins. */
export async function sendLog(): Promise<boolean> {
  const sent = await sendLogToServer()
  if (sent) {
    await Logger.deleteLogFile()
    await Logger.createNewSessionLog()
  }
  return sent
}
