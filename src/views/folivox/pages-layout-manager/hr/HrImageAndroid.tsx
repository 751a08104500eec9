/** One box of an article in high resolution: its picture, or its text. What it has fetched is entered into the issue. */
import { Component, createRef } from 'react'
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native'
import { pictureSize } from '../../../../host/images/pictureSize'
import { zip } from '../../../../host/zip/Zip'
import { app } from '../../../../lib/core/AppValues'
import { EventRegister, type ListenerId } from '../../../../lib/core/EventRegister'
import { FolivoxAJAX } from '../../../../lib/core/FolivoxAJAX'
import { FolivoxUtils } from '../../../../lib/store/FolivoxUtils'
import { ARCHIVE_ZIP_GRAPH_FILENAME, ARCHIVE_ZIP_TEXT_FILENAME } from '../../../../lib/store/fileNames'
import { type EPaperImage, EPaperImageType } from '../../../../lib/store/model/EPaperImage'
import type { Page } from '../../../../lib/store/model/Page'
import type { NewspaperIssue } from '../../../../lib/store/NewspaperIssue'
import { JSUtils } from '../../../../lib/utils/JSUtils'
import { StringUtils } from '../../../../lib/utils/StringUtils'
import type { Size } from '../pageTypes'
import { HrBox } from './HrBox'

/**
 * Gives `HrBox` the path, address and archive for one picture or text and follows what becomes of
 * it. After a download, or a load of something the issue does not know, it emits `FOLIVOX_SAVE_HR`
 * and looks the entry up again in the callback. Where `useImageDimensions` is set, the size comes
 * from the stored entry or, failing that, from the file in the archive, and is kept in the state.
 * Each update of the component also refreshes the box, unless it is marked as not visible.
 */
export type HrImageProps = {
  newspaper: NewspaperIssue
  page: Page
  xmlId: number
  boxId: number
  /** The picture; otherwise the text. */
  graph?: boolean
  /** At the page's edge the server cuts pictures to sizes of their own. */
  useImageDimensions: boolean
  /**
   * Counts as true when left out.
   */
  visible?: boolean
  skipEmpty?: boolean
  style?: StyleProp<ViewStyle>
  onLoadEnd?: () => void
  onError?: () => void
}

type State = { imageStyle?: Size }

