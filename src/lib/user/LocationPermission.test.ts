/*
 * Checks that Android readers get the explanation once and iOS readers none.
 */
import { afterEach, expect, test } from 'vitest'
import { setLaunchSettings } from '../../host/launch/LaunchSettings'
import { EventRegister } from '../core/EventRegister'
import { getUserSettings } from '../core/Services'
import { LocationPermission } from './LocationPermission'

afterEach(() => setLaunchSettings())

test('Android explains once what the position is for, iOS never', async () => {
  const titles: string[] = []
  const listener = EventRegister.on('SHOW_ALERT', ({ title, buttons }) => {
    titles.push(title)
    // The alert can't be cancelled, so without this press ask would never resolve.
    buttons[0]?.onPress?.()
  })
  setLaunchSettings({ system: 'ios' })
  await LocationPermission.ask()
  expect(titles).toEqual([])

  setLaunchSettings({ system: 'android' })
  await LocationPermission.ask()
  // Settings are loaded anew, so the second ask depends on what was stored.
  await getUserSettings().init()
  await LocationPermission.ask()
  expect(titles).toEqual(['Location'])
  EventRegister.rm(listener)
})
