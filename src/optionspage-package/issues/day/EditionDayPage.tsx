/** One day of the paper: its front page large, what else came out with it, and the reader's favourite editions. */
import { type ReactNode, useState } from 'react'
import { ScrollView, StyleSheet, View } from 'react-native'
import { PlatformUtils } from '../../../lib/utils/PlatformUtils'
import { Css } from '../../../views/shared/css/Css'
import { getGraphUrl } from '../../api/pictures'
import type { IssueCallbacks } from '../../container/ContainerProps'
import type { Edition } from '../../editions/Edition'
import type { Issue } from '../../editions/Issue'
import { LiveConfig } from '../../settings/LiveConfig'
import { CARD_RADIUS, commonStyles, MAIN_ISSUE_MAX_WIDTH } from '../../style/commonStyles'
import { EditionsSecondary } from '../favorites/EditionsSecondary'
import { BADGE_SIZE, Badge } from '../item/Badge'
import { useMeasuredSize } from '../useMeasuredSize'
import { dayOtherIssues, readDayEditions } from './dayIssues'
import { daySizes, MAIN_ISSUE_MARGIN } from './daySizes'
import { EditionDayBg } from './EditionDayBg'
import { EditionDayHeader } from './EditionDayHeader'
import { IssueShadowItem } from './IssueShadowItem'
import { IssuesGrid } from './IssuesGrid'

type EditionDayPageProps = {
  /**
   * Stands above the main issue, in the same column.
   */
  Header?: ReactNode
  /** Favourites are shown as they were on the day, and not as they are now. */
  enableCalendarConstraint?: boolean
  /** Its group has all the paper's editions. */
  edition: Edition
  /** Nothing on a day without one. */
  mainIssue?: Issue
  /**
   * Handed on unchanged to the main issue, the grid and the favourites.
   */
  issueCallbacks?: IssueCallbacks
  aspectRatio: number
  /** Two columns. */
  horizontal?: boolean
}

/**
 * Works in two passes: the first measures the page, the second derives all sizes from it by
 * `daySizes`. The editions of the group are then split up: the main issue stands in one column,
 * the day's other issues and the favourites in the other. The favourites are told to skip what the
 * grid above them already shows.
 */
export function EditionDayPage({
  Header,
  enableCalendarConstraint = false,
  edition,
  mainIssue,
  issueCallbacks,
  aspectRatio,
  horizontal = false,
}: EditionDayPageProps) {
  // Both hooks have to stay above the early return, since React needs the same hooks in the same
  // order on each render. The handler sits on the root view of both passes, so a turned or resized
  // window is measured again.
  const [page, onPageLayout] = useMeasuredSize()
  // The height of the list, written back as that of the scroll content. Until the first layout it
  // is undefined, and the content takes its natural height.
  const [contentHeight, setContentHeight] = useState<number>()
  const ground = { backgroundColor: Css.getDefaultBackgroundColor() }
  // No size yet: an empty ground fills the place, only to be measured.
  if (!page) return <View style={[commonStyles.container, ground]} onLayout={onPageLayout} />

  const { showEntireMainIssue, hideFavoritesModal } = LiveConfig.getPSetup()
  const sizes = daySizes({ ...page, aspectRatio, horizontal, showEntireMainIssue })
  const editions = readDayEditions(edition.getGroup())
  const others = dayOtherIssues(editions, mainIssue)
  // Decides how the main issue is marked: with a badge that names its edition, or with just the
  // download check.
  const hasOtherMain = editions.otherMainEditions.length > 0
  // In two columns without other issues, the favourites' header comes first in its column and so
  // lies at the height of the band. It then gets the foreground colour; otherwise
  // `EditionsSecondary` is left to choose.
  const isOnBand = horizontal && others.length === 0

  // The list is pulled up by the height of the band, so that it begins at the top and the band
  // lies behind it: with a band of 300 and a list of 900, the content is 900 high and not 1200. In
  // two columns a blank header, hidden from screen readers, moves the other issues down by the
  // height of a header line. It holds a no-break space, as it has no text to show.
  return (
    <View style={[commonStyles.container, ground]} onLayout={onPageLayout}>
      <Css classes={['opt-editions-scroll']}>
        <ScrollView
          bounces={false}
          nestedScrollEnabled
          contentContainerStyle={[styles.container, ground, { height: contentHeight }]}
        >
          <EditionDayBg height={sizes.bandHeight} />
          <View
            style={[horizontal ? styles.listHorizontal : styles.list, { marginTop: -sizes.bandHeight }]}
            onLayout={({ nativeEvent: { layout } }) => setContentHeight(layout.height)}
          >
            <View style={{ width: sizes.mainColumn }}>
              <View
                style={[
                  styles.header,
                  {
                    width: sizes.otherColumn,
                    maxWidth: sizes.mainColumn,
                    paddingHorizontal: sizes.headerPadding,
                  },
                ]}
              >
                {Header}
              </View>
              {mainIssue && (
                <MainIssue
                  issue={mainIssue}
                  sizes={sizes}
                  aspectRatio={aspectRatio}
                  hasOtherMain={hasOtherMain}
                  issueCallbacks={issueCallbacks}
                />
              )}
            </View>
            <View style={{ width: sizes.otherColumn }}>
              {horizontal && others.length > 0 && (
                <EditionDayHeader.Container aria-hidden>
                  <EditionDayHeader.Body text={'\u00a0'} style={styles.blank} />
                </EditionDayHeader.Container>
              )}
              <Css classes={['opt-editions-daily']}>
                <View style={styles.other}>
                  <IssuesGrid data={others} issueSize={sizes.other} issueCallbacks={issueCallbacks} />
                </View>
              </Css>
              {!hideFavoritesModal && (
                <Css classes={['opt-editions-others']}>
                  <View style={styles.other}>
                    <EditionsSecondary
                      mainEditionName={edition.getName()}
                      editions={editions.secondary}
                      skipIssues={others.map(({ issue }) => issue)}
                      issueCallbacks={issueCallbacks}
                      closestIssue={enableCalendarConstraint ? mainIssue?.getIssue() : undefined}
                      issueSize={sizes.other}
                      headerColor={isOnBand ? LiveConfig.getForegroundColor() : undefined}
                    />
                  </View>
                </Css>
              )}
            </View>
          </View>
        </ScrollView>
      </Css>
    </View>
  )
}

