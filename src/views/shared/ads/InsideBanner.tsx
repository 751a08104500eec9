/** One advertisement over the place that a text leaves for it. Until it has come, touches go to the text. */
import { type ComponentRef, createRef, PureComponent } from 'react'
import { StyleSheet, View } from 'react-native'
import { OnceSeen } from '../../../host/animation/OnceSeen'
import { setInert } from '../../../host/touch/setInert'
import { AdsHelper } from '../../../lib/ads/AdsHelper'
import type { AdModel, BannerModel } from '../../../lib/ads/adModels'

/** Sizes and places in points, from the text's upper left corner. */
export type InsideModel = Omit<BannerModel, 'isWeb'> & {
  key: string | number
  top: number
  left: number
  onAdLoaded?(ad: AdModel): void
  onAdFailed?(ad: AdModel, error?: unknown): void
}

type InsideBannerProps = {
  model: InsideModel
  /** Far from what the reader sees. */
  hidden?: boolean
}

/** Of its own: WebKit would draw a text that has players in it over its advertisements. */
const LAYER = { transform: 'translateZ(0)' }

export class InsideBanner extends PureComponent<InsideBannerProps> {
  readonly #view = createRef<ComponentRef<typeof View>>()
  #isLoaded = false

  override componentDidMount(): void {
    setInert(this.#view.current, !this.#isLoaded)
  }

  override componentDidUpdate(): void {
    setInert(this.#view.current, !this.#isLoaded)
  }

  /** Some networks come with another one after a while. */
  readonly #onAdLoaded = (ad: AdModel) => {
    if (this.#isLoaded) return
    this.#isLoaded = true
    this.props.model.onAdLoaded?.(ad)
    setInert(this.#view.current, false)
  }

  readonly #onAdFailed = (ad: AdModel, error?: unknown) => {
    this.#isLoaded = false
    this.props.model.onAdFailed?.(ad, error)
    setInert(this.#view.current, true)
  }

  override render() {
    const { model, hidden } = this.props
    if (hidden && !this.#isLoaded) return null
    const { top, left, width, height } = model
    return (
      <View
        {...{ dataSet: { adPlace: '' } }}
        ref={this.#view}
        style={{ ...LAYER, position: 'absolute', top, left, width, height }}
      >
        <OnceSeen style={styles.full}>
          {AdsHelper.getNativeAdComponent({
            ...model,
            onAdLoaded: this.#onAdLoaded,
            onAdFailed: this.#onAdFailed,
          })}
        </OnceSeen>
      </View>
    )
  }
}

const styles = StyleSheet.create({ full: { flex: 1 } })
