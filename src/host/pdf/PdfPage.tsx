/**
 * A PDF page on a transparent ground: the whole of it, painted once, and over that the visible part wherever the reader
 * enlarges it. Painting waits until nothing moves, and stops at a touch.
 */
import { type ComponentRef, type RefObject, useEffect, useLayoutEffect, useRef, useState } from 'react'
import { type StyleProp, View, type ViewStyle } from 'react-native'
import { isOnScreen } from '../animation/onScreen.ts'
import { stillness } from '../animation/stillness.ts'
import { doWhenStill } from '../animation/stillWork.ts'
import type { PdfArea, PdfDocument, PdfSize } from './Pdf.ts'
import { newCanvas, PdfSheets } from './PdfSheets.ts'
import { markPdfView } from './printView.ts'
import { sharePdf, versionOf } from './sharedPdf.ts'

export type PdfPageProps = {
  path: string
  /** Counts from 0. */
  page?: number
  /** Of the whole page on the screen, before anything around it enlarges it. */
  size: PdfSize
  /** How much the surroundings enlarge the page: its visible part is drawn that much finer. */
  scale?: number
  /** In the measure of `size`; all of the page when not given. */
  visibleArea?: PdfArea
  /** Two printed pages in one. */
  isDoubleTruck?: boolean
  /** The reader looks closely: the visible part takes the place of the whole page's drawing as soon as it is sharper at all. */
  thumbnailClear?: boolean
  /** How many pixels the drawing of the whole page has for each unit of `size`. */
  thumbnailRatio?: number
  /** Its width in pixels, for one printed page, at most. */
  thumbnailMaxWidth?: number
  style?: StyleProp<ViewStyle>
  onLoaded?(): void
  /** The whole page can be seen. */
  onDrawn?(): void
  onError?(error: unknown): void
}

type Holder = ComponentRef<typeof View>
type Events = RefObject<Pick<PdfPageProps, 'onLoaded' | 'onDrawn' | 'onError'>>

/**
 * What the views show. While pages load, two views of the same page lie over each other: the second one copies what the
 * first has painted, or the page beside would wait for that, too.
 */
const shown = new Map<PdfSheets, { document: PdfDocument; page: number }>()

/** From afar nobody sees a smaller difference in sharpness. */
const VISIBLE_DIFFERENCE = 1.1

export function PdfPage(props: PdfPageProps) {
  const { path, page = 0, size, scale = 1, visibleArea, isDoubleTruck = false, style } = props
  const { thumbnailRatio = devicePixelRatio, thumbnailMaxWidth = Number.POSITIVE_INFINITY } = props
  const holder = useRef<Holder>(null)
  const sheets = useRef<PdfSheets>(undefined)
  const events: Events = useRef(props)
  events.current = props
  const document = useDocument(path, events)

  const width = Math.round(Math.min(size.width * thumbnailRatio, thumbnailMaxWidth * (isDoubleTruck ? 2 : 1)))
  const height = Math.round((width * size.height) / size.width)
  const sharpWidth = size.width * scale * devicePixelRatio
  const isSoft = sharpWidth > width * (props.thumbnailClear ? 1 : VISIBLE_DIFFERENCE)
  const isSeen = useSeen(holder, isSoft)
  const part = visiblePart(size, visibleArea, { width, height })
  const { left, top, width: partWidth, height: partHeight } = part

  useEffect(() => () => void (sheets.current && shown.delete(sheets.current)), [])

  useEffect(() => markPdfView(holder.current as unknown as HTMLElement, { path, page }), [path, page])

  useEffect(() => {
    if (!document || !(width > 0 && height > 0)) return
    const element = holder.current as unknown as HTMLElement
    return doWhenStill('painting', element, async signal => {
      const canvas = newCanvas(width, height)
      const whole = { left: 0, top: 0, width: 1, height: 1 }
      const isThere =
        copyShown(document, page, canvas) || (await draw(document, page, whole, canvas, signal, events))
      if (!isThere) return
      sheets.current ??= new PdfSheets(element)
      sheets.current.showWhole(canvas)
      shown.set(sheets.current, { document, page })
      events.current.onDrawn?.()
    })
  }, [document, page, width, height])

  useEffect(() => {
    if (!document || !isSoft || !isSeen || !(partWidth > 0 && partHeight > 0))
      return sheets.current?.removePart()
    const element = holder.current as unknown as HTMLElement
    const area = { left, top, width: partWidth, height: partHeight }
    return doWhenStill('painting', element, async signal => {
      const sharpHeight = (sharpWidth * height) / width
      const canvas = newCanvas(partWidth * sharpWidth, partHeight * sharpHeight)
      if (await draw(document, page, area, canvas, signal, events)) sheets.current?.showPart(canvas, area)
    })
  }, [document, page, isSoft, isSeen, sharpWidth, width, height, left, top, partWidth, partHeight])

  return <View ref={holder} pointerEvents="none" style={[size, { overflow: 'hidden' }, style]} />
}

