/** Rewrites the markup of a film so that its player fits the card, starts silently, and tells the card what it does. */
import { PlatformUtils } from '../../../../lib/utils/PlatformUtils'

type Size = { width?: number; height?: number }

/** The call that the service has papers embed. */
const EMBED = /Meride.initEmbed\(\{ embedID: (\d+), .*? \}\);/

export function hasMerideEmbed(html: string): boolean {
  return /Meride.initEmbed\(\{ .*? \}\);/.test(html)
}

export function manipulateHTML(html: string, { width, height }: Size): string {
  const dataWidth = PlatformUtils.isTablet() && width ? `data-width="${width}"` : ''
  return html
    .replace(/data-height="\d*"/g, old => (height ? `data-height="${height}"` : old))
    .replace(/data-width="\d*"/g, dataWidth)
    .replace(EMBED, (_, id: string) => embedOf(id))
}

/** Browsers start only silent films by themselves. The player itself can have stayed away. */
function embedOf(id: string): string {
  const options = { embedID: Number(id), type: 'html5', muted: true, enableFullscreen: PlatformUtils.isIOS() }
  return `if (typeof Meride === 'undefined') ReactNativeWebView.postMessage('{"type":"VIDEO_ERROR"}');
Meride.initEmbed(${JSON.stringify(options)});
(function (player, events) {
  function post(message) {
    window.ReactNativeWebView.postMessage(JSON.stringify(message));
  }
  function tell(event, type) {
    player.addEventListener(event, function () { post({ type: type }); });
  }
  player.addEventListener(events.READY, function (event) {
    videoElement = event.detail.player;
    post({ type: 'VIDEO_READY' });
  });
  player.addEventListener(events.ERROR, function (event) {
    post({ type: 'VIDEO_ERROR', message: event.detail.error });
  });
  tell(events.PLAY, 'VIDEO_STARTED');
  tell(events.PAUSE, 'VIDEO_PAUSED');
  tell(events.ENDED, 'VIDEO_ENDED');
  tell(events.ENTER_FULLSCREEN, 'VIDEO_ENTER_FULLSCREEN');
  tell(events.EXIT_FULLSCREEN, 'VIDEO_EXIT_FULLSCREEN');
})(Meride.getPlayer({ embedID: ${Number(id)} }), Meride.EventType);`
}

/** Of the player, once it is ready. */
export const DECLARE_PLAYER = 'var videoElement;'

export const playerCall = (method: string, done: string, failed: string): string =>
  `if (videoElement) { videoElement.${method}(); console.log('${done}'); }
   else console.log('${failed}: no video element');`

/** Gives the player the height of its page, and on tablets the width: whatever is as large as its box was. */
export const resizeCall = ({ width, height }: Required<Size>): string => `
  var size = ${JSON.stringify(PlatformUtils.isTablet() ? { height, width } : { height })};
  document.querySelectorAll('[data-height]').forEach(function (box) {
    var parts = [box].concat(Array.prototype.slice.call(box.querySelectorAll('*')));
    Object.keys(size).forEach(function (side) {
      var before = box.dataset[side];
      parts.forEach(function (part) {
        if (part.style[side] === before + 'px') part.style[side] = size[side] + 'px';
        if (part.getAttribute(side) === before) part.setAttribute(side, size[side]);
      });
      box.dataset[side] = size[side];
    });
  });`