type MainIssueProps = Pick<EditionDayPageProps, 'issueCallbacks' | 'aspectRatio'> & {
  issue: Issue
  /**
   * Taken from `daySizes` itself, so the two can't drift apart.
   */
  sizes: ReturnType<typeof daySizes>
  /** The paper has more than one main edition: it says which one this is. */
  hasOtherMain: boolean
}

/**
 * The frame is `height` high, the picture in it `main.height`; the two may differ, and the
 * clipping styles cut what sticks out. With a badge the margin below is doubled, because three
 * quarters of the badge hang under the frame. The badge then carries the download mark, and the
 * item's own check is turned off so that it isn't there twice.
 */
function MainIssue({ issue, sizes, aspectRatio, hasOtherMain, issueCallbacks }: MainIssueProps) {
  const { main, mainIssueHeight: height } = sizes
  // Space left on each side of a picture that fills the height, plus 25 to keep the badge inside
  // its edges. With a width of 400, a height of 400 and a ratio of 0.8 the picture is 320 wide,
  // which gives 40 + 25 = 65. At a height of 600 it would be 480 wide, more than there is, so the
  // space is held at 0 and 25 remain.
  const besidePicture = Math.max((main.width - height * aspectRatio) / 2, 0) + 25
  return (
    <View style={[styles.mainIssue, { height, marginBottom: MAIN_ISSUE_MARGIN * (hasOtherMain ? 2 : 1) }]}>
      <IssueShadowItem
        item={issue}
        issueCallbacks={issueCallbacks}
        showHighRes
        // Without a picture nothing else would say what it is.
        hideTitle={getGraphUrl(issue) !== ''}
        footerParentStyle={styles.title}
        showDownloadCheck={!hasOtherMain}
        shadowStyle={[commonStyles.fullShadow, styles.shadow, { height }]}
        imageParentStyle={[styles.picture, { width: main.width, height }]}
        imageStyle={{ height: main.height }}
      />
      {hasOtherMain && (
        <Badge
          text={issue.getEdition()}
          isDownloaded={issue.isDownloaded()}
          style={{ marginHorizontal: besidePicture, bottom: (-3 / 4) * BADGE_SIZE }}
        />
      )}
    </View>
  )
}

/**
 * On iOS, hiding the overflow of a view cuts off its shadow as well. There the corners are rounded
 * on the picture's parent, inside the view with the shadow; on other platforms the shadow's view
 * is rounded itself.
 */
const rounded = { borderRadius: CARD_RADIUS, overflow: 'hidden' } as const

const styles = StyleSheet.create({
  container: { alignItems: 'center', justifyContent: 'flex-start' },
  list: { alignItems: 'center' },
  listHorizontal: {
    flexDirection: 'row',
    alignItems: 'flex-start',
    justifyContent: 'flex-start',
    width: '100%',
  },
  header: { alignSelf: 'center' },
  blank: { height: 24 },
  other: { width: '100%', alignItems: 'stretch' },
  mainIssue: { width: '100%', maxWidth: MAIN_ISSUE_MAX_WIDTH, alignItems: 'center', paddingHorizontal: 10 },
  /** What hangs over the edge is cut off with the corners. */
  title: { bottom: 15 },
  picture: PlatformUtils.isIOS() ? rounded : {},
  shadow: {
    flexGrow: 0,
    flexShrink: 0,
    flexBasis: 'auto',
    margin: 10,
    ...(!PlatformUtils.isIOS() && rounded),
  },
})
