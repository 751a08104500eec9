/*
 * Lists the storage keys of each table and compares them with their own set, so a key used twice
 * within one table fails.
 */
import { expect, test } from 'vitest'
import { folivoxPreferences } from './folivox/preferences'
import type { PreferencesTable } from './preferenceRules'
import { userPreferences } from './settings/preferences'

test.each<[string, PreferencesTable]>([
  ['the printed edition', folivoxPreferences],
  ['the whole app', userPreferences],
])('no preference for %s is stored in the place of another', (_, table) => {
  // Preferences without a key are left out. Keys that are functions are compared as functions, not
  // by the text they return.
  const keys = Object.values(table).flatMap(({ key }) => key ?? [])
  expect(keys).toEqual([...new Set(keys)])
})
