/*
 * Takes a reader through three calls of chooseLanguage with the real config and a rendered sheet,
 * but panes made of mocks. The calls build on each other: the first sets a language, the second
 * clears it, and the third shows what is still remembered, so their order can't change.
 */
import { View } from 'react-native'
import { beforeEach, expect, inject, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { getFolivoxConfig } from '../../../../lib/core/Services'
import { openPaper } from '../../../../lib/core/testPaper'
import { DeviceUtils } from '../../../../lib/utils/DeviceUtils'
import { KitRoot } from '../../../shared/KitRoot'
import type { FolivoxArticleLayoutManager } from '../mode/FolivoxArticleLayoutManager'
import { chooseLanguage } from './chooseLanguage'

beforeEach(() => {
  DeviceUtils.setScreenDimensions({})
  return openPaper(inject('paper'), 'sample')
})

test('a reader chooses a language, goes back to the paper’s own, and finds his choice in front the next time', async () => {
  const config = getFolivoxConfig()
  config.translationsAvailable = [
    { language: 'it', name: 'Italiano' },
    { language: 'de', name: 'Deutsch' },
  ]
  const [open, neighbour] = [vi.fn(), vi.fn()]
  const pane = { translate: open, isTranslated: () => true }
  // Holds just what chooseLanguage reads from a manager, hence the cast.
  const manager = {
    getCurrentPane: () => pane,
    articleRefs: new Map([
      [0, pane],
      [1, { translate: neighbour, isTranslated: () => true }],
    ]),
  } as unknown as FolivoxArticleLayoutManager
  await render(
    <KitRoot>
      <View />
    </KitRoot>,
  )

  chooseLanguage(manager)
  await expect.element(page.getByText('Deutsch')).toBeVisible()
  // The sheet is still on its way up.
  ;(page.getByText('Deutsch').element() as HTMLElement).click()
  expect(open).toHaveBeenLastCalledWith('de')
  expect(config.currentTranslationLanguage).toBe('de')

  chooseLanguage(manager)
  expect(config.currentTranslationLanguage).toBe('')
  // An empty argument list means translate() was called without a language; a pane that was never
  // called would give undefined.
  expect([open.mock.lastCall, neighbour.mock.lastCall]).toEqual([[], []])
  // The open pane says that it is translated, so the function returns before it shows a sheet.
  await expect.element(page.getByText('Deutsch')).not.toBeInTheDocument()

  chooseLanguage(manager)
  await expect.element(page.getByText('Deutsch')).toBeVisible()
  const names = page
    .getByRole('button')
    .elements()
    .map(button => button.textContent)
  // Deutsch was second in the config and moves up.
  expect(names).toEqual(['Deutsch', 'Italiano'])
})
