/**
 * Newspaper columns are the browser's own. What it can't do by itself is done here, without moving a frame, which would load
 * anew. Runs in the article's document, with the constant BASE_COLUMN_WIDTH.
 */

const bodies = () => [...document.querySelectorAll('.article_body')];
const isLong = body => body.matches('.column[data-length="long"]');

/** Once, at the end of the text. It opens at this part of the story. */
export function setColumnizer(part) {
  placeParts();
  layOut();
  const line = document.querySelectorAll('#slideArt > hr')[part - 1];
  if (line) pageLibrary.beginAt(line);
  pageLibrary.watchColumns(bodies(), layOut);
  // It tells how high the view is.
  new MutationObserver(layOut).observe(document.documentElement, { attributeFilter: ['style'] });
}

/** For another size of letters or of the screen. */
export function switchColumns(isOn) {
  for (const body of bodies()) body.classList.toggle('column', isOn);
  pageLibrary.settleFloats(document.getElementById('content'));
  placeParts();
  layOut();
  artAddTopPosition();
}

function placeParts() {
  const hasColumns = bodies().some(isLong);
  placePageJumps(hasColumns);
  if (hasColumns || !window.moveImages) return;
  window.moveImages();
  window.moveImages = undefined;
}

/** Leads to the same when nothing has changed. */
function layOut() {
  for (const body of bodies()) {
    spreadTitles(body);
    // Extras stand on top of the last column: there has to be one.
    const hasRows = isLong(body) && !extrasOf(body)?.offsetHeight;
    pageLibrary.fitRows(body, hasRows ? viewHeight() : 0);
    alignSmallPictures(body);
    placeExtras(body);
  }
  pageLibrary.tellPlace();
}

const viewHeight = () =>
  Number.parseFloat(getComputedStyle(document.documentElement).getPropertyValue('--view-height')) || 0;

/** Titles that are too wide for a column go over all of them. */
function spreadTitles(body) {
  const extras = extrasOf(body);
  const text = body.querySelector('.abody');
  const isAboveText = line => !text || line.compareDocumentPosition(text) & Node.DOCUMENT_POSITION_FOLLOWING;
  const titles = [...body.querySelectorAll('[class*="title"]')].filter(
    line => isAboveText(line) && !extras?.contains(line),
  );
  const limit = Math.max(BASE_COLUMN_WIDTH, Math.floor(body.clientWidth / 4));
  const isOneArticle = titles.filter(line => line.matches('.maintitle')).length <= 1;
  const areWide = isOneArticle && titles.some(line => widthOfSpans(line) > limit);
  for (const line of titles) line.classList.toggle('overColumns', areWide);
}

/** As if they stood in one line. */
function widthOfSpans(line) {
  const boxes = [...line.querySelectorAll('span')].flatMap(span => [...span.getClientRects()]);
  return boxes.reduce((sum, { width }) => sum + width, 0);
}

/** Without a caption or a quote beside them they stand at the edge. */
function alignSmallPictures(body) {
  const { column } = measureColumns(body);
  for (const picture of body.querySelectorAll('p.imgContainer img')) {
    const { previousElementSibling: before, nextElementSibling: after } = picture.parentElement;
    const hasCompany = before?.matches('.quote') || after?.matches('.paragraph');
    const isSmall = picture.offsetWidth > 0 && picture.offsetWidth < column / 4;
    picture.style.margin = body.matches('.column') && isSmall && !hasCompany ? 0 : '';
  }
}

function measureColumns(body) {
  const { columnGap, direction } = getComputedStyle(body);
  const [count, gap] = [pageLibrary.countColumns(body), parseFloat(columnGap) || 0];
  const column = (body.clientWidth - gap * (count - 1)) / count;
  const { left, right } = body.getBoundingClientRect();
  const isInLast = box =>
    direction === 'rtl' ? box.right < left + column + gap / 2 : box.left > right - column - gap / 2;
  return { count, column, isInLast };
}

const extrasOf = body => body.querySelector(':scope > [id^="ArtADD"]');

/** What belongs to the article stands at the top of its last column. The text leaves a place for it there. */
function placeExtras(body) {
  const extras = extrasOf(body);
  if (!extras) return;
  const place = body.querySelector('.extrasPlace') ?? document.createElement('span');
  const paragraph = place.parentElement;
  place.remove();
  paragraph?.normalize();
  extras.removeAttribute('style');
  extras.classList.remove('extrasOnTop');
  if (extras.offsetHeight === 0) return;
  // At the end of the text it shows first which words will stand beside it.
  extras.classList.add('extrasOnTop');
  const { count, column, isInLast } = measureColumns(body);
  const [box] = extras.getClientRects();
  const start = count > 1 && box?.height > 0 && isInLast(box) && findStart(body, isInLast);
  if (!start || start.startContainer.childNodes[start.startOffset] === extras) {
    extras.classList.remove('extrasOnTop');
    return;
  }
  place.className = 'extrasPlace';
  place.style.height = `${box.height}px`;
  start.insertNode(place);
  Object.assign(extras.style, { position: 'absolute', width: `${column}px` });
  const [from, to] = [body, place].map(element => element.getBoundingClientRect());
  Object.assign(extras.style, { top: `${to.top - from.top}px`, left: `${to.left - from.left}px` });
}

/** Where the first line of the last column begins, unless that is within a table or the like. */
function findStart(parent, isInLast) {
  const range = document.createRange();
  for (const node of parent.childNodes) {
    range.selectNode(node);
    const boxes = [...range.getClientRects()].filter(({ height }) => height > 0);
    if (boxes.length === 0 || !isInLast(boxes.at(-1))) continue;
    range.collapse(true);
    if (isInLast(boxes[0])) return range;
    if (node.nodeType === Node.TEXT_NODE) return findLine(node, isInLast);
    return /^(block|inline|list-item|flow-root)$/.test(getComputedStyle(node).display)
      ? findStart(node, isInLast)
      : undefined;
  }
}

function findLine(text, isInLast) {
  const range = document.createRange();
  let [from, to] = [0, text.length - 1];
  while (from < to) {
    const middle = Math.floor((from + to) / 2);
    range.setStart(text, middle);
    range.setEnd(text, middle + 1);
    if (isInLast(range.getBoundingClientRect())) to = middle;
    else from = middle + 1;
  }
  range.setStart(text, from);
  range.collapse(true);
  return range;
}

/** Links to the other parts stand among what belongs to the article, or, where there are no columns, before its text. */
function placePageJumps(hasColumns) {
  for (const body of bodies()) {
    const jumps = [...document.querySelectorAll(`[data-pjindex]:not([data-pjindex="0"])`)].filter(
      ({ dataset }) => body.matches(`.article_body${dataset.pjindex}`),
    );
    if (hasColumns) body.querySelector('#scrollMergeADD')?.prepend(...jumps);
    else body.before(...jumps);
  }
}
