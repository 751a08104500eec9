/**
 * The logins that the options page has the app keep, by the paper's name. Names lie among the reader's preferences,
 * passwords in the device's secure store, where the preferences put whatever ends in "_password".
 */
import { getFolivoxConfig } from '../../../lib/core/Services'
import { LoginManager } from '../../../lib/user/LoginManager'

export type StoredLogin = { username: string; password: string; extra: string }

const FIELDS = ['username', 'password', 'extra'] as const

/** What is empty leaves the stored value as it is. */
export function storeLogin(paperName: string, login: Partial<StoredLogin>): void {
  for (const field of FIELDS) {
    const value = login[field]
    if (value) getFolivoxConfig().setValue(`${paperName}_${field}`, value)
  }
}

/** What much older versions of the app have left is taken over. */
export async function readLogin(paperName: string): Promise<StoredLogin> {
  const login = await readFields(async field => getFolivoxConfig().getValue(`${paperName}_${field}`))
  if (login.username) return login
  const left = await LoginManager.checkClassicLoginStatus(paperName)
  const classic = await readFields(async field => left[field])
  storeLogin(paperName, classic)
  return classic
}

async function readFields(read: (field: (typeof FIELDS)[number]) => Promise<unknown>): Promise<StoredLogin> {
  const [username = '', password = '', extra = ''] = await Promise.all(
    FIELDS.map(async field => String((await read(field)) ?? '')),
  )
  return { username, password, extra }
}
