/** What every host of an options page does for it in the same way. A host puts its own rows before these. */
import { locals } from '../../../lib/config/OptionspageUtils'
import type { Asked, Command } from './commands'
import { callPage } from './pageCalls'
import { PageRequests } from './pageRequests'

/** The ways out of the page, and through it. */
export type CommandedHost = {
  close(force: true): void
  goBack(): void
  goHome(): void
}

export const sharedCommands = (host: CommandedHost): readonly Command<Asked>[] => [
  [
    [locals.OPEN_BROWSER, locals.OPEN_BROWSER_ALT],
    ({ request, answer }) => {
      PageRequests.openBrowser(request)
      answer(callPage(request.callback))
      if (request.close === '1') host.close(true)
    },
  ],
  [locals.ALERT, ({ request }) => PageRequests.showAlert(request)],
  [
    locals.CONFIRM,
    ({ request, answer, answerLater = answer }) =>
      PageRequests.showConfirm(request, result => answerLater(callPage(request.callback, result))),
  ],
  [[locals.CLOSE, locals.CLOSE_WINDOW], () => host.close(true)],
  [locals.GO_BACK, () => host.goBack()],
  [locals.OPEN_RSS, PageRequests.goToRssNavigator],
  [locals.OPEN_TAB_HOME, () => host.goHome()],
  [locals.GET_KEY, async ({ request, answer }) => answer(await PageRequests.getKey(request))],
  [locals.SET_KEY, ({ request, answer }) => answer(PageRequests.setKey(request))],
  [locals.REMOVE_KEY, ({ request }) => PageRequests.removeKey(request)],
  [locals.SET_PREF_EDI, ({ request }) => PageRequests.setPrefEdi(request)],
]
