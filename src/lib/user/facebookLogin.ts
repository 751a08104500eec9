/** Readers of some papers log in through Facebook. Its package is in few builds. */
import { strings } from '../core/Services'
import { Toast } from '../core/Toast'
import { OptionalPackages } from '../utils/OptionalPackages'

type Profile = { email?: string | null; accessToken?: string }

const PERMISSIONS = ['public_profile', 'email']
const NO_APP_ID = 'No Facebook appId provided'

/** The reader's profile there. Fails with a message for the page that asked. */
export async function facebookLogin({ appId }: { appId?: string }): Promise<Profile> {
  // The package comes first, then its parts, then the app id: a build without the package reports
  // that even when the id is missing too.
  if (!OptionalPackages.isFacebookSDKAvailable()) throw missing('SDK')
  const { Settings, LoginManager, Profile } = OptionalPackages.getFacebookSDK()
  if (!Settings) throw missing('Settings')
  if (!LoginManager) throw missing('LoginManager')
  if (!appId) {
    Toast.show(NO_APP_ID)
    throw new Error(NO_APP_ID)
  }

  // The id has to be set before the login below, which runs on behalf of that app.
  Settings.setAppID(appId)
  const result = await LoginManager.logInWithPermissions(PERMISSIONS)
  if (!result) throw new Error('Unexpected result')
  // Cancelling and granting nothing are the reader's own doing, so they reject without a toast.
  if (result.isCancelled) throw new Error('User cancelled')
  // One granted permission is enough; a reader who refuses the e-mail still gets in.
  if (!result.grantedPermissions?.length) throw new Error('No permissions granted')

  // Without a Profile part this gives undefined and ends in the same error as an empty profile.
  const profile = await Profile?.getCurrentProfile()
  if (!profile) throw new Error('No Facebook profile')
  const accessToken = await readAccessToken()
  // An empty or null e-mail leads to the question, but only with a token. If asking fails, the
  // login still succeeds with email undefined.
  const email = profile.email || (accessToken && (await askForEmail(accessToken).catch(() => undefined)))
  // The spread comes first so that the e-mail found above replaces the profile's null; other
  // fields, such as the name, pass through.
  return { ...profile, email, accessToken }
}

/** False in a build without the package. */
export function facebookLogout(): boolean {
  if (!OptionalPackages.isFacebookSDKAvailable()) return false
  const { LoginManager } = OptionalPackages.getFacebookSDK()
  if (!LoginManager) throw missing('LoginManager')
  LoginManager.logOut()
  return true
}

async function readAccessToken(): Promise<string | undefined> {
  const { AccessToken } = OptionalPackages.getFacebookSDK()
  // A token that cannot be read becomes undefined and does not fail the login.
  const token = await AccessToken?.getCurrentAccessToken().catch(() => undefined)
  return token?.accessToken
}

/** Some profiles come without it. */
async function askForEmail(accessToken: string): Promise<string | undefined> {
  const { GraphRequest, GraphRequestManager } = OptionalPackages.getFacebookSDK()
  if (!GraphRequest || !GraphRequestManager) return undefined
  // Turns the callback into a promise, which settles only once the request has been answered.
  return new Promise((resolve, reject) => {
    const question = { accessToken, parameters: { fields: { string: 'email' } } }
    const request = new GraphRequest('me', question, (error, answer) => {
      if (error) reject(error)
      else resolve(answer?.email ? String(answer.email) : undefined)
    })
    new GraphRequestManager().addRequest(request).start()
  })
}

/** The reader is told too. */
function missing(part: string): Error {
  // Returns the error for the caller to throw. For 'Settings' the toast names "Facebook Settings"
  // and the message is "Missing Facebook Settings module".
  Toast.show(strings('err_module_unavailable', { module: `Facebook ${part}` }))
  return new Error(`Missing Facebook ${part} module`)
}
