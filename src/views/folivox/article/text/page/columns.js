/**
 * Sets an article in newspaper columns, each part of a story by itself. Runs in the article's document, which has jQuery
 * with its Columnizer, and the constant BASE_COLUMN_WIDTH.
 */
import { alignEnds, breakIntoColumns } from './columnBreaks.js';

/** In characters. */
const VERY_SHORT_ARTICLE_LENGTH = 500;
const SHORT_ARTICLE_LENGTH = 1500;
/** How much an element and a picture count for. */
const ELEMENT_WEIGHT = 50;
const IMAGE_WEIGHT = 200;
const RIGHT_TO_LEFT = /[\u0590-\u08ff]/;

/** Between the parts of a story. The lines around authors are ornaments. */
const PART_LINES = 'hr:not(.hrbyline)';

/** Lay a part out again, each. */
const layOutAgain = [];

/** As soon as the text has its fonts: in others, its lines would end elsewhere. */
export function setColumnizer(scrollToHrIndex, mergeArt) {
  const container = document.getElementById('slideArt');
  if (!container || document.querySelector('.column')) return;
  if (container.offsetHeight > 0 && document.fonts.status === 'loading') {
    // Unseen, and still a text: hidden letters are not read aloud.
    container.style.opacity = 0;
    document.fonts.ready.then(() => {
      setColumnizer(scrollToHrIndex, mergeArt);
      container.style.opacity = '';
      tellHeight();
    });
    return;
  }
  pageLibrary.keepDrawnFrames(container);
  const lines = [...container.querySelectorAll(PART_LINES)];
  const story = { scrollToHrIndex, moveTopArtOnTop: mergeArt > 0 };
  if (lines.length > 0 && mergeArt !== 1) {
    setColumnizerArticleWithPageJump(lines, story);
  } else {
    setColumnizerArticle([...container.childNodes], { ...story, index: 0 });
  }
  followTextSize();
}

/** The app measures the text from time to time only. */
const tellHeight = () => pageLibrary.checkContentHeight('content', true);

/** Columns that are filled in one text size end anywhere in another. */
function followTextSize() {
  const content = document.getElementById('content');
  let size = content.style.fontSize;
  const layOutAll = () => {
    if (content.style.fontSize === size) return;
    size = content.style.fontSize;
    for (const layOut of layOutAgain) layOut();
  };
  new MutationObserver(layOutAll).observe(content, { attributeFilter: ['style'] });
}

/** `story`: { scrollToHrIndex, moveTopArtOnTop } hold for all its parts. */
export function setColumnizerArticleWithPageJump(hrs, story) {
  const parts = hrs.map((line, i) => {
    line.classList.add(`hr${i}`);
    Object.assign(line.style, { marginTop: '0.8em', marginBottom: '0.8em' });
    return nodesUpToLine(line, 'previousSibling').reverse();
  });
  parts.push(nodesUpToLine(hrs.at(-1), 'nextSibling'));
  parts.forEach((part, i) => {
    setColumnizerArticle(part, { ...story, index: i, isLast: i === parts.length - 1, isOneOfMany: true });
  });
}

function nodesUpToLine(line, direction) {
  const nodes = [];
  for (let node = line[direction]; node && !isPartLine(node); node = node[direction]) nodes.push(node);
  return nodes;
}

const isPartLine = node => node.nodeType === Node.ELEMENT_NODE && node.matches(PART_LINES);