export class HrImageAndroid extends Component<HrImageProps, State> {
  /**
   * A size that is already stored is used for the first drawing, which spares a later resize.
   */
  override state: State = {
    imageStyle: this.props.useImageDimensions ? sizeOf(this.#stored().tile) : undefined,
  }

  /** Its file has just come, and is not entered into the issue yet. */
  #isDownloaded = false
  /**
   * Reading the archive takes time, and its result may arrive after unmounting.
   */
  #isMounted = false
  readonly #box = createRef<HrBox>()
  #listener?: ListenerId

  override componentDidMount(): void {
    this.#isMounted = true
    // `forceUpdate` passes by `shouldComponentUpdate`, and `componentDidUpdate` then refreshes the
    // box. That is how a restarted queue reaches pictures whose props have not changed.
    this.#listener = EventRegister.on('FOLIVOX_RESTART_HIGH_RES_QUEUE', () => this.forceUpdate())
  }

  override shouldComponentUpdate(props: HrImageProps, state: State): boolean {
    return !JSUtils.areEqualShallow(props, this.props) || !JSUtils.areEqualShallow(state, this.state)
  }

  override componentDidUpdate(): void {
    if (this.props.visible ?? true) this.#box.current?.invalidate()
  }

  override componentWillUnmount(): void {
    this.#isMounted = false
    EventRegister.rm(this.#listener)
  }

  /**
   * Looked up anew on every call, because saving changes what the page knows.
   */
  #stored(): { tile?: EPaperImage; archive?: EPaperImage } {
    const { page } = this.props
    return {
      tile: FolivoxUtils.getHrImageByBox(page, this.#name()),
      archive: FolivoxUtils.getImageFromPage(page, EPaperImageType.HR_ZIP),
    }
  }

  #name(): string {
    const { xmlId, boxId, graph = true } = this.props
    return FolivoxUtils.getHrImageName(xmlId, boxId, graph)
  }

  _getHrImagePath(): string {
    const { newspaper, page, xmlId, boxId, graph = true } = this.props
    const [paper, issue] = [newspaper.getPaper(), newspaper.getIssue()]
    return FolivoxAJAX.getHrPath(paper, issue, page.getFilename(), graph, xmlId, boxId)
  }

  _getHrImageUrl(): string {
    const { newspaper, page, xmlId, boxId, graph = true } = this.props
    const [name, time] = [page.getFilename(), page.getModifyTime()]
    return FolivoxAJAX.getHrImageUrl(
      newspaper.setup,
      newspaper.getIssue(),
      graph,
      xmlId,
      boxId,
      name,
      time,
      newspaper.getSecret(),
    )
  }

  _getZipArchivePath(): string {
    const { graph = true } = this.props
    const name = graph ? ARCHIVE_ZIP_GRAPH_FILENAME : ARCHIVE_ZIP_TEXT_FILENAME
    // The archive lies in the same folder as the single file; pictures and texts have one each.
    return `${StringUtils.getParentPath(this._getHrImagePath())}/${name}`
  }

  readonly _onLoadEnd = (): void => {
    this.props.onLoadEnd?.()
    const { tile, archive } = this.#stored()
    // Asks for saving only if the issue knows neither file nor archive and no download has just
    // asked for it. Otherwise the size is all that can still be wanting.
    if (!tile && !archive && !this.#isDownloaded) this._askResourceSave()
    else this._checkBoxDimensions(tile, archive)
  }

  readonly _onDownload = (): void => {
    // Raised before the request: if the callback ran at once, raising it afterwards would leave it
    // set for good.
    this.#isDownloaded = true
    this._askResourceSave()
  }

  readonly _onError = (): void => {
    this.props.onError?.()
  }

  _askResourceSave(): void {
    const { newspaper, page, boxId, xmlId, graph = true } = this.props
    const callback = () => {
      this.#isDownloaded = false
      // Read again here, since the entry may have been made only by the saving.
      const { tile, archive } = this.#stored()
      this._checkBoxDimensions(tile, archive)
    }
    EventRegister.emit('FOLIVOX_SAVE_HR', { newspaper, page, boxId, xmlId, graph, callback })
  }

  async _checkBoxDimensions(tile?: EPaperImage, archive?: EPaperImage): Promise<void> {
    // A size once found is kept, so later loads do not open the archive again.
    if (!this.props.useImageDimensions || this.state.imageStyle) return
    // The stored file goes first, and the archive is read only when there is none. A stored file
    // without a usable size leaves the state as it is.
    const imageStyle = tile ? sizeOf(tile) : archive && (await this._getImageDimensionsFromZip())
    if (imageStyle && this.#isMounted) this.setState({ imageStyle })
  }

  async _getImageDimensionsFromZip(): Promise<Size | undefined> {
    // An archive that cannot be read counts like one without the entry: the size stays unknown and
    // the given style applies.
    const content = await zip.readEntry(this._getZipArchivePath(), this.#name()).catch(() => undefined)
    if (!content) return undefined
    const { width, height } = await pictureSize(new Blob([content as Uint8Array<ArrayBuffer>]))
    return width > 0 && height > 0 ? { width, height } : undefined
  }

  override render() {
    // The owner's two callbacks are taken out of `others`; they are called from `_onLoadEnd` and
    // `_onError` instead.
    const { newspaper, page, xmlId, boxId, graph = true, style, onLoadEnd, onError, ...others } = this.props
    // The later style wins, so a known picture size replaces the width and height given by the
    // owner.
    const drawn = [style, this.state.imageStyle]
    return (
      <>
        <HrBox
          ref={this.#box}
          {...others}
          style={drawn}
          name={`${page.getPageId()}_${xmlId}_${boxId}`}
          graph={graph}
          path={this._getHrImagePath()}
          url={this._getHrImageUrl()}
          zipPath={this._getZipArchivePath()}
          isStored={this.#stored().tile !== undefined}
          onHrDownloaded={this._onDownload}
          onHrError={this._onError}
          onHrLoaded={this._onLoadEnd}
        />
        {app.isLayoutDebug && others.useImageDimensions && <View style={[drawn, styles.debug]} />}
      </>
    )
  }
}

/**
 * Both sides must be above zero. A missing image or one with a side of 0 gives undefined, as a
 * size of 0 would make the picture vanish.
 */
function sizeOf(image: EPaperImage | undefined): Size | undefined {
  const size = { width: image?.getWidth() ?? 0, height: image?.getHeight() ?? 0 }
  return size.width > 0 && size.height > 0 ? size : undefined
}

const styles = StyleSheet.create({
  debug: { position: 'absolute', borderWidth: 1, borderColor: '#F47220', zIndex: 50 },
})
