/** The pictures that explain the news to somebody who opens them for the first time. */
import { useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { getRssIndex, strings } from '../../../lib/core/Services'
import { NavigationService } from '../../../lib/navigation/NavigationService'
import { colors } from '../../../lib/utils/colors'
import { DeviceUtils } from '../../../lib/utils/DeviceUtils'
import { VelmoraButton } from '../../shared/buttons/VelmoraButton'
import { FontText } from '../../shared/css/FontText'
import { ImageComponent } from '../../shared/image/ImageComponent'
import { ViewPager } from '../../shared/pager/ViewPager'
import { ProgressCircle } from '../../shared/progress/ProgressCircle'
import {
  getNavigationParams,
  NavigationBaseScreen,
  type ScreenProps,
} from '../../shared/screen/NavigationBaseScreen'

/**
 * `navigation` and `route` are taken out of the base props and declared anew as optional:
 * `_onSkipPress` calls `goBack`, and has to cope with a missing `navigation`.
 */
type TutorialScreenProps = Omit<ScreenProps, 'navigation' | 'route'> & {
  navigation?: ScreenProps['navigation'] & { goBack(): void }
  /** `goBack`: to the settings, which have opened it. */
  route?: { params?: { goBack?: boolean } }
}

export class TutorialScreen extends NavigationBaseScreen<TutorialScreenProps, { marginTop: number }> {
  /**
   * Read once per instance, so tracking, mounting and rendering all decide by the same list, even
   * if the index changes meanwhile.
   */
  readonly #urls = getRssIndex().tutorials

  constructor(props: TutorialScreenProps) {
    super(props, { marginTop: DeviceUtils.getSafeAreaInsets().top })
  }

  override getTag(): string {
    return 'Feedora Tutorial'
  }

  /** Without pictures nobody sees it. */
  override trackScreen(): void {
    if (this.#urls.length > 0) super.trackScreen()
  }

  override componentDidMount(): void {
    super.componentDidMount()
    // With nothing to show, the screen leaves by the same way as the skip button. Until that has
    // happened `render` gives null, so no empty pager flashes up.
    if (this.#urls.length === 0) this._onSkipPress()
  }

  override orientationListener(orientation: string): void {
    super.orientationListener(orientation)
    // Turning the device can move a notch from the top to the side, which changes the top inset.
    // It is kept in the state so that the new value also redraws the screen.
    this.setState({ marginTop: DeviceUtils.getSafeAreaInsets().top })
  }

  /**
   * An arrow function in a field, because the button gets it without its object and `this` must
   * still be the screen. Opened from the settings with `goBack: true`, it returns there; without
   * that parameter, `DrawerNavigator` takes over.
   */
  readonly _onSkipPress = (): void => {
    const { navigation } = this.props
    if (getNavigationParams(this.props).goBack) navigation?.goBack()
    else NavigationService.default.reset(navigation, 'DrawerNavigator')
  }

  override render() {
    if (this.#urls.length === 0) return null
    const { supportColor, actionBarBackgroundColor } = getRssIndex()
    return (
      <View style={[styles.screen, { marginTop: this.state.marginTop }]}>
        <ViewPager
          data={this.#urls}
          renderPage={renderPicture}
          showIndicators
          indicatorsActiveColor={supportColor}
          indicatorsColor={actionBarBackgroundColor}
        />
        <VelmoraButton onPress={this._onSkipPress} style={styles.skip}>
          <FontText style={styles.skipText}>{strings('btn_skip')}</FontText>
        </VelmoraButton>
      </View>
    )
  }
}

/** The pager goes back to its first page when it gets another function. */
function renderPicture(url: string) {
  // Defined outside the class, it stays the same function through every render, so a new
  // `marginTop` after a rotation doesn't throw the reader back to the first picture.
  return <TutorialPicture url={url} />
}

/**
 * Each page keeps its own loading state: a picture that is done loses its spinner while its
 * neighbours may still show theirs, and the screen itself isn't drawn again.
 */
function TutorialPicture({ url }: { url: string }) {
  const [isLoading, setLoading] = useState(true)
  return (
    <View style={styles.page}>
      <ImageComponent
        source={url}
        resizeMode="contain"
        style={styles.page}
        onLoadEnd={() => setLoading(false)}
      />
      {isLoading && (
        <View style={StyleSheet.absoluteFill}>
          <ProgressCircle spinnerColor={getRssIndex().actionBarBackgroundColor} />
        </View>
      )}
    </View>
  )
}

/**
 * `skip` is positioned absolutely, so the button lies over the picture and takes no room from the
 * pager. `end` puts it on the right, or on the left in languages written from right to left.
 */
const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: colors.black },
  page: { flex: 1, backgroundColor: colors.black },
  skip: { position: 'absolute', bottom: 0, end: 0 },
  skipText: {
    color: colors.white,
    fontSize: 20,
    padding: 10,
    textShadowColor: colors.textShadow,
    textShadowOffset: { width: -1, height: 1 },
    textShadowRadius: 10,
  },
})
