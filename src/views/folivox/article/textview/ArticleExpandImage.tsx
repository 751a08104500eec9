/**
 * An article's main picture above its text: a strip from the picture's middle, which opens to the whole picture when the
 * reader wants that or when the text leaves room for it.
 */
import { Component } from 'react'
import { Animated, type LayoutChangeEvent, StyleSheet, View, type ViewStyle } from 'react-native'
import { strings } from '../../../../lib/core/Services'
import { colors } from '../../../../lib/utils/colors'
import { VelmoraButton } from '../../../shared/buttons/VelmoraButton'
import { Css } from '../../../shared/css/Css'
import { FontText } from '../../../shared/css/FontText'
import { ImageIconChooser } from '../../../shared/icon/ImageIconChooser'
import { ImageComponent, pictureSize } from '../../../shared/image/ImageComponent'
import { type PictureFrame, pictureFrame } from './pictureFrame'
import { arrowDown, arrowUp } from './toggleIcons'

type ArticleExpandImageProps = {
  /** Nothing is shown without it. */
  url: string
  /** Of a copy on the device, which is shown instead if it is there. */
  keptUrl?: string
  caption?: string
  /** Of the caption, at the start: later ones come with `applyFontScale`. */
  fontScale?: number
  /** Of the strip, unless the paper's styles name a height. */
  minHeight?: number
  onPress?: (url: string) => void
  onLayout?: (event: LayoutChangeEvent) => void
  /** There is no picture to be had. */
  onError?: () => void
}

type State = {
  fontScale: number
  /** As soon as the picture's size is known. */
  frame?: PictureFrame
  /** From where it has come. */
  source?: string
  /** The picture can't be had. */
  error: boolean
  expanded: boolean
  /** The picture has opened by itself. */
  hideToggle: boolean
}

const CAPTION_SIZE = 16
const CLOSED_CAPTION_LINES = 2
const DURATION = 300

export class ArticleExpandImage extends Component<ArticleExpandImageProps, State> {
  override state: State = {
    fontScale: this.props.fontScale ?? 1,
    error: false,
    expanded: false,
    hideToggle: false,
  }
  readonly #parentStyle = Css.getStyleByCssClasses(['folivox-article-image-parent'])
  readonly #height = new Animated.Value(this.#getMinHeight())
  readonly #top = new Animated.Value(0)
  #animation?: Animated.CompositeAnimation
  #picture?: ReturnType<typeof findPicture>
  /** Room that was told before the picture was there. */
  #pendingSpace?: number
  #layout?: LayoutChangeEvent

  // What the text does with it

  applyFontScale(fontScale: number): void {
    if (fontScale !== this.state.fontScale) this.setState({ fontScale })
  }

  /** The network may be back. */
  retry(): void {
    if (!this.state.error || !this.#layout) return
    this.#picture = undefined
    this.#onLayout(this.#layout)
  }

  /** Opens the picture when it is lower than this, and closes it when it is higher. */
  expandIfEnoughSpace(availableHeight: number): void {
    const { frame, expanded, error } = this.state
    if (!frame) {
      if (!error) this.#pendingSpace = availableHeight
      return
    }
    if (frame.height <= frame.closedHeight) return
    if (frame.height < availableHeight && !expanded) this.#turn(true, true)
    if (frame.height > availableHeight && expanded) this.#turn(false, false)
  }

  #getMinHeight(): number {
    return Number(this.#parentStyle.minHeight) || (this.props.minHeight ?? 150)
  }

  override componentDidUpdate({ minHeight }: ArticleExpandImageProps): void {
    // The device has been turned.
    if (minHeight !== this.props.minHeight && this.#layout) this.#onLayout(this.#layout)
    const space = this.#pendingSpace
    if (!this.state.frame || space === undefined) return
    this.#pendingSpace = undefined
    this.expandIfEnoughSpace(space)
  }

  override componentWillUnmount(): void {
    this.#animation?.stop()
  }

  readonly #toggle = () => {
    const { frame, expanded, hideToggle } = this.state
    if (frame) this.#turn(!expanded, hideToggle)
    // The caption alone is left.
    else this.setState({ expanded: !expanded })
  }

  #turn(expanded: boolean, hideToggle: boolean) {
    const { frame } = this.state
    if (!frame) return
    const move = (value: Animated.Value, toValue: number) =>
      Animated.timing(value, { toValue, duration: DURATION, useNativeDriver: false })
    this.#animation?.stop()
    this.#animation = Animated.parallel([
      move(this.#height, expanded ? Math.max(frame.height, frame.closedHeight) : frame.closedHeight),
      move(this.#top, expanded ? 0 : frame.closedTop),
    ])
    this.#animation.start()
    this.setState({ expanded, hideToggle })
  }

