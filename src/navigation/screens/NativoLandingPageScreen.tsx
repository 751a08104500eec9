/** A sponsored article. The service that sells it draws its content, where the build has that service. */
import type { ReactNode } from 'react'
import { Image, StyleSheet, View } from 'react-native'
import { strings } from '../../lib/core/Services'
import { NavigationService } from '../../lib/navigation/NavigationService'
import { OptionalPackages } from '../../lib/utils/OptionalPackages'
import { FontText } from '../../views/shared/css/FontText'
import {
  getNavigationParams,
  NavigationBaseScreen,
  type ScreenProps,
} from '../../views/shared/screen/NavigationBaseScreen'
import { VelmoraScrollView } from '../../views/shared/scroll/VelmoraScrollView'

type NativoParams = {
  /** These three lead the service to its content. */
  index: number
  sectionUrl: string
  containerHash: string
  /**
   * This and the two below are drawn by the screen itself, above the content of the service.
   */
  adTitle: string
  adAuthorName: string
  adAuthorImgUrl: string
}

/** Until the content tells its own. */
const FIRST_HEIGHT = 700

/**
 * The content lies inside a scroll view and can't find its height alone. It is drawn at
 * FIRST_HEIGHT, reports its real height through onFinishLoading, and the new state draws it again
 * at that size: 700 first, then 1850, say, if that is what it tells.
 */
export class NativoLandingPageScreen extends NavigationBaseScreen<
  ScreenProps<NativoParams>,
  { height: number }
> {
  constructor(props: ScreenProps<NativoParams>) {
    super(props, { height: FIRST_HEIGHT })
  }

  override getTag(): string {
    return 'Nativo Ads Landing Page'
  }

  /**
   * Links leave the sponsored content and open in the WebScreen of the main navigator, not inside
   * the block.
   */
  readonly onLink = ({ url }: { url: string }): void => {
    NavigationService.main.navigate('WebScreen', { url })
  }

  readonly onFinishLoading = ({ contentHeight, error }: { contentHeight: number; error?: unknown }): void => {
    // After an error contentHeight isn't used, and the block stays as high as it was.
    if (!error) this.setState({ height: contentHeight })
  }

  override render(): ReactNode {
    // Asked at each drawing, since the package is optional. Without its component the screen is
    // empty, and not even the title is drawn.
    const { NativoWebContent } = OptionalPackages.getNativoAds()
    if (!NativoWebContent) return null
    const { index, sectionUrl, containerHash, adTitle, adAuthorName, adAuthorImgUrl } =
      getNavigationParams<NativoParams>(this.props)
    return (
      <VelmoraScrollView>
        <FontText type="bold">{strings('sponsored_content')}</FontText>
        {adTitle && <FontText style={styles.title}>{adTitle}</FontText>}
        {(adAuthorImgUrl || adAuthorName) && (
          <View style={styles.author}>
            {adAuthorImgUrl && (
              <Image source={{ uri: adAuthorImgUrl }} resizeMode="contain" style={styles.picture} />
            )}
            {adAuthorName && <FontText style={styles.name}>{adAuthorName}</FontText>}
          </View>
        )}
        <NativoWebContent
          style={{ height: this.state.height }}
          index={index}
          sectionUrl={sectionUrl}
          containerHash={containerHash}
          onClickExternalLink={this.onLink}
          onFinishLoading={this.onFinishLoading}
        />
      </VelmoraScrollView>
    )
  }
}

/**
 * The author's row is as high as the picture in it, 50 each, so the picture fills it and the name
 * is centred beside it.
 */
const styles = StyleSheet.create({
  title: { fontSize: 30, margin: 10 },
  author: { height: 50, flexDirection: 'row', alignItems: 'center', justifyContent: 'flex-start' },
  picture: { width: 50, height: 50 },
  name: { fontSize: 18 },
})
