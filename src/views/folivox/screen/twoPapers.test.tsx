/** A reader who taps from paper to paper while their servers take their time. */
import { View } from 'react-native'
import { afterEach, beforeEach, expect, inject, test, vi } from 'vitest'
import { render } from 'vitest-browser-react'
import { issueDate } from '../../../../sample-paper/issueDates'
import { pause } from '../../../../tools/pause'
import { http } from '../../../host/http/Http'
import { GlobalConfig } from '../../../lib/core/GlobalConfig'
import { getActivePSetup, getFolivoxConfig } from '../../../lib/core/Services'
import { navigation } from '../../../lib/navigation/testNavigator'
import { FolivoxDatabasesManager } from '../../../lib/store/FolivoxDatabasesManager'
import { openWithLogin, reader } from '../../../lib/user/login/testLogin'
import { FileUtils } from '../../../lib/utils/FileUtils'
import { openIssue } from '../../optionspage/bridge/openIssue'
import { FolivoxManager } from './FolivoxManager'
import { FolivoxScreen } from './FolivoxScreen'

const own = inject('paper')
/** Under this name the server is a stranger. */
const stranger = own.replace('127.0.0.1', 'localhost')
/**
 * Two different dates, so that a late answer for today's issue would show against yesterday's,
 * which is chosen last.
 */
const [today, yesterday] = [issueDate(0), issueDate(1)]

let asked: string[]
/**
 * In the order in which they were loaded. The screen may use another manager for another paper, so
 * the tests look at the last one.
 */
const managers: FolivoxManager[] = []
const openNewspaper = () => managers.at(-1)?.currentNewspaperManager?.getCurrentNewspaper()
/**
 * Opens an issue as a choice on the options page does. Whatever comes from the stranger's name is
 * marked as external.
 */
const choose = (pSetup: string, issue: string, server: string) =>
  openIssue({ pSetup, issue, edition: 'Main', server }, { external: server === stranger, onPaperLoaded() {} })

// Begins with an empty database and a reader who is logged in at his own server, so that there is
// an identity which could reach the stranger. The spies note every address and then let the call
// through.
beforeEach(async () => {
  await FolivoxDatabasesManager.resetDatabase()
  await openWithLogin(own, 'sample', { ...reader, VMUID: '1001', TOKEN: 'tk-1001' })
  await getFolivoxConfig().init()
  await GlobalConfig.initEpaperLayoutConfig()
  asked = []
  // Taken before the spy is set: a call of `http.request` from within the mock would end in the
  // mock again.
  const { request } = http
  vi.spyOn(http, 'request').mockImplementation(one => {
    asked.push(one.url)
    return request(one)
  })
  // Files are fetched by a way of their own, so their addresses are noted here as well.
  const { fetch } = FileUtils
  vi.spyOn(FileUtils, 'fetch').mockImplementation((url, ...others) => {
    asked.push(url)
    return fetch(url, ...others)
  })
  const { load } = FolivoxManager.prototype
  // A `function` and no arrow, because `this` has to be the manager that is being loaded.
  vi.spyOn(FolivoxManager.prototype, 'load').mockImplementation(function (this: FolivoxManager, tab) {
    managers.push(this)
    return load.call(this, tab)
  })
})

afterEach(() => vi.restoreAllMocks())

test('the last choice opens, each issue has its own pages, and each server hears only of its readers', async () => {
  await render(
    <View style={{ width: 400, height: 800 }}>
      <FolivoxScreen navigation={navigation} />
    </View>,
  )
  // The first paper has to stand before the choices begin; otherwise its own start would be one
  // more thing in the race.
  await expect.poll(() => openNewspaper()?.getIssue()).toBe(today)

  choose('sample.two.slow', today, stranger)
  await expect.poll(() => openNewspaper()?.getPSetup()).toBe('sample.two.slow')
  // Its pages are on their way.
  choose('sample.three.late.message=late', today, stranger)
  // Gives the third paper a head start before the last choice overtakes it.
  await pause(300)
  choose('sample', yesterday, own)
  await expect
    .poll(() => [openNewspaper()?.getPSetup(), openNewspaper()?.getIssue()])
    .toEqual(['sample', yesterday])
  // Whatever comes late changes nothing.
  await pause(4000)
  // The same as before the pause: neither of the overtaken papers may have taken the place of the
  // last choice, nor become the active setup.
  expect([openNewspaper()?.getPSetup(), openNewspaper()?.getIssue()]).toEqual(['sample', yesterday])
  expect(getActivePSetup()).toMatchObject({ pSetup: 'sample', originalMachine: own })

  const strangers = asked.filter(address => address.startsWith(stranger)).map(decodeURIComponent)
  // Without this the two checks below would also pass on an empty list.
  expect(strangers.length).toBeGreaterThan(5)
  // `1001` finds the user's number and his token `tk-1001` alike. The addresses are decoded first,
  // so that an encoded `%40` is found as `@`.
  expect(strangers.filter(address => /1001|reader@/.test(address))).toEqual([])
  // Each request to the stranger names one of his own papers; the reader's own `sample` is not
  // mentioned to him.
  expect(strangers.filter(address => !/pSetup=sample\.(two|three)/.test(address))).toEqual([])
  const mine = asked.filter(address => address.startsWith(own)).map(decodeURIComponent)
  // The other way round: the own server isn't told which papers of the stranger were read.
  expect(mine.filter(address => /sample\.(two|three)/.test(address))).toEqual([])
}, 120_000)
