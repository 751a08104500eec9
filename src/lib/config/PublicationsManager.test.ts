/*
 * Checks what becomes of opened papers in memory and after a restart: their one-line text, the
 * swap between a main paper and its extra paper, deletion, and equal names on different servers.
 * Several tests work on one manager and then let `loadStored` read the same store through a fresh
 * one, so they compare what was really written. The store outlives each test, so it is emptied
 * before the next.
 */
import { beforeEach, expect, test } from 'vitest'
import { app } from '../core/AppValues'
import { getPublicationsManager } from '../core/Services'
import { Publication } from './Publication'
import { PublicationsHelper } from './PublicationsHelper'
import { PublicationsManager } from './PublicationsManager'

const machine = 'https://paper.example'

beforeEach(async () => {
  app.server = machine
  // The entry for the open paper is among these keys too.
  for (const key of Object.keys(await PublicationsHelper.getAllItems())) {
    await PublicationsHelper.removeItem(key)
  }
})

/** As the next start finds them: the open one, then all. */
async function loadStored() {
  const manager = new PublicationsManager()
  await manager.load()
  const names = manager.getPublications().map(one => one.psetup)
  // Sorted, so that no test depends on the store's order. `['other', 'main', 'other']` means that
  // `other` is open and both are stored.
  return [manager.getCurrentPublication()?.psetup, ...names.sort()]
}

// Commas within values are escaped, so splitting at commas gives the fields back. In the second
// row six empty fields follow the name, then `external`, which is always written, and `stranger`,
// written only when true.
test.each([
  [
    { pSetup: 'a,b', machine, name: 'A, B & Ü', st: 'CA', icon: `${machine}/i.png?a=1,2`, paper: 'ab' },
    `a%2Cb,https%3A%2F%2Fpaper.example,A%2C%20B%20%26%20%C3%9C,CA,https%3A%2F%2Fpaper.example%2Fi.png%3Fa%3D1%2C2,ab,,false`,
  ],
  [{ pSetup: 'a', stranger: true }, 'a,,,,,,,false,true'],
  [{ pSetup: 'a', stranger: true, named: true }, 'a,,,,,,,false,true,true'],
  [{ pSetup: 'a', external: true }, 'a,,,,,,,true'],
])('a publication is stored as one line', (params, line) => {
  const publication = new Publication(params)
  expect(String(publication)).toBe(line)
  expect(PublicationsManager.parsePublication(line)).toEqual(publication)
})

test.each([
  ['another paper', ['main', 'other'], ['other', 'main', 'other']],
  ['an extra paper takes the place of its main paper', ['main', 'main-xp-x'], ['main-xp-x', 'main-xp-x']],
  ['a main paper takes the place of its extra paper', ['main-xp-x', 'main'], ['main', 'main']],
  ['going back to a known paper', ['main', 'other', 'main'], ['main', 'main', 'other']],
])('%s', async (_, opened, expected) => {
  const manager = new PublicationsManager()
  for (const pSetup of opened) await manager.setCurrentPublication({ pSetup, machine })
  expect(await loadStored()).toEqual(expected)
})

// Nothing is awaited: lists and the open paper must change before the first wait for the store.
// The second call adds the extra paper and drops `main`, which leaves one.
test('a new publication is there at once', () => {
  const manager = new PublicationsManager()
  manager.setCurrentPublication({ pSetup: 'main', machine })
  manager.setCurrentPublication({ pSetup: 'main-xp-x', machine })
  expect(manager.getCurrentPublication()?.psetup).toBe('main-xp-x')
  expect(manager.getPublications()).toHaveLength(1)
})

test('without a server only known publications open', async () => {
  const manager = new PublicationsManager()
  expect(await manager.addPublication({ pSetup: 'main' })).toBeUndefined()
  // Nothing opens, but the bare name is still stored as the choice.
  await manager.setCurrentPublication({ pSetup: 'main' })
  expect(manager.getCurrentPublication()).toBeUndefined()
  expect(await loadStored()).toEqual([undefined])
  expect(await PublicationsHelper.getItem('currentPublication')).toBe('main')
  expect(await manager.setCurrentPublication({ machine })).toBe(false)
})

test('a paper that is named like the place of the open one doesn’t take it', async () => {
  const manager = new PublicationsManager()
  await manager.setCurrentPublication({ pSetup: 'main', machine })
  await manager.addPublication({ pSetup: 'currentPublication', machine })
  expect(await loadStored()).toEqual(['main', 'currentPublication', 'main'])
})

test('once external, a publication stays so', async () => {
  const manager = new PublicationsManager()
  for (const external of [false, true, false]) {
    await manager.setCurrentPublication({ pSetup: 'main', machine, external })
  }
  // Replaces the objects in memory, so the flag has to come from the store.
  await manager.load()
  expect(manager.getCurrentPublication()?.isExternal()).toBe(true)
})

test('deleting the open publication leaves none open', async () => {
  const manager = new PublicationsManager()
  await manager.addPublication({ pSetup: 'other', machine })
  await manager.setCurrentPublication({ pSetup: 'main', machine })
  expect(await manager.deletePublication('unknown')).toBe(true)
  expect(await loadStored()).toEqual(['main', 'main', 'other'])
  expect(await manager.deletePublication('main')).toBe(true)
  expect(manager.getCurrentPublication()).toBeUndefined()
  expect(await loadStored()).toEqual([undefined, 'other'])
  expect(await manager.deletePublication('')).toBe(false)
})

test('a link to a stranger’s paper of the same name neither changes nor deletes the reader’s own', async () => {
  const [own, stranger] = [machine, 'https://stranger.example']
  // The shared manager, because creating it is what ties `readersServers` to its publications. As
  // there is only one, loading from the emptied store resets it.
  const manager = getPublicationsManager()
  manager.publications = []
  await manager.load()
  app.server = own
  await manager.setCurrentPublication({ pSetup: 'north', machine: own })
  await manager.setCurrentPublication({ pSetup: 'south', machine: own })
  await manager.setCurrentPublication({ pSetup: 'north', machine: stranger })
  // Its main paper is looked for on the stranger's server only, so the reader's own `south` isn't
  // taken for its relative and stays.
  await manager.setCurrentPublication({ pSetup: 'south-xp-x', machine: stranger })
  const serversOf = (pSetup: string) =>
    manager
      .getPublications()
      .filter(({ psetup }) => psetup === pSetup)
      .map(one => one.getMachine())
  expect([serversOf('north'), serversOf('south')]).toEqual([[own, stranger], [own]])

  await manager.setCurrentPublication({ pSetup: 'north', machine: own })
  // The choice is stored as `north`, while the stranger's entry has its origin after an `@`, so
  // the two can't be confused.
  await manager.load()
  expect(manager.getCurrentPublication()).toMatchObject({ psetup: 'north', machine: own, stranger: false })
})
