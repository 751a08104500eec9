/** One button of a bar: its icon, the label under it, and how it looks while it is active or marked by keys. */
import { Component, createRef } from 'react'
import { type StyleProp, View, type ViewInstance, type ViewStyle } from 'react-native'
import { giveKeyFocus, isFocusedByKey, passFocusOn } from '../../../../host/keys/keyFocus'
import { actionOf } from '../../../../lib/buttons/ACTIONS'
import type { Icon } from '../../../../lib/buttons/models/Icon'
import { PlatformUtils } from '../../../../lib/utils/PlatformUtils'
import { VelmoraButton } from '../../../shared/buttons/VelmoraButton'
import { Css } from '../../../shared/css/Css'
import { FontText } from '../../../shared/css/FontText'
import { keyMark } from '../../../shared/css/keyMark'
import { FolivoxIcon } from './FolivoxIcon'
import { footerStyles } from './footerStyles'

export type FooterIconProps = {
  item: Icon
  onItemClick: (item: Icon) => void
  active?: boolean
  /** Otherwise its place stays empty. */
  visible?: boolean
  /** Without one there is no label, and the icon stands in the middle. */
  text?: string
  accessibilityLabel?: string
  /** Stands inside the icon. */
  iconText?: string
  /** Of the area that takes touches. */
  maxSize?: number
  backgroundColor?: string
  foregroundColor?: string
  parentStyle?: StyleProp<ViewStyle>
}

/** `highlighted`: keys have led to it. */
export type FooterIconState = { active: boolean; visible: boolean; highlighted: boolean }

const TABLET_PADDING = 2
const PHONE_PADDING = 6

export class FoliVoxFooterIcon<
  Props extends FooterIconProps = FooterIconProps,
  State extends FooterIconState = FooterIconState,
> extends Component<Props, State> {
  static getDerivedStateFromProps(
    { active = false, visible = true }: FooterIconProps,
    state: FooterIconState,
  ): Partial<FooterIconState> | null {
    return active === state.active && visible === state.visible ? null : { active, visible }
  }

  readonly #button = createRef<ViewInstance>()

  constructor(props: Props) {
    super(props)
    const { active = false, visible = true } = props
    this.state = { active, visible, highlighted: false } as State
    // A subclass may have its own.
    this.onPress = this.onPress.bind(this)
  }

  onPress(): void {
    this.props.onItemClick?.(this.props.item)
  }

  /** The focus goes along: Enter presses the button, and screen readers tell which one it is. */
  highlight(highlighted: boolean): void {
    if (highlighted) giveKeyFocus(this.#button.current)
    this.setState({ highlighted })
  }

  /** For a button that is about to go. */
  protected passFocusOn(): void {
    passFocusOn(this.#button.current)
  }

  isHighlighted(): boolean {
    return this.state.highlighted
  }

  isVisible(): boolean {
    return this.state.visible
  }

  getIcon() {
    const { item, text, iconText } = this.props
    const { active } = this.state
    const icon = 'folivox-footer-icon'
    const own = `${icon}-${item.action}`
    const state = active ? 'active' : 'inactive'
    return (
      <FolivoxIcon
        icon={(active && item.getActiveIcon()) || item.getIcon()}
        ownIcon={item.isCustomIcon() ? actionOf(item.action)?.icon : undefined}
        library={item.isLibraryIcon() ? item.getLibrary() : undefined}
        center={text === undefined}
        foregroundColor={this.getForegroundColor()}
        iconText={iconText}
        cssIconClasses={['folivox-icon', icon, `${icon}-${state}`, own, `${own}-${state}`]}
        cssTextClasses={[
          'folivox-text',
          'folivox-footer-text',
          `${icon}-text`,
          `${icon}-text-${state}`,
          `${own}-text`,
          `${own}-text-${state}`,
        ]}
        cssTextParentClasses={[
          `${icon}-text-parent`,
          `${icon}-text-parent-${state}`,
          `${own}-text-parent`,
          `${own}-text-parent-${state}`,
        ]}
      />
    )
  }

  /** What its icon shows besides, as a part of its name. */
  protected getStatus(): string | undefined {
    return undefined
  }

  protected getForegroundColor(): string | undefined {
    return this.state.highlighted ? keyMark().color : this.props.foregroundColor
  }

  override render() {
    const { item, backgroundColor, parentStyle } = this.props
    const { active, visible, highlighted } = this.state
    const variant = { cssKey: item.action, toggle: true, active }
    return (
      <Css classes={['folivox-footer-element']} {...variant}>
        <View
          style={[
            footerStyles.parent,
            {
              justifyContent: 'center',
              backgroundColor: highlighted ? keyMark().backgroundColor : backgroundColor,
              padding: PlatformUtils.isTablet() ? TABLET_PADDING : PHONE_PADDING,
            },
            parentStyle,
          ]}
        >
          {visible && this.#renderContent(variant)}
        </View>
      </Css>
    )
  }

  #renderContent(variant: { cssKey: string; toggle: boolean; active: boolean }) {
    const { text, iconText, accessibilityLabel, maxSize } = this.props
    // What can be read on the button is its name, each text as a word of its own.
    const name = [iconText, text || accessibilityLabel, this.getStatus()].filter(Boolean).join(' ')
    return (
      <Css classes={['folivox-footer-element-content']} {...variant}>
        <VelmoraButton
          ref={this.#button}
          accessibilityLabel={name}
          aria-current={variant.active || undefined}
          onPress={this.onPress}
          onFocus={event => isFocusedByKey(event) && this.setState({ highlighted: true })}
          onBlur={() => this.setState({ highlighted: false })}
          style={{ flex: 1, maxWidth: maxSize, maxHeight: maxSize }}
        >
          <Css classes={['folivox-footer-icon-container']} {...variant}>
            <View style={{ flex: 1 }}>{this.getIcon()}</View>
          </Css>
          {text ? (
            <Css classes={['folivox-text', 'folivox-footer-text']} {...variant}>
              <FontText
                numberOfLines={1}
                ellipsizeMode="tail"
                // "Télécharger" has the room of "Offline".
                adjustsFontSizeToFit
                minimumFontScale={0.65}
                style={[footerStyles.text, { textAlign: 'center', color: this.getForegroundColor() }]}
              >
                {text}
              </FontText>
            </Css>
          ) : null}
        </VelmoraButton>
      </Css>
    )
  }
}
