/** Lets the reader choose among the issues that lie on the device. */
import { uniqBy } from 'es-toolkit'
import { getEpaperLayoutConfig } from '../../../lib/buttons/EpaperLayoutConfig'
import { PaperSetupManager } from '../../../lib/config/PaperSetupManager'
import { codeOnServer } from '../../../lib/config/paperCodes'
import { keys } from '../../../lib/config/settings/keys'
import type { AppEvents } from '../../../lib/core/AppEvents'
import { CustomAlert } from '../../../lib/core/CustomAlert'
import { EventRegister } from '../../../lib/core/EventRegister'
import { type Opened, openPaper } from '../../../lib/core/openPaper'
import { getPaperSetupManager, getPublicationsManager, strings } from '../../../lib/core/Services'
import { Toast } from '../../../lib/core/Toast'
import { hasNews, openNews } from '../../../lib/navigation/sides'
import { FolivoxDatabasesManager } from '../../../lib/store/FolivoxDatabasesManager'
import { FolivoxUtils } from '../../../lib/store/FolivoxUtils'
import type { NewspaperIssue } from '../../../lib/store/NewspaperIssue'
import { isTrustedServer } from '../../../lib/utils/trustedServer'
import { MyBottomSheet } from '../../shared/modal/MyBottomSheet'
import type { BottomSheetOption } from '../../shared/modal/SheetOption'

type Menu = {
  current?: NewspaperIssue
  /** Without an issue behind the menu there is nothing to go back to. */
  cancelable: boolean
  onChoose(choice: AppEvents['FOLIVOX_DOWNLOAD_EDITION']): void
  /** Looks once more for an issue that can be opened. */
  onRetry(): void
}

/** The question that takes the place of an empty menu. */
const THERE_IS_NONE = 'no stored issue'

export async function showStoredIssues(menu: Menu): Promise<void> {
  const { current, cancelable, onChoose, onRetry } = menu
  const issues = await FolivoxDatabasesManager.getAllIssues().catch((): NewspaperIssue[] => [])
  if (issues.length === 0) return tellThereIsNone(cancelable ? undefined : onRetry)

  const { textColor, backgroundColor } = getEpaperLayoutConfig().mainFooter
  const names = await paperNames(issues)
  const choose = async (stored: NewspaperIssue) => {
    const { config: setup, isOvertaken } = await openPaperOf(stored)
    if (setup) return onChoose({ issue: stored.getIssue(), edition: stored.getEdition(), setup })
    if (isOvertaken) return
    Toast.show(strings('err_download_psetup'))
    // The reader has nothing else to go back to.
    if (!cancelable) showStoredIssues(menu)
  }
  const options = issues.map((stored): BottomSheetOption => {
    const isCurrent = current?.equals(stored)
    const title = [
      names.get(paperOf(stored)),
      stored.getEdition(),
      FolivoxUtils.getFormattedIssue(stored.getIssue()),
    ]
    return {
      title: title.filter(Boolean).join(' - '),
      style: { backgroundColor: isCurrent ? textColor : backgroundColor },
      textStyle: { color: isCurrent ? backgroundColor : textColor },
      onPress: () => choose(stored),
    }
  })
  MyBottomSheet.show({ options, styleContainer: { backgroundColor }, modalProps: { cancelable } })
}

export function hideStoredIssues(): void {
  MyBottomSheet.hide()
  EventRegister.emit('WITHDRAW_ALERT', { subject: THERE_IS_NONE })
}

/** Another server's can have the same name. */
const paperOf = (stored: NewspaperIssue) => `${stored.getPSetup()} ${stored.getPaper()}`

/** None while all issues are of one paper. */
async function paperNames(issues: readonly NewspaperIssue[]): Promise<Map<string, string>> {
  const papers = uniqBy(issues, paperOf)
  if (papers.length < 2) return new Map()
  const nameOf = async (stored: NewspaperIssue) => {
    const setup = await getPaperSetupManager().getStoredSetup(stored.getPSetup(), serverOf(stored))
    return [paperOf(stored), setup[keys.paper_name] || stored.getPSetup()] as const
  }
  return new Map(await Promise.all(papers.map(nameOf)))
}

function openPaperOf(stored: NewspaperIssue): Promise<Opened> {
  const pSetup = stored.getPSetup()
  const external = getPublicationsManager().getPublication(pSetup)?.isExternal()
  const { originalMachine = '' } = getPaperSetupManager().getPSetupConfig(pSetup)
  // A paper can have moved to another server since. A stranger's issue has the mark of his.
  const isHere = isTrustedServer(originalMachine) && codeOnServer(stored.getPaper()) === stored.getPaper()
  const server = isHere ? originalMachine : serverOf(stored)
  return openPaper({ pSetup, server, external, hasFullName: true })
}

/** Earlier versions of the app have kept it with the publications only. */
function serverOf(stored: NewspaperIssue): string {
  const publication = getPublicationsManager().getPublication(stored.getPSetup())
  return stored.getMachine() || publication?.getMachine() || PaperSetupManager.getMachine()
}

/** Whoever has no issue open either would be left with an empty screen: `onRetry` is his way on, and he can't only close it. */
function tellThereIsNone(onRetry?: () => void): void {
  const ways = [
    ...(hasNews() ? [{ text: strings('btn_feed'), onPress: () => openNews() }] : []),
    ...(onRetry ? [{ text: strings('retry'), onPress: onRetry, isWayOn: true as const }] : []),
  ]
  const close = { text: strings(ways.length > 0 ? 'btn_cancel' : 'btn_ok') }
  CustomAlert.alert('', strings('err_offline'), onRetry ? ways : [close, ...ways], {
    cancelable: false,
    subject: THERE_IS_NONE,
  })
}
