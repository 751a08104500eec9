/** A film of one outside service, whose player takes commands once it is ready. */
import { CardHtml5Video } from './CardHtml5Video'
import { DECLARE_PLAYER, manipulateHTML, playerCall } from './merideDocument'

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
  override _manipulateHTML(): string {
    const { item, style, covered = 0 } = this.props
    return manipulateHTML(item.html, { ...style, height: style.height - covered })
  }
  override _injectedJavaScriptBeforeContentLoaded(): string {
    return DECLARE_PLAYER
  }
}
