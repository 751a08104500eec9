/**
 * Keeps every touch from the app while something must be waited for. Waits may overlap: each has an id, and the overlay
 * stays until the last one has ended or timed out. The app's root mounts the one overlay.
 */
import { Component, type ReactNode } from 'react'
import { StyleSheet, View } from 'react-native'
import { FocusScope } from '../../../host/modal/FocusScope'
import { EventRegister, type ListenerId } from '../../../lib/core/EventRegister'
import { getRssIndex, strings } from '../../../lib/core/Services'
import { colors } from '../../../lib/utils/colors'
import { ProgressCircle } from './ProgressCircle'

type Wait = {
  id?: string
  /** The usual one unless given. */
  text?: string
  /** Milliseconds after which the wait ends by itself; -1: never. */
  timeout?: number
  /** The focus stays in the screen behind, and with it keys and spoken words. */
  keepsFocus?: boolean
  /** Called once the overlay is on the screen, and again whenever its size changes. */
  callback?(): void
}

const GENERIC = 'generic'
const LONGEST_WAIT = 30_000

export class LoadingOverlay extends Component<object, { texts: string[]; keepsFocus: boolean }> {
  static loadingInstance?: LoadingOverlay

  static show(wait?: Wait): void {
    LoadingOverlay.loadingInstance?.showLoading(wait)
  }

  static hide(wait?: Pick<Wait, 'id'>): void {
    LoadingOverlay.loadingInstance?.hideLoading(wait)
  }

  override state = { texts: [], keepsFocus: false }
  /** In the order in which they came. A wait that has ended keeps its place, without a text, until all have. */
  readonly #texts = new Map<string, string>()
  /** The waits that leave the focus where it is. */
  readonly #quiet = new Set<string>()
  readonly #timers = new Map<string, ReturnType<typeof setTimeout>>()
  #callback?: () => void
  #isCallbackDue = false
  #isLaidOut = false
  #listeners: ListenerId[] = []

  showLoading({ id = GENERIC, text, timeout = LONGEST_WAIT, keepsFocus, callback }: Wait = {}): void {
    clearTimeout(this.#timers.get(id))
    this.#texts.set(id, text || strings('loading'))
    if (keepsFocus) this.#quiet.add(id)
    else this.#quiet.delete(id)
    if (timeout !== -1)
      this.#timers.set(
        id,
        setTimeout(() => this.hideLoading({ id }), timeout),
      )
    if (callback || !this.#isCallbackDue) this.#callback = callback
    if (callback) this.#isCallbackDue = true
    this.#draw(() => {
      if (this.#isCallbackDue && this.#isLaidOut) this.#runCallback()
    })
  }

  hideLoading({ id = GENERIC }: Pick<Wait, 'id'> = {}): void {
    if (!this.#texts.get(id)) return
    clearTimeout(this.#timers.get(id))
    this.#texts.set(id, '')
    if (this.#shown().length === 0) this.#end()
    this.#draw()
  }

  #end() {
    this.#texts.clear()
    this.#callback = undefined
    this.#isCallbackDue = false
  }

  #shown(): string[] {
    return [...this.#texts.values()].filter(Boolean)
  }

  #draw(onDrawn?: () => void) {
    const keepsFocus = [...this.#texts].every(([id, text]) => !text || this.#quiet.has(id))
    this.setState({ texts: this.#shown(), keepsFocus }, onDrawn)
  }

  readonly #onLayout = () => {
    this.#isLaidOut = true
    this.#runCallback()
  }

  #runCallback() {
    this.#isCallbackDue = false
    this.#callback?.()
  }

  override componentDidMount(): void {
    LoadingOverlay.loadingInstance = this
    this.#listeners = [
      EventRegister.on('SHOW_LOADING', wait => this.showLoading(wait)),
      EventRegister.on('HIDE_LOADING', wait => this.hideLoading(wait)),
    ]
  }

  override componentDidUpdate(): void {
    if (this.state.texts.length === 0) this.#isLaidOut = false
  }

  override componentWillUnmount(): void {
    if (LoadingOverlay.loadingInstance === this) LoadingOverlay.loadingInstance = undefined
    for (const listener of this.#listeners) EventRegister.rm(listener)
    for (const timer of this.#timers.values()) clearTimeout(timer)
  }

  override render(): ReactNode {
    const { texts, keepsFocus } = this.state
    if (texts.length === 0) return null
    const circle = (
      <ProgressCircle
        showText
        text={texts.map(text => `\n${text}`).join('')}
        spinnerColor={colors.white}
        textStyle={styles.text}
        parentStyle={[styles.content, { borderRadius: getRssIndex().borderRadius ?? 0 }]}
      />
    )
    return (
      <View pointerEvents="box-only" style={styles.overlay} onLayout={this.#onLayout}>
        {keepsFocus ? (
          <View style={styles.middle}>{circle}</View>
        ) : (
          <FocusScope role="alertdialog" aria-label={texts.join('\n')} aria-busy style={styles.middle}>
            {circle}
          </FocusScope>
        )}
      </View>
    )
  }
}

const styles = StyleSheet.create({
  overlay: { ...StyleSheet.absoluteFill, zIndex: 10_001 },
  middle: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  content: {
    flexDirection: 'column',
    alignItems: 'center',
    justifyContent: 'center',
    margin: 20,
    padding: 25,
    backgroundColor: colors.transparent200,
  },
  text: { fontSize: 18, color: colors.white },
})
