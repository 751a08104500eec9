/*
 * Runs the Facebook login and logout against a fake package placed in OptionalPackages.modules,
 * the slot through which the code under test finds the real one. Each test installs the variant it
 * needs, and the slot is emptied afterwards. The cases cover where the e-mail comes from, which
 * failures also show a toast, and what a logout does without the package.
 */
import { afterEach, expect, test } from 'vitest'
import { EventRegister } from '../core/EventRegister'
import { OptionalPackages } from '../utils/OptionalPackages'
import type { Packages } from '../utils/packages/contracts'
import { facebookLogin, facebookLogout } from './facebookLogin'

type Package = Packages['FacebookSDK']

// The slot is shared by all tests here: the cases that expect no package would fail if an earlier
// fake stayed in it.
afterEach(() => {
  OptionalPackages.modules.FacebookSDK = null
})

/** Stands in for the package, of which this build has none. */
function install(changes: Partial<Package> = {}, grantedPermissions = ['email'], isCancelled = false) {
  OptionalPackages.modules.FacebookSDK = {
    Settings: { setAppID() {}, initializeSDK() {}, setAdvertiserTrackingEnabled() {} },
    LoginManager: {
      logInWithPermissions: async () => ({ isCancelled, grantedPermissions }),
      logOut() {},
    },
    Profile: { getCurrentProfile: async () => ({ name: 'Ada', email: null }) },
    AccessToken: { getCurrentAccessToken: async () => ({ accessToken: 'fb-1' }) },
    GraphRequest: class {
      constructor(
        _path: string,
        _question: object,
        answer: (error?: null, result?: Record<string, unknown>) => void,
      ) {
        // Answers while the request is being built, so start() below has nothing left to do.
        answer(undefined, { email: 'ada@example.com' })
      }
    },
    GraphRequestManager: class {
      addRequest() {
        return this
      }
      start() {}
    },
    ...changes,
  }
}

/**
 * Replaces the whole Profile part, as changes are spread last and not merged; hence the expected
 * result has no name.
 */
const withEmail = { getCurrentProfile: async () => ({ email: 'ada@own.example' }) }
const noToken = { getCurrentAccessToken: () => Promise.reject(new Error('no token')) }

// In the last case the result does hold email and accessToken, both undefined; toEqual ignores
// such keys, where toStrictEqual would not.
test.each<[string, Partial<Package>, object]>([
  ['asked for', {}, { name: 'Ada', email: 'ada@example.com', accessToken: 'fb-1' }],
  ['in the profile', { Profile: withEmail }, { email: 'ada@own.example', accessToken: 'fb-1' }],
  ['missing', { AccessToken: noToken }, { name: 'Ada' }],
])('the profile goes to the page, its e-mail %s', async (_, changes, profile) => {
  install(changes)
  expect(await facebookLogin({ appId: '1' })).toEqual(profile)
})

// Columns are the error's message, the preparation, the app id and the toast; undefined in the
// last means that the reader is shown nothing.
test.each<[string, () => void, string, string | undefined]>([
  ['Missing Facebook SDK module', () => {}, '1', 'Facebook SDK not available in this app'],
  [
    'Missing Facebook Settings module',
    () => install({ Settings: undefined }),
    '1',
    'Facebook Settings not available in this app',
  ],
  ['No Facebook appId provided', install, '', 'No Facebook appId provided'],
  ['User cancelled', () => install({}, ['email'], true), '1', undefined],
  ['No permissions granted', () => install({}, []), '1', undefined],
])('"%s" ends the login', async (message, prepare, appId, toast) => {
  prepare()
  let shown: string | undefined
  // Listens before the login starts, as the toast is shown before the promise rejects.
  const listener = EventRegister.on('SHOW_TOAST', ({ text }) => {
    shown = text
  })
  await expect(facebookLogin({ appId })).rejects.toThrow(message)
  EventRegister.rm(listener)
  expect(shown).toBe(toast)
})

test('a logout needs the package', () => {
  expect(facebookLogout()).toBe(false)
  install()
  expect(facebookLogout()).toBe(true)
  // An explicit undefined overrides the default part, which leaves a package without its
  // LoginManager.
  install({ LoginManager: undefined })
  expect(facebookLogout).toThrow('Missing Facebook LoginManager module')
})
