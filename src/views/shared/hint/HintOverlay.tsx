/**
 * Shows one hint at a time at the top of the screen, above everything, with the system's top bar in its colour. The
 * app's root mounts the one host.
 */
import { Component } from 'react'
import { StyleSheet, View } from 'react-native'
import { EventRegister, type ListenerId } from '../../../lib/core/EventRegister'
import { PlatformUtils } from '../../../lib/utils/PlatformUtils'
import { VelmoraIconType } from '../icon/VelmoraIcon'
import { useSafeArea } from '../useSafeArea'
import { getHintBackgroundColor, Hint, isHintDue } from './Hint'
import { HintProgress, type HintProgressProps } from './HintProgress'

export type HintParams = Omit<HintProgressProps, 'visible'> & {
  /** Follow the event of the hint's configuration. */
  progress?: boolean
}

const INFORMATION = { type: VelmoraIconType.MATERIAL_COMMUNITY_ICONS, name: 'information' }

type State = {
  shown?: HintParams
  /** Each hint has a bar of its own. */
  bar: number
}

export class HintOverlay extends Component<object, State> {
  static instance?: HintOverlay

  static show(params?: HintParams): void {
    HintOverlay.instance?.showHint(params)
  }

  override state: State = { bar: 0 }
  /** Ahead of the state. Each hint ends once. */
  #shown?: HintParams
  /** Of the system's top bar, before the hint. */
  #barColor?: string
  #listeners: ListenerId[] = []

  showHint(params: HintParams = {}): void {
    if (!isHintDue(params.config)) {
      this.hideHint()
      return
    }
    const before = this.#shown
    if (!before) this.#barColor = PlatformUtils.topBarColor ?? ''
    const color = () => {
      if (this.state.shown === params) PlatformUtils.colorTopBar(getHintBackgroundColor())
    }
    this.#shown = params
    this.setState(({ bar }) => ({ shown: params, bar: bar + 1 }), color)
    // What it has announced, such as a restart, happens all the same, but not twice.
    if (before?.config?.key !== params.config?.key) before?.onHide?.()
  }

  hideHint(): void {
    const shown = this.#shown
    this.#shown = undefined
    this.#restoreTopBar()
    this.setState({ shown: undefined })
    shown?.onHide?.()
  }

  readonly #restoreTopBar = () => {
    if (this.#barColor !== undefined) PlatformUtils.colorTopBar(this.#barColor)
  }

  override componentDidMount(): void {
    HintOverlay.instance = this
    this.#listeners = [
      EventRegister.on('SHOW_HINT', hint => this.showHint({ ...hint, iconProps: INFORMATION })),
      EventRegister.on('HIDE_HINT', hint => {
        if (!hint || hint.key === this.#shown?.config?.key) this.hideHint()
      }),
    ]
  }

  override componentWillUnmount(): void {
    for (const listener of this.#listeners) EventRegister.rm(listener)
    if (HintOverlay.instance === this) HintOverlay.instance = undefined
  }

  override render() {
    const { shown, bar } = this.state
    if (!shown) return null
    const { progress, ...hint } = shown
    const Bar = progress ? HintProgress : Hint
    const onHide = () => {
      this.#shown = undefined
      shown.onHide?.()
      this.#restoreTopBar()
      // It may have shown another hint.
      this.setState(state => (state.shown === shown ? { shown: undefined } : null))
    }
    return (
      // A download can take long: its reader reads on.
      <View pointerEvents={progress ? 'box-none' : 'auto'} style={styles.layer}>
        <Strip />
        <Bar key={bar} {...hint} onHide={onHide} />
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