/** One part of the story. Its titles stand above the columns when they are too wide for one. */
export function setColumnizerArticle(article, part) {
  const { index } = part;
  const elements = article.filter(({ nodeType }) => nodeType === Node.ELEMENT_NODE);
  if (elements.length === 0) return;
  const textStart = elements.findIndex(({ className }) => className === 'abody');
  const head = textStart < 0 ? elements : elements.slice(0, textStart);
  const ofClass = name => head.filter(({ classList }) => classList.contains(name));
  const isOneArticle = ofClass('maintitle').length <= 1;

  const body = newDiv(`article_body article_body${index}`);
  article[0].before(body);
  body.append(...article);
  if (isOneArticle) {
    const titles = newDiv(`article_head${index}`);
    titles.style.setProperty('margin-top', '0.4em', 'important');
    body.before(titles);
    const lines = head.filter(({ className }) => className.includes('title'));
    const limit = Math.max(BASE_COLUMN_WIDTH, Math.floor(containerWidth() / 4));
    if (lines.some(line => getWidthOfSpans(line) > limit)) titles.append(...lines);
    body.style.marginTop = '10px';
  }
  // It leads back to an overview, and so ends what stands before it.
  if (index > 0) document.querySelector(`.article_body${index - 1}`)?.append(...ofClass('parentPage'));
  setColumns(`.article_body${index}`, { ...part, isOneOfMany: part.isOneOfMany || !isOneArticle });
}

function newDiv(className) {
  const element = document.createElement('div');
  element.className = className;
  return element;
}

const containerWidth = () => jQuery('#slideArt').width();

export function getWidthOfSpans(element) {
  const widths = Array.from(element.querySelectorAll('span'), span => span.getBoundingClientRect().width);
  return widths.reduce((sum, width) => sum + width, 0);
}

export function setColumns(element, { index, isOneOfMany, isLast, scrollToHrIndex, moveTopArtOnTop }) {
  const body = document.querySelector(element);
  const children = [...body.children];
  const textLength = children.reduce((sum, child) => sum + child.textContent.length, 0);
  const pictures = [...body.querySelectorAll('img')];
  const length = textLength + ELEMENT_WEIGHT * children.length + IMAGE_WEIGHT * pictures.length;
  const hasColumns = length > SHORT_ARTICLE_LENGTH || (textLength > VERY_SHORT_ARTICLE_LENGTH && isOneOfMany);
  console.debug(`Part ${index}: ${textLength} characters count as ${length}, in columns: ${hasColumns}`);

  pictures.forEach((picture, i) => {
    picture.dataset.picture = i;
  });
  keepCaptionsWithPictures(body);
  setPaddingToColumns(element, index);
  const content = body.firstElementChild.cloneNode(true);
  const columns = hasColumns ? Math.round(jQuery(body).width() / BASE_COLUMN_WIDTH) : 1;
  const layOut = () => {
    fillColumns(body, content, columns);
    setTopAdsPos();
    setTranslateBannerPos();
    setMiddleAdsPos();
    if (moveTopArtOnTop) updateTopArt();
    fixSingleColumnWidth(element);
    fixImagesAlignment(element);
    moveImagesIfSingleColumn(element);
    saveImages();
    if (isLast) tryMovePageJumps(index);
    if (hasColumns) alignEnds([...body.querySelectorAll(':scope > .column')]);
  };
  layOut();
  if (isLast) scrollToPart(scrollToHrIndex - 1);
  if (hasColumns) layOutAgain.push(() => keepingPictures(body, content, layOut));
}

/** Pictures may have come from the device since the text was laid out. */
function keepingPictures(body, content, layOut) {
  for (const picture of content.querySelectorAll('img')) {
    const shown = body.querySelector(`img[data-picture="${picture.dataset.picture}"]`);
    if (shown) picture.replaceWith(shown);
  }
  const behind = body.querySelectorAll(':scope > .parentPage');
  layOut();
  body.append(...behind);
  for (const picture of body.querySelectorAll('img[src^="data:"]')) {
    picture.parentElement.onclick = () => openGallery(picture.src);
  }
}

/** The whole text and its titles decide, so that all parts run the same way. */
function readsFromRight() {
  if (getComputedStyle(document.getElementById('content')).direction === 'rtl') return true;
  const titles = ['.maintitle', '.uptitle'].map(name => document.querySelector(name)?.textContent ?? '');
  return titles.some(text => RIGHT_TO_LEFT.test(text));
}

