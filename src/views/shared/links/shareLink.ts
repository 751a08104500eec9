/**
 * Hands a link to the system's share sheet. Where there is none the link is copied, and readers are told. Without a protocol
 * it would lead to the app.
 */
import { type ShareContent, share } from '../../../host/share/Share'
import { strings } from '../../../lib/core/Services'
import { Toast } from '../../../lib/core/Toast'
import { Logger } from '../../../lib/utils/Logger'
import { NetworkUtils } from '../../../lib/utils/NetworkUtils'

export async function shareLink(link: Pick<ShareContent, 'url' | 'title' | 'text'>): Promise<void> {
  const url = link.url && NetworkUtils.addDefaultProtocol(link.url)
  try {
    if ((await share.share({ ...link, url })) === 'copied') Toast.show(strings('msg_copy_to_clipboard'))
  } catch (error) {
    Logger.warn('The link can’t be shared:', error)
  }
}
