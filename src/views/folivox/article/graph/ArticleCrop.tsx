/** An article cut out of its page: each of its boxes in its printed place, with the extras over them. */
import { type Ref, useState } from 'react'
import { StyleSheet, View, type ViewInstance, type ViewStyle } from 'react-native'
import { getActivePSetup } from '../../../../lib/core/Services'
import { scaleBox } from '../../../../lib/store/geometry/boxStyles'
import { type EPaperImage, EPaperImageType } from '../../../../lib/store/model/EPaperImage'
import type { Page } from '../../../../lib/store/model/Page'
import { PageUtils } from '../../../../lib/store/model/PageUtils'
import type { NewspaperIssue } from '../../../../lib/store/NewspaperIssue'
import { VelmoraFileUtils } from '../../../../lib/store/VelmoraFileUtils'
import type { ClassStyle } from '../../../../lib/style/classTable'
import { colors } from '../../../../lib/utils/colors'
import { JSUtils } from '../../../../lib/utils/JSUtils'
import { HrContainer } from '../../pages-layout-manager/hr/HrContainer'
import type { Size } from '../../pages-layout-manager/pageTypes'
import { PageExtra, type PageExtraProps } from '../extras/PageExtra'
import type { Crop, CropBox } from './cropRecord'
import { GraphBox } from './GraphBox'
import { PdfBox } from './PdfBox'
import type { ZoomArea } from './ZoomView'

type ArticleCropProps = {
  page: Page
  newspaper: NewspaperIssue
  crop: Crop
  pageSize: Size
  /** Around the article. */
  margin: number
  /**
   * The crop together with the margin on both sides.
   */
  contentSize: Size
  /**
   * The part in view, measured in enlarged units, along with the scale that enlarged them.
   */
  area: ZoomArea
  isActive: boolean
  /** The page's words are still on their way. */
  isTextAwaited: boolean
  style: ClassStyle
  ref: Ref<ViewInstance>
  onHrRef: (view: HrContainer | null) => void
  /** Each picture in high resolution that has come or failed. */
  onHrEnd: () => void
  /** Missing where the paper wants none. */
  extras?: Omit<PageExtraProps, 'size' | 'pageSize' | 'zoom' | 'offset' | 'style'>
  extrasRef: Ref<PageExtra>
}

/** Texts are coarse until the reader looks at them: their measure is points, the page's pixels are 150 to the inch. */
const POINTS_TO_PIXELS = 72 / 150

/**
 * Both refs are taken out first, so that the props spread into each BoxView don't carry them
 * along.
 */
export function ArticleCrop({ ref, extrasRef, ...props }: ArticleCropProps) {
  const { crop, contentSize, pageSize, area, margin, style, extras } = props
  // The style's margin is set to 0 because contentSize and the places of the boxes already include
  // it; otherwise it would count twice.
  return (
    <View ref={ref} style={[styles.paper, contentSize, style as ViewStyle, { margin: 0 }]}>
      {crop.boxes.map(entry => (
        <BoxView key={entry.box.getId()} {...props} entry={entry} />
      ))}
      {extras && (
        <PageExtra
          ref={extrasRef}
          {...extras}
          size={contentSize}
          pageSize={pageSize}
          zoom={area.scale}
          offset={crop}
          style={[styles.extras, PageUtils.traverseStyleForRTL({ top: margin, start: margin }), contentSize]}
        />
      )}
    </View>
  )
}

/**
 * Each box remembers for itself whether its words are drawn, so one box can change to its sharper
 * layers while another still shows the small picture.
 */
