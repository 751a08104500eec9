import { beforeEach, expect, inject, test } from 'vitest'
import { getActivePSetup } from '../../core/Services'
import { FileUtils } from '../../utils/FileUtils'
import { LoginManager } from '../LoginManager'
import { openWithLogin, reader, record, storedLogin } from './testLogin'

const machine = inject('paper')
const { database } = LoginManager

beforeEach(() => database.delete())

/** As earlier versions of the app left it. */
async function leave(rows: Record<string, string | null>) {
  await database.transaction('CREATE TABLE localstorage (key TEXT, value TEXT)')
  for (const row of Object.entries(rows))
    await database.transaction('INSERT INTO localstorage VALUES (?, ?)', row)
}

const udb = () => getActivePSetup().udb
const ofReaders = (login: Record<string, string>) =>
  Object.fromEntries(Object.entries(login).map(([name, value]) => [`${udb()}_${name}`, value]))

test.each(['a_b', 'a%b', 'ab'])('the values of %s are found among others', async prefix => {
  await leave({
    [`${prefix}_username`]: 'reader',
    [`${prefix}_password`]: null,
    [`${prefix}_`]: 'nameless',
    [`${prefix}2_username`]: 'other',
    aXb_username: 'other',
    username: 'other',
  })
  expect(await LoginManager.checkClassicLoginStatus(prefix)).toEqual({ username: 'reader' })
})

test('without a database there is nothing, and none is made', async () => {
  expect(await LoginManager.checkClassicLoginStatus('a')).toEqual({})
  await LoginManager.clearClassicLoginStatus()
  expect(await database.exists()).toBe(false)
})

test('a login of an earlier version is taken over once', async () => {
  await openWithLogin(machine, 'sample')
  await leave({ ...ofReaders({ ...reader, VMUID: '7' }), [`${udb()}2_username`]: 'other' })
  await LoginManager.credentialsLogin(getActivePSetup())
  expect(await storedLogin()).toMatchObject({ ...reader, VMUID: '1001' })
  expect(await database.transaction('SELECT value FROM localstorage')).toEqual([{ value: 'other' }])
  const path = LoginManager.getClassicDatabaseFilePath()
  await database.close()
  expect(atob(await FileUtils.readFileBase64(path))).not.toContain(reader.password)
})

test('a refused reader is asked for with the challenge of an earlier version', async () => {
  const veteran = { ...reader, username: 'veteran@example.com' }
  await openWithLogin(machine, 'sample', veteran)
  await leave(ofReaders({ challenge: 'evening' }))
  const events = record('FOLIVOX_LOGIN_CHECK_STARTED', 'FOLIVOX_LOGIN_CHECK_ENDED')
  await LoginManager.credentialsLogin(getActivePSetup(), true)
  expect(await storedLogin()).toMatchObject({ ...veteran, VMUID: '1005', challenge: 'evening' })
  expect(events.map(name => name.slice(-7))).toEqual(['STARTED', 'K_ENDED', 'STARTED', 'K_ENDED'])
})
