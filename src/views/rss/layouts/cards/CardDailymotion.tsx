/** A live stream, played where other cards have their picture. A highlighted one is the player alone. */
import { useEffect, useRef } from 'react'
import type { StyleProp, ViewStyle } from 'react-native'
import { EventRegister } from '../../../../lib/core/EventRegister'
import type { Article } from '../../../../lib/news/content/Article'
import { Css } from '../../../shared/css/Css'
import { CARD_TITLE } from './Card'
import { CardParent } from './CardParent'
import { CardTitle } from './CardPicture'
import { CardHeader, CardSummary } from './CardTexts'
import { IMAGE_HEIGHT } from './cardStyles'
import { DailymotionVideoPlayerComponent, type PlayerHandle } from './DailymotionVideoPlayerComponent'

type CardDailymotionProps = {
  item: Article
  /** Of the player. */
  style?: StyleProp<ViewStyle>
  /** For the player, which does with it what it wants. */
  onPress?: () => void
}

/**
 * Besides picking styles, a key that is not empty makes CardHeader ask headerLook for classes of
 * its own instead of the usual ones.
 */
const KEY = 'dailymotion'

/**
 * onPress stays in props and reaches the player with the spread. CardParent gets none here.
 */
export function CardDailymotion({ item, style, ...props }: CardDailymotionProps) {
  const player = useRef<PlayerHandle>(null)
  // The empty list keeps one listener from mount to unmount, and the cleanup takes it off again.
  // This effect has to stay above the early return for a missing video, or the order of hooks
  // would change between renders.
  useEffect(() => {
    // Reads the ref when the event comes, so it finds the player of that moment, and does nothing
    // while there is none.
    const listener = EventRegister.on('ON_RSS_BASE_SCREEN_BLUR', () => player.current?.pause())
    return () => EventRegister.rm(listener)
  }, [])

  Css.use()
  // The first entry of the gallery is the stream. An empty gallery gives undefined, and then the
  // whole card is left out, texts included.
  const [video] = item.gallery
  if (!video) return null
  const playerProps = {
    ...props,
    video,
    // Goes to the player as its ref. It is a new function at each render, so React calls the old
    // one with null and then the new one with the instance: player.current ends up right.
    onRef: (instance: PlayerHandle | null) => {
      player.current = instance
    },
  }
  // No frame, no texts and no height of 300 here: the size comes from the caller's style.
  if (item.isHighlightedBox) return <DailymotionVideoPlayerComponent {...playerProps} style={style} />
  return (
    <Css classes={['tile', 'tile-card']} cssKey={KEY}>
      <CardParent>
        <DailymotionVideoPlayerComponent
          {...playerProps}
          style={[{ width: '100%', height: IMAGE_HEIGHT }, style]}
        />
        <CardTitle item={item} classes={CARD_TITLE} cssKey={KEY} />
        <CardSummary item={item} cssKey={KEY} />
        <CardHeader item={item} cssKey={KEY} />
      </CardParent>
    </Css>
  )
}
