/** The newspaper manager of the sample paper, and what it reports while a test runs. */
import { inject, vi } from 'vitest'
import { http } from '../../../host/http/Http'
import type { PaperSetupConfig } from '../../config/PaperSetupConfig'
import type { AppEventName } from '../../core/AppEvents'
import type { AlertRequest } from '../../core/CustomAlert'
import { patience } from '../../core/downloads/line'
import { EventRegister, type ListenerId } from '../../core/EventRegister'
import { FolivoxAJAX } from '../../core/FolivoxAJAX'
import { getActivePSetup } from '../../core/Services'
import { openPaper } from '../../core/testPaper'
import { FolivoxDatabasesManager } from '../../store/FolivoxDatabasesManager'
import { LoginManager } from '../../user/LoginManager'
import { NewspaperManager } from './NewspaperManager'

const REPORTS: AppEventName[] = [
  'FOLIVOX_NEWSPAPER_LOADING',
  'FOLIVOX_DB_DOWNLOAD_STARTED',
  'FOLIVOX_DB_DOWNLOAD_STALLED',
  'FOLIVOX_DB_DOWNLOAD_FINISHED',
  'FOLIVOX_NEWSPAPER_CHANGED',
  'FOLIVOX_NEWSPAPER_LOADED',
  'FOLIVOX_UPDATE_STARTED',
  'FOLIVOX_UPDATE_FINISHED',
  'FOLIVOX_INITIAL_DOWNLOAD_STARTED',
  'FOLIVOX_DOWNLOAD_PROGRESS',
  'FOLIVOX_INITIAL_DOWNLOAD_FINISHED',
  'FOLIVOX_FULL_DOWNLOAD_FINISHED',
  'OPEN_OPTIONSPAGE',
  'SHOW_ALERT',
]

export type Report = { name: AppEventName; payload: unknown }

Object.assign(patience, { limit: 2000, firstPause: 10, longestPause: 100 })

let listeners: ListenerId[] = []
let manager: NewspaperManager | undefined

/** In the order in which they came. */
export const reports: Report[] = []

export function reportsOf(name: AppEventName): unknown[] {
  return reports.filter(report => report.name === name).map(({ payload }) => payload)
}

export function alerts(): AlertRequest[] {
  return reportsOf('SHOW_ALERT') as AlertRequest[]
}

export async function emptyDevice(): Promise<void> {
  await FolivoxDatabasesManager.resetDatabase()
  await FolivoxDatabasesManager.deleteNewspaperDirectory()
}

/** From now on the paper has these switches and no others. */
export async function switchPaper(pSetup: string, switches: string): Promise<void> {
  await http.request({ method: 'POST', url: `${inject('paper')}/switches/${pSetup}`, body: switches })
}

/** The token of the reader's login has ended, and a new one is on its way. What is returned brings the server's answer. */
export async function beginNewLogin(): Promise<() => void> {
  const setup = getActivePSetup()
  const { loginStatus: status } = setup
  await status?.clear()
  await status?.setValue('username', 'reader@example.com')
  await status?.setValue('VMUID', '1001')
  await status?.setValue('TOKEN', 'tk-ended')
  const data = { protError: 0, userid: 1001, token: 'tk-1001' }
  let answer = () => {}
  const answered = new Promise<void>(resolve => (answer = resolve))
  vi.spyOn(FolivoxAJAX, 'login').mockReturnValueOnce(
    answered.then(() => ({ status: 200, url: '', headers: {}, data })),
  )
  await LoginManager.credentialsLogin(setup, true)
  return answer
}

/** As at a start of the app: what is stored is all that is left of an earlier manager. */
export async function startManager(pSetup = 'sample'): Promise<NewspaperManager> {
  await endManager()
  await openPaper(inject('paper'), pSetup)
  const setup = getActivePSetup() as PaperSetupConfig
  manager = new NewspaperManager(setup)
  await manager.init()
  listeners = REPORTS.map(name => EventRegister.on(name, payload => reports.push({ name, payload })))
  return manager
}

export async function endManager(): Promise<void> {
  await manager?.destroy()
  for (const listener of listeners.splice(0)) EventRegister.rm(listener)
  reports.splice(0)
  manager = undefined
}
