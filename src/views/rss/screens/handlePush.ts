/** Takes up what a notification that the reader has pressed asks of the news. */
import { getRssIndex } from '../../../lib/core/Services'
import type { Article } from '../../../lib/news/content/Article'
import { newsUpdates } from '../../../lib/news/content/newsUpdates'
import { RssContentHelper } from '../../../lib/news/content/RssContentHelper'
import { navigateToCategory } from '../../../lib/news/index/drawerRoutes'
import { PushHelper } from '../../../lib/push/PushHelper'
import { Logger } from '../../../lib/utils/Logger'
import type { ListNavigation } from './RssBaseScreen'

type Screen = {
  navigation: ListNavigation
  openItem: (items: readonly Article[], item: Article) => void
  isScreenMounted: () => boolean
}

/** The news may be older than the notice: they are brought first. A page on the web needs none. */
export function handlePush(screen: Screen): void {
  if (!PushHelper.isTherePush()) return
  const open = () => openPush(screen).catch(error => Logger.warn('The notice can’t be followed:', error))
  newsUpdates.fallDue()
  if (PushHelper.getPush()?.action === 'openUrl') open()
  else newsUpdates.update({ onStored: open })
}

/** Unless another list has taken it up, or the reader has left the news. */
async function openPush({ navigation, openItem, isScreenMounted }: Screen): Promise<void> {
  if (!PushHelper.isTherePush() || !isScreenMounted()) return
  const { action, value } = PushHelper.getPush() ?? {}
  const wanted = String(value)
  PushHelper.clearPush()
  if (action === 'openCategory') navigateToCategory(navigation, wanted)
  if (action === 'openUrl') openPage(navigation, wanted)
  if (action !== 'openArticle' && action !== 'openArticleBySource') return

  const isAddress = action === 'openArticleBySource'
  const [source = ''] = wanted.split('#')
  const items = await (isAddress
    ? RssContentHelper.getArticleBySource(source)
    : RssContentHelper.getArticleByFeedId(wanted))
  if (items[0]) openItem(items, items[0])
  // A text that the news don't have is shown as a page.
  else if (isAddress) openPage(navigation, wanted)
}

function openPage(navigation: ListNavigation, url: string): void {
  const shareButtonIsEnabled = getRssIndex().shareButtonOnPushNotificationURLs
  navigation.navigate('WebScreen', { url, shareButtonIsEnabled })
}
