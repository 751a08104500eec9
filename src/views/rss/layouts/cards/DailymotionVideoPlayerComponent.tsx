/** Plays a film of that service, where the app has its player. */
import type { ComponentType, Ref } from 'react'
import type { StyleProp, ViewStyle } from 'react-native'
import { CmpUtils } from '../../../../lib/consent/CmpUtils'
import type { GalleryItem } from '../../../../lib/store/model/GalleryItem'
import { OptionalPackages } from '../../../../lib/utils/OptionalPackages'
import { Css } from '../../../shared/css/Css'

/**
 * All that the app asks of a running player. CardDailymotion calls it when its screen loses the
 * view.
 */
export type PlayerHandle = { pause(): void }

type VideoPlayerProps = {
  video: GalleryItem
  /** Gets nothing when the player goes. */
  onRef?: (player: PlayerHandle | null) => void
  /** Of the circle that it shows while it loads. */
  progressColor?: string
  style?: StyleProp<ViewStyle>
}

/**
 * What the player itself takes: the video is turned into playerData and onRef into ref, the other
 * props stay as they are.
 */
type Player = ComponentType<
  Omit<VideoPlayerProps, 'video' | 'onRef'> & {
    /**
     * Holds the address under "playlist" when the action is "dailymotionPlaylist", and under
     * "video" for any other action.
     */
    playerData: Record<string, unknown>
    ref?: Ref<PlayerHandle>
  }
>

/**
 * The default colour is worked out at each render that gets none. Whatever else the caller spreads
 * in, such as onPress, goes on to the player unchanged.
 */
export function DailymotionVideoPlayerComponent({
  video: { url, action, playerId },
  onRef,
  progressColor = Css.getDefaultForegroundColor(),
  ...props
}: VideoPlayerProps) {
  // The cast is a promise to the compiler and checks nothing at run time. Without the player or
  // without a playerId nothing is drawn, while a card around it keeps its texts.
  const Player = OptionalPackages.getDailymotionVideoPlayer().Player as Player | undefined
  if (!Player || !playerId) return null
  // A colour from the style class wins over progressColor: with blue in the class and red in the
  // prop the circle is blue.
  const { color } = Css.getStyleObjByCssClasses(['progress-circle'], { cssKey: 'dailymotion' })
  return (
    <Player
      {...props}
      ref={onRef}
      progressColor={(color as string | undefined) ?? progressColor}
      playerData={{
        playerId,
        allowIDFA: CmpUtils.isAdTrackingAllowed(),
        [action === 'dailymotionPlaylist' ? 'playlist' : 'video']: url,
      }}
    />
  )
}
