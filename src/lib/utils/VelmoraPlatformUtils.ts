/**
 * The one way for links out of the app. An app that holds the reader may take them over, and before the page of an
 * outside account the system can want a notice shown.
 */
import { links } from '../../host/links/Links'
import { app } from '../core/AppValues'
import { EventRegister } from '../core/EventRegister'
import { getMainPSetup, strings } from '../core/Services'
import { Toast } from '../core/Toast'
import { DeviceUtils } from './DeviceUtils'
import { OptionalPackages } from './OptionalPackages'
import { PlatformUtils } from './PlatformUtils'
import { SDKUtils } from './SDKUtils'
import { StringUtils } from './StringUtils'

export const VelmoraPlatformUtils = {
  /** False when the link was not opened. Readers are told only when opening failed, not when nothing can open it. */
  async openURL(url?: string): Promise<boolean> {
    if (!url) return false
    const address = url.replace(/^HTTPS?:\/\//, scheme => scheme.toLowerCase())
    if ((await SDKUtils.willOpenURL(address)) || !links.canOpen(address)) return false
    try {
      if (!(await VelmoraPlatformUtils.isExternalLinkAccountAllowed(address))) await links.open(address)
      return true
    } catch {
      Toast.show(strings('system_error'))
      return false
    }
  },

  isExternalLinkAccountURL(url: string): boolean {
    const { externalLinkAccountURL: account } = app
    return !!account && StringUtils.removeLastSlash(url) === StringUtils.removeLastSlash(account)
  },
  externalLinkAccountCheck: (url: string): boolean =>
    PlatformUtils.isIOS() && VelmoraPlatformUtils.isExternalLinkAccountURL(url),

  /** True when the notice has taken the link: then nobody else may open it. */
  async isExternalLinkAccountAllowed(url: string): Promise<boolean> {
    const notice = noticeFor(url)
    await notice?.isExternalLinkAccountAllowed(url, VelmoraPlatformUtils.getFallbackConfig())
    return notice !== undefined
  },
  /** The same without waiting for the notice. */
  isExternalLinkAccountAllowedSync(url: string): boolean {
    const notice = noticeFor(url)
    notice?.isExternalLinkAccountAllowedSync(url, VelmoraPlatformUtils.getFallbackConfig())
    return notice !== undefined
  },

  /** What the notice shows, and how. */
  getFallbackConfig: () => ({
    safeArea: DeviceUtils.getSafeArea(),
    moreLink: getMainPSetup().readerAppLearnMoreLink,
    title: strings('reader_app_title'),
    text: strings('reader_app_text', { developerName: app.developerName }),
    learnMoreText: strings('learn_more'),
    continueText: strings('btn_continue'),
    cancelText: strings('btn_cancel'),
    notAvailableText: strings('str_not_available'),
    showModal: (params: object) => EventRegister.emit('SHOW_MODAL', params),
    hideModal: () => EventRegister.emit('HIDE_MODAL'),
  }),
}

function noticeFor(url: string) {
  const isWanted =
    !getMainPSetup().disableReaderAppModal && VelmoraPlatformUtils.externalLinkAccountCheck(url)
  return isWanted ? OptionalPackages.getIOSExternalLinkAccountAPI() : undefined
}
