/*
 * Checks through fresh instances that what one UserConfig stores is what the next one of the same
 * paper reads, and that other papers don't see it.
 */
import { afterEach, expect, test } from 'vitest'
import { StorageUtils } from '../../lib/utils/StorageUtils'
import { hasStoredEditions, UserConfig } from './UserConfig'

const open = async (paper: string, mark?: string) => {
  const config = new UserConfig(paper, mark)
  await config.init({ defaultSelectedEditions: 'Sport,Books' })
  return config
}

afterEach(() => StorageUtils.clearAll('userSettings'))

test('a paper proposes favourites; who removes them all has none at the next opening', async () => {
  const config = await open('daily')
  expect(config.selectedEditions).toEqual(['Sport', 'Books'])
  // Both names are already selected, so each call takes one out. The stored list is then empty but
  // present, and `init` proposes the defaults only where nothing is stored.
  for (const name of ['Sport', 'Books']) config.addEditionToSelected(name)
  expect((await open('daily')).selectedEditions).toEqual([])
})

test('each paper has its own favourites and editions', async () => {
  const config = await open('daily')
  config.addEditionToSelected('Schools')
  config.setEditions('{"edition":{"Main":{}}}')
  expect(await (await open('daily')).recallEditions()).toEqual({ edition: { Main: {} } })
  expect((await open('weekly')).selectedEditions).toEqual(['Sport', 'Books'])
  for (const other of [await open('weekly'), await open('daily', '@1a2b3c4d')])
    expect(await other.recallEditions()).toEqual({})
  // The name is cut at `-xp-`, so this looks under `daily`.
  expect([await hasStoredEditions('daily-xp-north'), await hasStoredEditions('weekly')]).toEqual([
    true,
    false,
  ])
})
