/**
 * Sets a text in newspaper columns that are no higher than the window, in rows that follow each other down the page: nobody
 * has to scroll up again to read on. Runs in a document that has jQuery with its Columnizer.
 */

/** In pixels: what a row has around its columns. */
const ROW_MARGIN = 60;
/** A lower window is none to read in. */
const LOWEST = 150;
/** The last row may be balanced, and its columns then are a little higher than the others'. */
const SPARE = 0.9;

/** As it was before it stood in columns. */
let text;
let windowHeight;
/** The measures for which it was set. */
let shown;

/** The app knows how high the window is: the document is as high as its text. */
export function setColumns(newWindowHeight, columnWidth) {
  windowHeight = newWindowHeight;
  const content = document.getElementById('content');
  if (!text) {
    text = takeText(content);
    const again = () => setColumns(windowHeight, columnWidth);
    addEventListener('resize', again);
    addEventListener('load', again);
  }
  const pictures = [...text.querySelectorAll('img')].filter(({ naturalHeight }) => naturalHeight > 0);
  const look = [content.clientWidth, windowHeight, pictures.length].join();
  if (look === shown || content.clientWidth === 0) return;
  shown = look;
  fillRows(content, windowHeight < LOWEST ? Infinity : windowHeight - ROW_MARGIN, columnWidth);
  window.getLoadedAds();
}

/** Services draw advertisements in frames without an address, which would be empty in another place. */
export function keepDrawnFrames(content) {
  for (const frame of content.querySelectorAll('iframe:not([src], [srcdoc])')) {
    frame.srcdoc = frame.contentDocument?.documentElement.outerHTML ?? '';
  }
}

function takeText(content) {
  const taken = document.createElement('div');
  keepDrawnFrames(content);
  taken.append(...content.childNodes);
  // They have run.
  for (const script of taken.querySelectorAll('script')) script.remove();
  return taken;
}

function fillRows(content, height, width) {
  const count = Math.max(1, Math.round(window.jQuery(content).width() / width));
  content.replaceChildren();
  let rest = text.cloneNode(true);
  while (rest.hasChildNodes()) {
    const row = document.createElement('div');
    row.append(...rest.childNodes);
    content.append(row);
    rest = document.createElement('div');
    const isLast = count === 1 || measure(row, count, height) <= height * count * SPARE;
    const overflow = isLast ? false : { height, id: rest, doneFunc() {} };
    const columnFloat = getComputedStyle(content).direction === 'rtl' ? 'right' : 'left';
    window.jQuery(row).columnize({ width, columnFloat, buildOnce: true, accuracy: 1, overflow });
  }
}

/** What is read at a glance, and so stands in one column. Only tables do so at any height. */
const WHOLE = 'table, ul, ol, dl, pre, blockquote';
/** No column ends with one. */
const TITLES = ':is(h1, h2, h3, h4, h5, h6)';

/** Gives the height of the text in one column, and marks what the Columnizer has to keep together. */
function measure(row, count, height) {
  row.style.width = `${100 / count}%`;
  for (const whole of row.querySelectorAll(WHOLE)) {
    whole.classList.toggle('dontsplit', whole.matches('table') || whole.offsetHeight <= height);
  }
  for (const title of row.querySelectorAll(`:scope > ${TITLES}`)) title.classList.add('dontend');
  const { offsetHeight } = row;
  row.style.width = '';
  return offsetHeight;
}
