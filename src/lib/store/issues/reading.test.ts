/*
 * Checks how the state around an open issue decides three things: whether its articles can be
 * opened, which colour a spinner gets and which buttons follow a failed download. The functions
 * take little by argument and read shared settings, the config and `app`, so each test first
 * writes the state it needs. The dialog is watched through the `SHOW_ALERT` event instead of being
 * shown.
 */
import { afterEach, expect, onTestFinished, test, vi } from 'vitest'
import { setLaunchSettings } from '../../../host/launch/LaunchSettings'
import { app } from '../../core/AppValues'
import type { AlertRequest } from '../../core/CustomAlert'
import { EventRegister } from '../../core/EventRegister'
import { getFolivoxConfig } from '../../core/Services'
import { Edition } from '../model/Edition'
import { NewspaperIssue } from '../NewspaperIssue'
import { setSettings } from '../testSettings'
import { canEnableReadMode, getSpinnerColor, isLite, showDownloadDBErrorDialog } from './reading'

afterEach(() => setLaunchSettings())

test('an issue without articles to open can’t be read with two fingers, nor by a screen reader', () => {
  setSettings({ isLite: false })
  setLaunchSettings({ tablet: true })
  const issue = new NewspaperIssue()
  const manager = { getCurrentNewspaper: () => issue }
  // `canEnableReadMode` needs this flag along with the other conditions; with it off, each later
  // `false` would prove nothing.
  getFolivoxConfig().twoFingersTapToArticle = true
  expect([isLite(), isLite(manager), canEnableReadMode(manager)]).toEqual([false, false, true])

  setLaunchSettings({ tablet: true, screenReader: true })
  expect(canEnableReadMode(manager)).toBe(false)
  setLaunchSettings({ tablet: true, screenReader: false })

  const edition = new Edition()
  edition.setIsLite(true)
  issue.setEditionModel(edition)
  expect([isLite(manager), canEnableReadMode(manager)]).toEqual([true, false])
  // Without a holder only the paper's own setting counts, so the lite edition goes unnoticed.
  expect(canEnableReadMode()).toBe(true)
  setSettings({ isLite: true })
  expect(canEnableReadMode()).toBe(false)
})

test('what loads turns in the first colour that can be seen', () => {
  const before = { ...app }
  onTestFinished(() => void Object.assign(app, before))
  expect(getSpinnerColor()).toBe('#000000')
  app.splashBgColor = '#ffffff'
  expect(getSpinnerColor()).toBe('#ffffff')
  // Asked before the splash colour, but an alpha of 0 rules it out.
  app.loadingColor = 'rgba(1, 2, 3, 0)'
  expect(getSpinnerColor()).toBe('#ffffff')
  app.loadingColor = 'red'
  expect(getSpinnerColor()).toBe('red')
})

test('when a database can’t be fetched the reader decides how to go on', () => {
  const requests: AlertRequest[] = []
  const listener = EventRegister.on('SHOW_ALERT', request => requests.push(request))
  // A listener left behind would go on collecting alerts.
  onTestFinished(() => EventRegister.rm(listener))
  const [retry, cancel, reset] = [vi.fn(), vi.fn(), vi.fn()]
  showDownloadDBErrorDialog('20240305', 'Main', retry, cancel)
  showDownloadDBErrorDialog('20240305', 'Main', retry, cancel, reset)
  // Handlers are compared instead of texts, which depend on the language. Reset comes last, and
  // only when a handler was passed.
  expect(requests.map(({ buttons }) => buttons.map(({ onPress }) => onPress))).toEqual([
    [cancel, retry],
    [cancel, retry, reset],
  ])
  expect(requests[0]?.options.cancelable).toBe(false)
})
