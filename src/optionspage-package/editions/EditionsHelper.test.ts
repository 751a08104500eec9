/*
 * Builds small trees of editions from answers like the server's and runs the helper's searches,
 * filters and markings on them. Days are written with two digits and stand for dates in March
 * 2024. Several helpers change the editions they are given, so each test parses its own.
 */
import { beforeEach, expect, test } from 'vitest'
import { DateUtils } from '../../lib/utils/DateUtils'
import { configure, days, editionsOf } from '../testNewsstand'
import { Network } from '../utils/Network'
import type { Edition } from './Edition'
import { EditionsHelper } from './EditionsHelper'

const names = (editions: readonly Edition[]) => editions.map(edition => edition.getName())

beforeEach(() => configure())

test('editions come as the server describes them, newest issues first', () => {
  const [main, regions] = editionsOf({
    Main: { label_edition: 'Ellory &amp; Bay', pSetup: 'daily', days: ['03', '01', '02'] },
    Regions: {
      is_secondary_edition: 1,
      group: { 'Coast---2': { days: ['04'] }, Hills: { is_secondary_edition: '0' } },
    },
  })
  expect(main).toMatchObject({
    label: 'Ellory & Bay',
    isMainEdition: true,
    isSecondaryEdition: false,
  })
  expect(days(main?.getIssues() ?? [])).toEqual(['03', '02', '01'])

  // Coast says nothing about being secondary and takes that from Regions, while the "0" of Hills
  // overrules its folder. The ending "---2" makes Coast lazy and stays in its label, but its
  // issues carry the bare name.
  const [coast, hills] = regions?.getGroup() ?? []
  expect(coast).toMatchObject({ lazy: true, label: 'Coast---2', isSecondaryEdition: true })
  expect(coast?.getIssues()[0]).toMatchObject({
    edition: 'Coast',
    editionLabel: 'Coast---2',
    issue: '20240304',
  })
  expect(hills?.isSecondary()).toBe(false)
})

test('editions stand in the order of their names, but for those with a fixed place', () => {
  const fixed = { force_position: 1 }
  // A position of "0" counts as not fixed, so c is sorted like the others.
  expect(names(editionsOf({ c: { force_position: '0' }, a: {}, b: {} }))).toEqual(['a', 'b', 'c'])
  expect(names(editionsOf({ c: fixed, a: fixed, b: fixed }))).toEqual(['c', 'a', 'b'])
  // z keeps the second place, and a, b and d fill the first, third and fourth in order of name.
  expect(names(editionsOf({ d: {}, z: fixed, a: {}, b: {} }))).toEqual(['a', 'z', 'b', 'd'])
})

test('the issue for a date is the newest until then, else the newest of all', () => {
  const [edition] = editionsOf({ Main: { days: ['05', '03', '01'] } })
  // An empty day stays an empty text, and no date is less than or equal to that, so the newest
  // issue is taken. The same happens for day 00, which lies before all the issues; day 04 finds
  // the 3rd.
  const closest = (day: string) => EditionsHelper.getClosestIssue(edition?.getIssues(), day && `202403${day}`)
  expect(days(['04', '05', '00', ''].flatMap(day => closest(day) ?? []))).toEqual(['03', '05', '05', '05'])
})

test('without a network only what lies on the device stays', () => {
  const editions = editionsOf({
    Main: { days: ['02', '01'] },
    Regions: { days: ['02'], group: { Coast: { days: ['01'] }, Hills: { days: ['01'] } } },
    Sport: { days: ['02'] },
  })
  // These records have no status. Only a status of 0 marks an issue as incomplete, so both count
  // whether or not there is a network.
  EditionsHelper.updateDownloadIssues(editions, [
    { edition: 'Main', issue: '20240301' },
    { edition: 'Coast', issue: '20240301' },
  ])
  const kept = EditionsHelper.filterEditions(editions, issue => issue.isDownloaded())
  // Regions loses its own issue of the 2nd but stays as the folder of Coast. Hills and Sport have
  // nothing left and go.
  expect(names(kept)).toEqual(['Main', 'Regions'])
  expect(names(kept[1]?.getGroup() ?? [])).toEqual(['Coast'])
  expect(kept[1]?.getIssues()).toEqual([])
  expect(days(EditionsHelper.getDownloadedIssues(kept))).toEqual(['01', '01'])
})

test.each([
  ['under the name that the app has for it', { edition: 'Main' }, true],
  ['of this paper', { edition: 'Main', pSetup: 'daily' }, true],
  ['of another paper with an edition of that name', { edition: 'Main', pSetup: 'weekly' }, false],
  ['of a paper of this name on another server', { pSetup: 'daily', paper: 'dly@1a2b3c4d' }, false],
  ['of which only the list of pages has come', { edition: 'Main', status: 0 }, false],
])('an issue on the device %s: is it marked?', (_, saved, isMarked) => {
  // The case with status 0 needs a network: without one, incomplete issues are marked as well.
  Network.connectionInfo = { type: 'wifi', effectiveType: 'unknown' }
  configure({ remapEdition: { Main: 'Ellory' } })
  const editions = editionsOf({ Ellory: { pSetup: 'daily', days: ['01'] } })
  // The case's fields come last and replace the defaults, so a case without an edition is still
  // about Main.
  EditionsHelper.updateDownloadIssues(editions, [{ edition: 'Main', issue: '20240301', ...saved }])
  expect(EditionsHelper.getDownloadedIssues(editions)).toHaveLength(isMarked ? 1 : 0)
})

