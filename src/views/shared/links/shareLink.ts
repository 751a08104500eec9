/** Hands a link to the system's share sheet. Where there is none the link is copied, and readers are told. */
import { type ShareContent, share } from '../../../host/share/Share'
import { strings } from '../../../lib/core/Services'
import { Toast } from '../../../lib/core/Toast'

export async function shareLink(link: Pick<ShareContent, 'url' | 'title' | 'text'>): Promise<void> {
  if ((await share.share(link)) === 'copied') Toast.show(strings('msg_copy_to_clipboard'))
}
