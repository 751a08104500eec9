/*
 * Checks that named sets stay apart and that each call keeps to the set chosen when it was made.
 * The choice is one variable for all callers, so each test starts by going back to the standard
 * set; what is stored stays.
 */
import { beforeEach, expect, test } from 'vitest'
import { preferences } from './Preferences.ts'

beforeEach(() => preferences.setName())

test('sets lie apart, and a write keeps to the set that was chosen when it was issued', async () => {
  preferences.setName('userSettings')
  // The set is read during the call itself, so the switch on the next line doesn't move this
  // write.
  preferences.set('notificationEmail', 'daily@paper.example')
  preferences.setName()
  preferences.set('IABTCF_gdprApplies', 1)
  expect(await preferences.get('notificationEmail')).toBeUndefined()
  // The number was stored as JSON, so it comes back as text.
  expect(await preferences.get('IABTCF_gdprApplies')).toBe('1')
  await preferences.setName('userSettings')
  expect(await preferences.get('notificationEmail')).toBe('daily@paper.example')
})

test('clearing empties the chosen set alone, and spares what is written after it', async () => {
  await preferences.set('consent', 'old')
  await preferences.setName('other')
  await preferences.set('consent', 'other')
  preferences.setName()
  preferences.clearAll()
  preferences.set('consent', 'new')
  expect(await preferences.get('consent')).toBe('new')
  await preferences.clearAll()
  expect(await preferences.get('consent')).toBeUndefined()
  await preferences.setName('other')
  expect(await preferences.get('consent')).toBe('other')
})
