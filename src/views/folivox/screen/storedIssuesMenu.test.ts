/*
 * Tests the menu of stored issues from the database up to the choice that a press hands on. Issues
 * are written straight into the database, the sheet is caught by a spy in place of being drawn,
 * and its options are then pressed by hand. Opening a paper goes through the sample server, so the
 * results of a press are polled for.
 */
import { afterEach, beforeEach, expect, inject, test, vi } from 'vitest'
import { getEpaperLayoutConfig } from '../../../lib/buttons/EpaperLayoutConfig'
import { EventRegister, type ListenerId } from '../../../lib/core/EventRegister'
import { getActivePSetup, getPaperSetupManager, strings } from '../../../lib/core/Services'
import { openPaper } from '../../../lib/core/testPaper'
import { FolivoxDatabasesManager } from '../../../lib/store/FolivoxDatabasesManager'
import { takeLogs } from '../../../lib/utils/testLogs'
import { MyBottomSheet } from '../../shared/modal/MyBottomSheet'
import type { BottomSheetOption } from '../../shared/modal/SheetOption'
import { showStoredIssues } from './storedIssuesMenu'

const server = inject('paper')
/**
 * The same server by another host name, so it counts as a different one.
 */
const elsewhere = server.replace('127.0.0.1', 'localhost')
const onChoose = vi.fn()
let toasts: string[]
let listener: ListenerId

beforeEach(async () => {
  await FolivoxDatabasesManager.resetDatabase()
  await openPaper(server, 'sample')
  // The menu takes its colours from this layout, so it has to be there before the menu is shown.
  await getEpaperLayoutConfig().init(getActivePSetup(), 0, false)
  onChoose.mockClear()
  toasts = []
  listener = EventRegister.on('SHOW_TOAST', ({ text }) => toasts.push(text))
})

afterEach(() => {
  // The listener is registered anew for each test; left in place, it would go on filling the list
  // of toasts.
  EventRegister.rm(listener)
  vi.restoreAllMocks()
})

/**
 * Date and edition are the same for every stored issue, so that only the paper and its server tell
 * them apart.
 */
const store = (pSetup: string, machine: string) =>
  FolivoxDatabasesManager.insertIssue(`${pSetup}.db`, pSetup, '20240305', 'Main', '', pSetup, '', machine)

async function showMenu(): Promise<BottomSheetOption[]> {
  const show = vi.spyOn(MyBottomSheet, 'show').mockReturnValue()
  await showStoredIssues({ cancelable: true, onChoose, onRetry() {} })
  // The sheet takes its content as an object or as a function that gives it. If it wasn't shown at
  // all, the list of options is empty.
  const [content = {}] = show.mock.lastCall ?? []
  return [...((typeof content === 'function' ? content() : content).options ?? [])]
}

test('papers are told apart, and each opens from its own server', async () => {
  await getPaperSetupManager().init('sample.linked.paperName=North', elsewhere)
  await getPaperSetupManager().init('sample')
  await store('sample', server)
  await store('sample.linked.paperName=North', elsewhere)
  const options = await showMenu()
  // A title begins with the paper's name only when the issues are of more than one paper. Sorted,
  // as the order of the issues doesn't matter here.
  expect(options.map(({ title }) => title?.split(' - ')[0]).sort()).toEqual(['North', 'The Ellory Tidings'])

  options.find(({ title }) => title?.startsWith('North'))?.onPress?.()
  await expect
    .poll(() => onChoose.mock.calls)
    .toMatchObject([[{ issue: '20240305', edition: 'Main', setup: { originalMachine: elsewhere } }]])
  expect(getActivePSetup()).toMatchObject({
    pSetup: 'sample.linked.paperName=North',
    originalMachine: elsewhere,
  })
})

test('the issues of a paper that has moved to another server open', async () => {
  // Names under `.invalid` never resolve, so the issue can open only from the server that the
  // paper has now.
  await store('sample', 'https://former.invalid')
  const [option] = await showMenu()
  option?.onPress?.()
  await expect.poll(() => onChoose.mock.calls).toMatchObject([[{ setup: { originalMachine: server } }]])
})

test('when its paper can’t be had the reader is told, and keeps his issue', async () => {
  takeLogs(/The setup of "sample.message=down" can’t be had/)
  await store('sample.message=down', server)
  const [option] = await showMenu()
  option?.onPress?.()
  // The menu was shown as cancelable, so after the toast it doesn't come up a second time.
  await expect.poll(() => toasts).toEqual([strings('err_download_psetup')])
  expect(getActivePSetup().pSetup).toBe('sample')
  expect(onChoose).not.toHaveBeenCalled()
})
