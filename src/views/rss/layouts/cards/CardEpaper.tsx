/** An issue of the printed edition as a card. */
import { memo } from 'react'
import { Css } from '../../../shared/css/Css'
import type { CardProps } from './Card'
import { CardParent } from './CardParent'
import { CardPicture, CardTitle, hasTitleOnPicture } from './CardPicture'

const TITLE = ['card-title', 'tile-card-title', 'tile-card-title-epaper']
const IMAGE = ['title-image', 'tile-card-image', 'tile-card-image-epaper']

/**
 * An issue without a picture still shows its title, since hasTitleOnPicture is false then. The two
 * conditions exclude each other, so the title does not come twice.
 */
export const CardEpaper = memo(({ item, onPress }: CardProps) => {
  Css.use()
  return (
    <Css classes={['tile-epaper', 'tile-card-epaper']}>
      <CardParent onPress={onPress}>
        <CardPicture item={item} imageClasses={IMAGE} titleClasses={TITLE} />
        {!hasTitleOnPicture(item) && <CardTitle item={item} classes={TITLE} />}
      </CardParent>
    </Css>
  )
})
