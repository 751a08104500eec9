/** For tests of the login: a paper on which somebody has logged in before, and what the app tells its other parts. */
import { type LoginFields, type LoginKey, LoginStatus } from '../../config/LoginStatus'
import type { AppEventName } from '../../core/AppEvents'
import { EventRegister } from '../../core/EventRegister'
import { getActivePSetup } from '../../core/Services'
import { openPaper } from '../../core/testPaper'

/** A reader whom the sample paper knows. */
export const reader = { username: 'reader@example.com', password: 'morning' }

export async function openWithLogin(server: string, pSetup: string, login: LoginFields = {}) {
  await LoginStatus.clearAll()
  await openPaper(server, pSetup)
  const { loginStatus: status } = getActivePSetup()
  if (!status) throw new Error(`The paper ${pSetup} did not open`)
  for (const [key, value] of Object.entries(login)) await status.setValue(key as LoginKey, value)
  return status
}

/** As the next start finds it. */
export async function storedLogin(): Promise<LoginStatus> {
  const status = new LoginStatus()
  await status.init(getActivePSetup().udb)
  return status
}

/** The names of these events, as they come. */
export function record(...names: AppEventName[]): AppEventName[] {
  const events: AppEventName[] = []
  for (const name of names) EventRegister.on(name, () => events.push(name))
  return events
}