test('local editions of one name are told apart by their papers', () => {
  const hills = { Hills: { days: ['01'] } }
  // Hills occurs in two folders and gets the label of each in front; Coast occurs once and keeps
  // its own. Coast also moves ahead of Hills, as each group is sorted by name.
  const editions = editionsOf({ Gazette: { group: hills }, Packet: { group: { ...hills, Coast: {} } } })
  const labels = editions.flatMap(edition => edition.getGroup().map(child => child.getLabel()))
  expect(labels).toEqual(['Gazette - Hills', 'Coast', 'Packet - Hills'])
  expect(editions[0]?.getGroup()[0]?.getIssues()[0]?.getEditionLabel()).toBe('Gazette - Hills')
})

test('main editions are one list without taking each other’s issues', () => {
  const editions = editionsOf({
    Main: { pSetup: 'daily', days: ['03', '01'] },
    Morning: { pSetup: 'daily', days: ['02', '01'] },
    Other: { days: ['04'] },
  })
  // Main already has the 1st, so Morning adds just the 2nd. Other names no paper and is not a main
  // edition, so its 4th is left out.
  const all = EditionsHelper.getAllIssuesForMainEditions(editions)
  expect(days(all)).toEqual(['03', '02', '01'])
  expect(all.map(issue => issue.getEdition())).toEqual(['Main', 'Morning', 'Main'])
  // The merged list is a new array; sorting the edition's own one would have changed what its page
  // shows.
  expect(days(editions[0]?.getIssues() ?? [])).toEqual(['03', '01'])
})

test('of inserts the issue closest to the day is chosen, of other editions all, and each once', () => {
  const editions = editionsOf({
    Kitchen: { is_shortcut_edition: 1, group: { Bread: { days: ['05', '02'] }, 'Wine---1': {} } },
    Main: { days: ['05'] },
    Sport: { days: ['04', '03'] },
  })
  const sport = editions[2] as Edition
  // Kitchen is an insert, so from its group Bread gives the 2nd, the newest up to the 3rd, and
  // Wine, being empty, gives nothing. Main is left out by name. Sport is passed twice, yet its two
  // issues appear once each.
  const found = EditionsHelper.getIssuesFromPublications([...editions, sport], 'Main', {
    closestIssue: '20240303',
  })
  expect(found.map(issue => `${issue.getEdition()} ${issue.getIssue().slice(-1)}`)).toEqual([
    'Bread 2',
    'Sport 4',
    'Sport 3',
  ])
})

test('an edition whose issues are asked for later takes them under its whole name', () => {
  const editions = editionsOf({ Folder: { group: { 'Books---1': {} } }, Main: { days: ['01'] } })
  // The issues are looked up under "Books---1", not "Books", and the search goes down into
  // folders. Main has no entry here and must keep the issue it has.
  EditionsHelper.populateIssueOnEditions(editions, { 'Books---1': { 20240301: {}, 20240308: {} } })
  const books = EditionsHelper.getEditionByName(editions, 'Books---1')
  expect(books?.isLazy()).toBe(false)
  expect(days(books?.getIssues() ?? [])).toEqual(['08', '01'])
  expect(days(editions[1]?.getIssues() ?? [])).toEqual(['01'])
})

test('the way back from an edition leads to those beside it', () => {
  const [root] = editionsOf({ Root: { group: { A: { group: { B: {} } }, C: {} } } })
  const a = root?.getGroup()[0] as Edition
  const level = (child?: Edition) => EditionsHelper.getPreviousLevel(root as Edition, child as Edition)
  // A lies directly in the root, where the search began, so there is no parent to name. For B, one
  // level deeper, the parent is A.
  expect(level(a)).toEqual({ parent: undefined, items: root?.getGroup() })
  expect(level(a.getGroup()[0])).toEqual({ parent: a, items: a.getGroup() })
})

test('yesterday is called so, other days by their names', () => {
  const [edition] = editionsOf({ Main: { days: ['01'] } })
  const [issue] = edition?.getIssues() ?? []
  issue?.setDayOfWeekComplete('Friday')
  expect(EditionsHelper.getIssueLabel(issue)).toBe('Friday')
  // The stored weekday is still Friday, so the label must come from comparing the date.
  issue?.setIssue(DateUtils.getYesterdayString('YYYYMMDD'))
  expect(EditionsHelper.getIssueLabel(issue)).toBe('Yesterday')
})
