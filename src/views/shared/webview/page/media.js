/** Films and sounds of a page. Nobody hears them once he has left it. */

/** Embedded players that the reader has used. They take no orders, but start anew. */
const used = new Set();

addEventListener('blur', () => {
  const { activeElement } = document;
  if (activeElement instanceof HTMLIFrameElement) used.add(activeElement);
});

export function pauseMedia() {
  for (const player of document.querySelectorAll('audio, video')) player.pause();
  for (const frame of used) frame.replaceWith(frame.cloneNode());
  used.clear();
}
