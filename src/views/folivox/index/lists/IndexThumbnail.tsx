/** The small picture of a page beside its rows. */
import { View } from 'react-native'
import { FolivoxUtils } from '../../../../lib/store/FolivoxUtils'
import type { Page } from '../../../../lib/store/model/Page'
import { DeviceUtils } from '../../../../lib/utils/DeviceUtils'
import { PlatformUtils } from '../../../../lib/utils/PlatformUtils'
import { VelmoraButton } from '../../../shared/buttons/VelmoraButton'
import { Css } from '../../../shared/css/Css'
import { styles } from '../../../shared/css/indexList'
import { FolivoxScalableImage, type FolivoxScalableImageProps } from './FolivoxScalableImage'
import { getPageText } from './itemTexts'

type IndexThumbnailProps = {
  page?: Page
  showThumbnail: boolean
  downloadImageMethod?: FolivoxScalableImageProps['onDownload']
  onPress: (page: Page) => void
  fullscreen?: boolean
  accessibilityEnabled?: boolean
  carModeEnabled?: boolean
}

/**
 * Shows a page's picture, which can be pressed only outside the accessibility and car modes. The
 * press hands back the page itself, and IndexBase passes it on with -1 in place of a row number.
 */
export function IndexThumbnail({
  page,
  showThumbnail,
  downloadImageMethod,
  onPress,
  fullscreen = false,
  accessibilityEnabled,
  carModeEnabled,
}: IndexThumbnailProps) {
  // The group of accessibility rows at the head of a list begins with no page, so it ends here and
  // gets no left column at all.
  if (!page || !showThumbnail) return null
  // A height from the style classes wins over the computed one. It is taken out of the style
  // because the image wants it as a number: '120' would become 120, but a percentage would become
  // NaN.
  const { height = thumbnailHeight(fullscreen), ...style } = Css.getStyleByCssClasses([
    'folivox-index-item-image',
    `folivox-index-item-image-${fullscreen ? 'fullscreen' : 'spit-screen'}`,
  ])
  const image = (
    <FolivoxScalableImage
      page={page}
      height={Number(height)}
      color={FolivoxUtils.getSpinnerColor()}
      style={[styles.secondLevelImage, style]}
      onDownload={downloadImageMethod}
    />
  )
  const label = getPageText(page)
  return (
    <Css classes={['folivox-index-item-left']}>
      {accessibilityEnabled || carModeEnabled ? (
        <View accessibilityLabel={label} style={styles.secondLevelTouchable}>
          {image}
        </View>
      ) : (
        <VelmoraButton
          accessibilityLabel={label}
          style={styles.secondLevelTouchable}
          onPress={() => onPress(page)}
        >
          {image}
        </VelmoraButton>
      )}
    </Css>
  )
}

const LARGE = 256

/**
 * On a tablet the height is 256 only when fullscreen in landscape, otherwise 156. Elsewhere
 * fullscreen plays no part: 90 in portrait, 256 in landscape.
 */
function thumbnailHeight(fullscreen: boolean): number {
  const isPortrait = DeviceUtils.isPortrait()
  if (PlatformUtils.isTablet()) return fullscreen && !isPortrait ? LARGE : 156
  return isPortrait ? 90 : LARGE
}
