/** The day that a page shows, with the ways to other days. */
import { escapeRegExp } from 'es-toolkit'
import { useEffect, useState } from 'react'
import { StyleSheet } from 'react-native'
import { DateUtils } from '../../../lib/utils/DateUtils'
import { VelmoraButton } from '../../../views/shared/buttons/VelmoraButton'
import { EditionsHelper } from '../../editions/EditionsHelper'
import type { Issue } from '../../editions/Issue'
import { IcCalendarMonth, IcSearch } from '../../icons/icons'
import { Navigation } from '../../navigation/Navigation'
import { LiveConfig } from '../../settings/LiveConfig'
import { EditionDayHeader } from './EditionDayHeader'
import { VmCalendarModal } from './VmCalendarModal'

/**
 * All that is needed of the navigation, so that any object with `setOptions` will do.
 */
export type TitledScreen = { setOptions(options: { title: string }): void }

type EditionDaySelectorProps = {
  /** The reader chooses the day. */
  selector?: boolean
  /** The tab has a name of its own. Else it is named after the day. */
  hasOwnName?: boolean
  /**
   * With -1 there is no current issue, and the line says so.
   */
  issueIndex?: number
  /** Newest first. */
  issues: readonly Issue[]
  /**
   * Gets -1 when the picked day has no issue.
   */
  onIndexChange: (index: number) => void
  navigation: TitledScreen
  hasArchive?: boolean
}

/**
 * The form in which issues carry their date, as in '20240305'. `dateOf` and `pick` must share it,
 * or a picked day would match no issue.
 */
const DATE = 'YYYYMMDD'

export function EditionDaySelector({
  selector = false,
  hasOwnName = false,
  issueIndex = 0,
  issues,
  onIndexChange,
  navigation,
  hasArchive = false,
}: EditionDaySelectorProps) {
  const [isOpen, setOpen] = useState(false)
  const current = issues[issueIndex]
  const title = hasOwnName ? '' : EditionsHelper.getIssueLabel(current)
  // The title belongs to the navigator, so it is set after rendering and again only when it or the
  // navigation changes. An empty one leaves the tab its own name.
  useEffect(() => navigation.setOptions({ title }), [navigation, title])

  const dateOf = (issue?: Issue) => issue && DateUtils.toDate(issue.getIssue(), DATE)
  // The way back from `dateOf`: the calendar's day becomes a string again and is looked up among
  // the issues.
  const pick = (day: Date) => {
    const date = DateUtils.getDateString(day, DATE)
    onIndexChange(issues.findIndex(issue => issue.getIssue() === date))
    setOpen(false)
  }
  const locale = LiveConfig.getLocale()
  const fill = LiveConfig.getForegroundColor()
  // One issue leaves nothing to choose. More than one also means that the first and the last
  // exist, on which the casts of `minDate` and `maxDate` rely; as the newest comes first, the last
  // is the earliest day.
  const hasCalendar = issues.length > 1
  return (
    <EditionDayHeader.Container>
      <EditionDayHeader.Body text={current ? dateLabel(current) : 'No issue in this date'}>
        {hasArchive && LiveConfig.getPSetup().showSearchArchiveIcon && (
          <VelmoraButton
            style={styles.button}
            aria-label={locale.strings('str_search')}
            onPress={Navigation.navigateToArchive}
          >
            <IcSearch fill={fill} />
          </VelmoraButton>
        )}
        {selector && hasCalendar && (
          <VelmoraButton
            style={styles.button}
            aria-label={locale.strings('str_custom')}
            onPress={() => setOpen(true)}
          >
            <IcCalendarMonth fill={fill} />
          </VelmoraButton>
        )}
        {hasCalendar && (
          <VmCalendarModal
            visible={isOpen}
            onClose={() => setOpen(false)}
            date={dateOf(current)}
            minDate={dateOf(issues.at(-1)) as Date}
            maxDate={dateOf(issues[0]) as Date}
            markedDates={issues.map(issue => ({
              date: dateOf(issue) as Date,
              marked: true,
              selected: issue.getIssue() === current?.getIssue(),
            }))}
            onDateChange={pick}
          />
        )}
      </EditionDayHeader.Body>
    </EditionDayHeader.Container>
  )
}

/** With the whole name of the weekday in the place of the short one. */
export function dateLabel(issue: Issue): string {
  // 'Tue 5 Mar' with 'Tue' and 'Tuesday' becomes 'Tuesday 5 Mar'.
  const [label, short] = [issue.getDateLabel(), issue.getDayOfWeek()]
  if (!short) return label
  // The short name must stand as a word: 'Mar' isn't found in 'March'. `\b` knows only ASCII
  // letters and would see a border next to an accented one. Escaping keeps the dot of a name like
  // 'Di.' a plain dot.
  const word = new RegExp(`(?<![\\p{L}\\p{N}])${escapeRegExp(short)}(?![\\p{L}\\p{N}])`, 'u')
  // Given as a function, the name is put in as it is, even with a `$` in it. Only the first match
  // is replaced.
  return label.replace(word, () => issue.getDayOfWeekComplete())
}

/**
 * The button can be touched over 44, but the negative margins let it count for only 24 in the row,
 * so it doesn't stretch the header.
 */
const styles = StyleSheet.create({
  button: { width: 50, height: 44, marginVertical: -10, alignItems: 'flex-end', justifyContent: 'center' },
})
