/*
 * Plays the same download twice, before and after the reader asks for the edition, and compares
 * what is announced.
 */
import { AccessibilityInfo } from 'react-native'
import { expect, onTestFinished, test, vi } from 'vitest'
import { EventRegister } from '../../lib/core/EventRegister'
import { tellOutcomes } from './tellOutcomes'

test('the download of a whole edition is heard now and then, and none that nobody has asked for', () => {
  // Must come before tellOutcomes, which takes the function out of AccessibilityInfo when it is
  // called.
  const tell = vi.spyOn(AccessibilityInfo, 'announceForAccessibility')
  onTestFinished(tellOutcomes())
  const report = () => {
    for (const progress of [0, 0.1, 0.3, 0.31, 0.49, 0.9, 1])
      EventRegister.emit('FOLIVOX_DOWNLOAD_PROGRESS', { progress })
    EventRegister.emit('FOLIVOX_FULL_DOWNLOAD_FINISHED')
  }
  report()
  expect(tell).not.toHaveBeenCalled()
  EventRegister.emit('FOLIVOX_DOWNLOAD_FULL_EDITION')
  report()
  // 0.3 passes the step at 0.25; 0.31 and 0.49 reach no new one. 0.9 passes 0.5 and 0.75 together
  // and is told once, and 1 is left to the closing message.
  const expected = ['Downloading edition...', '30%', '90%', 'Operation completed']
  expect(tell.mock.calls.flat()).toEqual(expected)
})
