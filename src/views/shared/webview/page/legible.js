/** Lets readers read on this screen what was written for another page. */

/** Without a contrast of so much nobody reads words. */
const LEAST_CONTRAST = 3;

const ADS = '[id^="articleAds"], [class*="native_ad"]';
const FLOATING = `:is([style*="float" i], [align="left" i], [align="right" i]):not(${ADS})`;
const SIZED = `[style*="width" i]:not(table, table *, ${ADS})`;

/** In characters. */
const LONGEST_CELL = 1000;

/** In pixels, beside what floats. Narrower lines hold hardly a word. */
const LEAST_ROOM = 240;

/** Lines that mean something by their blanks can't be broken. Two of them also part sentences. */
const COLUMNS = /[^\s.!?"”>] {2,}[^\s<]| {8}|\t/;

const COLOURED = '[style*="color" i], [style*="background" i], [color], [bgcolor], [text]';

/** Words that were given another colour, with the one that they had. */
const recoloured = new Map();

const RIGHT_TO_LEFT = /[\u0590-\u08ff\ufb1d-\ufdff\ufe70-\ufefc]/g;

/** `ground` is the colour behind the document, which is transparent. */
export function makeLegible(ground = document.body.dataset.ground) {
  const content = document.getElementById('content') ?? document.body;
  content.dir = directionOf(content.textContent);
  for (const table of content.querySelectorAll('table')) {
    if (holdsText(table) || isPlain(table)) unfold(table);
    else letScroll(table);
  }
  for (const pre of content.querySelectorAll('pre')) {
    const hasColumns = COLUMNS.test(pre.innerHTML);
    pre.style.whiteSpace = hasColumns ? 'pre' : 'pre-wrap';
    if (hasColumns) addScrolling(pre);
  }
  for (const formula of content.querySelectorAll('math[display="block"]')) letScroll(formula);
  for (const box of content.querySelectorAll(SIZED)) narrow(box);
  settleFloats(content);
  changeColours(content, ground);
}

/** The device has turned dark or light. The document stays: films play on, and nobody loses his place. */
export function changeLook(rules, themeClasses, ground) {
  document.getElementById('look').textContent = rules;
  document.body.className = themeClasses;
  for (const [{ style }, colour] of recoloured) style.setProperty('color', ...colour);
  recoloured.clear();
  changeColours(document.getElementById('content'), ground);
}

/** Of most of its letters: a title in others doesn't turn a text round. */
export function directionOf(text) {
  const fromRight = text.match(RIGHT_TO_LEFT)?.length ?? 0;
  if (fromRight === 0) return 'auto';
  return fromRight > text.match(/\p{L}/gu).length / 2 ? 'rtl' : 'ltr';
}

/** Some sites set their texts in tables. Such a text goes over all columns, and is as wide as the screen. */
function unfold(table) {
  const parts = table.querySelectorAll(':scope > *, :scope > * > tr, :scope > * > tr > *');
  for (const { style } of [table, ...parts]) {
    Object.assign(style, {
      display: 'block',
      width: 'auto',
      height: 'auto',
      padding: 0,
      breakInside: 'auto',
    });
  }
}

/** Nobody compares so long ones. */
const holdsText = ({ rows }) =>
  [...rows].some(({ cells }) => [...cells].some(({ textContent }) => textContent.length > LONGEST_CELL));

/** There is nothing to compare in one column, such as a picture over its caption. */
const isPlain = ({ rows }) => [...rows].every(({ cells }) => cells.length < 2);

/** By itself, where it is wider than the text. */
function letScroll(table) {
  // Players would start anew.
  if (table.parentElement.closest('.scrollingTable') || table.querySelector('iframe, object, embed, video'))
    return;
  const view = document.createElement('div');
  addScrolling(view);
  table.before(view);
  view.append(table);
}

function addScrolling({ classList, style }) {
  classList.add('scrollingTable');
  Object.assign(style, { overflowX: 'auto', overscrollBehaviorX: 'contain' });
}

/** Boxes have the width of the page for which they were made. What moves within another one, as in a gallery, keeps it. */
function narrow({ style, parentElement }) {
  if (style.maxWidth || !/^[\d.]+(px|pt|cm|mm|in|em)$/.test(style.width)) return;
  const isMoving =
    getComputedStyle(parentElement).overflowX !== 'visible' && !parentElement.matches('.abody');
  if (!isMoving) style.maxWidth = '100%';
}

/** Advertisements know by themselves what room they leave. */
export function settleFloats(content) {
  const isNarrow = element => {
    const { float } = getComputedStyle(element);
    return float !== 'none' && lineWidthAt(element) - element.offsetWidth < LEAST_ROOM;
  };
  const parts = [...content.querySelectorAll(FLOATING)];
  for (const { style, localName } of parts.filter(isNarrow)) {
    Object.assign(style, { float: 'none', display: 'block', marginInline: 'auto' });
    if (localName !== 'img') style.width = 'auto';
  }
}

/** In the column where the element stands, if there are any. */
function lineWidthAt(element) {
  let box = element.parentElement;
  while (box !== document.body && getComputedStyle(box).columnCount === 'auto') box = box.parentElement;
  const gap = Number.parseFloat(getComputedStyle(box).columnGap) || 0;
  return (box.clientWidth + gap) / pageLibrary.countColumns(box) - gap;
}

/** Papers colour their words for white paper. Those that can't be read on their ground take the text's colour. */
function changeColours(content, ground) {
  const coloured = content.querySelectorAll(COLOURED);
  const hasOwnStyles = content.querySelector('style') !== null;
  if (coloured.length === 0 && !hasOwnStyles) return;
  const usual = readColour(getComputedStyle(content.querySelector('.abody') ?? content).color);
  const changes = new Map();
  const parts = hasOwnStyles
    ? content.querySelectorAll('*')
    : new Set(Array.from(coloured, part => [part, ...part.querySelectorAll('*')]).flat());
  for (const element of parts) {
    if (![...element.childNodes].some(({ nodeType, data }) => nodeType === Node.TEXT_NODE && data.trim()))
      continue;
    const behind = groundOf(element, ground);
    if (!behind || contrast(readColour(getComputedStyle(element).color), behind) >= LEAST_CONTRAST) continue;
    const colours = [usual, [0, 0, 0], [255, 255, 255]];
    changes.set(
      element,
      colours.find(colour => contrast(colour, behind) > LEAST_CONTRAST * 1.5) ?? colours[0],
    );
  }
  for (const [element, colour] of changes) {
    const { style } = element;
    recoloured.set(element, [style.getPropertyValue('color'), style.getPropertyPriority('color')]);
    style.setProperty('color', `rgb(${colour})`, 'important');
  }
}

/** Nothing where it is a picture. */
function groundOf(element, ground) {
  for (let part = element; part; part = part.parentElement) {
    const { backgroundColor, backgroundImage } = getComputedStyle(part);
    if (backgroundImage !== 'none') return undefined;
    const [red, green, blue, opacity = 1] = readColour(backgroundColor);
    if (opacity > 0.5) return [red, green, blue];
  }
  return readColour(ground);
}

/** As browsers tell it: "rgb(0, 0, 0)", "rgba(0, 0, 0, 0.5)". */
const readColour = text => (text.match(/[\d.]+/g) ?? [0, 0, 0]).map(Number);

function contrast(one, other) {
  const [dark, light] = [brightness(one), brightness(other)].sort((a, b) => a - b);
  return (light + 0.05) / (dark + 0.05);
}

function brightness(colour) {
  const [red, green, blue] = colour.map(part => {
    const share = part / 255;
    return share <= 0.04 ? share / 12.92 : ((share + 0.055) / 1.055) ** 2.4;
  });
  return 0.2126 * red + 0.7152 * green + 0.0722 * blue;
}
