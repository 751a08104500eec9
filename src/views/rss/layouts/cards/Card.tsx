/** An item as a card: picture, title, the whole summary, date and category. */
import { memo } from 'react'
import { StyleSheet, View } from 'react-native'
import type { Article } from '../../../../lib/news/content/Article'
import { Css } from '../../../shared/css/Css'
import { IconGallery } from '../header/IconGallery'
import { CardParent } from './CardParent'
import { CardPicture, CardTitle, hasTitleOnPicture } from './CardPicture'
import { CardHeader, CardSummary } from './CardTexts'

/**
 * The half box, the edition and the schedule entry take these props too, so a change here reaches
 * each of them.
 */
export type CardProps = { item: Article; onPress?: () => void }

/**
 * Used for the title over the picture and for the one beneath it, so that a title is styled by the
 * same classes wherever it stands.
 */
export const CARD_TITLE = ['tile-title', 'card-title', 'tile-card-title']
const IMAGE = ['tile-card-image-blur']

/**
 * memo compares item and onPress by reference: a caller that makes a new onPress at each render
 * makes the card render again too.
 */
export const Card = memo(({ item, onPress }: CardProps) => {
  Css.use()
  return (
    <Css classes={['tile', 'tile-card']}>
      <CardParent onPress={onPress}>
        <CardPicture item={item} imageClasses={IMAGE} titleClasses={CARD_TITLE}>
          <Css classes={['tile-card-icons-parent']}>
            <View style={styles.icons}>
              <IconGallery inline item={item} />
            </View>
          </Css>
        </CardPicture>
        {item.title !== '' && !hasTitleOnPicture(item) && <CardTitle item={item} classes={CARD_TITLE} />}
        <CardSummary item={item} />
        <CardHeader item={item} />
      </CardParent>
    </Css>
  )
})

/**
 * Taken out of the flow, so the icons add no height to the picture. They are children of
 * CardPicture and go away with it when it renders nothing.
 */
const styles = StyleSheet.create({ icons: { position: 'absolute', top: 5, end: 0 } })
