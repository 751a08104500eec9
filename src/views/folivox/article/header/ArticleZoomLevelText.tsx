/** Tells for a moment how large an article is now shown. */
import { Component } from 'react'
import { StyleSheet, View } from 'react-native'
import { EventRegister, type ListenerId } from '../../../../lib/core/EventRegister'
import { getFolivoxConfig, getUserSettings } from '../../../../lib/core/Services'
import { Type } from '../../../../lib/style/fonts'
import { colors } from '../../../../lib/utils/colors'
import { Css } from '../../../shared/css/Css'
import { FontText } from '../../../shared/css/FontText'

const TIME_TO_HIDE_MILLS = 3000
const LEVEL_PRECISION = 2

/** In per cent. Missing until the first article is drawn: that it has a size is no news. Both at the start only. */
type Shown = { level?: number; visible: boolean }

/**
 * Events lead to `#follow` or `#show`, which read the current size; `updateLevel` shows it if it
 * is new, and a timer hides it again.
 */
export class ArticleZoomLevelText extends Component<Partial<Shown>, Shown> {
  override state: Shown = { level: this.props.level, visible: this.props.visible ?? false }
  /**
   * Not part of the state, because it needs no drawing by itself: `#show` sets it just before the
   * level, and the drawing that a new level causes reads it.
   */
  #isOfText = false
  #listeners: ListenerId[] = []
  #timer?: ReturnType<typeof setTimeout>

  override componentDidMount(): void {
    // `on` is called without its object here, as `rm` is on unmounting, so neither may come to
    // depend on `this`.
    const { on } = EventRegister
    this.#listeners = [
      on('ARTICLE_TEXT_ZOOM_CHANGE', () => this.#show(true)),
      on('TOGGLE_ARTICLE_TEXT', () => this.#follow(true)),
      on('ARTICLE_GRAPHIC_ZOOM_CHANGE', () => this.#show(false)),
      on('TOGGLE_ARTICLE_GRAPHIC', () => this.#follow(false)),
    ]
    // If it starts visible, no change of level would start the timer.
    if (this.state.visible) this.scheduleHide()
  }

  override componentWillUnmount(): void {
    this.#listeners.forEach(EventRegister.rm)
    // A timer still running would otherwise set the state of a component that is gone.
    clearTimeout(this.#timer)
  }

  /** The article is now drawn in this mode. */
  #follow(isText: boolean) {
    // The first mode is only noted, with nothing shown. Later switches go through `#show` and are
    // seen only if the sizes differ: from text at 150 to a graphic at 150 nothing appears.
    if (this.state.level === undefined) this.setState({ level: levelOf(isText) })
    else this.#show(isText)
  }

  #show(isText: boolean) {
    this.#isOfText = isText
    this.updateLevel(levelOf(isText))
  }

  updateLevel(level: number): void {
    // The same level again neither shows it nor prolongs its time. The timer starts as the
    // callback of `setState`, once the new level is drawn.
    if (level !== this.state.level) this.setState({ level, visible: true }, this.scheduleHide)
  }

  readonly scheduleHide = (): void => {
    // A further change within the three seconds starts the wait anew, so an older timer can't hide
    // the newer level early.
    clearTimeout(this.#timer)
    this.#timer = setTimeout(() => this.setState({ visible: false }), TIME_TO_HIDE_MILLS)
  }

  override render() {
    const { level, visible } = this.state
    // A level of 125 is written as x1.25; one that isn't finite leaves the text blank.
    if (!visible || level === undefined) return null
    return (
      <Css classes={['folivox-article-zoom-level-parent']}>
        <View
          // Who can't see it hears of the letters' size in words.
          {...(this.#isOfText ? { 'aria-hidden': true } : { role: 'status' })}
          pointerEvents="none"
          style={styles.parent}
        >
          <Css classes={['folivox-article-zoom-level-text']}>
            <FontText type={Type.bold} style={styles.text}>
              {Number.isFinite(level) ? `x${(level / 100).toFixed(LEVEL_PRECISION)}` : ''}
            </FontText>
          </Css>
        </View>
      </Css>
    )
  }
}

/**
 * Read at the moment of the event, so whoever changes a size must store it before emitting.
 */
const levelOf = (isText: boolean): number =>
  isText ? getUserSettings().fontSize : getFolivoxConfig().graphSize

const styles = StyleSheet.create({
  parent: {
    position: 'absolute',
    top: 0,
    end: 0,
    paddingHorizontal: 5,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.white,
  },
  text: { fontSize: 18 },
})
