/** What readers set in the app's own settings, seen where it takes effect: in the open issue, and at the next start. */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { ReaderDevice, readerIsOpen, TABLET } from './ReaderDevice.ts'

test('the open issue follows its settings, and so does the next start', { timeout: 120_000 }, async () => {
  const device = await ReaderDevice.start(TABLET)
  await device.changePaper(
    'showNativeSettingsScreen=1 showTabIndexModeCustomization=1 disableEPaperModeSelectionPage=1',
  )
  const page = await device.open()
  await readerIsOpen(page)
  const arrow = page.getByRole('button', { name: 'next page' })
  const tab = page.getByRole('tab', { name: 'Town' })
  await arrow.waitFor()

  await openSettings(page)
  await choose(page, 'Navigation arrows', 'never present')
  await page.getByRole('checkbox', { name: 'Enable tab layout in index mode' }).tap()
  // Its second row comes in between the others, which keep what they show.
  await page.getByRole('checkbox', { name: 'Use two finger tap to open article mode' }).tap()
  await page.getByRole('checkbox', { name: 'Use single tap to zoom', checked: true }).waitFor()
  await page.getByText('never present', { exact: true }).waitFor()
  await page.getByRole('button', { name: 'Back', exact: true }).tap()
  // The index was open as a list.
  await tab.waitFor()
  await page.getByRole('button', { name: 'Swipe', exact: true }).tap()
  await readerIsOpen(page)
  expect(await arrow.count()).toBe(0)

  await page.reload()
  await readerIsOpen(page)
  expect(await arrow.count()).toBe(0)
  await page.getByRole('button', { name: 'Index', exact: true }).tap()
  await tab.waitFor()

  await openSettings(page)
  await page.getByRole('button', { name: 'RESET' }).tap()
  await page.getByText('OK', { exact: true }).tap()
  // The app starts anew.
  await arrow.waitFor()
})

async function openSettings(page: Page): Promise<void> {
  await page.getByRole('button', { name: 'More', exact: true }).tap()
  await page.getByText('Settings', { exact: true }).tap()
  await page.getByRole('button', { name: 'Advanced settings' }).tap()
}

async function choose(page: Page, setting: string, choice: string): Promise<void> {
  await page.getByRole('button', { name: `CHANGE ${setting}` }).tap()
  await page.getByText(choice, { exact: true }).tap()
}
