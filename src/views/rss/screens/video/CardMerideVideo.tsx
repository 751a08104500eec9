/** A film of one outside service, whose player takes commands once it is ready. */
import { CardHtml5Video } from './CardHtml5Video'
import { DECLARE_PLAYER, manipulateHTML, playerCall, resizeCall } from './merideDocument'

/**
 * Told to act before its player is ready, a film only logs that there is no video element: none of
 * these commands waits or is repeated.
 */
export class CardMerideVideo extends CardHtml5Video {
  override _getVideoType(): string {
    return 'meride'
  }
  override _getPlayVideoJS(): string {
    return playerCall('play', 'PLAY video', 'PLAY ERROR')
  }
  override _getPauseVideoJS(): string {
    return playerCall('pause', 'PAUSE video', 'PAUSE ERROR')
  }
  override _getExitFullscreenVideoJS(): string {
    return playerCall('webkitExitFullscreen', 'video EXIT FULLSCREEN', 'EXIT FULLSCREEN ERROR')
  }
  override _getResizeJS(): string {
    return resizeCall(this.#size())
  }
  override _manipulateHTML(): string {
    return manipulateHTML(this.props.item.html, this.#size())
  }

  /**
   * Leaves out the strip that something else covers: a page 700 high with 60 covered gives 640.
   * The first markup and later resizing both ask here, so they agree.
   */
  #size(): { width: number; height: number } {
    const { style, covered = 0 } = this.props
    return { ...style, height: style.height - covered }
  }
  override _injectedJavaScriptBeforeContentLoaded(): string {
    return DECLARE_PLAYER
  }
}
