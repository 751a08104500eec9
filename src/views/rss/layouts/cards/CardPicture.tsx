/** The picture of a card, with the title over it where the paper wants it so. */
import type { ReactNode } from 'react'
import { View } from 'react-native'
import { LinearGradient } from '../../../../host/gradient/LinearGradient'
import { getRssIndex } from '../../../../lib/core/Services'
import type { Article } from '../../../../lib/news/content/Article'
import type { ClassList } from '../../../../lib/style/Look'
import { PressTitle } from '../../../shared/buttons/PressArea'
import { Css } from '../../../shared/css/Css'
import { FontText } from '../../../shared/css/FontText'
import { BlurImage } from '../pictures/BlurImage'
import { FONT_SIZE } from '../rssBaseStyle'
import { BARE_GROUND, SHADE } from '../tiles/overPicture'
import { cardStyles, IMAGE_HEIGHT } from './cardStyles'

/**
 * The children are drawn last, over the picture, the shade and the title.
 */
type CardPictureProps = {
  item: Article
  imageClasses: ClassList
  titleClasses: ClassList
  children?: ReactNode
}

/**
 * An item without an action shows its picture: the optional call gives undefined, which the
 * negation turns into true. An empty image text means that there is none.
 */
const hasPicture = ({ image, action }: Article) => image !== '' && !action?.hasPropertyHideImageInCardMode()

/** Without a picture the title stands where others have it. */
export const hasTitleOnPicture = (item: Article): boolean =>
  hasPicture(item) && (item.action?.hasPropertyTitleOnImageInCardMode() ?? false)

export function CardPicture({ item, imageClasses, titleClasses, children }: CardPictureProps) {
  // The children are left out as well, not just the image. The caller then has to show the title
  // itself, which hasTitleOnPicture tells it by being false.
  if (!hasPicture(item)) return null
  // Decides on the ground behind the picture, the shade and the title together. The shade comes
  // before the title in the tree, so that it lies under the letters and over the picture.
  const hasTitle = hasTitleOnPicture(item)
  // A limit of 3 cuts the title after three lines. With 0, or with nothing set, numberOfLines
  // becomes undefined and the title may run as long as it needs.
  const { gridTitleMaxLines = 0 } = getRssIndex()
  return (
    <View style={hasTitle && { backgroundColor: BARE_GROUND }}>
      <Css classes={imageClasses}>
        <BlurImage image={item.image} height={IMAGE_HEIGHT} style={cardStyles.image} />
      </Css>
      {hasTitle && (
        <>
          <LinearGradient colors={SHADE} style={cardStyles.gradient} />
          <PressTitle style={{ position: 'absolute', bottom: 0, start: 0, end: 0 }}>
            <Css classes={titleClasses}>
              <FontText
                type="medium"
                numberOfLines={gridTitleMaxLines > 0 ? gridTitleMaxLines : undefined}
                style={[cardStyles.titleOverImage, { fontSize: FONT_SIZE.TITLE }]}
              >
                {item.title}
              </FontText>
            </Css>
          </PressTitle>
        </>
      )}
      {children}
    </View>
  )
}

/** Beneath the picture. */
export function CardTitle({ item, classes, cssKey }: { item: Article; classes: ClassList; cssKey?: string }) {
  // Has no limit of lines and no check of its own: it shows whatever title it gets, even where the
  // picture has it already. The callers that use CardPicture ask hasTitleOnPicture first. The font
  // size is set inline at render, after the shared style.
  return (
    <PressTitle>
      <Css classes={classes} cssKey={cssKey}>
        <FontText type="medium" style={[cardStyles.title, { fontSize: FONT_SIZE.TITLE }]}>
          {item.title}
        </FontText>
      </Css>
    </PressTitle>
  )
}
