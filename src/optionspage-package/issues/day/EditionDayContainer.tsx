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
  // A new route begins with its own day.
  const [chosen, setChosen] = useState({ route: main, index: main.getIssueDayIndex() })
  const issueDayIndex = chosen.route === main ? chosen.index : main.getIssueDayIndex()
  const edition = main.getEdition()
  const issues = EditionsHelper.getAllIssuesForMainEditions(edition.getGroup())
  return (
    <EditionDayPage
      {...props}
      Header={
        <EditionDaySelector
          selector={!main.isFixed()}
          issues={issues}
          issueIndex={issueDayIndex}
          navigation={navigation}
          hasArchive={hasArchive}
          onIndexChange={index => setChosen({ route: main, index })}
        />
      }
      enableCalendarConstraint={!main.isFixed()}
      edition={edition}
      mainIssue={issues[issueDayIndex]}
      aspectRatio={aspectRatio}
    />
  )
}
