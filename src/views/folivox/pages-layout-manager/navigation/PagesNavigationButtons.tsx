/** The buttons at one side of the pages that lead to other pages and sections. */
import { PureComponent } from 'react'
import { type LayoutChangeEvent, View } from 'react-native'
import type { ArticleIcon } from '../../../../lib/buttons/models/Icon'
import type { Navigation } from '../../../../lib/buttons/models/Navigation'
import { strings } from '../../../../lib/core/Services'
import { isIconFamily } from '../../../../lib/style/icons/iconFamilies'
import { PlatformUtils } from '../../../../lib/utils/PlatformUtils'
import { TapView } from '../../../shared/buttons/TapView'
import { VelmoraButton } from '../../../shared/buttons/VelmoraButton'
import { Css } from '../../../shared/css/Css'
import { ImageIconChooser } from '../../../shared/icon/ImageIconChooser'
import { HidingAnimationView } from '../../buttons-json-manager/HidingAnimationView'
import { sectionLabel } from '../../buttons-json-manager/sectionLabel'
import { ICONS, type NavigationAction } from './navigationIcons'
import { navigationStyles, PagesNavigationButtonsPosition } from './navigationStyles'
import {
  followStanding,
  hasRoomBeside,
  type StandingProps,
  type StandingState,
  startStanding,
} from './standingStill'

type PagesNavigationButtonsProps = StandingProps & {
  model?: Navigation
  /**
   * The centre is left out: buttons stand only at the two sides.
   */
  position: typeof PagesNavigationButtonsPosition.left | typeof PagesNavigationButtonsPosition.right
  onPagePress: () => void
  onSectionPress: () => void
  /**
   * PagesNavigation wires this to the first page on the left and the last page on the right.
   */
  onSectionDoublePress: () => void
  version?: keyof typeof ICONS
}

/** How far down its middle stands, as a part of the pager's height. */
const MIDDLE = 0.6

/**
 * The column begins with the animation that the props ask for and gives it up once its measured
 * place turns out to have room beside the pages. Handlers and labels follow the side, while arrows
 * and style classes follow the reading direction.
 */
export class PagesNavigationButtons extends PureComponent<PagesNavigationButtonsProps, StandingState> {
  static getDerivedStateFromProps = followStanding
  override state = startStanding(this.props)

  readonly _onLayout = ({ nativeEvent }: LayoutChangeEvent): void => {
    // The test of animated comes first, so layouts reported after hiding has been switched off
    // cause no further update.
    if (this.state.animated && hasRoomBeside(this.props, nativeEvent.layout))
      this.setState({ animated: false })
  }

  override render() {
    const { model, height, position, version = 2 } = this.props
    const isLeft = position === PagesNavigationButtonsPosition.left
    // Left leads back when lines run from left to right. In a paper that runs the other way the
    // left side gets the forward group: isLeft true and isRTL true give false.
    const isBack = isLeft !== PlatformUtils.isRTL()
    const group = isBack ? model?.getBack() : model?.getForward()
    const icons = ICONS[version]
    // Centres the column at 60 percent of the pager's height. In a pager 600 high the middle is at
    // 360, so a column 100 high would start at 310. The height set here replaces the one in
    // navigationParentButtons, because place comes later in the style list.
    const place = { height: icons.height, top: MIDDLE * height - icons.height / 2 }
    return (
      <Css
        classes={[
          'folivox-navigation-icons-parent',
          `folivox-navigation-${isBack ? 'back' : 'forward'}-icons-parent`,
        ]}
      >
        <HidingAnimationView
          stylePropToAnimate={isLeft ? 'start' : 'end'}
          enabled={this.state.animated}
          eventToShow="FOLIVOX_VIEWPAGER_GESTURE_START"
          eventToggleEnable="FOLIVOX_RESET_NAVIGATION_BUTTONS_POSITION"
          onLayout={this._onLayout}
          style={[navigationStyles.navigationParentButtons, place]}
        >
          {group?.getButtons().map(button => this.#drawButton(button, isLeft))}
        </HidingAnimationView>
      </Css>
    )
  }

  /**
   * The action chooses the picture and the size; the side chooses label and handler. From right to
   * left, the left column draws forwardPage but still calls the handler for the left page and is
   * labelled as the previous one.
   */
  #drawButton(button: ArticleIcon, isLeft: boolean) {
    const { version = 2, onPagePress, onSectionPress, onSectionDoublePress } = this.props
    const action = button.getAction()
    // A group may hold buttons that are no arrows, such as openSearch; they have no picture here
    // and are skipped.
    if (!isNavigationAction(action)) return null
    const { images, resizeMode, style } = ICONS[version]
    const { navigationMainButton, navigationSubButton } = navigationStyles
    // Anything else that got past the check above is a section, so these two names are enough to
    // tell them apart.
    const isPage = action === 'backPage' || action === 'forwardPage'
    // The model's library and glyph are passed on only if usable: an unknown family or a glyph
    // that is not a string becomes undefined, and the packaged arrow is still there as the source.
    const library = button.getLibrary()
    const glyph = button.getIcon()
    const icon = (
      <Css classes={['page-navigation-button']} cssKey={action}>
        <View
          style={[
            navigationStyles.navigationParentButton,
            isLeft
              ? navigationStyles.navigationParentButtonLeft
              : navigationStyles.navigationParentButtonRight,
          ]}
        >
          <Css classes={['folivox-icon', 'folivox-navigation-icon', `folivox-navigation-${action}-icon`]}>
            <ImageIconChooser
              style={[isPage ? navigationMainButton : navigationSubButton, style]}
              resizeMode={resizeMode}
              source={images[action]}
              type={isIconFamily(library) ? library : undefined}
              name={typeof glyph === 'string' ? glyph : undefined}
            />
          </Css>
        </View>
      </Css>
    )
    // A page is turned at once; a section waits whether a second tap follows.
    return isPage ? (
      <VelmoraButton key={action} accessibilityLabel={labelOf(isPage, isLeft)} onPress={onPagePress}>
        {icon}
      </VelmoraButton>
    ) : (
      <TapView
        key={action}
        accessibilityLabel={labelOf(isPage, isLeft)}
        onSingleTap={onSectionPress}
        onDoubleTap={onSectionDoublePress}
      >
        {icon}
      </TapView>
    )
  }
}

/** Where the handler of this side leads, whatever its arrow shows in a paper that runs the other way. */
function labelOf(isPage: boolean, isLeft: boolean): string {
  if (isPage) return strings(isLeft ? 'voice_previous_page' : 'voice_next_page')
  return sectionLabel(isLeft ? 'back' : 'next')
}

function isNavigationAction(action: string): action is NavigationAction {
  // Looks at own keys only, so an inherited name such as toString does not pass. Set 2 can answer
  // for both sets, since both have the same four keys.
  return Object.hasOwn(ICONS[2].images, action)
}
