/** Keeps what the reader looks at in its place, whatever becomes of the lines above it. */

/** In pixels: from the edge where lines begin, and below the place, where a line is cut or there is none. */
const INDENT = 40;
const BELOW = [8, 24, 40];

let kept;

/** Remembers which line stands at this height of the page. The reader is above the text when it isn't more than 0. */
export function keepPlace(top) {
  const content = document.getElementById('content') ?? document.body;
  const x = getComputedStyle(content).direction === 'rtl' ? innerWidth - INDENT : INDENT;
  const found = BELOW.map(distance => lineAt(x, top + distance) ?? elementAt(x, top + distance, content));
  const anchor = found.find(Boolean) ?? content;
  const { top: from, height } = boxOf(anchor);
  kept = top > 0 ? { anchor, part: (top - from) / (height || 1) } : undefined;
}

/** What is torn between two columns is where it begins: the box around all of it reaches up to the top of the second one. */
const boxOf = part =>
  [...part.getClientRects()].find(({ height }) => height > 0) ?? part.getBoundingClientRect();

/** Its first letter there, as a range. */
function lineAt(x, y) {
  const { offsetNode: node, offset } = document.caretPositionFromPoint?.(x, y) ?? {};
  if (node?.nodeType !== Node.TEXT_NODE || !node.data.trim()) return undefined;
  const range = document.createRange();
  const start = Math.min(offset, node.length - 1);
  range.setStart(node, start);
  range.setEnd(node, start + 1);
  const { top, bottom } = range.getBoundingClientRect();
  return top <= y && y <= bottom ? range : undefined;
}

function elementAt(x, y, content) {
  const element = document.elementFromPoint(x, y);
  return element !== content && content.contains(element) && element.childElementCount === 0
    ? element
    : undefined;
}

/** A story opens at this part of it, unless the reader comes back to another place. */
export function beginAt(line) {
  kept ??= { anchor: line, part: 0 };
  tellPlace();
}

/** Paragraphs have their numbers from `numberParagraphs`. Without one of this number the text begins at its top. */
export function goToPositionId(positionId) {
  const anchor = document.querySelector(`[positionid="${CSS.escape(positionId)}"]`);
  kept = { anchor: anchor ?? document.getElementById('content'), part: 0 };
  tellPlace();
}

/** Where it is now. */
export function tellPlace() {
  if (!kept) return;
  const { top, height } = boxOf(kept.anchor);
  ReactNativeWebView.postMessage(JSON.stringify({ type: 'PLACE', content: top + kept.part * height }));
}

/** Tells it each time that the text has got another size. */
export function watchPlace() {
  new ResizeObserver(tellPlace).observe(document.getElementById('content'));
}
