/** Takes up what a notification that the reader has pressed asks of the news. */
import { getRssIndex } from '../../../../lib/core/Services'
import type { Article } from '../../../../lib/news/content/Article'
import { RssContentHelper } from '../../../../lib/news/content/RssContentHelper'
import { navigateToCategory } from '../../../../lib/news/index/drawerRoutes'
import { PushHelper } from '../../../../lib/push/PushHelper'
import type { ListNavigation } from '../RssBaseScreen'

type Screen = {
  navigation: ListNavigation
  openItem: (items: readonly Article[], item: Article) => void
  /** Brings the list up to date as usual. */
  update: () => Promise<void>
  /** Calls back once the new items are stored, or none will come. */
  updateFor: (onStored: () => void) => Promise<void>
}

/** Whether there was one. */
export async function handlePush(screen: Screen): Promise<boolean> {
  if (!PushHelper.isTherePush()) return false
  if (PushHelper.pushNeedFeedUpdate()) {
    await screen.updateFor(() => openArticleOfPush(screen)).catch(() => PushHelper.clearPush())
    return true
  }
  const { action, value } = PushHelper.getPush() ?? {}
  PushHelper.clearPush()
  if (action === 'openCategory') navigateToCategory(screen.navigation, String(value))
  if (action === 'openUrl') openPage(screen.navigation, String(value))
  screen.update()
  return true
}

async function openArticleOfPush(screen: Screen): Promise<void> {
  const push = PushHelper.isTherePush() ? PushHelper.getPush() : undefined
  if (!push) return
  await openArticle(push.action === 'openArticleBySource', String(push.value), screen).catch(() => undefined)
  PushHelper.clearPush()
}

/** A text that the news don't have is shown as a page, when there is an address. */
async function openArticle(
  bySource: boolean,
  value: string,
  { navigation, openItem }: Screen,
): Promise<void> {
  const [source = ''] = value.split('#')
  const items = bySource
    ? await RssContentHelper.getArticleBySource(source)
    : await RssContentHelper.getArticleByFeedId(value)
  if (items[0]) openItem(items, items[0])
  else if (bySource) openPage(navigation, value)
}

function openPage(navigation: ListNavigation, url: string): void {
  const shareButtonIsEnabled = getRssIndex().shareButtonOnPushNotificationURLs
  navigation.navigate('WebScreen', { url, shareButtonIsEnabled })
}
