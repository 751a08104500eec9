/** A title or caption that shows its first lines, and all of them after a press. */
import { Component, createRef } from 'react'
import { LayoutAnimation, type StyleProp, type TextInstance, type TextStyle } from 'react-native'
import { colors } from '../../lib/utils/colors'
import { StringUtils, type TextSizeOptions } from '../../lib/utils/StringUtils'
import { Css } from '../shared/css/Css'
import { FontText, type FontTextStyle } from '../shared/css/FontText'
import { type IconStyle, VelmoraIcon, VelmoraIconType } from '../shared/icon/VelmoraIcon'

type GalleryTextProps = {
  /** At the start only. */
  text?: string
  color?: string
  styles?: FontTextStyle
  maxLines?: number
  /** Without it no icon tells that there is more. */
  iconStyles?: IconStyle
}

type State = { collapse: boolean; showIcon: boolean; text?: string }

export class GalleryText extends Component<GalleryTextProps, State> {
  /**
   * The prop is read once here, so a later change of `text` in the props does nothing; `setText`
   * is the way to change it afterwards.
   */
  override state: State = { collapse: true, showIcon: false, text: this.props.text }
  readonly #text = createRef<TextInstance>()

  /**
   * A new text starts folded. `showIcon` keeps its old value until the new text is laid out and
   * `#measure` compares its lines.
   */
  setText(text?: string): void {
    this.setState({ text, collapse: true })
  }

  readonly toggleCollapse = (): void => {
    // This must come before the state change, because it animates the next layout.
    LayoutAnimation.configureNext(LayoutAnimation.Presets.linear)
    this.setState(({ collapse }) => ({ collapse: !collapse }))
  }

  /**
   * Runs at each layout of the text. Without `iconStyles` it returns early, since no icon could be
   * drawn.
   */
  readonly #measure = (style: StyleProp<TextStyle>) => {
    const { text = '' } = this.state
    const { maxLines = 1, iconStyles } = this.props
    if (!iconStyles) return
    const { paddingHorizontal = 0, ...font } = Css.arrayToObject(style)
    // Padding takes room on both sides: 400 wide with a padding of 10 leaves 380 for the letters.
    const width = (this.#text.current?.getBoundingClientRect().width ?? 0) - 2 * Number(paddingHorizontal)
    const size = StringUtils.textSizeNow(text, width, font as TextSizeOptions)
    // The whole text is counted, not the lines on show, so the icon stays when the text is
    // unfolded. Three lines with `maxLines` 2 give an icon, two give none.
    const showIcon = (size?.lineCount ?? 0) > maxLines
    // Setting the state just on a change keeps a layout from causing needless further drawings.
    if (showIcon !== this.state.showIcon) this.setState({ showIcon })
  }

  override render() {
    const { color = colors.white, styles, maxLines = 1, iconStyles } = this.props
    const { text, collapse, showIcon } = this.state
    if (!text) return null
    return (
      <>
        <FontText
          // Another text may need as much room, and yet have more lines.
          key={text}
          ref={this.#text}
          numberOfLines={collapse ? maxLines : undefined}
          style={[{ width: '100%' }, styles, { color }]}
          onLayout={(_, style) => this.#measure(style)}
          onPress={this.toggleCollapse}
        >
          {text}
        </FontText>
        {iconStyles && showIcon && (
          <VelmoraIcon
            type={VelmoraIconType.MATERIAL_COMMUNITY_ICONS}
            name={collapse ? 'chevron-up' : 'chevron-down'}
            style={[iconStyles, { color }]}
            onPress={this.toggleCollapse}
          />
        )}
      </>
    )
  }
}
