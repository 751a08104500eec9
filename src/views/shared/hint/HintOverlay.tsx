/**
 * Shows one hint at a time at the top of the screen, above everything, with the system's top bar in its colour. The
 * app's root mounts the one host.
 */
import { Component } from 'react'
import { type LayoutChangeEvent, StyleSheet, View } from 'react-native'
import { PlatformUtils } from '../../../lib/utils/PlatformUtils'
import { useSafeArea } from '../useSafeArea'
import { getHintBackgroundColor, Hint } from './Hint'
import { HintProgress, type HintProgressProps } from './HintProgress'

export type HintParams = Omit<HintProgressProps, 'visible'> & {
  /** Follow the event of the hint's configuration. */
  progress?: boolean
}

type State = { shown?: HintParams; hasBar: boolean; closedBars: number }

export class HintOverlay extends Component<object, State> {
  static instance?: HintOverlay

  static show(params?: HintParams): void {
    HintOverlay.instance?.showHint(params)
  }

  static hide(): void {
    HintOverlay.instance?.hideHint()
  }

  override state: State = { hasBar: true, closedBars: 0 }
  #shown?: HintParams
  /** Of the system's top bar, before the hint. */
  #barColor?: string

  showHint(params: HintParams = {}): void {
    if (!this.#shown) this.#barColor = PlatformUtils.topBarColor ?? ''
    this.#shown = params
    this.setState({ shown: params }, () => {
      if (this.#shown === params) PlatformUtils.colorTopBar(getHintBackgroundColor())
    })
  }

  hideHint(): void {
    if (this.#barColor !== undefined) PlatformUtils.colorTopBar(this.#barColor)
    this.#shown = undefined
    this.setState({ shown: undefined, hasBar: true })
  }

  readonly #onHide = () => {
    const shown = this.#shown
    this.setState(({ closedBars }) => ({ closedBars: closedBars + 1 }))
    shown?.onHide?.()
    // It may have shown another hint.
    if (this.#shown === shown) this.hideHint()
  }

  /** A bar can be closed while its host stays: then there is nothing to keep touches from the screens for. */
  readonly #onBarLayout = ({ nativeEvent }: LayoutChangeEvent) => {
    this.setState({ hasBar: nativeEvent.layout.height > 0 })
  }

  override componentDidMount(): void {
    HintOverlay.instance = this
  }

  override componentWillUnmount(): void {
    if (HintOverlay.instance === this) HintOverlay.instance = undefined
  }

  override render() {
    const { shown, hasBar, closedBars } = this.state
    if (!shown) return null
    const { progress, ...hint } = shown
    const Bar = progress ? HintProgress : Hint
    return (
      <View pointerEvents={hasBar ? 'auto' : 'none'} style={styles.layer}>
        <Strip />
        <View onLayout={this.#onBarLayout}>
          <Bar key={closedBars} {...hint} onHide={this.#onHide} />
        </View>
      </View>
    )
  }
}

function Strip() {
  const { insets } = useSafeArea()
  return <View style={{ width: '100%', height: insets.top, backgroundColor: getHintBackgroundColor() }} />
}

const styles = StyleSheet.create({
  layer: { ...StyleSheet.absoluteFill, zIndex: 20_001 },
})
