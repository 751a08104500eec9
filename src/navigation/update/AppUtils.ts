/** Whether this start is the first one of the app, or of a new version, and what has to be cleaned up then. */
import { app } from '../../lib/core/AppValues'
import { addDebugOperation } from '../../lib/core/debugOperations'
import { getUserSettings } from '../../lib/core/Services'
import { ApplicationManager } from '../../lib/store/ApplicationManager'
import { VelmoraFileUtils } from '../../lib/store/VelmoraFileUtils'
import { FolivoxHelper } from '../../lib/user/FolivoxHelper'
import { UserSettingsHelper } from '../../lib/user/UserSettingsHelper'
import { FileUtils } from '../../lib/utils/FileUtils'
import { PlatformUtils } from '../../lib/utils/PlatformUtils'
import { Feedback } from '../../views/settings/feedback/Feedback'

const STATE = {
  UNKNOWN: -1,
  NO_VERSION_SET: 0,
  NEW_INSTALL: 1,
  UPGRADED: 2,
  /** The version of the last start. */
  UPDATED: 3,
} as const
export type AppUpdateState = (typeof STATE)[keyof typeof STATE]

/** From this version on, articles open in full screen by another rule: the reader's old choice would be misread. */
const OTHER_FULLSCREEN_RULE = 3264

export class AppUtils {
  static readonly STATE = STATE
  /** Counts for versions that left no name behind. */
  static readonly DEFAULT_VERSION_CHECKER = 3263

  /** To be called once a start, before anything of the paper is read. Its icons come behind that. */
  static async checkUpdate(): Promise<AppUpdateState> {
    const state = await AppUtils.appUpdateState()
    if (AppUtils.isAppUpgraded(state)) await cleanUpAfterUpgrade()
    if (AppUtils.isAppNewInstall(state) && PlatformUtils.isAndroid()) {
      await FileUtils.clearCache().catch(() => {})
    }
    addDebugOperation('AppUtils', 'copy application start')
    ApplicationManager.copyApplicationFolder().then(() =>
      addDebugOperation('AppUtils', 'copy application end'),
    )
    return state
  }

  static isAppUpgraded(state: AppUpdateState): boolean {
    return state === STATE.UPGRADED
  }

  static isAppNewInstall(state: AppUpdateState): boolean {
    return state === STATE.NEW_INSTALL
  }

  /** An older version than the last one counts as an upgrade too. */
  static async appUpdateState(): Promise<AppUpdateState> {
    const { appVersionCode } = app
    if (!appVersionCode) return STATE.NO_VERSION_SET

    const previous = await UserSettingsHelper.getItem(UserSettingsHelper.SP.keys.app_version_code)
    if (previous === appVersionCode) return STATE.UPDATED
    if (!previous) return STATE.NEW_INSTALL
    AppUtils.keepVersion()
    return STATE.UPGRADED
  }

  /** A new install counts as one until its paper is there: the server counts new readers. */
  static async keepVersion(): Promise<void> {
    await UserSettingsHelper.setItem(UserSettingsHelper.SP.keys.app_version_code, app.appVersionCode)
  }

  /**
   * Asks for the version before this one, so it answers once. Version 3.2.6.3 counts as 3263. Where this version counts as
   * older itself, the numbers have begun anew.
   */
  static async isAppPreviousThanVersion(version: number): Promise<boolean> {
    const key = UserSettingsHelper.SP.keys.app_version_name
    const previous = (await UserSettingsHelper.getItem(key)) ?? ''
    UserSettingsHelper.setItem(key, app.appVersionName ?? '')
    const hasBegunAnew = Boolean(app.appVersionName) && isOlder(app.appVersionName ?? '', version)
    return isOlder(previous, version) && !hasBegunAnew
  }
}

/** Number by number: 4.0 and 3.10 are newer than 3.2.6.3. */
function isOlder(versionName: string, version: number): boolean {
  const known = Number.parseInt(versionName, 10) ? versionName : digitsOf(AppUtils.DEFAULT_VERSION_CHECKER)
  const parts = known.split('.').map(part => Number.parseInt(part, 10) || 0)
  const wanted = digitsOf(version).split('.').map(Number)
  const difference = wanted.map((number, place) => (parts[place] ?? 0) - number).find(Boolean) ?? 0
  return difference < 0
}

const digitsOf = (version: number) => [...String(version)].join('.')

async function cleanUpAfterUpgrade(): Promise<void> {
  await VelmoraFileUtils.clearOldVersionFiles()
  await getUserSettings().resetLastEpaperLayoutConfig()
  await ApplicationManager.deleteApplicationFolder()
  await Feedback.resetCounter()
  if (await AppUtils.isAppPreviousThanVersion(OTHER_FULLSCREEN_RULE)) {
    await FolivoxHelper.removeItem(FolivoxHelper.SP.keys.article_fullscreen_portrait)
  }
}
