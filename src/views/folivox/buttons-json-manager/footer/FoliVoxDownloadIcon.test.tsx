/*
 * Mounts the download button alone in a small box and plays the download engine by emitting app
 * events at it. The button is judged from outside only: by its role and name, by the text of its
 * progress bar, and by the calls that reach onItemClick or the alert listener. The network counts
 * as online unless a test changes the mock, since the button asks NetworkUtils at each render.
 */
import { View } from 'react-native'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { FooterIcon } from '../../../../lib/buttons/models/Icon'
import { EventRegister } from '../../../../lib/core/EventRegister'
import { DBStatus } from '../../../../lib/store/NewspaperIssue'
import { NetworkUtils } from '../../../../lib/utils/NetworkUtils'
import { FoliVoxDownloadIcon } from './FoliVoxDownloadIcon'

const onItemClick = vi.fn()
const { emit } = EventRegister

beforeEach(() => {
  onItemClick.mockClear()
  vi.spyOn(NetworkUtils, 'isOnline').mockReturnValue(true)
})
afterEach(() => vi.restoreAllMocks())

const show = (startProgress = 0) =>
  render(
    <View style={{ width: 60, height: 60 }}>
      <FoliVoxDownloadIcon
        item={new FooterIcon({ function: 'downloadEdition' })}
        accessibilityLabel="Download"
        onItemClick={onItemClick}
        startProgress={startProgress}
      />
    </View>,
  )

/**
 * A locator looks the button up anew at each use, so one constant serves every test.
 */
const button = page.getByRole('button', { name: 'Download' })
/** In percent. */
const progress = () => page.getByRole('progressbar', { includeHidden: true }).query()?.textContent

// Both ends count as not downloading, so neither shows a bar; 0.4 becomes floor(4) * 10, which is
// 40.
test.each([
  [0, undefined],
  [0.4, '40%'],
  [1, undefined],
])('an issue of which %s is there begins with %s', async (startProgress, shown) => {
  await show(startProgress)
  expect(progress()).toBe(shown)
})

test('a press downloads, the progress is shown, and the complete issue needs no button', async () => {
  await show()
  await button.click()
  expect(onItemClick).toHaveBeenCalledOnce()
  emit('FOLIVOX_DOWNLOAD_FULL_EDITION')
  // An empty text means the circle is there at zero, whereas undefined would mean that there is no
  // circle.
  await expect.poll(progress).toBe('')
  emit('FOLIVOX_DOWNLOAD_PROGRESS', { progress: 0.7 })
  await expect.poll(progress).toBe('70%')
  // Pressing during a download does nothing, so the count stays at one.
  await button.click()
  expect(onItemClick).toHaveBeenCalledOnce()
  emit('FOLIVOX_FULL_DOWNLOAD_FINISHED')
  await expect.element(button).not.toBeInTheDocument()

  // One below the threshold is incomplete and brings the button back; reaching it hides the button
  // again.
  emit('FOLIVOX_NEWSPAPER_LOADED', { status: DBStatus.HIGH_RES_DOWNLOADED - 1 })
  await expect.element(button).toBeVisible()
  emit('FOLIVOX_INITIAL_DOWNLOAD_FINISHED', { status: DBStatus.HIGH_RES_DOWNLOADED })
  await expect.element(button).not.toBeInTheDocument()
})

test('what failed is explained, and not downloaded again by the same press', async () => {
  await show()
  emit('FOLIVOX_HR_DOWNLOAD_ERROR')
  const alerts = vi.fn()
  const listener = EventRegister.on('SHOW_ALERT', alerts)
  await button.click()
  expect(alerts).toHaveBeenCalledWith(
    expect.objectContaining({ title: 'An error occurred during the download of the edition' }),
  )
  emit('FOLIVOX_HR_DOWNLOAD_SUCCESS')
  await button.click()
  // The first press only explained, the second only downloaded.
  expect([alerts.mock.calls.length, onItemClick.mock.calls.length]).toEqual([1, 1])
  EventRegister.rm(listener)
})

test('a download that loses the network goes on from where it was', async () => {
  await show(0.4)
  const isOnline = vi.mocked(NetworkUtils.isOnline).mockReturnValue(false)
  const change = () =>
    emit('ON_CONNECTIVITY_CHANGE', { online: isOnline(), type: 'wifi', effectiveType: 'unknown' })
  change()
  await expect.poll(progress).toBeUndefined()
  // No circle is mounted while offline, so this report is kept as the start of the next one.
  emit('FOLIVOX_DOWNLOAD_PROGRESS', { progress: 0.6 })
  isOnline.mockReturnValue(true)
  change()
  await expect.poll(progress).toBe('60%')
})
