/** How far the pages of the open issue have come: a line that is there only while they come. */
import { PureComponent } from 'react'
import type { StyleProp, ViewStyle } from 'react-native'
import { View } from 'react-native'
import { EventRegister, type ListenerId } from '../../../lib/core/EventRegister'
import { colors } from '../../../lib/utils/colors'
import { ProgressCircle } from '../../shared/progress/ProgressCircle'

type ProgressBarProps = {
  /** From 0 to 1. */
  startProgress?: number
  style?: StyleProp<ViewStyle>
  cssClasses?: readonly string[]
  cssTextClasses?: readonly string[]
}

/**
 * `startProgress` is what a newly mounted circle begins with. It does not follow the download,
 * since later values go straight to the circle.
 */
type State = { downloading: boolean; startProgress: number }

export class ProgressBar extends PureComponent<ProgressBarProps, State> {
  /**
   * An issue that is half loaded at mounting, say 0.5, shows the line at once; nothing given, 0 or
   * 1 keeps it away until an event comes.
   */
  override state: State = {
    downloading: isUnderWay(this.props.startProgress),
    startProgress: this.props.startProgress ?? 0,
  }
  #bar: ProgressCircle | null = null
  #listeners: ListenerId[] = []

  override componentDidMount(): void {
    // Several events may tell of the same end. A repeated `false` draws nothing anew, as the
    // component is pure.
    const end = () => this.setState({ downloading: false })
    this.#listeners = [
      EventRegister.on('FOLIVOX_INITIAL_DOWNLOAD_STARTED', ({ startProgress }) =>
        this.setState({ downloading: true, startProgress }),
      ),
      EventRegister.on('FOLIVOX_INITIAL_DOWNLOAD_FINISHED', end),
      EventRegister.on('FOLIVOX_FULL_DOWNLOAD_FINISHED', end),
      EventRegister.on('FOLIVOX_NEWSPAPER_LOADED', end),
      EventRegister.on('FOLIVOX_DOWNLOAD_PROGRESS', ({ progress }) => {
        // A mounted circle is moved without drawing this component again, and a 1 does not end
        // `downloading`; the end events do. Without a circle, 0.3 brings up the line at 0.3, while
        // 1 keeps it away.
        if (this.#bar) this.#bar.updateProgress(progress)
        else this.setState({ downloading: progress < 1, startProgress: progress })
      }),
    ]
  }

  override componentWillUnmount(): void {
    for (const listener of this.#listeners) EventRegister.rm(listener)
  }

  override render() {
    const { style, cssClasses, cssTextClasses } = this.props
    if (!this.state.downloading) return null
    return (
      <View pointerEvents="none" style={style}>
        <ProgressCircle
          ref={bar => {
            this.#bar = bar
          }}
          bar
          advanced
          startProgress={this.state.startProgress}
          spinnerColor={colors.barColor}
          spinnerStyle={{ flex: 0 }}
          cssClasses={cssClasses}
          cssTextClasses={cssTextClasses}
        />
      </View>
    )
  }
}

function isUnderWay(progress = 0): boolean {
  return progress > 0 && progress < 1
}
