/**
 * Logins that much older versions of the app left in a database, in the clear. They are taken over once and deleted. The
 * key of a row begins with the paper's database of readers, or with the paper's name.
 */
import type { PSetup } from '../../core/Services'
import { Database } from '../../store/Database'
import { FileUtils } from '../../utils/FileUtils'

/** By name, such as "username" or "password". */
export type ClassicLogin = Partial<Record<string, string>>

const OF_PREFIX = 'FROM localstorage WHERE substr(key, 1, length(?1)) = ?1;'

let database: Database | undefined

export function getClassicDatabaseFilePath(): string {
  return `${FileUtils.getDocumentsDirectory()}/localstorage.db`
}

export function classicDatabase(): Database {
  database ??= new Database(getClassicDatabaseFilePath())
  return database
}

/** Empty when nothing was left. */
export async function checkClassicLoginStatus(prefix: string): Promise<ClassicLogin> {
  if (!(await classicDatabase().exists())) return {}
  const start = `${prefix}_`
  const query = `SELECT key, CAST(value AS TEXT) AS value ${OF_PREFIX}`
  const rows = await classicDatabase().transaction(query, [start])
  await classicDatabase().close()
  const values = rows.map(({ key, value }) => [String(key).slice(start.length), value ?? undefined])
  return Object.fromEntries(values.filter(([name]) => name))
}

/** Any server can claim a database of readers: only trusted ones get what was left for it. */
export async function checkClassicUdbLoginStatus({ udb, loginStatus }: PSetup): Promise<ClassicLogin> {
  return loginStatus?.strangers ? {} : checkClassicLoginStatus(udb)
}

export async function clearClassicLoginStatus({ udb, loginStatus }: PSetup): Promise<void> {
  if (loginStatus?.strangers || !(await classicDatabase().exists())) return
  // Without this, deleted passwords would stay readable in the file.
  await classicDatabase().transaction('PRAGMA secure_delete = ON;')
  await classicDatabase().transaction(`DELETE ${OF_PREFIX}`, [`${udb}_`])
}
