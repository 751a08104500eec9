/*
 * Opens a folder twice through loadIssues, first with an answer and then with a failing request.
 * The second opening has to add the older issues from the kept answer and still hold the newer day
 * that the folder came with.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { http } from '../../../host/http/Http'
import type { Edition } from '../../editions/Edition'
import { answerOf, configure, days, editionsOf } from '../../testNewsstand'
import { Network } from '../../utils/Network'
import { loadIssues } from './lazyIssues'

afterEach(() => vi.restoreAllMocks())

test('yesterday’s answer takes no issue of today out of a folder', async () => {
  configure()
  Network.connectionInfo = { type: 'wifi', effectiveType: 'unknown' }
  // Each call builds a new folder, so nothing but the answer kept by loadIssues can carry over
  // from the first opening to the second.
  const folderOf = (day: string) => {
    const late = { pSetup: 'north', days: [day] }
    const [folder] = editionsOf({ Regions: { group: { 'Books---1': late, Coast: { days: [day, '01'] } } } })
    return folder as Edition
  }
  const open = async (folder: Edition) => {
    await loadIssues(folder.getGroup()[0] as Edition, folder)
    return Object.fromEntries(folder.getGroup().map(child => [child.getBaseName(), days(child.getIssues())]))
  }
  const { pics } = answerOf({ 'Books---1': { days: ['01', '04'] }, Coast: { days: ['01', '04'] } })
  const request = vi.spyOn(http, 'request').mockResolvedValue({ data: pics } as never)
  expect(await open(folderOf('04'))).toEqual({ Books: ['04', '01'], Coast: ['04', '01'] })

  // Books holds on to its 05 and gains 04 and 01 from the former answer, while Coast stays at the
  // 05 and 01 it came with.
  request.mockRejectedValue(new Error('no answer'))
  expect(await open(folderOf('05'))).toEqual({ Books: ['05', '04', '01'], Coast: ['05', '01'] })
})
