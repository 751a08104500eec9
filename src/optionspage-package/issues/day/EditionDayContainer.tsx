/** One day of the paper as a tab of the newsstand. Where the tab isn't tied to a day, the reader chooses it. */
import { useContext, useState } from 'react'
import type { IssueCallbacks } from '../../container/ContainerProps'
import { EditionsHelper } from '../../editions/EditionsHelper'
import type { RouteEditionsDate } from '../../routes/RouteEditionsDate'
import { AspectRatioContext } from '../AspectRatioContext'
import { EditionDayPage } from './EditionDayPage'
import { EditionDaySelector, type TitledScreen } from './EditionDaySelector'

type EditionDayContainerProps = {
  main: RouteEditionsDate
  navigation: TitledScreen
  hasArchive: boolean
  /** The window is wide. */
  horizontal: boolean
  issueCallbacks: IssueCallbacks
}

export function EditionDayContainer({ main, navigation, hasArchive, ...props }: EditionDayContainerProps) {
  const aspectRatio = useContext(AspectRatioContext)
  // Who hasn't chosen a day follows the newspaper: tomorrow he sees tomorrow's.
  const [chosenDay, setChosenDay] = useState<string>()
  const edition = main.getEdition()
  const issues = EditionsHelper.getAllIssuesForMainEditions(edition.getGroup())
  const ownIndex = main.getIssueDayIndex()
  const chosenIndex = issues.findIndex(issue => issue.getIssue() === chosenDay)
  const issueDayIndex = chosenIndex < 0 ? ownIndex : chosenIndex
  return (
    <EditionDayPage
      {...props}
      Header={
        <EditionDaySelector
          selector={!main.isFixed()}
          hasOwnName={!main.isFixed() && issueDayIndex === ownIndex}
          issues={issues}
          issueIndex={issueDayIndex}
          navigation={navigation}
          hasArchive={hasArchive}
          onIndexChange={index => setChosenDay(index === ownIndex ? undefined : issues[index]?.getIssue())}
        />
      }
      enableCalendarConstraint={!main.isFixed()}
      edition={edition}
      mainIssue={issues[issueDayIndex]}
      aspectRatio={aspectRatio}
    />
  )
}
