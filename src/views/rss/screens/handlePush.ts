/**
 * Takes up what a notice that the reader has pressed asks of the news. It waits until its story is there and a list is in
 * view: without a network, while the server is out of reach, and while he reads something else.
 */
import { delay } from 'es-toolkit'
import { patience } from '../../../host/patience'
import { getRssIndex, strings } from '../../../lib/core/Services'
import { Toast } from '../../../lib/core/Toast'
import type { Article } from '../../../lib/news/content/Article'
import { DOWNLOAD_CODES } from '../../../lib/news/content/downloadResults'
import { newsUpdates } from '../../../lib/news/content/newsUpdates'
import { RssContentHelper } from '../../../lib/news/content/RssContentHelper'
import { navigateToCategory } from '../../../lib/news/index/drawerRoutes'
import { PushHelper } from '../../../lib/push/PushHelper'
import { Logger } from '../../../lib/utils/Logger'
import type { ListNavigation } from './RssBaseScreen'

type Push = NonNullable<ReturnType<typeof PushHelper.getPush>>

type Screen = {
  navigation: ListNavigation
  openItem: (items: readonly Article[], item: Article) => void
  isInView: () => boolean
}

/** In milliseconds, for which a story waits for newer news. */
const PATIENCE = 2000

/**
 * The news may be older than the story of the notice: they are brought first, unless that takes too long and the story is
 * there. All else opens at once.
 */
export function handlePush(screen: Screen): void {
  const push = PushHelper.isTherePush() ? PushHelper.getPush() : undefined
  if (!push) return
  const follow = (hasNewest: boolean) =>
    followPush(screen, push, hasNewest).catch(error => Logger.warn('The notice can’t be followed:', error))
  if (isStory(push)) {
    let isOnItsWay = true
    newsUpdates.update({ onStored: () => follow(false) }).then(({ code }) => {
      isOnItsWay = false
      return follow(code !== DOWNLOAD_CODES.ERROR)
    })
    delay(PATIENCE * patience.factor).then(async () => {
      await follow(false)
      // He has a list before him, and no sign of what he has pressed.
      const isAwaited = isOnItsWay && PushHelper.getPush() === push && screen.isInView()
      if (isAwaited) Toast.show(strings('msg_download_rss'))
    })
  } else follow(true)
}

const isStory = ({ action }: Push) => action === 'openArticle' || action === 'openArticleBySource'

async function followPush({ navigation, openItem, isInView }: Screen, push: Push, hasNewest: boolean) {
  const { action } = push
  const wanted = String(push.value)
  const isAddress = action === 'openArticleBySource'
  const items = isStory(push) ? await findStory(wanted, isAddress) : []
  const [item] = items
  // A story that isn't there may still come.
  if (isStory(push) && !item && !hasNewest) return
  // Another list may have taken it up meanwhile.
  if (!isInView() || PushHelper.getPush() !== push) return
  PushHelper.clearPush()

  if (item) openItem(items, item)
  else if (action === 'openCategory') navigateToCategory(navigation, wanted)
  // A text that the news don't have is shown as a page.
  else if (isAddress || action === 'openUrl') openPage(navigation, wanted)
}

function findStory(wanted: string, isAddress: boolean): Promise<Article[]> {
  if (!isAddress) return RssContentHelper.getArticleByFeedId(wanted)
  const [source = ''] = wanted.split('#')
  return RssContentHelper.getArticleBySource(source)
}

function openPage(navigation: ListNavigation, url: string): void {
  const shareButtonIsEnabled = getRssIndex().shareButtonOnPushNotificationURLs
  navigation.navigate('WebScreen', { url, shareButtonIsEnabled })
}
