/** What the browser's own columns lack. */

/** As a part of the columns' height. */
const HIGH = 0.8;

/** Whoever scrolls up again by less than this part of a column is better off without a second row. */
const WORTH = 1.25;

/** In pixels: what the window has around a row. */
const ROW_MARGIN = 60;
/** A lower window is none to read in. */
const LOWEST_ROW = 90;

/** What can't be torn, and so stands below a row that is too low for it. */
const WHOLE = '.scrollingTable, iframe, object, embed, video, img';

/** Tables that are too wide or too high for one column go over all of them. */
export function spreadTables(column) {
  const tables = [...column.querySelectorAll('.scrollingTable')];
  for (const { classList } of tables) classList.remove('overColumns');
  const tooLarge = tables.filter(
    ({ scrollWidth, clientWidth, offsetHeight }) =>
      scrollWidth > clientWidth || offsetHeight > column.offsetHeight * HIGH,
  );
  for (const { classList } of tooLarge) classList.add('overColumns');
}

/** As large letters or a narrow window leave them. */
export function countColumns(box) {
  const { columnCount, columnWidth, columnGap } = getComputedStyle(box);
  const [width, gap] = [columnWidth, columnGap].map(size => Number.parseFloat(size) || 0);
  const fitting = Math.floor((box.clientWidth + gap) / (width + gap)) || 1;
  return Math.min(Number.parseInt(columnCount, 10) || 1, fitting);
}

/** Rows have a height of their own: only what stands in them tells that a text has grown, before that is drawn. */
export function watchColumns(columns, layOut) {
  // Only another size counts: scripts can move something in every frame.
  const sizes = new ResizeObserver(layOut);
  for (const part of columns.flatMap(column => [...column.children])) sizes.observe(part);
  new MutationObserver(layOut).observe(document.getElementById('content'), { attributeFilter: ['style'] });
  addEventListener('resize', layOut);
  // Of pictures, too.
  addEventListener('load', layOut, true);
  document.fonts.ready.then(layOut);
}

/** Of the window in which the text moves up and down: the document itself is as high as its text. */
let windowHeight;

/** For a text in one set of columns, whatever changes in it from now on. */
export function setRows(newWindowHeight) {
  if (windowHeight === undefined) watchColumns([document.querySelector('.column')], layOut);
  windowHeight = newWindowHeight;
  layOut();
}

function layOut() {
  fitRows(document.querySelector('.column'), windowHeight);
}

/**
 * Columns that are higher than the window come in rows that follow each other down the page: nobody has to scroll up again to
 * read on.
 */
export function fitRows(column, ofWindow) {
  const height = ofWindow - ROW_MARGIN;
  column.classList.remove('inRows');
  column.style.height = '';
  spreadTables(column);
  const { offsetHeight: inOneRow } = column;
  const isWhole = part => part.offsetHeight > height || part.matches('.overColumns');
  const areWanted = countColumns(column) > 1 && height >= LOWEST_ROW && inOneRow > height * WORTH;
  const canWrap = CSS.supports('column-wrap', 'wrap');
  if (!areWanted || !canWrap || [...column.querySelectorAll(WHOLE)].some(isWhole)) return;
  column.style.setProperty('--row-height', `${height}px`);
  column.classList.add('inRows');
  // The last row is as high as its text.
  const range = document.createRange();
  range.selectNodeContents(column);
  const end = Math.max(...Array.from(range.getClientRects(), ({ bottom }) => bottom));
  const inRows = Math.ceil(end - column.getBoundingClientRect().top);
  // Players and pictures that don't fit below the lines before them leave holes.
  if (inRows > inOneRow * WORTH) column.classList.remove('inRows');
  else column.style.height = `${inRows}px`;
}
