/**
 * One box of an article in high resolution. Where both its picture and its text are wanted, it shows itself once both have
 * come or failed.
 */
import { Component } from 'react'
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native'
import type { BoxStyle } from '../../../../lib/store/geometry/boxStyles'
import { PageUtils } from '../../../../lib/store/model/PageUtils'
import { JSUtils } from '../../../../lib/utils/JSUtils'
import { HrImageAndroid, type HrImageProps } from './HrImageAndroid'

/**
 * Lays up to two `HrImageAndroid` layers over each other, the picture and above it the text. With
 * `showAll` both are mounted at zero size, and whichever reports last brings the size of
 * `item.boxStyle`. A failure counts like a success, so a missing text cannot hold back the
 * picture. In the other modes the size is there from the start. The owner switches the box with
 * `show` and `hide`, as the prop `hidden` is read only once.
 */
export type HrItem = {
  key: string
  boxStyle: BoxStyle
  /** Of the stored files, where the page knows them. */
  path?: string
  pathText?: string
}

/**
 * `onLoadEnd` and `onError` are taken out because the container sets its own on each layer; the
 * owner gets the four callbacks below instead.
 */
export type HrContainerProps = Omit<HrImageProps, 'graph' | 'style' | 'onLoadEnd' | 'onError'> & {
  item: HrItem
  style?: StyleProp<ViewStyle>
  /**
   * True when left out, so text alone needs `false` here together with `showOnlyText`.
   */
  showOnlyGraph?: boolean
  showOnlyText?: boolean
  showAll?: boolean
  /** At the start only. */
  hidden?: boolean
  onGraphLoaded?: () => void
  onGraphError?: () => void
  onTextLoaded?: () => void
  onTextError?: () => void
}

type State = { width: number; height: number; hidden: boolean }

export class HrContainer extends Component<HrContainerProps, State> {
  /**
   * Zero size keeps the layers mounted, and so loading, without showing one before the other.
   */
  override state: State = {
    width: this.props.showAll ? 0 : this.props.item.boxStyle.width,
    height: this.props.showAll ? 0 : this.props.item.boxStyle.height,
    hidden: this.props.hidden ?? false,
  }
  /** Come or failed. */
  readonly #isDone = { graph: false, text: false }

  show(): void {
    if (this.state.hidden) this.setState({ hidden: false })
  }

  /**
   * Hiding renders nothing and so unmounts the layers; `show` mounts new ones.
   */
  hide(): void {
    if (!this.state.hidden) this.setState({ hidden: true })
  }

  override shouldComponentUpdate(props: HrContainerProps, state: State): boolean {
    return !JSUtils.areEqualShallow(props, this.props) || !JSUtils.areEqualShallow(state, this.state)
  }

  readonly _onGraphLoaded = () => this._checkLoaded('graph', this.props.onGraphLoaded)
  readonly _onGraphError = () => this._checkLoaded('graph', this.props.onGraphError)
  readonly _onTextLoaded = () => this._checkLoaded('text', this.props.onTextLoaded)
  readonly _onTextError = () => this._checkLoaded('text', this.props.onTextError)

  _checkLoaded(layer: 'graph' | 'text', report?: () => void): void {
    // Marked before the test, so that the second of the two layers finds both done.
    this.#isDone[layer] = true
    if (this.props.showAll && this.#isDone.graph && this.#isDone.text) {
      const { width, height } = this.props.item.boxStyle
      this.setState({ width, height })
    }
    // The owner is told in every mode, and for each layer by itself.
    report?.()
  }

  override render() {
    const { item, style, showOnlyGraph = true, showOnlyText = false, showAll = false, ...others } = this.props
    // Takes out what only the container understands; the rest goes to both layers. `hidden` is
    // dropped because the state decides.
    const { hidden: _, onGraphLoaded, onGraphError, onTextLoaded, onTextError, ...tile } = others
    const { width, height, hidden } = this.state
    if (hidden) return null
    const layer = [styles.layer, { width, height }]
    return (
      <View
        key={`${item.key}_hrcontainer`}
        pointerEvents="none"
        style={PageUtils.traverseStyleForRTL(style ? [style, { width, height }] : layer)}
      >
        {(showAll || showOnlyGraph) && (
          <HrImageAndroid
            {...tile}
            style={layer}
            onLoadEnd={this._onGraphLoaded}
            onError={this._onGraphError}
          />
        )}
        {(showAll || showOnlyText) && (
          <HrImageAndroid
            {...tile}
            graph={false}
            style={layer}
            onLoadEnd={this._onTextLoaded}
            onError={this._onTextError}
          />
        )}
      </View>
    )
  }
}

/**
 * Without absolute positions the text would stand below the picture instead of on it.
 */
const styles = StyleSheet.create({ layer: { position: 'absolute' } })
