/** Films and sounds of a page. Nobody hears them once he has left it. */

/** Frames that the reader has used. */
const used = new Set();

addEventListener('blur', () => {
  const { activeElement } = document;
  if (activeElement instanceof HTMLIFrameElement) used.add(activeElement);
});

/** Who touches only a player causes no event here: then the browser tells no more than that something was touched. */
const isPlayer = frame => frame.allowFullscreen || frame.allow.includes('autoplay');

export function pauseMedia() {
  const isTouched = navigator.userActivation?.hasBeenActive ?? true;
  const pauseIn = page => {
    for (const player of page.querySelectorAll('audio, video')) player.pause();
  };
  pauseIn(document);
  for (const frame of document.querySelectorAll('iframe')) {
    // Scripts have drawn what is in a frame without an address: a new one would stay empty.
    if (frame.contentDocument) pauseIn(frame.contentDocument);
    // Embedded players take no orders, but start anew.
    else if (used.has(frame) || (isTouched && isPlayer(frame))) frame.replaceWith(frame.cloneNode());
  }
  used.clear();
}
