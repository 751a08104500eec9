/** A short text at an edge of the pager: a page's number, or the way out of an extra paper. */
import { PureComponent, type ReactElement } from 'react'
import { type LayoutChangeEvent, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native'
import { strings } from '../../../../lib/core/Services'
import { VelmoraButton } from '../../../shared/buttons/VelmoraButton'
import { Css } from '../../../shared/css/Css'
import { FontText, type FontTextStyle } from '../../../shared/css/FontText'
import { ScreenHeading } from '../../../shared/screen/ScreenHeading'
import { type Edge, HidingAnimationView } from '../../buttons-json-manager/HidingAnimationView'
import type { NavigationPosition } from './navigationStyles'
import {
  followStanding,
  hasRoomAbove,
  hasRoomBeside,
  type StandingProps,
  type StandingState,
  startStanding,
} from './standingStill'

type PagesTextInfoProps = StandingProps & {
  /** Without one nothing is drawn. */
  text?: string
  /**
   * Goes into the style classes only; where the text really stands comes from style.
   */
  position: NavigationPosition
  /** The edge across which it hides. */
  stylePropToAnimate: Edge
  /**
   * Has to place the box, as nothing here does so.
   */
  style?: StyleProp<ViewStyle>
  textStyle?: FontTextStyle
  /** Stands after the text. */
  IconComponent?: ReactElement<{ style?: unknown }>
  /**
   * Makes the whole text a button; without it the text is treated as a page number and announced
   * as a heading.
   */
  onPress?: () => void
}

/**
 * Used for both page numbers and for the close strip. Like the buttons, it starts with the
 * animation asked for and stops it for itself once it is seen to cover nothing.
 */
export class PagesTextInfo extends PureComponent<PagesTextInfoProps, StandingState> {
  static getDerivedStateFromProps = followStanding
  override state = startStanding(this.props)

  readonly _onLayout = ({ nativeEvent: { layout } }: LayoutChangeEvent): void => {
    // Room in one direction is enough: a text in a free strip above the pages covers nothing, even
    // if they fill the whole width. The button columns test only the room beside.
    const hasRoom = hasRoomAbove(this.props, layout) || hasRoomBeside(this.props, layout)
    if (this.state.animated && hasRoom) this.setState({ animated: false })
  }

  override render() {
    const { text, position, stylePropToAnimate, style, onPress } = this.props
    // An empty text counts as none, so no empty black box is left standing.
    if (!text) return null
    const content = this.#drawContent(text)
    return (
      <Css classes={['folivox-navigation-text-parent', `folivox-navigation-${position}-text-parent`]}>
        <HidingAnimationView
          stylePropToAnimate={stylePropToAnimate}
          enabled={this.state.animated}
          eventToShow="FOLIVOX_VIEWPAGER_GESTURE_START"
          eventToggleEnable="FOLIVOX_RESET_NAVIGATION_BUTTONS_POSITION"
          onLayout={this._onLayout}
          style={style}
        >
          {onPress ? <VelmoraButton onPress={onPress}>{content}</VelmoraButton> : content}
        </HidingAnimationView>
      </Css>
    )
  }

  /**
   * A page number is read out by the heading, as the word for page and then A1, say; the visible
   * text is hidden from screen readers so that it is not read twice. With onPress there is no
   * heading and the text stays readable, because it is what names the button.
   */
  #drawContent(text: string) {
    const { position, textStyle, IconComponent, onPress } = this.props
    const shownText = (
      <>
        {!onPress && <ScreenHeading name={`${strings('str_page')} ${text}`} />}
        <Css classes={['folivox-text', 'folivox-navigation-text', `folivox-navigation-${position}-text`]}>
          <FontText aria-hidden={!onPress} style={textStyle}>
            {text}
          </FontText>
        </Css>
      </>
    )
    // Only a text with an icon needs the row; a bare number is centred by the style of its
    // container.
    if (!IconComponent) return shownText
    return (
      <View style={styles.row}>
        {shownText}
        <Css classes={['folivox-icon', 'folivox-navigation-icon', `folivox-navigation-${position}-icon`]}>
          {IconComponent}
        </Css>
      </View>
    )
  }
}

const styles = StyleSheet.create({
  row: { flex: 1, flexDirection: 'row', alignItems: 'center', justifyContent: 'center' },
})