/** Nothing for a text that came as a picture. */
function useDocument(path: string, events: Events): PdfDocument | undefined {
  const [document, setDocument] = useState<PdfDocument>()
  const version = versionOf(path)
  // biome-ignore lint/correctness/useExhaustiveDependencies: a file that was written anew is another document
  useEffect(() => {
    if (path.toLowerCase().endsWith('.gif')) return
    let isClosed = false
    const { opening, release } = sharePdf(path)
    opening.then(
      opened => {
        if (isClosed) return
        setDocument(opened)
        events.current.onLoaded?.()
      },
      error => isClosed || events.current.onError?.(error),
    )
    return () => {
      isClosed = true
      setDocument(undefined)
      release()
    }
  }, [path, version, events])
  return document
}

/** Whether the view is on the screen, as of the last moment in which nothing moved. */
function useSeen(view: RefObject<Holder | null>, isWanted: boolean): boolean {
  const [isSeen, setSeen] = useState(false)
  useLayoutEffect(() => {
    if (!isWanted) return
    const element = view.current as unknown as HTMLElement
    // The observer tells of it only after the next frame.
    if (stillness.isStill()) setSeen(isOnScreen(element))
    let isSeenNow = false
    const observer = new IntersectionObserver(entries => {
      isSeenNow = entries.at(-1)?.isIntersecting ?? false
      stillness.wait().then(() => setSeen(isSeenNow))
    })
    observer.observe(element)
    return () => observer.disconnect()
  }, [view, isWanted])
  return isSeen
}

/** In parts of the page, enlarged to whole pixels of its other drawing, so that none of them is covered by half. */
function visiblePart(size: PdfSize, area: PdfArea = { left: 0, top: 0, ...size }, pixels: PdfSize): PdfArea {
  const between = (value: number) => Math.min(Math.max(value, 0), 1)
  const left = Math.floor(between(area.left / size.width) * pixels.width) / pixels.width
  const top = Math.floor(between(area.top / size.height) * pixels.height) / pixels.height
  const right = Math.ceil(between((area.left + area.width) / size.width) * pixels.width) / pixels.width
  const bottom = Math.ceil(between((area.top + area.height) / size.height) * pixels.height) / pixels.height
  return { left, top, width: right - left, height: bottom - top }
}

function copyShown(document: PdfDocument, page: number, canvas: HTMLCanvasElement): boolean {
  const views = [...shown].filter(([, view]) => view.document === document && view.page === page)
  return views.some(([sheets]) => sheets.copyWhole(canvas))
}

/** `area` is measured in parts of the page. Whether the canvas now holds it; a failure is reported. */
async function draw(
  document: PdfDocument,
  page: number,
  area: PdfArea,
  canvas: HTMLCanvasElement,
  signal: AbortSignal,
  events: Events,
): Promise<boolean> {
  try {
    const { width, height } = await document.pageSize(page)
    const points = {
      left: area.left * width,
      top: area.top * height,
      width: area.width * width,
      height: area.height * height,
    }
    await document.draw(page, points, canvas, signal)
    signal.throwIfAborted()
    return true
  } catch (error) {
    signal.throwIfAborted()
    events.current.onError?.(error)
    return false
  }
}
