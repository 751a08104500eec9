/*
 * Loads settings from a test server, lays a test's own values over the answer and checks the
 * fields that init fills. This covers the whole path from value to stored text to typed field,
 * including the fallbacks.
 */
import { expect, inject, test } from 'vitest'
import { API } from '../api/API'
import { PaperSetupConfig } from './PaperSetupConfig'

async function read(values: Record<string, unknown>) {
  // Must come before download, which sends its request as soon as it is called.
  API.setServer(inject('paper'))
  API.setEntryPoint('/default_native_optionspage.php')
  const setup = new PaperSetupConfig('sample')
  await setup.download(values)
  await setup.init()
  return setup
}

test('settings are read from the texts that the server sends', async () => {
  // "17x" gives 17 because parseInt stops at the letter, and an empty time falls back to -1, while
  // "0" is a real value. Splitting at commas keeps the blank in " North". The null logo is dropped
  // before parsing and reads as empty.
  const setup = await read({
    ...{ showEntireMainIssue: '1', hideFavoritesModal: 'false', disableRnStyles: '' },
    ...{ maxEditionsNotGrouped: '0', pSetupTime: '17x', customLanguagePackFileTimestamp: '' },
    ...{ orderEditions: 'Main, North', orderNewsstandTabs: '', newsstandTabs: '{"0":"a","2":"b"}' },
    remapEdition: { Main: 'Ellory' },
    logoUrl: null,
  })
  expect(setup).toMatchObject({
    ...{ showEntireMainIssue: true, hideFavoritesModal: false, disableRnStyles: false },
    ...{ maxEditionsNotGrouped: 0, pSetupFileTime: 17, customLanguagePackFileTime: -1 },
    ...{ orderEditions: ['Main', ' North'], orderNewsstandTabs: [], newsstandTabs: ['a', 'b'] },
    remapEdition: { Main: 'Ellory' },
    logoUrl: '',
  })
})

test('a setting that can’t be read costs no other', async () => {
  // Three kinds of failure: cut-off JSON, valid JSON of the wrong form, and empty text. Each falls
  // back by itself, while `paper` is still read.
  const broken = { tabs: '[', newsstandTabs: '{', xpaperUniversalLinks: '"x"', rnStyles: '', paper: 'smp' }
  expect(await read(broken)).toMatchObject({
    tabs: {},
    newsstandTabs: ['custom_editions', 'other_editions', 'archive_editions', 'downloaded_editions'],
    xpaperUniversalLinks: {},
    rnStyles: {},
    paper: 'smp',
    showSearchArchiveIcon: true,
  })
})
