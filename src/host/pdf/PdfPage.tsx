import { type ComponentRef, useEffect, useRef, useState } from 'react'
import { type StyleProp, View, type ViewStyle } from 'react-native'
import { type PdfArea, type PdfDocument, type PdfSize, pdf } from './Pdf.ts'

export type PdfPageProps = {
  path: string
  /** Counts from 0. */
  page?: number
  /** Of the whole page on the screen, before anything around it enlarges it. */
  size: PdfSize
  /** How much the surroundings enlarge the page: it is drawn that much finer. */
  scale?: number
  /** The part to draw, in the measure of `size`; all of it when not given, which takes much memory at a large scale. */
  visibleArea?: PdfArea
  style?: StyleProp<ViewStyle>
  onLoaded?(): void
  onDrawn?(): void
  onError?(error: unknown): void
}

/** A PDF page, or its visible part. An older drawing stays in its place until the next one is ready. */
export function PdfPage(props: PdfPageProps) {
  const { path, page = 0, size, scale = 1, style } = props
  const { left, top, width, height } = props.visibleArea ?? { left: 0, top: 0, ...size }
  const holder = useRef<ComponentRef<typeof View>>(null)
  const [document, setDocument] = useState<PdfDocument>()
  const events = useRef(props)
  events.current = props

  useEffect(() => {
    let closed = false
    const opening = pdf.open(path)
    opening.then(
      opened => {
        if (closed) return
        setDocument(opened)
        events.current.onLoaded?.()
      },
      error => closed || events.current.onError?.(error),
    )
    return () => {
      closed = true
      setDocument(undefined)
      opening.then(opened => opened.close()).catch(() => {})
    }
  }, [path])

  useEffect(() => {
    if (!document || !width || !height) return
    const outdated = new AbortController()
    const area = { left, top, width, height }
    drawArea(document, page, { width: size.width, height: size.height }, area, scale, outdated.signal).then(
      canvas => {
        const element = holder.current as unknown as HTMLElement | null
        element?.replaceChildren(canvas)
        events.current.onDrawn?.()
      },
      error => outdated.signal.aborted || events.current.onError?.(error),
    )
    return () => outdated.abort()
  }, [document, page, size.width, size.height, scale, left, top, width, height])

  return <View ref={holder} pointerEvents="none" style={[size, { overflow: 'hidden' }, style]} />
}

/** Gives a canvas that lies where the area is. */
async function drawArea(
  document: PdfDocument,
  page: number,
  size: PdfSize,
  area: PdfArea,
  scale: number,
  outdated: AbortSignal,
): Promise<HTMLCanvasElement> {
  const points = await document.pageSize(page)
  const across = points.width / size.width
  const down = points.height / size.height
  const canvas = window.document.createElement('canvas')
  canvas.width = Math.ceil(area.width * scale * devicePixelRatio)
  canvas.height = Math.ceil(area.height * scale * devicePixelRatio)
  const { left, top, width, height } = area
  canvas.style.cssText = `position:absolute;left:${left}px;top:${top}px;width:${width}px;height:${height}px`
  const part = { left: left * across, top: top * down, width: width * across, height: height * down }
  await document.draw(page, part, canvas, outdated)
  return canvas
}
