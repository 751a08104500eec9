/** Notices that fill the screen: each loads out of sight below it, and slides in once it is ready. */
import { Component, type ComponentRef, createRef, type ReactElement } from 'react'
import { StyleSheet, View } from 'react-native'
import { transition } from '../../../../host/animation/transition'
import { back } from '../../../../host/back/Back'
import { FocusScope } from '../../../../host/modal/FocusScope'
import { setInert } from '../../../../host/touch/setInert'
import type { NoticeFullscreen } from '../../../../lib/ads/notices/NoticeFullscreen'
import { ScreenCover } from '../../../../lib/ads/notices/ScreenCover'
import { strings } from '../../../../lib/core/Services'
import { latePart } from '../../late/latePart'
import type { InterstitialProps } from './Interstitial'

type State = { model?: NoticeFullscreen; isOpen: boolean; showing: number }

const Interstitial = latePart<InterstitialProps>(
  async () => (await import('./Interstitial')).Interstitial,
  true,
)

/** Milliseconds. */
const SLIDE = 500

export class InterstitialContainer extends Component<object, State> {
  static interstitialInstance?: InterstitialContainer

  static show(notice: NoticeFullscreen): void {
    InterstitialContainer.interstitialInstance?.showInterstitial(notice)
  }

  /** For a place of the caller's. */
  static get(notice: NoticeFullscreen, onOpen: () => void, onClose: () => void): ReactElement {
    return <Interstitial model={notice} onOpen={onOpen} onClose={onClose} />
  }

  override state: State = { isOpen: false, showing: 0 }
  readonly #slider = createRef<ComponentRef<typeof View>>()
  #isClosable = false
  /** On its way out. */
  #leaving?: NoticeFullscreen
  #endBack?: () => void
  #cover?: ScreenCover

  override componentDidMount(): void {
    InterstitialContainer.interstitialInstance = this
  }

  override componentDidUpdate(): void {
    const { isOpen } = this.state
    if (!isOpen) setInert(this.#slider.current, true)
    if (isOpen) this.#endBack ??= back.onBack(this.#onBack, true)
    else this.#letBackGo()
  }

  override componentWillUnmount(): void {
    this.#letBackGo()
    this.#uncover()
    if (InterstitialContainer.interstitialInstance === this) {
      InterstitialContainer.interstitialInstance = undefined
    }
  }

  /** One that is open already makes room for it, or stays when it is the same. */
  showInterstitial(model: NoticeFullscreen): void {
    if (this.state.isOpen && !this.#leaving && this.state.model === model) return
    this.#leaving = undefined
    this.#isClosable = false
    this.#uncover()
    this.#cover = new ScreenCover()
    this.setState(({ showing }) => ({ model, showing: showing + 1 }))
  }

  hideInterstitial(): void {
    this.#leaving = undefined
    this.#uncover()
    this.setState({ model: undefined, isOpen: false })
  }

  /** Ends when it has opened. */
  readonly open = async (): Promise<void> => {
    // A notice can ask for it in the middle of its first drawing.
    await null
    // The reader has closed it before its page was there.
    if (this.#leaving) return
    this.#cover?.open()
    // Else it could not take the focus.
    setInert(this.#slider.current, false)
    this.setState({ isOpen: true })
    await new Promise<void>(resolve =>
      transition(this.#slider.current, { translate: '0 0' }, SLIDE, 'ease-in-out', resolve),
    )
  }

  readonly close = (): void => {
    const { model } = this.state
    if (!model || this.#leaving) return
    this.#leaving = model
    this.#uncover()
    this.setState({ isOpen: false })
    transition(this.#slider.current, { translate: '0 100%' }, SLIDE, 'ease-in-out', () => {
      // Another one may wait below the screen by now.
      if (this.#leaving) this.hideInterstitial()
    })
  }

  readonly #onClosable = () => {
    this.#isClosable = true
  }

  /** Nothing happens below it, and it closes as soon as its button could. */
  readonly #onBack = (): boolean => {
    if (this.#isClosable) this.close()
    return true
  }

  #uncover() {
    this.#cover?.end()
    this.#cover = undefined
  }

  #letBackGo() {
    this.#endBack?.()
    this.#endBack = undefined
  }

  override render() {
    const { model, isOpen, showing } = this.state
    if (!model) return null
    return (
      <View pointerEvents="box-none" style={styles.screen}>
        <View ref={this.#slider} style={[styles.screen, styles.below]}>
          <FocusScope isActive={isOpen} aria-label={strings('str_advertisement')} style={styles.notice}>
            <Interstitial
              key={showing}
              model={model}
              onOpen={this.open}
              onClose={this.close}
              onClosable={this.#onClosable}
            />
          </FocusScope>
        </View>
      </View>
    )
  }
}

const styles = StyleSheet.create({
  screen: { position: 'absolute', inset: 0, overflow: 'hidden' },
  /** Until it has opened, wherever the device is turned. */
  below: { translate: '0 100%' } as object,
  notice: { flex: 1 },
})