function BoxView({ entry, ...props }: Omit<ArticleCropProps, 'ref' | 'extrasRef'> & { entry: CropBox }) {
  const { page, newspaper, crop, pageSize, margin, area, isActive, isTextAwaited, onHrRef, onHrEnd } = props
  const { box, style, useImageDimensions } = entry
  const { start, top, width, height } = style
  const size = { width, height }
  // From the page to the cut-out: with offsets of 20 and 40 and a margin of 5, a box at 200, 100
  // stands at 185, 65.
  const place = { start: start - crop.offsetX + margin, top: top - crop.offsetY + margin, ...size }
  // The area is in enlarged units, so the place has to be scaled before the two can be compared.
  const visible = JSUtils.intersectRect(scaleBox(place, area.scale), area)
  // Unlike place, this stays in the page's own pixels: it tells the layers which piece of the page
  // to show, not where to put it.
  const coordinates = { origin: { x: start, y: top }, size }
  const layer = [styles.layer, size]

  const text = page.getTextImage()
  const hasPdf = text?.isTextPDF() ?? false
  // Words from a PDF make this picture needless, so at most one of the two is there to report that
  // the words are drawn.
  const gif = hasPdf ? undefined : page.getGifImage()
  // As on the page: the small picture has the words in it, and stands there until those are drawn.
  const [hasDrawnWords, setDrawnWords] = useState(false)
  // Either a layer has reported its words, or there is nothing to wait for: no PDF, no GIF and no
  // text on its way. Once reported, it stays so for the life of the box.
  const areWordsDrawn = hasDrawnWords || (!hasPdf && !gif && !isTextAwaited)
  const showWords = () => setDrawnWords(true)
  const low = page.getImageByType(EPaperImageType.LOW)
  const { hrScale } = crop
  // Scaling works from the centre, so a layer 100 wide at a scale of 1.5 would spread 25 to each
  // side; moving it by 25 first puts its left edge back in place. The moves stand before the scale
  // in the list so that they aren't multiplied by it.
  const grown = useImageDimensions && {
    transform: [
      { translateX: (width * (hrScale - 1)) / 2 },
      { translateY: (height * (hrScale - 1)) / 2 },
      { scale: hrScale },
    ],
  }
  // The layers share one place and later ones cover earlier ones: the small picture, the graph,
  // the GIF, the high resolution and the PDF's words. Those still waiting are made invisible and
  // not left out, because they have to be mounted to load and to call showWords.
  return (
    <View style={[styles.layer, PageUtils.traverseStyleForRTL(place)]}>
      {low && <GraphBox path={pathOf(low)} {...{ coordinates, pageSize }} style={layer} isFirst />}
      {[page.getGraphImage(), gif].map(
        image =>
          image && (
            <GraphBox
              key={image.getType()}
              path={pathOf(image)}
              coordinates={coordinates}
              pageSize={pageSize}
              style={[layer, !areWordsDrawn && styles.invisible]}
              onDrawn={image === gif ? showWords : undefined}
            />
          ),
      )}
      <HrContainer
        ref={onHrRef}
        item={{
          key: `hr_${crop.xmlId}_${box.getId()}`,
          boxStyle: style,
          path: entry.graph?.getBase64(),
          pathText: entry.text?.getBase64(),
        }}
        style={[layer, grown, !areWordsDrawn && styles.invisible]}
        hidden={!isActive}
        useImageDimensions={useImageDimensions}
        showAll={gif !== undefined}
        onGraphLoaded={onHrEnd}
        onGraphError={onHrEnd}
        onTextLoaded={onHrEnd}
        onTextError={onHrEnd}
        newspaper={newspaper}
        page={page}
        xmlId={crop.xmlId}
        boxId={box.getId()}
        visible={visible}
      />
      {text && hasPdf && (
        <PdfBox
          path={pathOf(text)}
          coordinates={coordinates}
          pageSize={pageSize}
          scale={visible ? area.scale : coarseRatio()}
          visibleArea={partInView(entry, props)}
          coarseRatio={coarseRatio()}
          style={[layer, !areWordsDrawn && styles.invisible]}
          onDrawn={showWords}
        />
      )}
    </View>
  )
}

/** Of the box, on the page. */
function partInView(
  { style }: CropBox,
  { area, crop, margin }: Pick<ArticleCropProps, 'area' | 'crop' | 'margin'>,
) {
  // The reverse of the steps that place a box: back to a scale of 1, then the margin off and the
  // offset on. At a scale of 2, an area that starts at 370 gives 185, and with a margin of 5 and
  // an offset of 20 that is 200 on the page.
  const seen = scaleBox(area, 1 / area.scale)
  const [x, y] = [seen.start - margin + crop.offsetX, seen.top - margin + crop.offsetY]
  const left = Math.max(style.start, x)
  const top = Math.max(style.top, y)
  // A box out of view would give a negative width or height, which is cut to 0.
  return {
    left,
    top,
    width: Math.max(0, Math.min(style.start + style.width, x + seen.width) - left),
    height: Math.max(0, Math.min(style.top + style.height, y + seen.height) - top),
  }
}

/**
 * Used as the scale of a PDF box that is out of view, too. The setup is read at each call, so the
 * value belongs to the paper that is active then.
 */
const coarseRatio = () => getActivePSetup().pdfThumbnailRatio * POINTS_TO_PIXELS

/**
 * What getBase64 returns is used here as a path below the base directory, not as encoded bytes.
 */
const pathOf = (image: EPaperImage) => `${VelmoraFileUtils.getFolivoxBaseDirectory()}/${image.getBase64()}`

const styles = StyleSheet.create({
  /** In dark themes, too: the boxes are white. */
  paper: { backgroundColor: colors.white },
  layer: { position: 'absolute' },
  invisible: { opacity: 0 },
  extras: { position: 'absolute', backgroundColor: 'transparent' },
})
