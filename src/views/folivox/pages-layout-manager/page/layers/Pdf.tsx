/** A page's text file, painted for the part and the zoom in which the reader sees the page. */
import { Component } from 'react'
import type { StyleProp, ViewStyle } from 'react-native'
import { PdfPage } from '../../../../../host/pdf/PdfPage'
import { JSUtils } from '../../../../../lib/utils/JSUtils'
import type { Size } from '../../pageTypes'

export type PageArea = { top: number; left: number; width: number; height: number }

type PdfProps = {
  path: string
  /** Counts from 0. */
  page?: number
  size: Size
  zoom?: number
  /** In the units of `size`. */
  visibleArea?: Partial<PageArea>
  isDoubleTruck?: boolean
  /** The zoom has passed the threshold from which the paper wants its texts as sharp as can be. */
  thumbnailClear?: boolean
  thumbnailMaxWidth?: number
  thumbnailRatio?: number
  style?: StyleProp<ViewStyle>
  onPdfLoaded?: () => void
  onPdfError?: () => void
  onPdfDrawn?: () => void
}

export class Pdf extends Component<PdfProps> {
  /** Painting takes long: what else has changed waits until the reader moves the page. */
  override shouldComponentUpdate({ zoom, size, visibleArea }: PdfProps): boolean {
    const { props } = this
    return (
      zoom !== props.zoom ||
      !JSUtils.equals(size, props.size) ||
      !JSUtils.equals(visibleArea, props.visibleArea)
    )
  }

  readonly #onLoaded = () => this.props.onPdfLoaded?.()
  readonly #onError = () => this.props.onPdfError?.()
  readonly #onDrawn = () => this.props.onPdfDrawn?.()

  override render() {
    const {
      zoom = 1,
      visibleArea,
      thumbnailRatio = 1,
      onPdfLoaded,
      onPdfError,
      onPdfDrawn,
      ...props
    } = this.props
    const { left, top, width, height } = visibleArea ?? {}
    return (
      <PdfPage
        {...props}
        scale={zoom}
        visibleArea={{ left: left || 0, top: top || 0, width: width || 0, height: height || 0 }}
        thumbnailRatio={thumbnailRatio}
        onLoaded={this.#onLoaded}
        onError={this.#onError}
        onDrawn={this.#onDrawn}
      />
    )
  }
}
