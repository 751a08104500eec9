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
}

export async function showStoredIssues({ current, cancelable, onChoose }: Menu): Promise<void> {
  const issues = await FolivoxDatabasesManager.getAllIssues().catch((): NewspaperIssue[] => [])
  if (issues.length === 0) return tellThereIsNone()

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

function tellThereIsNone(): void {
  const buttons = getRSSActivePSetup().rssIsEnabled
    ? [
        { text: strings('btn_cancel') },
        { text: strings('btn_feed'), onPress: () => NavigationService.main.reset('RssNavigator') },
      ]
    : [{ text: strings('btn_ok') }]
  CustomAlert.alert('', strings('err_offline'), buttons, { cancelable: false })
}
