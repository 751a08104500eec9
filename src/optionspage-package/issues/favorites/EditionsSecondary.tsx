/** The reader's favourite editions under a day of the paper, and the way to choose them. */
import { useContext, useEffect, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { Css } from '../../../views/shared/css/Css'
import type { IssueCallbacks } from '../../container/ContainerProps'
import type { Edition } from '../../editions/Edition'
import { EditionsHelper } from '../../editions/EditionsHelper'
import type { Issue } from '../../editions/Issue'
import { LiveConfig } from '../../settings/LiveConfig'
import { SelectedEditionsContext } from '../../settings/SelectedEditionsContext'
import { MAX_SCREEN_WIDTH } from '../../style/commonStyles'
import { EditionDayHeader } from '../day/EditionDayHeader'
import { IssuesGrid } from '../day/IssuesGrid'
import { loadIssues } from '../editions/lazyIssues'
import { BADGE_BOTTOM_CONSTRAINT } from '../item/Badge'
import type { Size } from '../useMeasuredSize'
import { bandEntries } from './bandEntries'
import { EditionsSecondaryEmpty } from './EditionsSecondaryEmpty'
import { EditionsSecondaryModal } from './EditionsSecondaryModal'

type EditionsSecondaryProps = {
  /** Those that can be favourites. */
  editions: Edition[]
  mainEditionName?: string
  /** The day that the page shows. Without one the newest issues count. */
  closestIssue?: string
  skipIssues?: readonly Issue[]
  issueSize?: Size
  issueCallbacks?: IssueCallbacks
  headerColor?: string
}

export function EditionsSecondary({
  editions,
  skipIssues = [],
  issueSize,
  issueCallbacks,
  headerColor = Css.getDefaultForegroundColor(),
  ...band
}: EditionsSecondaryProps) {
  const { editions: names } = useContext(SelectedEditionsContext)
  const [showModal, setShowModal] = useState(false)
  useIssuesOfDay(editions, names, band.closestIssue)
  if (editions.length === 0) return null
  return (
    <>
      <EditionDayHeader.Container>
        <EditionDayHeader.Body
          text={LiveConfig.getLocale().strings('str_modal_header_preferred_edition')}
          textColor={headerColor}
        />
      </EditionDayHeader.Container>
      <View style={styles.grid}>
        <IssuesGrid
          data={bandEntries({ ...band, names, editions, skipIssues })}
          issueSize={issueSize}
          issueCallbacks={issueCallbacks}
          EmptyComponent={
            <EditionsSecondaryEmpty
              color={headerColor}
              style={styles.add}
              onPress={() => setShowModal(true)}
            />
          }
        />
      </View>
      <EditionsSecondaryModal visible={showModal} editions={editions} onClose={() => setShowModal(false)} />
    </>
  )
}

/** Of editions whose issues come late only the newest is there, which is none of an earlier day. */
function useIssuesOfDay(editions: Edition[], names: readonly string[], day = ''): void {
  const [, redraw] = useState({})
  const favorites = names.flatMap(name => EditionsHelper.getEditionByName(editions, name) ?? [])
  // What only the device has is no answer to what came out on that day.
  const isMissing = (edition: Edition) =>
    !edition.getIssues().some(issue => !issue.isUnlisted && issue.getIssue() <= day)
  const missing = day ? lazyEditions(favorites).filter(isMissing) : []
  // biome-ignore lint/correctness/useExhaustiveDependencies: newer editions are others, too
  useEffect(() => {
    let isShown = true
    const loading = missing.map(edition => loadIssues(edition, edition))
    Promise.all(loading).then(changes => isShown && changes.some(Boolean) && redraw({}))
    return () => {
      isShown = false
    }
  }, [missing[0], missing.length, day])
}

const lazyEditions = (editions: readonly Edition[]): Edition[] =>
  editions.flatMap(edition => [...(edition.isLazy() ? [edition] : []), ...lazyEditions(edition.getGroup())])

const styles = StyleSheet.create({
  grid: { width: '100%', maxWidth: MAX_SCREEN_WIDTH },
  /** As large as the cards beside it. */
  add: { marginHorizontal: 0, marginBottom: BADGE_BOTTOM_CONSTRAINT },
})
