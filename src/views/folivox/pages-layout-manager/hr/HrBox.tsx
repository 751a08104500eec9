/** The device's view of one picture in high resolution, and the queue in which such pictures are fetched. */
import { Component, createRef } from 'react'
import { TileView, type TileViewProps } from '../../../../host/tiles/TileView'
import { HrUtility } from '../../../../lib/issues/HrUtility'

export type HrBoxProps = TileViewProps & {
  name: string
  /** A picture; otherwise its text. */
  graph?: boolean
  /** For screens that draw slowly. A browser draws an empty picture at no cost. */
  skipEmpty?: boolean
  useImageDimensions?: boolean
}

export class HrBox extends Component<HrBoxProps> {
  static readonly clearQueue = HrUtility.clearQueue
  static readonly pauseQueue = HrUtility.pauseQueue
  static readonly resumeQueue = HrUtility.resumeQueue
  static readonly setPoolSize = HrUtility.setPoolSize

  readonly #view = createRef<TileView>()

  invalidate(): void {
    this.#view.current?.refresh()
  }

  override render() {
    return <TileView ref={this.#view} {...this.props} />
  }
}
