/** Lets the reader choose among the issues that lie on the device. */
import { CustomAlert } from '../../../lib/core/CustomAlert'
import { GlobalConfig } from '../../../lib/core/GlobalConfig'
import {
  getActivePSetup,
  getEpaperLayoutConfig,
  getPaperSetupManager,
  getRSSActivePSetup,
  strings,
} from '../../../lib/core/Services'
import { NavigationUtils } from '../../../lib/news/index/drawerActions'
import { FolivoxDatabasesManager } from '../../../lib/store/FolivoxDatabasesManager'
import { FolivoxUtils } from '../../../lib/store/FolivoxUtils'
import type { NewspaperIssue } from '../../../lib/store/NewspaperIssue'
import { NavigationService } from '../../../navigation/NavigationService'
import { MyBottomSheet } from '../../shared/modal/MyBottomSheet'
import type { BottomSheetOption } from '../../shared/modal/SheetOption'

type Menu = {
  current?: NewspaperIssue
  /** Without an issue behind the menu there is nothing to go back to. */
  cancelable: boolean
  onChoose(issue: string, edition: string): void
  /** Looks once more for an issue that can be opened. */
  onRetry(): void
}

export async function showStoredIssues({ current, cancelable, onChoose, onRetry }: Menu): Promise<void> {
  const issues = await FolivoxDatabasesManager.getAllIssues().catch((): NewspaperIssue[] => [])
  if (issues.length === 0) return tellThereIsNone(cancelable ? undefined : onRetry)

  const { textColor, backgroundColor } = getEpaperLayoutConfig().mainFooter
  const options = issues.map((stored): BottomSheetOption => {
    const [issue, edition] = [stored.getIssue(), stored.getEdition()]
    const isCurrent =
      stored.getPSetup() === getActivePSetup().pSetup &&
      issue === current?.getIssue() &&
      edition === current.getEdition()
    return {
      title: `${edition} - ${FolivoxUtils.getFormattedIssue(issue)}`,
      style: { backgroundColor: isCurrent ? textColor : backgroundColor },
      textStyle: { color: isCurrent ? backgroundColor : textColor },
      onPress: async () => {
        await openPaperOf(stored)
        onChoose(issue, edition)
      },
    }
  })
  MyBottomSheet.show({ options, styleContainer: { backgroundColor }, modalProps: { cancelable } })
}

async function openPaperOf(stored: NewspaperIssue): Promise<void> {
  if (stored.getPSetup() === getActivePSetup().pSetup) return
  const { success } = await getPaperSetupManager()
    .init(stored.getPSetup())
    .catch(() => ({ success: false }))
  if (success) await GlobalConfig.initEpaperLayoutConfig().catch(() => {})
}

/** Whoever has no issue open either would be left with an empty screen: `onRetry` is his way on. */
function tellThereIsNone(onRetry?: () => void): void {
  const hasNews = getRSSActivePSetup().rssIsEnabled && NavigationUtils.hasNewsFeed()
  const openNews = () => NavigationService.main.reset('RssNavigator')
  const ways = [
    ...(hasNews ? [{ text: strings('btn_feed'), onPress: openNews }] : []),
    ...(onRetry ? [{ text: strings('retry'), onPress: onRetry }] : []),
  ]
  const close = { text: strings(ways.length > 0 ? 'btn_cancel' : 'btn_ok') }
  CustomAlert.alert('', strings('err_offline'), [close, ...ways], { cancelable: false })
}
