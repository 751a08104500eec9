import { expect, test } from 'vitest'
import { keyValueStore } from '../../host/storage/KeyValueStore'
import { paperCopies, takeOverFormerCopies } from './paperCopies'

const { menu, texts, fonts, buttons, editions } = paperCopies

test('no start reads what papers’ servers have sent, however much that is, and what is too long isn’t kept', async () => {
  await menu.replace('far', { Index: '[]' })
  await menu.replace('far', { Index: 'x'.repeat(5_000_000) })
  await menu.change('far', { DbMTime: 5 })
  expect(await menu.get('far')).toEqual({ Index: '[]', DbMTime: 5 })
  // Those of a publisher with many papers.
  await editions.setText('far', 'x'.repeat(14_000_000))
  expect(await editions.getText('far')).toHaveLength(14_000_000)
  expect(await keyValueStore.keys()).toEqual([])
})

const FORMER: [string, string][] = [
  ['@rssIndex_daily:Index', '[]'],
  ['@rssIndex_daily:DbPath', 'news'],
  ['@daily_languagePack:strings', '{}'],
  ['@fonts:regular', 'R'],
  ['@folivox:layout_daily', '{"main":{}}'],
  ['@userSettings:editions_daily', '{"edition":{}}'],
]

test.each(['found again', 'moved at an update'])('what earlier versions have stored is %s', async way => {
  const own: [string, string][] = [
    ['@userSettings:fontScale', '1'],
    ['@folivox:limit', '3'],
  ]
  await keyValueStore.setMany([...FORMER, ...own])
  if (way === 'moved at an update') await takeOverFormerCopies()
  else expect(await keyValueStore.keys()).toHaveLength(FORMER.length + own.length)
  expect(await menu.get('daily')).toEqual({ Index: '[]', DbPath: 'news' })
  expect(await texts.get('daily_languagePack')).toEqual({ strings: '{}' })
  expect(await fonts.get('')).toEqual({ regular: 'R' })
  expect(await buttons.getText('daily')).toBe('{"main":{}}')
  expect(await editions.get('daily')).toEqual({ edition: {} })
  expect((await keyValueStore.keys()).sort()).toEqual(own.map(([key]) => key).sort())
})
