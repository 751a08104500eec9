import { afterEach, expect, test } from 'vitest'
import { Logger } from '../utils/Logger'
import {
  app,
  appNeedsSafeArea,
  getAppPSetup,
  getAppServer,
  initBaseValues,
  isHTTPS,
  isVmAddon,
  type LaunchProperties,
  VmAddonNeedsCloseButton,
} from './AppValues'
import { getPaperSetupManager, getUserSettings } from './Services'
import {
  getFolivoxStartupParams,
  isIssueInFolivoxStartupParams,
  resetFolivoxStartupParams,
  setFolivoxStartupParams,
  shouldForceFolivoxWithStartupParams,
} from './StartupParams'

const initial = { ...app }
const machine = 'https://paper.example'
const launch = (properties: Partial<LaunchProperties>) => initBaseValues({ machine, ...properties })

afterEach(() => {
  Object.assign(app, initial)
  getUserSettings().notificationEmail = ''
  Logger.enableLog = false
  resetFolivoxStartupParams()
})

test.each([
  [{}, [false, false, true]],
  [{ addonNeedsCloseButton: true, addonNeedsSafeArea: true }, [false, false, true]],
  [{ isAddon: true }, [true, false, false]],
  [{ isAddon: true, addonNeedsCloseButton: true, addonNeedsSafeArea: true }, [true, true, true]],
  [{ isVelmoraHelperApp: true, addonNeedsCloseButton: true, addonNeedsSafeArea: true }, [true, false, false]],
])('started with %o, the add-on, its close button and its safe area are %o', (properties, expected) => {
  launch(properties)
  expect([isVmAddon(), VmAddonNeedsCloseButton(), appNeedsSafeArea()]).toEqual(expected)
})

test.each([true, false])('a start in debug mode (%s) switches on all that developers need', debugMode => {
  launch({ debugMode })
  const { isDebug, showSendLog, isApiDebug, cssDebug } = app
  expect([isDebug, showSendLog, isApiDebug, cssDebug, Logger.enableLog]).toEqual(Array(5).fill(debugMode))
})

test('a start without a paper gives an empty name', () => {
  launch({})
  expect([getAppPSetup(), getAppServer(), isHTTPS()]).toEqual(['', machine, true])
})

test.each([
  ['another paper', 'other', 'demo'],
  ['an extra paper of the same one', 'demo-xp-north', 'demo-xp-north'],
])('the reader’s own choice of a server opens its paper in place of %s', (_, active, expected) => {
  launch({ pSetup: ' sample ' })
  getPaperSetupManager().setActivePSetup(active)
  getUserSettings().notificationEmail = 'demo@stranger.example'
  expect([getAppPSetup(), getAppServer()]).toEqual(['sample', machine])
  expect(getPaperSetupManager().getActivePSetup()).toBe(active)

  getUserSettings().notificationEmail = 'demo@demo-ca-live.papers.example'
  expect([getAppPSetup(), getAppServer(), isHTTPS()]).toEqual(['demo', 'demo-ca-live.papers.example', false])
  expect(getPaperSetupManager().getActivePSetup()).toBe(expected)
})

test('a token of the launch joins what a link has left', () => {
  setFolivoxStartupParams({ goTo: '4' })
  launch({ token: '' })
  expect(getFolivoxStartupParams()).toEqual({ goTo: '4' })
  launch({ token: 'tk-1' })
  expect(getFolivoxStartupParams()).toEqual({ goTo: '4', token: 'tk-1' })
})

test.each([
  [{ schemaPath: 'load' }, false, true],
  [{ schemaPath: 'ul' }, false, false],
  [{ schemaPath: 'start', date: '' }, true, true],
  [{ edition: 'Main' }, false, false],
])('the link %o names an issue: %s, and opens the printed edition: %s', (params, namesIssue, opensIt) => {
  setFolivoxStartupParams(params)
  expect(isIssueInFolivoxStartupParams()).toBe(namesIssue)
  expect(shouldForceFolivoxWithStartupParams()).toBe(opensIt)
})
