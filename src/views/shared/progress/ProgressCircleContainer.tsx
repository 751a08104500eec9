/** An indicator that can be taken away and put back; each time it begins anew. */
import { Component, createRef } from 'react'
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native'
import { colors } from '../../../lib/utils/colors'
import { ProgressCircle } from './ProgressCircle'

type ProgressCircleContainerProps = {
  /** Over everything in its parent, or in a row of its own. */
  position?: 'absolute' | 'relative'
  bar?: boolean
  advanced?: boolean
  style?: StyleProp<ViewStyle>
  spinnerStyle?: StyleProp<ViewStyle>
  spinnerColor?: string
  /** At the start only. */
  hidden?: boolean
}

export class ProgressCircleContainer extends Component<ProgressCircleContainerProps, { hidden: boolean }> {
  static readonly position = { relative: 'relative', absolute: 'absolute' } as const

  override state = { hidden: this.props.hidden ?? false }
  readonly #circle = createRef<ProgressCircle>()

  /** From 0 to 1; lost while nothing is shown. */
  updateProgress(progress: number): void {
    this.#circle.current?.updateProgress(progress)
  }

  hide(): void {
    this.setState({ hidden: true })
  }

  show(): void {
    this.setState({ hidden: false })
  }

  /** New properties wait for the next time that it is shown. */
  override shouldComponentUpdate(_: ProgressCircleContainerProps, { hidden }: { hidden: boolean }): boolean {
    return hidden !== this.state.hidden
  }

  override render() {
    const { position = 'relative', style, hidden: _, ...indicator } = this.props
    if (this.state.hidden) return null
    return (
      // Most documents are there at once. Whoever shows a page that can take long says so.
      <View aria-hidden pointerEvents="box-none" style={[styles.container, styles[position], style]}>
        <ProgressCircle {...indicator} ref={this.#circle} />
      </View>
    )
  }
}

const styles = StyleSheet.create({
  container: {
    alignItems: 'center',
    justifyContent: 'center',
    alignSelf: 'center',
    backgroundColor: colors.transparent,
  },
  absolute: StyleSheet.absoluteFill,
  relative: { width: '100%', height: 50 },
})
