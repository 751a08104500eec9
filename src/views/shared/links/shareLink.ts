/** Hands a link to the system's share sheet. Where there is none the link is copied, and readers are told. */
import { type ShareContent, share } from '../../../host/share/Share'
import { strings } from '../../../lib/core/Services'
import { Toast } from '../../../lib/core/Toast'
import { Logger } from '../../../lib/utils/Logger'

export async function shareLink(link: Pick<ShareContent, 'url' | 'title' | 'text'>): Promise<void> {
  try {
    if ((await share.share(link)) === 'copied') Toast.show(strings('msg_copy_to_clipboard'))
  } catch (error) {
    Logger.warn('The link can’t be shared:', error)
  }
}
