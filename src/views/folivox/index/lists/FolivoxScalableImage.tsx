/** A page's small picture at a height, fetched when the device doesn't have it. Of two pages in one, only the first is shown. */
import { Component } from 'react'
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native'
import { EPaperImage, EPaperImageType } from '../../../../lib/store/model/EPaperImage'
import type { Page } from '../../../../lib/store/model/Page'
import { VelmoraFileUtils } from '../../../../lib/store/VelmoraFileUtils'
import type { ClassStyle } from '../../../../lib/style/classTable'
import { ImageComponent, type ImageComponentProps } from '../../../shared/image/ImageComponent'
import { ProgressCircle } from '../../../shared/progress/ProgressCircle'

export type FolivoxScalableImageProps = Omit<ImageComponentProps, 'ref' | 'source' | 'style'> & {
  page?: Page
  /** Afterwards the page has the picture. */
  onDownload?: (page: Page, image: EPaperImage) => Promise<unknown>
  /** Smaller pictures keep their own. */
  height: number
  /** Of the wheel that turns meanwhile. */
  color: string
  style?: StyleProp<ViewStyle | ClassStyle>
}

export class FolivoxScalableImage extends Component<FolivoxScalableImageProps, { error: boolean }> {
  override state = { error: false }
  /** Its picture is on the way. */
  #awaited?: Page

  override componentDidMount(): void {
    this.#fetchMissing()
  }

  override componentDidUpdate(before: FolivoxScalableImageProps): void {
    if (before !== this.props) this.#fetchMissing()
  }

  async #fetchMissing(): Promise<void> {
    const { page, onDownload } = this.props
    if (!page || pictureOf(page) || this.#awaited === page) return
    this.#awaited = page
    const image = new EPaperImage()
    image.setPageId(page.getPageId())
    image.setType(EPaperImageType.LOW)
    // Without the picture the rows beside it do as well.
    await onDownload?.(page, image).catch(() => {})
    if (this.#awaited !== page) return
    this.#awaited = undefined
    this.setState({ error: !pictureOf(page) })
  }

  override render() {
    const { page, onDownload: _, height, color, style, ...props } = this.props
    const picture = pictureOf(page)
    if (!page || (!picture && this.state.error)) return null
    if (!picture) return <ProgressCircle spinnerColor={color} spinnerStyle={{ flex: 0 }} />
    const shownHeight = Math.min(height, picture.getHeight())
    const shownWidth = (shownHeight * picture.getWidth()) / picture.getHeight()
    return (
      <View
        style={[
          styles.box,
          style as ViewStyle,
          { width: shownWidth / (page.isDoubleTruck() ? 2 : 1), height: shownHeight },
        ]}
      >
        <ImageComponent
          {...props}
          resizeMode="contain"
          source={`file://${VelmoraFileUtils.getFolivoxBaseDirectory()}${picture.getBase64()}`}
          style={{ width: shownWidth, height: shownHeight }}
        />
      </View>
    )
  }
}

/** Only with a size it can be drawn. */
function pictureOf(page?: Page): EPaperImage | undefined {
  const image = page?.getLowImage()
  return image && image.getWidth() > 0 && image.getHeight() > 0 ? image : undefined
}

const styles = StyleSheet.create({ box: { overflow: 'hidden' } })