/** The breaks are worked out here: the Columnizer's own guesses leave gaps. */
function fillColumns(body, content, count) {
  const columnFloat = readsFromRight() ? 'right' : 'left';
  const wrapper = content.cloneNode(true);
  if (count > 1) {
    const column = newDiv('column');
    Object.assign(column.style, { width: `${100 / count}%`, float: columnFloat });
    column.append(wrapper);
    body.replaceChildren(column);
    reservePlaces(wrapper);
    settleFloats(wrapper);
    breakIntoColumns(wrapper, count);
    body.replaceChildren(...column.childNodes);
  } else {
    body.replaceChildren(wrapper);
  }
  const breaks = count > 1 ? { width: BASE_COLUMN_WIDTH, manualBreaks: true } : { columns: 1 };
  jQuery(body).columnize({ ...breaks, columnFloat, precise: true, buildOnce: true });
  for (const mark of body.querySelectorAll('.columnbreak')) mark.remove();
}

/** Pictures that are yet to come have the place that they will take: without a network they come from the device. */
function reservePlaces(wrapper) {
  for (const picture of wrapper.querySelectorAll('.imgContainer img')) {
    const [width, height] = ['width', 'height'].map(name => parseInt(picture.getAttribute(name), 10));
    if (picture.naturalWidth > 0 || !(width > 0 && height > 0)) continue;
    const shown = Math.min(width, picture.parentElement.clientWidth);
    Object.assign(picture.style, { width: `${shown}px`, height: `${(shown * height) / width}px` });
    picture.dataset.place = '';
  }
}

/** In a narrow column, what floats beside the text leaves no room for it, and reaches over what follows. */
function settleFloats(wrapper) {
  for (const element of wrapper.querySelectorAll('*')) {
    if (getComputedStyle(element).float === 'none') continue;
    let block = element;
    while (block.parentElement !== wrapper) block = block.parentElement;
    const isSmall = block !== element && element.offsetHeight < block.offsetHeight / 2;
    if (isSmall) continue;
    Object.assign(element.style, { float: 'none', display: 'block', marginInline: 'auto' });
    if (!element.matches('img')) element.style.width = 'auto';
  }
}

function keepCaptionsWithPictures(body) {
  for (const picture of body.querySelectorAll(':scope > .imgContainer, :scope > img')) {
    const caption = picture.nextElementSibling;
    if (!caption?.classList.contains('paragraph')) continue;
    const block = newDiv('dontsplit imgContainer');
    // As narrow pictures stand in a column.
    block.style.textAlign = 'center';
    picture.before(block);
    block.append(picture, caption);
  }
}

export function setPaddingToColumns(element, index) {
  const body = document.querySelector(element);
  const padding = newDiv(`div_padding${index}`);
  padding.style.padding = '3px';
  padding.append(...body.childNodes);
  body.append(padding);
}

// After the columns of a part are filled

export function setTopAdsPos() {
  moveAboveArticle('articleAds_top');
}

export function setTranslateBannerPos() {
  moveAboveArticle('image_div_translation');
}

function moveAboveArticle(id) {
  const container = document.getElementById('slideArt');
  const element = document.getElementById(id);
  if (element) container.before(element);
  for (const other of container.querySelectorAll(`[id="${id}"]`)) other.remove();
}

/** Among what belongs to the first article; without such a block it stays in the text. */
export function setMiddleAdsPos() {
  const slot = document.getElementById('articleAds_mid');
  if (slot) document.getElementById('scrollMergeADD')?.prepend(slot);
}

