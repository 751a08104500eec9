/** One page among the small ones: its scan, its number, and a frame that touches its neighbour's. */
import { StyleSheet, TouchableOpacity, View, type ViewStyle } from 'react-native'
import { sendFolivoxDownloadPDFEvent } from '../../../../lib/analytics/FolivoxAnalytics'
import { FolivoxAJAX } from '../../../../lib/core/FolivoxAJAX'
import { getActivePSetup, strings } from '../../../../lib/core/Services'
import { FolivoxUtils } from '../../../../lib/store/FolivoxUtils'
import { EPaperImage, EPaperImageName, EPaperImageType } from '../../../../lib/store/model/EPaperImage'
import type { Page } from '../../../../lib/store/model/Page'
import { PageUtils } from '../../../../lib/store/model/PageUtils'
import type { NewspaperIssue } from '../../../../lib/store/NewspaperIssue'
import { colors } from '../../../../lib/utils/colors'
import { NetworkUtils } from '../../../../lib/utils/NetworkUtils'
import { Css } from '../../../shared/css/Css'
import { FontText } from '../../../shared/css/FontText'
import { PAGE_SIZE } from '../../../shared/css/layout'
import { VelmoraIconType } from '../../../shared/icon/VelmoraIcon'
import { LoadingOverlay } from '../../../shared/progress/LoadingOverlay'
import { FolivoxShare } from '../../article/share/FolivoxShare'
import { DownloadButton } from './DownloadButton'
import { FallbackImage } from './FallbackImage'
import type { Thumbnail } from './spreads'
import { THUMBNAIL_BORDER_WIDTH, THUMBNAIL_MARGIN } from './thumbnailSizes'

const DOWNLOAD_SIZE = 44

/** What the pages of one view have in common. */
export type ThumbnailContext = {
  /**
   * Gives the path of each scan, and is what the PDF download works from.
   */
  newspaper: NewspaperIssue
  /** The page that is being read. */
  selectedPageId?: number
  /**
   * Moves with the keys, while `selectedPageId` stays the same as long as the pane exists.
   */
  focusedPageId?: number
  /**
   * Resolving to undefined counts as a failure, just as leaving the method out does. See
   * `fetchScan`.
   */
  downloadImageMethod?: (page: Page, image: EPaperImage) => Promise<EPaperImage | undefined>
  /**
   * Reached by a touch on the scan and by the select key in `FolivoxThumbnail`.
   */
  onItemClick: (page: Page) => void
}

/** Its place in the spread. `alone` also stands for two printed pages in one. */
type PageSide = 'first' | 'second' | 'alone'

type ThumbnailPageProps = {
  thumbnail: Thumbnail
  side: PageSide
  /** The row has left room for the missing neighbour. */
  hasRoomBefore?: boolean
  hasRoomAfter?: boolean
  context: ThumbnailContext
}

export function ThumbnailPage({ thumbnail, side, hasRoomBefore, hasRoomAfter, context }: ThumbnailPageProps) {
  const { page, size } = thumbnail
  const { newspaper, selectedPageId, focusedPageId, onItemClick } = context
  const marks = marksOf(page.getPageId(), selectedPageId, focusedPageId)
  const isMarked = marks.length > 0
  // `marksOf` puts the stronger mark last, so a page that is both focused and selected takes the
  // selected colour. Without marks `at(-1)` is undefined and the page is drawn as unselected.
  const color = COLORS[marks.at(-1) ?? 'unselected']
  const line = THUMBNAIL_BORDER_WIDTH * (isMarked ? 2 : 1)
  // React Native counts borders within width and height, so the doubled line of a marked page
  // takes its room from the scan and the row keeps its measure. A marked page has its line on all
  // four sides, even at the fold. Margins fall away at the fold, and also where the row has left
  // room already.
  const frame: ViewStyle = {
    ...size,
    borderColor: color,
    borderWidth: line,
    // Two pages share the fold.
    borderStartWidth: side === 'second' && !isMarked ? 0 : line,
    borderEndWidth: side === 'first' && !isMarked ? 0 : line,
    marginVertical: THUMBNAIL_MARGIN,
    marginStart: side === 'second' || hasRoomBefore ? 0 : THUMBNAIL_MARGIN,
    marginEnd: side === 'first' || hasRoomAfter ? 0 : THUMBNAIL_MARGIN,
  }
  const label = page.getShownPage()
  const isDoubleTruck = page.isDoubleTruck()
  // A double truck is one page object for two printed pages. Only the first number is stored, so
  // the second is derived from it. Both go into the spoken name and into the two labels.
  const numbers = isDoubleTruck ? [label, PageUtils.getNextPageNumber(label)] : [label]
  const name = `${strings('str_page')} ${numbers.map(shortened).join(' ')}`
  // The download button lies beside the touchable scan, not inside it, so pressing it doesn't open
  // the page. It gets the network state once as `disabled` and afterwards through the event. As it
  // is given no `completedEvent`, it never turns into a spinner, and `downloadPDF` shows an
  // overlay instead.
  return (
    <Css classes={classesOf('folivox-thumbnails-pages', marks)}>
      <View style={frame}>
        <TouchableOpacity
          accessibilityRole="button"
          accessibilityLabel={name}
          aria-current={page.getPageId() === selectedPageId ? 'page' : undefined}
          style={styles.scan}
          onPress={() => onItemClick(page)}
        >
          <FallbackImage
            resizeMode="contain"
            source={{ uri: `file://${scanOf(newspaper, page)}` }}
            style={styles.scan}
            spinnerColor={FolivoxUtils.getSpinnerColor()}
            fallback={() => fetchScan(page, context)}
          />
        </TouchableOpacity>
        <Label text={label} {...{ marks, color }} side={side === 'second' ? 'right' : 'left'} />
        {isDoubleTruck && <Label text={numbers[1] ?? ''} {...{ marks, color }} side="right" />}
        {getActivePSetup().downloadSinglePdf && (
          <DownloadButton
            name="file-download"
            label={`${name} (PDF)`}
            type={VelmoraIconType.MATERIAL_ICONS}
            style={[styles.download, { alignSelf: downloadPlace(side, isDoubleTruck) }]}
            iconStyle={[styles.downloadIcon, { backgroundColor: Css.getDefaultBackgroundColor() }]}
            spinnerSize={PAGE_SIZE}
            disabled={!NetworkUtils.isOnline()}
            disableEvent="SHARE_CHANGE_BUTTON_VISIBILITY"
            onPress={() => downloadPDF(newspaper, page)}
          />
        )}
      </View>
    </Css>
  )
}

