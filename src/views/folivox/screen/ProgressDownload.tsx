/** Covers its parent while something downloads. The events that tell of it are named by whoever shows it. */
import { PureComponent } from 'react'
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native'
import { EventRegister, type ListenerId } from '../../../lib/core/EventRegister'
import { Css } from '../../shared/css/Css'
import { ProgressCircle } from '../../shared/progress/ProgressCircle'

type ProgressDownloadProps = {
  /** Under the circle. */
  text: string
  color: string
  event: 'FOLIVOX_DB_DOWNLOAD_PROGRESS' | 'FOLIVOX_DOWNLOAD_PROGRESS' | 'ON_RSS_DB_DOWNLOAD'
  retryEvent?: 'FOLIVOX_DB_DOWNLOAD_RETRY'
  style?: StyleProp<ViewStyle>
  /** Before the first event. */
  visible?: boolean
  /** Their colour wins over `color` in the circle. */
  cssClasses?: readonly string[]
  cssTextClasses?: readonly string[]
}

export class ProgressDownload extends PureComponent<ProgressDownloadProps, { visible: boolean }> {
  /**
   * The prop counts only at construction. From then on the events decide, and a later change of
   * `visible` has no effect.
   */
  override state = { visible: this.props.visible ?? true }
  /**
   * Null while nothing is rendered, hence the optional calls on it.
   */
  #circle: ProgressCircle | null = null
  #listeners: ListenerId[] = []

  /**
   * An arrow function, so that `this` holds when `EventRegister` calls it. An event without
   * `downloading` counts as a running download.
   */
  readonly onProgressChange = ({
    progress,
    downloading = true,
  }: {
    progress: number
    downloading?: boolean
  }) => {
    if (this.state.visible !== downloading) this.setState({ visible: downloading })
    // Goes straight to the circle, so that a step in progress doesn't render this component again.
    this.#circle?.updateProgress(progress)
  }

  override componentDidMount(): void {
    // Read once, on mounting: other event names in later props wouldn't be listened to.
    const { event, retryEvent } = this.props
    this.#listeners.push(EventRegister.on(event, this.onProgressChange))
    if (retryEvent) {
      const onRetry = ({ retryText }: { retryText: string }) => this.#circle?.updateRetryText(retryText)
      this.#listeners.push(EventRegister.on(retryEvent, onRetry))
    }
  }

  override componentWillUnmount(): void {
    for (const listener of this.#listeners) EventRegister.rm(listener)
  }

  override render() {
    // Taken out here so that they don't reach the circle with `others`, which carries the CSS
    // classes. The props set after the spread win over it.
    const { text, color, style, event: _, retryEvent: __, visible: ___, ...others } = this.props
    // Only the view goes. The component stays mounted and keeps listening, so a later event with
    // `downloading` true brings the cover back.
    if (!this.state.visible) return null
    return (
      <View
        pointerEvents="none"
        style={[styles.cover, { backgroundColor: Css.getDefaultBackgroundColor() }, style]}
      >
        <ProgressCircle
          {...others}
          ref={circle => {
            this.#circle = circle
          }}
          advanced
          showText
          text={text}
          spinnerColor={color}
          parentStyle={styles.parent}
          spinnerStyle={styles.circle}
          textStyle={styles.text}
        />
      </View>
    )
  }
}

const styles = StyleSheet.create({
  cover: { ...StyleSheet.absoluteFill, justifyContent: 'center' },
  parent: { flex: 1, flexDirection: 'column' },
  circle: { flex: 0 },
  text: { flex: 0, margin: 10 },
})
