/** The paper's web reader, for papers that prefer it to the app's own. */
import { StyleSheet, View } from 'react-native'
import { clipboard } from '../../host/clipboard/Clipboard'
import { composeMail } from '../../host/mail/Mail'
import { LiveConfig } from '../../lib/core/LiveConfig'
import { getMainPSetup, strings } from '../../lib/core/Services'
import { hasStartedOnPrintedEdition, openNews } from '../../lib/navigation/sides'
import { NetworkUtils } from '../../lib/utils/NetworkUtils'
import { PlatformUtils } from '../../lib/utils/PlatformUtils'
import type { UrlSegments } from '../../lib/utils/strings/addresses'
import { shareLink } from '../../views/shared/links/shareLink'
import { NavigationBaseScreen, type ScreenProps } from '../../views/shared/screen/NavigationBaseScreen'
import { Toast } from '../../views/shared/toast/Toast'
import { BaseWebView } from '../../views/shared/webview/BaseWebView'

/**
 * The page is drawn in a web view, and the links that it sends through onLocal end in
 * followCommand, which does the sharing outside the page.
 */
export class FolivoxHTML5Screen extends NavigationBaseScreen {
  constructor(props: ScreenProps) {
    super(props)
    // This runs before the first render, as soon as the screen is constructed.
    LiveConfig.setEpaperHTML5Side()
  }

  /**
   * The base class gets its turn first, but its answer is dropped. True in both cases tells the
   * caller that the press is used up.
   */
  override handleBackButton(): boolean {
    super.handleBackButton()
    if (hasStartedOnPrintedEdition()) this.closeApp()
    else this.goToRssNavigator()
    return true
  }

  goToRssNavigator(): void {
    openNews()
  }

  override getTag(): string {
    return 'ePaper HTML5'
  }

  /**
   * An empty override of the user agent counts as none, because of the ||, and the platform's own
   * is sent.
   */
  override render() {
    return (
      <View style={styles.screen}>
        <BaseWebView
          kind="paperPage"
          source={{ uri: getWebReaderAddress() }}
          userAgent={getMainPSetup().overrideFoliVoxUserAgent || PlatformUtils.getUserAgent()}
          onLinkClicked={() => true}
          onLocal={followCommand}
        />
      </View>
    )
  }
}

/**
 * The mark before rn=1 depends on what siteDomain already holds: "example.org/read" becomes
 * "example.org/read?rn=1", while "example.org/read?p=2" becomes "example.org/read?p=2&rn=1". The
 * protocol is added to the finished address.
 */
export function getWebReaderAddress(): string {
  const { siteDomain } = getMainPSetup()
  return NetworkUtils.addDefaultProtocol(`${siteDomain}${siteDomain.includes('?') ? '&' : '?'}rn=1`)
}

/**
 * Commands for a domain other than "share" are dropped without a word.
 */
async function followCommand({ domain, getParams }: UrlSegments): Promise<void> {
  if (domain !== 'share') return
  // The defaults stand in for missing parameters, so the calls below get strings. A missing type
  // ends in the default branch.
  const { type, url = '', subject = '', title = '' } = getParams
  switch (type) {
    // A page can't choose where the system's share sheet leads.
    case 'facebook':
    case 'whatsapp':
    case 'twitter':
      await shareLink({ url, title })
      break
    case 'email':
      // An empty subject gives way to the title. The addressee is left open.
      await composeMail({ to: '', subject: subject || title, body: url })
      break
    case 'clipboard':
      // Awaited first, so that the message appears only after the write has succeeded.
      await clipboard.write(url)
      Toast.show(strings('msg_copy_to_clipboard'), { position: 'top' })
      break
    default:
      Toast.show(strings('msg_share_unmanaged'), { position: 'top' })
  }
}

const styles = StyleSheet.create({ screen: { flex: 1, justifyContent: 'flex-end' } })
