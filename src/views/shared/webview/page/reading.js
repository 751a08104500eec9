/** Where the reader is in an article, and where it goes on. */

/** Puts each link to another part of the story behind the line that opens its own part. */
export function movePageJumps() {
  for (const jump of document.querySelectorAll('div[data-pjindex]')) {
    const part = parseInt(jump.getAttribute('data-pjindex'), 10);
    if (part > 0) document.querySelector(`#ArtADD${part - 1} + hr`)?.after(jump);
  }
}

export function scrollpageToContinue(pageNumber, artid) {
  const content = { page: pageNumber, xmlId: artid };
  ReactNativeWebView.postMessage(JSON.stringify({ type: 'SCROLL_TO_PAGE', content }));
}

export function art_getJumpId(page, issue, filename, xmlId) {
  window.ReactNativeWebView?.postMessage(JSON.stringify({ type: 'JUMP', page, issue, filename, xmlId }));
}

/** Of the lines between articles: those around authors are ornaments. */
export function getHrsPosition() {
  const content = Array.from(
    document.querySelectorAll('hr:not(.hrbyline)'),
    line => line.getBoundingClientRect().top + scrollY,
  );
  ReactNativeWebView.postMessage(JSON.stringify({ type: 'HRS_POSITION', content }));
}

/** Where the block of this number lies with what belongs to the article, if there is one. In columns it is in sight: -1. */
export function tellArtAddTop(number) {
  const block = document.getElementById(`ArtADD${number}`);
  if (!block) return;
  const content = block.matches('.extrasOnTop') ? -1 : block.getBoundingClientRect().top + scrollY;
  ReactNativeWebView.postMessage(JSON.stringify({ type: 'ART_ADD_TOP', content }));
}

export function tellLastColumnPress() {
  ReactNativeWebView.postMessage(JSON.stringify({ type: 'LAST_COLUMN_PRESS' }));
}

export function readInnerText() {
  const { body } = document;
  const text = body?.innerText ?? '';
  // Under another screen nothing is laid out: there `innerText` knows no lines, and has the scripts in it.
  const content = text !== '' && text === body.textContent ? textOf(body.innerHTML) : text;
  return { content, type: 'INNER_TEXT' };
}

function textOf(markup) {
  const { body } = new DOMParser().parseFromString(markup, 'text/html');
  for (const part of body.querySelectorAll('script, style, noscript, .advp')) part.remove();
  const ends = 'p, div, h1, h2, h3, h4, h5, h6, li, tr, br, hr, blockquote, figcaption';
  for (const part of body.querySelectorAll(ends)) part.after('\n');
  return body.textContent;
}

/** A finger that moves keeps pressing, and so does one that the browser takes away to select a text. */
export function watchLongPress() {
  let timer;
  const end = () => clearTimeout(timer);
  const begin = () => {
    end();
    timer = setTimeout(() => ReactNativeWebView.postMessage(JSON.stringify({ type: 'LONG_PRESS' })), 500);
  };
  for (const name of ['touchstart', 'mousedown']) document.body.addEventListener(name, begin);
  for (const name of ['touchend', 'mouseup']) document.body.addEventListener(name, end);
}

/** Paragraphs get their number, what they hold that number, a point and its own. */
export function numberParagraphs() {
  document.querySelectorAll('#slideArt p').forEach((paragraph, index) => {
    paragraph.setAttribute('positionid', index);
    [...paragraph.children].forEach((child, place) => {
      child.setAttribute('positionid', `${index}.${place}`);
    });
  });
}

/** Looks in the middle of the first column. Between paragraphs the next one counts. */
export function getPositionId(x, y) {
  const text = document.getElementById('slideArt');
  const { columnCount, direction } = getComputedStyle(document.querySelector('.article_body0') ?? text);
  const middle = text.offsetWidth / (2 * (parseInt(columnCount, 10) || 1));
  const offset = direction === 'rtl' ? text.offsetWidth - middle : middle;
  let positionId;
  for (let below = 0; below < 200 && positionId === undefined; below += 8) {
    const found = document.elementFromPoint(x + offset, y + below);
    positionId = found?.closest('[positionid]')?.getAttribute('positionid');
  }
  window.lastPositionId = positionId ?? window.lastPositionId;
  if (window.lastPositionId === undefined) return;
  const content = { positionId: window.lastPositionId };
  ReactNativeWebView.postMessage(JSON.stringify({ type: 'GET_POSITION_ID', content }));
}