  /** Each step of opening and closing is a layout, too: only another width or strip makes another frame. */
  readonly #onLayout = async (event: LayoutChangeEvent) => {
    const { width } = event.nativeEvent.layout
    this.#layout = event
    try {
      this.#picture ??= findPicture(this.props)
      const { source, ...picture } = await this.#picture
      const [{ frame }, minHeight] = [this.state, this.#getMinHeight()]
      if (width > 0 && (width !== frame?.width || minHeight !== frame.minHeight))
        this.#fit(pictureFrame(picture, width, minHeight), source)
      this.props.onLayout?.(event)
    } catch {
      if (!this.state.error) this.props.onError?.()
      this.setState({ error: true, frame: undefined })
    }
  }

  #fit(frame: PictureFrame, source: string) {
    const { expanded } = this.state
    this.#animation?.stop()
    this.#height.setValue(expanded ? Math.max(frame.height, frame.closedHeight) : frame.closedHeight)
    this.#top.setValue(expanded ? 0 : frame.closedTop)
    this.setState({ frame, source, error: false })
  }

  override render() {
    const { url, caption } = this.props
    const { frame, error } = this.state
    if (!url) return null
    const minHeight = error ? 0 : (frame?.closedHeight ?? this.#getMinHeight())
    return (
      <View style={[styles.parent, this.#parentStyle as ViewStyle, { minHeight }]} onLayout={this.#onLayout}>
        {frame && this.#renderPicture(frame)}
        {caption ? this.#renderCaption(caption) : frame && this.#canOpen(frame) && this.#renderCornerToggle()}
      </View>
    )
  }

  #renderPicture({ width, height, resizeMode }: PictureFrame) {
    const { url, onPress } = this.props
    return (
      <VelmoraButton
        // Its caption is the text that follows.
        accessibilityLabel={strings('action_open_gallery')}
        onPress={() => onPress?.(url)}
      >
        <Css classes={this.#classes('folivox-article-image', 'expanded')}>
          <View>
            <Animated.View style={{ width, height: this.#height, overflow: 'hidden' }}>
              <Animated.View style={{ top: this.#top }}>
                <ImageComponent
                  source={this.state.source}
                  resizeMode={resizeMode}
                  style={{ width, height }}
                />
              </Animated.View>
            </Animated.View>
          </View>
        </Css>
      </VelmoraButton>
    )
  }

  #renderCaption(caption: string) {
    const { expanded, error, fontScale, hideToggle } = this.state
    return (
      // Papers know this class with its slip of the pen.
      <Css classes={this.#classes('folivox-article-caption-parent', 'expandend')}>
        <View style={expanded || error ? styles.captionBelow : styles.captionAbsolute}>
          <View style={styles.captionParent}>
            <Css classes={['folivox-article-caption']}>
              <FontText
                // The size of the reader's articles follows the device already.
                allowFontScaling={false}
                style={[styles.caption, { fontSize: CAPTION_SIZE * fontScale }]}
                numberOfLines={expanded ? undefined : CLOSED_CAPTION_LINES}
              >
                {caption}
              </FontText>
            </Css>
            {!hideToggle && this.#renderToggle()}
          </View>
        </View>
      </Css>
    )
  }

  #renderCornerToggle() {
    return <View style={styles.imageNoCaption}>{this.#renderToggle()}</View>
  }

  #renderToggle() {
    const { expanded } = this.state
    return (
      <VelmoraButton
        accessibilityLabel={strings('btn_more')}
        aria-expanded={expanded}
        hitSlop={4}
        onPress={this.#toggle}
      >
        <Css classes={['folivox-article-toggle']} toggle active={expanded}>
          <ImageIconChooser source={expanded ? arrowUp : arrowDown} style={styles.image} />
        </Css>
      </VelmoraButton>
    )
  }

  /** Fractions of a point are nothing to open the picture for. */
  #canOpen({ height, closedHeight }: PictureFrame): boolean {
    return !this.state.hideToggle && Math.trunc(height) > Math.trunc(closedHeight)
  }

  #classes(name: string, ending: string): string[] {
    return this.state.expanded ? [name, `${name}-${ending}`] : [name]
  }
}

async function findPicture({ url, keptUrl }: ArticleExpandImageProps) {
  const find = async (source: string) => ({ ...(await pictureSize(source)), source })
  return keptUrl ? find(keptUrl).catch(() => find(url)) : find(url)
}

const styles = StyleSheet.create({
  parent: { margin: 10, minHeight: 40, overflow: 'hidden' },
  captionAbsolute: { position: 'absolute', bottom: 0, start: 0, end: 0 },
  /** Its ground lets through what is behind it: on white nobody could read it. */
  captionBelow: { backgroundColor: colors.grey1000 },
  captionParent: {
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: 40,
    backgroundColor: colors.transparent600,
  },
  caption: { flex: 1, paddingHorizontal: 10, paddingVertical: 3, color: colors.white },
  imageNoCaption: {
    position: 'absolute',
    bottom: 0,
    end: 0,
    paddingVertical: 3,
    backgroundColor: colors.transparent600,
  },
  image: { width: 40, height: 40 },
})
