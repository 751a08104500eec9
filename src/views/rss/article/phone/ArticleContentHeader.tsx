/** The picture or the film above an article, with its caption and the way to the other pictures. */
import { Component } from 'react'
import { StyleSheet, View } from 'react-native'
import { getRssIndex } from '../../../../lib/core/Services'
import type { Article } from '../../../../lib/news/content/Article'
import { RssParser } from '../../../../lib/news/content/RssParser'
import { colors } from '../../../../lib/utils/colors'
import { Css } from '../../../shared/css/Css'
import { FontText } from '../../../shared/css/FontText'
import {
  DailymotionVideoPlayerComponent,
  type PlayerHandle,
} from '../../layouts/cards/DailymotionVideoPlayerComponent'
import { IconGallery, PositionType } from '../../layouts/header/IconGallery'
import { BlurImage } from '../../layouts/pictures/BlurImage'
import { articleGround } from '../articleGround'

type HeaderProps = {
  item: Article
  height: number
  /** At the start only. */
  isCurrentPage: boolean
  /**
   * These three belong to the picture; with a film none of them is called.
   */
  onRendered?: () => void
  onImagePress?: () => void
  onImageError?: () => void
}

/**
 * Shows a film if the gallery has one, else the item's picture, else bare ground, with caption and
 * badge on top. Whether the article is being read is copied from the props once and then changed
 * through updateActive, so a later value of isCurrentPage has no effect.
 */
export class ArticleContentHeader extends Component<HeaderProps, { isActive: boolean }> {
  override state = { isActive: this.props.isCurrentPage }
  /**
   * Null while no film is on the screen, so that pause then does nothing.
   */
  #player: PlayerHandle | null = null

  pause(): void {
    this.#player?.pause()
  }

  readonly #takePlayer = (player: PlayerHandle | null) => {
    this.#player = player
  }

  /** Only the article that is read has a film. */
  updateActive(isActive: boolean): void {
    // Turning inactive takes the player out of the view, so its film doesn't stay behind a page
    // that was left; the same value again would cost a render for nothing.
    if (isActive !== this.state.isActive) this.setState({ isActive })
  }

  override render() {
    const { item, height, ...events } = this.props
    const [first] = item.gallery
    const hasVideo = RssParser.galleryHasDailymotionVideo(item.gallery)
    // A film goes before a picture: with both, hasImage is false, and an article that isn't being
    // read shows neither.
    const hasImage = !hasVideo && item.image !== ''
    const backgroundColor = articleGround()
    return (
      <Css classes={['article-header']}>
        <View style={[styles.full, { backgroundColor }]}>
          <Css classes={['article-header-no-image']}>
            <View style={styles.full}>
              {hasVideo && first && this.state.isActive && (
                <View style={{ height }}>
                  <DailymotionVideoPlayerComponent
                    video={first}
                    onRef={this.#takePlayer}
                    style={styles.video}
                  />
                </View>
              )}
              {hasImage && (
                <Css classes={['article-header-image']}>
                  <BlurImage
                    image={item.image}
                    height={height}
                    onRendered={events.onRendered}
                    onImagePress={events.onImagePress}
                    onImageError={events.onImageError}
                  />
                </Css>
              )}
              <ArticleHeaderOverlay item={item} hasImage={hasImage} hasVideo={hasVideo} />
            </View>
          </Css>
        </View>
      </Css>
    )
  }
}

type OverlayProps = { item: Article; hasImage: boolean; hasVideo: boolean }

/**
 * Lies over the picture or film. The caption lets touches through to what is beneath it, so a
 * press there still reaches the picture.
 */
function ArticleHeaderOverlay({ item, hasImage, hasVideo }: OverlayProps) {
  // The first caption that isn't empty, so a picture without one doesn't leave the band out.
  const caption = item.gallery.find(({ caption }) => caption)?.caption
  // Without a picture or film behind it, the band takes the paper's supportColor.
  const backgroundColor = hasImage || hasVideo ? colors.transparent600 : getRssIndex().supportColor
  // One film alone leaves no other pictures to lead to. A film with two pictures, a gallery of
  // three, keeps the badge.
  const isOnlyVideo = hasVideo && item.gallery.length === 1
  return (
    <>
      {!!caption && (
        <Css classes={['article-header-image-description']}>
          <View pointerEvents="none" style={[styles.description, { backgroundColor }]}>
            <Css classes={['article-header-image-caption']}>
              <FontText numberOfLines={2} style={styles.caption}>
                {caption}
              </FontText>
            </Css>
          </View>
        </Css>
      )}
      {!isOnlyVideo && (
        <Css classes={['article-fixed-header']}>
          <View style={styles.badge}>
            <IconGallery item={item} position={PositionType.article} inline parentStyle={styles.badgeIcon} />
          </View>
        </Css>
      )}
    </>
  )
}

const BADGE = 40

/**
 * The caption and the badge are taken out of the flow, so they change no height; start and end
 * swap sides in layouts from right to left.
 */
const styles = StyleSheet.create({
  full: { flex: 1 },
  video: { width: '100%', height: '100%' },
  description: {
    position: 'absolute',
    bottom: 0,
    start: 0,
    end: 0,
    paddingVertical: 6,
    paddingHorizontal: 20,
  },
  caption: { color: colors.white },
  badge: { position: 'absolute', top: 0, end: 0, margin: 2 },
  badgeIcon: { width: BADGE, height: BADGE },
})
