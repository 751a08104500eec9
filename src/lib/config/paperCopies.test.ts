import { expect, test } from 'vitest'
import { keyValueStore } from '../../host/storage/KeyValueStore'
import { paperCopies, takeOverFormerCopies } from './paperCopies'

const { menu, texts, fonts, buttons, editions, newsstand, setup } = paperCopies

test('no start reads what papers’ servers have sent, however much that is, and what is too long isn’t stored', async () => {
  await menu.replace('far', { Index: '[]' })
  await menu.replace('far', { Index: 'x'.repeat(5_000_000) })
  expect((await menu.get<string>('far')).Index).toHaveLength(5_000_000)
  expect(await keyValueStore.get('#menu:far')).toBe('{"Index":"[]"}')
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
  ['@daily-paper.example.com:8080:layoutStyle', 'sample'],
]

test.each(['found again', 'moved at an update'])('what earlier versions have stored is %s', async way => {
  const own: [string, string][] = [
    ['@userSettings:fontScale', '1'],
    ['@folivox:limit', '3'],
    ['@favorites_daily-xp-north:17', '{}'],
  ]
  await keyValueStore.setMany([...FORMER, ...own])
  if (way === 'moved at an update') await takeOverFormerCopies()
  else expect(await keyValueStore.keys()).toHaveLength(FORMER.length + own.length)
  expect(await menu.get('daily')).toEqual({ Index: '[]', DbPath: 'news' })
  expect(await texts.get('daily_languagePack')).toEqual({ strings: '{}' })
  expect(await fonts.get('')).toEqual({ regular: 'R' })
  expect(await buttons.getText('daily')).toBe('{"main":{}}')
  expect(await editions.get('daily')).toEqual({ edition: {} })
  expect(await setup.get('daily-paper.example.com:8080')).toEqual({ layoutStyle: 'sample' })
  expect((await keyValueStore.keys()).sort()).toEqual(own.map(([key]) => key).sort())
})

test('what has come since is newer than what earlier versions have left', async () => {
  await keyValueStore.set('@opt-daily:layout', 'old')
  await newsstand.replace('daily', { layout: 'new' })
  await takeOverFormerCopies()
  expect(await newsstand.get('daily')).toEqual({ layout: 'new' })
  expect(await keyValueStore.keys()).not.toContain('@opt-daily:layout')
})
