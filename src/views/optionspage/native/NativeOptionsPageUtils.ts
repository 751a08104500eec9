/** What the hosts tell an options page that knows routes in place of tabs. */
import { OptionspageUtils, tabs } from '../../../lib/config/OptionspageUtils'
import { getActivePSetup } from '../../../lib/core/Services'
import { StringUtils } from '../../../lib/utils/StringUtils'
import type { QueryParams } from '../../../lib/utils/strings/addresses'
import type { FolivoxManager } from '../../folivox/screen/FolivoxManager'
import { appendOthersParams, type SavedIssueRecord, savedIssues } from '../bridge/readerState'

export const routes = { home: 'newsstand', login: 'login' } as const

export const NativeOptionsPageUtils = {
  /** None when the index can't be read. */
  getSavedIssues: (): Promise<SavedIssueRecord[]> => savedIssues().catch(() => []),

  appendOthersParams,

  // Later spreads win: what the caller asks for comes over the parameters of the base address, and
  // those over the defaults. It reads the setup anew at each call, so the same tab can give other
  // parameters after a login.
  getStateFromTab(
    tab: string,
    getParams: QueryParams | undefined,
    manager: FolivoxManager,
  ): { initialRoute: string; params: QueryParams } {
    const { getParams: ownParams } = StringUtils.segmentUrl(OptionspageUtils.getBaseURL())
    return {
      initialRoute: routeOf(tab),
      params: {
        ...OptionspageUtils.getDefaultParams(),
        ...ownParams,
        ...appendOthersParams(manager, getParams),
      },
    }
  },
}

/**
 * Home becomes `newsstand`. Validation and account go where the setup's `onValidationErrorGoTo`
 * points, or keep their own name when that is empty. Other tabs pass through unchanged.
 */
function routeOf(tab: string): string {
  if (tab === tabs.home) return routes.home
  if (tab === tabs.validation || tab === tabs.account) return getActivePSetup().onValidationErrorGoTo || tab
  return tab
}
