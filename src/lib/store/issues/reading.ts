/** What depends on the issue that is being read, and on how it is read. */
import { strings } from '../../../locale/strings'
import { getActivePSetup } from '../../config/loadedSetups'
import { app } from '../../core/AppValues'
import { CustomAlert } from '../../core/CustomAlert'
import { explainFailedDownload } from '../../core/downloads/room'
import { getRssIndex } from '../../news/index/RssIndexManager'
import { Theme } from '../../style/Theme'
import { getFolivoxConfig } from '../../user/FolivoxConfig'
import { ColorUtils } from '../../utils/ColorUtils'
import { colors } from '../../utils/colors'
import { PlatformUtils } from '../../utils/PlatformUtils'
import type { NewspaperIssue } from '../NewspaperIssue'

/** Whoever holds the issue that is being read. */
type IssueHolder = { getCurrentNewspaper(): NewspaperIssue | undefined }

/** The paper, or this issue alone, has no articles to open. */
export function isLite(newspaperManager?: IssueHolder): boolean {
  const edition = newspaperManager?.getCurrentNewspaper()?.getEditionModel()
  return Boolean(getActivePSetup().isLite || edition?.isLite)
}

/** Articles can be opened with two fingers. */
export function canEnableReadMode(newspaperManager?: IssueHolder): boolean {
  return (
    getFolivoxConfig().twoFingersTapToArticle &&
    !isLite(newspaperManager) &&
    PlatformUtils.isTablet() &&
    !PlatformUtils.isSystemAccessibilityEnabled()
  )
}

/** The first colour that is there and can be seen. */
export function getSpinnerColor(): string {
  const candidates = [getRssIndex().supportColor, app.loadingColor, app.splashBgColor]
  const isDark = Theme.isDarkTheme()
  const canBeSeen = (color: string) =>
    !ColorUtils.isTransparent(color) && !(isDark && !ColorUtils.isClearColor(color))
  return candidates.find(color => color && canBeSeen(color)) ?? (isDark ? colors.white : colors.black)
}

/** Asks how to go on when an issue's database can't be fetched. */
export function showDownloadDBErrorDialog(
  _issue: string,
  _edition: string,
  onRetry: () => void,
  onCancel: () => void,
  onReset?: () => void,
  subject?: string,
): void {
  const buttons = [
    { text: strings('btn_cancel'), onPress: onCancel },
    { text: strings('retry'), onPress: onRetry, isWayOn: true as const },
    ...(onReset ? [{ text: strings('btn_reset'), onPress: onReset }] : []),
  ]
  CustomAlert.alert('', explainFailedDownload('err_download_edition_db'), buttons, {
    cancelable: false,
    subject,
  })
}