/** What belongs to an article goes from its end to the top of its last column. */
export function updateTopArt() {
  for (const block of document.querySelectorAll('div[id^="ArtADD"]')) {
    const parent = block.parentElement;
    if (!parent.parentElement?.className.includes('last')) continue;
    const extras = newDiv('');
    extras.id = 'artTopLast';
    extras.append(...block.childNodes);
    block.remove();
    const single = document.querySelectorAll('.first.column.last').length;
    if (single === 0 && document.querySelector('.first.column')) {
      parent.prepend(extras);
      continue;
    }
    parent.append(extras);
    if (single > 1) parent.prepend(downArrow());
  }
}

function downArrow() {
  const link = document.createElement('a');
  Object.assign(link.style, { float: 'right', marginRight: '5px' });
  link.setAttribute('onclick', 'scrollBottomArt()');
  const arrow = document.createElement('i');
  arrow.className = 'arrow down';
  link.append(arrow);
  return link;
}

/** To what belongs to the article whose arrow was pressed. */
export function scrollBottomArt() {
  const column = window.event?.target.closest('.column') ?? document;
  const extras = column.querySelector('#artTopLast');
  if (extras) postScrollTop(topOf(extras));
}

export function fixSingleColumnWidth(element) {
  const columns = document.querySelectorAll(`${element} > .column`);
  const length = document.querySelector(element)?.textContent.length;
  if (columns.length !== 1 || length > VERY_SHORT_ARTICLE_LENGTH) return;
  const count = Math.round(containerWidth() / BASE_COLUMN_WIDTH);
  if (count > 0) columns[0].style.width = `${containerWidth() / count}px`;
}

/** Small pictures without a caption or a quote beside them stand at the edge. */
export function fixImagesAlignment(element) {
  const width = document.querySelector(`${element} > .column`)?.offsetWidth ?? 0;
  for (const picture of document.querySelectorAll('p.imgContainer img')) {
    const { previousElementSibling: before, nextElementSibling: after } = picture.parentElement;
    const hasCompany = before?.classList.contains('quote') || after?.classList.contains('paragraph');
    if (!hasCompany && picture.offsetWidth < width / 4) picture.style.margin = 0;
  }
}

export function moveImagesIfSingleColumn(element) {
  const columns = document.querySelectorAll(`${element} > .column`);
  if (columns.length === 1 && typeof moveImages === 'function') moveImages();
}

function tryMovePageJumps(index) {
  try {
    movePageJumpsColumnizer(index);
  } catch (error) {
    console.error('The links to other pages stay where they are:', error);
  }
}

/** They stand at the beginning of the part that they lead to, or at the top of the last column. */
export function movePageJumpsColumnizer(index) {
  const count = selector => document.querySelectorAll(selector).length;
  if (count('.column') === count('.first.column.last')) {
    const lines = [...document.querySelectorAll('hr')];
    for (const jump of document.querySelectorAll('div[data-pjindex]')) {
      const part = parseInt(jump.dataset.pjindex, 10);
      if (part > 0) lines.find(({ className }) => className === `hr${part - 1}`)?.after(jump);
    }
  } else if (index > 0) {
    const extras = document.querySelector(`.div_padding${index} #artTopLast`);
    if (extras?.querySelector('img, .pageJump')) extras.parentElement.prepend(extras);
  }
}

function scrollToPart(line) {
  const target = document.querySelectorAll(PART_LINES)[line];
  if (target) postScrollTop(topOf(target));
}

const topOf = element => element.getBoundingClientRect().top + scrollY;

function postScrollTop(scrollTop) {
  if (scrollTop <= 0) return;
  const { scrollHeight, offsetHeight, clientHeight } = document.getElementById('content');
  const height = Math.max(scrollHeight, offsetHeight, clientHeight);
  try {
    window.ReactNativeWebView?.postMessage(
      JSON.stringify({ type: 'SCROLL_TOP', scrollTop, scrollHeight: height }),
    );
  } catch (error) {
    console.error('error on post message scroll top', error);
  }
}

window.addEventListener('resize', () => fixSingleColumnWidth('.article_body0'));
