/*
 * Checks that what a strange server has left in the key-value store stays while one of its issues
 * is listed, and goes once none is. The test visits a paper under a second host name, ends the
 * visit and clears twice, before and after the index of issues is emptied; both results are
 * compared with one snapshot.
 */
import { createStore, keys } from 'idb-keyval'
import { expect, inject, test } from 'vitest'
import { endVisit, openPaper } from '../../core/openPaper'
import { getPublicationsManager } from '../../core/Services'
import { openPaper as startOn } from '../../core/testPaper'
import { FolivoxDatabasesManager as issues } from '../../store/FolivoxDatabasesManager'
import { VelmoraFileUtils as files } from '../../store/VelmoraFileUtils'
import { clearPastVisits } from './pastVisits'

const own = inject('paper')
/**
 * One server under two host names has two origins, so it can play both the own and the strange
 * one.
 */
const stranger = own.replace('127.0.0.1', 'localhost')

/** By the names under which they lie there. */
async function copiesOnDevice(): Promise<{ own: string[]; strangers: string[] }> {
  const names = (await keys<string>(createStore('key-value-store', 'texts'))).filter(name =>
    /^#.*(visited|smp|sample)/.test(name),
  )
  const isStrangers = (name: string) => /visited|@|localhost/.test(name)
  return { own: names.filter(name => !isStrangers(name)), strangers: names.filter(isStrangers) }
}

test('what a stranger’s paper has left on the device goes once none of its issues is there', async () => {
  await issues.resetDatabase()
  await startOn(own, 'sample')
  await openPaper({ pSetup: 'visited.own-look', server: stranger })
  const path = `${files.getNewspaperBaseDirectory()}smp/20200101/Main.db`
  await files.write(path, '')
  await issues.insertIssue(path, 'smp', '20200101', 'Main', '', 'visited.own-look', '', stranger)
  await expect.poll(async () => (await copiesOnDevice()).strangers.length).toBeGreaterThan(3)
  // The server of the open paper counts as in use, so during the visit its copies would outlast
  // the second clearing, too.
  await endVisit()
  const before = await copiesOnDevice()
  await clearPastVisits()
  expect(await copiesOnDevice()).toEqual(before)

  // Now no issue holds the stranger's origin. The own copies must still equal the snapshot.
  await issues.resetDatabase()
  await clearPastVisits()
  expect(await copiesOnDevice()).toEqual({ ...before, strangers: [] })
  expect(
    getPublicationsManager()
      .getPublications()
      .map(one => one.machine),
  ).not.toContain(stranger)
})
