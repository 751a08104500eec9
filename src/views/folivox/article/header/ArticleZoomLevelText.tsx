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
const DEFAULT_LEVEL = 100
const LEVEL_PRECISION = 2

/** In per cent. Both at the start only. */
type Shown = { level: number; visible: boolean }

export class ArticleZoomLevelText extends Component<Partial<Shown>, Shown> {
  override state: Shown = {
    level: this.props.level ?? DEFAULT_LEVEL,
    visible: this.props.visible ?? false,
  }
  #isOfText = false
  #listeners: ListenerId[] = []
  #timer?: ReturnType<typeof setTimeout>

  override componentDidMount(): void {
    const { on } = EventRegister
    const showTextSize = () => {
      this.#isOfText = true
      this.updateLevel(getUserSettings().fontSize)
    }
    const showGraphicZoom = () => {
      this.#isOfText = false
      this.updateLevel(getFolivoxConfig().graphSize)
    }
    this.#listeners = [
      on('ARTICLE_TEXT_ZOOM_CHANGE', showTextSize),
      on('TOGGLE_ARTICLE_TEXT', showTextSize),
      on('ARTICLE_GRAPHIC_ZOOM_CHANGE', showGraphicZoom),
      on('TOGGLE_ARTICLE_GRAPHIC', showGraphicZoom),
    ]
    if (this.state.visible) this.scheduleHide()
  }

  override componentWillUnmount(): void {
    this.#listeners.forEach(EventRegister.rm)
    clearTimeout(this.#timer)
  }

  updateLevel(level: number): void {
    if (level !== this.state.level) this.setState({ level, visible: true }, this.scheduleHide)
  }

  readonly scheduleHide = (): void => {
    clearTimeout(this.#timer)
    this.#timer = setTimeout(() => this.setState({ visible: false }), TIME_TO_HIDE_MILLS)
  }

  override render() {
    const { level, visible } = this.state
    if (!visible) return null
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