type Mark = 'selected' | 'focused'

/**
 * Used for the frame and as the background of the labels, so that the two look like one piece.
 */
const COLORS: Record<Mark | 'unselected', string> = {
  selected: colors.md_red_600,
  focused: colors.md_grey_600,
  unselected: colors.black,
}

/** The last one wins. */
function marksOf(pageId: number, selectedPageId?: number, focusedPageId?: number): Mark[] {
  // The order sets the rank. A page that is both yields `['focused', 'selected']`: it gets the
  // classes of both marks but the colour of the last. An id that is undefined matches no page.
  const marks: [Mark, boolean][] = [
    ['focused', pageId === focusedPageId],
    ['selected', pageId === selectedPageId],
  ]
  return marks.filter(([, isSet]) => isSet).map(([mark]) => mark)
}

/**
 * With the mark 'focused' this gives `name` and `name-focused`, and without marks `name` and
 * `name-unselected`. There is thus always a class for the state.
 */
const classesOf = (name: string, marks: readonly Mark[]): string[] => [
  name,
  ...(marks.length > 0 ? marks : ['unselected']).map(mark => `${name}-${mark}`),
]

type LabelProps = { text: string; marks: readonly Mark[]; color: string; side: 'left' | 'right' }

/** The button of the page has it in its name. */
function Label({ text, marks, color, side }: LabelProps) {
  const name = 'folivox-thumbnails-page-text'
  // `start` and `end` follow the writing direction, as the frame's borders and margins do. In a
  // right-to-left layout the 'left' label therefore sits at the right edge, while its class name
  // stays the same.
  const corner = side === 'left' ? { start: 0 } : { end: 0 }
  return (
    <Css classes={[...classesOf(name, marks), `${name}-${side}`]}>
      <FontText aria-hidden style={[styles.label, corner, { backgroundColor: color }]}>
        {shortened(text)}
      </FontText>
    </Css>
  )
}

const shortened = (label: string) => PageUtils.removeZerosFromPageNumber(label)

function scanOf(newspaper: NewspaperIssue, page: Page): string {
  // `FallbackImage` shows this same path again after fetching, so `downloadImageMethod` has to
  // store the scan exactly here.
  const folder = FolivoxAJAX.getPagePath(newspaper.getPaper(), newspaper.getIssue(), page.getFilename())
  return folder + EPaperImageName.LOW
}

async function fetchScan(page: Page, { downloadImageMethod }: ThumbnailContext): Promise<void> {
  const image = new EPaperImage()
  image.setPageId(page.getPageId())
  // Goes together with the file name in `scanOf`. If only one of them changed, the picture fetched
  // would not be the one shown.
  image.setType(EPaperImageType.LOW)
  // Turns an empty result into a rejection. `FallbackImage` then counts the scan as missing and
  // tries again when the network returns. Without the error it would take the scan as fetched.
  if (!(await downloadImageMethod?.(page, image))) throw new Error('The scan can’t be had')
}

/** Next to the fold. */
function downloadPlace(side: PageSide, isDoubleTruck: boolean): 'center' | 'flex-start' | 'flex-end' {
  // A double truck has a label in both lower corners, so the button goes between them. In the
  // other cases it takes the corner opposite the single label: a 'second' page has its label at
  // the end and the button at the start. A page that is 'alone' is treated like a 'first' one.
  if (isDoubleTruck) return 'center'
  return side === 'second' ? 'flex-start' : 'flex-end'
}

async function downloadPDF(newspaper: NewspaperIssue, page: Page): Promise<void> {
  LoadingOverlay.show({ id: 'download' })
  // A rejection is swallowed here, so the overlay is also taken away after a failed share.
  await FolivoxShare.sharePDF(newspaper, page).catch(() => {})
  const edition = newspaper.getEditionModel()
  // The event needs the edition's data and is left out when there is no edition.
  if (edition) sendFolivoxDownloadPDFEvent(edition, page)
  LoadingOverlay.hide({ id: 'download' })
}

const styles = StyleSheet.create({
  scan: { width: '100%', height: '100%' },
  label: {
    position: 'absolute',
    bottom: 0,
    padding: 5,
    fontSize: PAGE_SIZE,
    color: colors.white,
    pointerEvents: 'none',
  },
  /** At the foot of the scan, large enough for a finger. */
  download: {
    position: 'absolute',
    bottom: 0,
    width: DOWNLOAD_SIZE,
    height: DOWNLOAD_SIZE,
    alignItems: 'center',
    justifyContent: 'center',
  },
  downloadIcon: { fontSize: PAGE_SIZE, padding: 4, borderRadius: PAGE_SIZE, overflow: 'hidden' },
})
