/*
 * Drives the special sections' page through the app's events, as a window over the reader on a
 * tablet. It is drawn without `visible`, so it stays empty until the opening event arrives. From
 * then on a turn of the screen redraws it, and the closing event removes it and calls `onClose`.
 */
import { View } from 'react-native'
import { afterEach, beforeEach, expect, inject, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { setLaunchSettings } from '../../../host/launch/LaunchSettings'
import { OptionspageConfig } from '../../../lib/config/OptionspageConfig'
import { EventRegister } from '../../../lib/core/EventRegister'
import { getActivePSetup } from '../../../lib/core/Services'
import { openPaper } from '../../../lib/core/testPaper'
import type { NewspaperManager } from '../../../lib/issues/newspaper/NewspaperManager'
import { DeviceUtils } from '../../../lib/utils/DeviceUtils'
import { SpecialSection } from './SpecialSection'

beforeEach(async () => {
  await openPaper(inject('paper'), 'sample')
  setLaunchSettings({ tablet: true })
})
afterEach(() => {
  setLaunchSettings()
  vi.restoreAllMocks()
})

/**
 * The sizes are stored before the event goes out: the window redraws on the event and would
 * otherwise be laid out with the old ones.
 */
function turn(width: number, height: number) {
  const isPortrait = height > width
  const orientation = isPortrait ? 'PORTRAIT' : 'LANDSCAPE'
  DeviceUtils.setScreenDimensions({ width, height, orientation })
  EventRegister.emit('ON_ORIENTATION_CHANGE', { width, height, isPortrait, orientation })
}

test('the window over the reader follows a turned tablet, and Back closes it', async () => {
  turn(1180, 820)
  Object.assign(getActivePSetup(), {
    optionspageConfig: new OptionspageConfig({ mode: 2, baseURL: '', coordinatesString: '', modal: true }),
  })
  const newspaperManager = { getSpecialSectionPage: () => '' } as unknown as NewspaperManager
  const onClose = vi.fn()
  await render(
    <View style={{ height: 800 }}>
      <SpecialSection newspaperManager={newspaperManager} onClose={onClose} />
    </View>,
  )
  // Other pages listen to this event too. While the window is not open it must not react, or
  // `onClose` would be called for nothing.
  EventRegister.emit('CLOSE_OPTIONSPAGE')
  expect(onClose).not.toHaveBeenCalled()
  EventRegister.emit('FOLIVOX_OPEN_SPECIAL_SECTION')
  const close = page.getByRole('button', { name: 'Close' })
  await expect.element(close).toBeVisible()
  turn(820, 1180)
  // A button left where it was on the 1180 wide screen would end beyond the new width of 820.
  await expect.poll(() => close.element().getBoundingClientRect().right).toBeLessThanOrEqual(820)
  EventRegister.emit('CLOSE_OPTIONSPAGE')
  await expect.element(close).not.toBeInTheDocument()
  expect(onClose).toHaveBeenCalledOnce()
})
