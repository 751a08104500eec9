/** What a bar's buttons do by themselves. All others are for the pages and panes around the bar. */
import type { ActionName } from '../../../../lib/buttons/ACTIONS'
import type { Icon } from '../../../../lib/buttons/models/Icon'
import { tabs } from '../../../../lib/config/OptionspageUtils'
import { CustomAlert } from '../../../../lib/core/CustomAlert'
import { EventRegister } from '../../../../lib/core/EventRegister'
import { getActivePSetup, getFolivoxConfig, getMainPSetup, strings } from '../../../../lib/core/Services'
import { WHOLE_ISSUE } from '../../../../lib/issues/newspaper/PageLoading'
import { leaveForNews, openPublications } from '../../../../lib/navigation/sides'
import { NavigationUtils } from '../../../../lib/news/index/NavigationUtils'
import { NetworkUtils } from '../../../../lib/utils/NetworkUtils'
import type { ReaderNavigation } from '../../pages-layout-manager/pageTypes'
import { hasOptionsPage, isOptionsPageReachable } from '../../screen/optionsPage'

/**
 * Links the name of a button's action to what happens on a press and, for some, to a check whether
 * anybody would answer. A caller looks an action up with footerActionOf and may ask isAnswered
 * before it shows the button; press then emits an event for a listener elsewhere, moves the
 * navigation or opens a dialog. The checks are functions because listeners, the connection and the
 * setup can change while the app runs. An entry without a check makes no statement about who
 * answers.
 */
type FooterAction = {
  press(item: Icon, navigation: ReaderNavigation | undefined): void
  /** Where nobody answers the button, it is left out, or the pages take it. */
  isAnswered?(navigation: ReaderNavigation | undefined): boolean
}

const hasWebPages = () => EventRegister.hasListeners('OPEN_OPTIONSPAGE')
const hasTabs = () => hasWebPages() && hasOptionsPage()

const optionsPage = (tab: string): FooterAction => ({
  press: () => EventRegister.emit('OPEN_OPTIONSPAGE', { tab }),
  isAnswered: hasTabs,
})

const ACTIONS_OF_BAR: Partial<Record<ActionName, FooterAction>> = {
  openFeedora: { press: leaveForNews },
  openOptionPageEditions: {
    ...optionsPage(tabs.home),
    // Has to stand after the spread, whose own isAnswered it replaces.
    isAnswered: () => hasWebPages() && isOptionsPageReachable(),
  },
  openOptionPageContact: optionsPage(tabs.contact),
  openOptionPageLogin: optionsPage(tabs.account),
  openOptionPageHelp: optionsPage(tabs.help),
  openOptionPageSettings: {
    press(_, navigation) {
      if (hasOwnSettings()) NavigationUtils.navigateToEPaperSettings(navigation)
      else EventRegister.emit('OPEN_OPTIONSPAGE', { tab: tabs.settings })
    },
    // Follows the same choice as press: the app's own settings need a screen in this navigation,
    // the web page needs a listener.
    isAnswered: navigation =>
      hasOwnSettings() ? NavigationUtils.hasSettingsScreen(navigation) : hasWebPages(),
  },
  openOptionPageArchive: { press: openArchive, isAnswered: hasTabs },
  openOptionPagePublications: { press: openPublications },
  openZentrel: {
    press: ({ actionValue }) => EventRegister.emit('OPEN_OPTIONSPAGE', { tab: 'generic', url: actionValue }),
    isAnswered: hasWebPages,
  },
  openSpecialSections: {
    press: () => EventRegister.emit('FOLIVOX_OPEN_SPECIAL_SECTION'),
    isAnswered: () => EventRegister.hasListeners('FOLIVOX_OPEN_SPECIAL_SECTION'),
  },
  openLink: {
    press({ actionValue }, navigation) {
      if (actionValue) navigation?.navigate('WebScreen', { url: actionValue })
    },
  },
  downloadEdition: { press: downloadEdition },
}

/** Nothing for actions that aren't the bar's own. */
export function footerActionOf(action: string): FooterAction | undefined {
  // Looks at own keys alone, so that an action called "toString" gives undefined and not a method
  // inherited from Object.
  return Object.hasOwn(ACTIONS_OF_BAR, action) ? ACTIONS_OF_BAR[action as ActionName] : undefined
}

/**
 * One reason is enough. When this is false, the device is online and there is an options page,
 * which is why the settings button then has to check for nothing but a listener.
 */
function hasOwnSettings(): boolean {
  return !!getMainPSetup().showNativeSettingsScreen || !NetworkUtils.isOnline() || !hasOptionsPage()
}

/** Who has to log in first is led to the archive afterwards. */
function openArchive(): void {
  const { protectSite, loginStatus } = getActivePSetup()
  // A missing loginStatus counts as not logged in, so a protected site then leads to the login.
  if (!protectSite || loginStatus?.isLoggedIn()) {
    EventRegister.emit('OPEN_OPTIONSPAGE', { tab: tabs.archive, hidden: true, getParams: { hideTabs: 1 } })
    return
  }
  // Set before the event goes out, so that whoever opens the login page already finds the archive
  // mode on.
  getFolivoxConfig().setArchiveMode(true)
  EventRegister.emit('OPEN_OPTIONSPAGE', {
    tab: tabs.login,
    hidden: false,
    getParams: { hideTabs: 1, isRss: 1 },
  })
}

/**
 * Offline it ends with a warning and emits nothing. Online it emits at once if the tip is switched
 * off; otherwise the reader has to confirm, and cancelling leaves everything as it was.
 */
function downloadEdition(): void {
  const download = () => EventRegister.emit('FOLIVOX_DOWNLOAD_FULL_EDITION')
  if (!NetworkUtils.isOnline()) {
    const buttons = [{ text: strings('btn_ok') }]
    CustomAlert.alert('', strings('offline_download_warning'), buttons, { cancelable: false })
    return
  }
  if (!getFolivoxConfig().showDownloadTip) {
    download()
    return
  }
  CustomAlert.alert(
    strings('offline_download_dialog'),
    `${strings('user_tip_download_title')}: ${strings('user_tip_download')}`,
    [
      { text: strings('btn_cancel') },
      { text: strings('btn_ok'), onPress: download },
      {
        text: `${strings('btn_ok')} (${strings('btn_do_not_show')})`,
        // Switches the tip off and downloads as well, so the next press comes straight to the
        // download.
        onPress() {
          getFolivoxConfig().dontShowAgainDownloadTip()
          download()
        },
      },
    ],
    { cancelable: false, subject: WHOLE_ISSUE },
  )
}
