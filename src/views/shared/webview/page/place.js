/** Keeps what the reader looks at in its place, whatever becomes of the lines above it. */

/** In pixels below the place, where there is none between two paragraphs. */
const NEARBY = [0, 10, 20];

let kept;

/** Remembers what stands at this height of the page. The reader is above the text when it isn't more than 0. */
export function keepPlace(top) {
  const content = document.getElementById('content') ?? document.body;
  const below = NEARBY.map(distance => document.elementFromPoint(innerWidth / 2, top + distance));
  const element = below.find(found => found && found !== content && content.contains(found)) ?? content;
  kept = top > 0 ? { content, part: partOf(content, top), element, place: partOf(element, top) } : undefined;
}

/** Tells the app where it is now, each time that the text has got another size. */
export function watchPlace() {
  const tell = () => {
    if (!kept) return;
    const { content, part, element, place } = kept;
    // A text in columns is set anew, with other elements.
    const top = element.isConnected ? topOf(element, place) : topOf(content, part);
    ReactNativeWebView.postMessage(JSON.stringify({ type: 'PLACE', content: top }));
  };
  new ResizeObserver(tell).observe(document.getElementById('content'));
}

function partOf(element, top) {
  const box = element.getBoundingClientRect();
  return (top - box.top) / (box.height || 1);
}

function topOf(element, part) {
  const { top, height } = element.getBoundingClientRect();
  return top + part * height;
}
