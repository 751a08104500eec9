/**
 * Finds where the columns of a text break, so that they are as equally high as can be. A title keeps its text, a paragraph
 * leaves no line of its own alone, and what can't be split makes room for text rather than leaving a gap.
 */

/** Fewest lines of a paragraph at the end and at the beginning of a column. */
const FEWEST_LINES = 2;
/** A text of so few lines, beside its pictures, is read in one column. */
const FEW_LINES = 10;
/** In pixels. Columns that differ by less look equally high. */
const UNEVEN = 15;
/** How many paragraphs a picture may go down. */
const LONGEST_WAY = 8;
/** A standfirst that goes on in the next column is as bad as columns that differ by so many pixels. */
const SPLIT_TITLE = 100;
/** In pixels: what the space between two blocks may grow and shrink by. Above a title it may grow by more. */
const MORE_SPACE = 12;
const MORE_SPACE_ABOVE_TITLE = 36;
const LESS_SPACE = 4;
/** What lines may grow and shrink by, and pictures shrink by, as parts of their height. */
const HIGHER_LINES = 0.07;
const LOWER_LINES = 0.025;
const SMALLER_PICTURES = 0.5;
/** To change a column's height by a pixel is as bad as a gap of so many. */
const CHANGE = 0.1;
/** How many heights of the columns are tried. */
const TRIED_HEIGHTS = 7;

/** Divides what an element holds into copies of it, one for each column, with a mark for the Columnizer in between. */
export function breakIntoColumns(wrapper, count) {
  gatherLooseText(wrapper);
  // They may have been made smaller for another text size.
  for (const picture of picturesIn(wrapper)) picture.style.maxHeight = '';
  const measured = measureBlocks(wrapper);
  const lines = measured.reduce((sum, { isText, lines }) => sum + (isText ? lines : 0), 0);
  if (lines <= FEW_LINES) for (const block of measured) block.lines = 1;
  const blocks = orderedBlocks(measured, count);
  wrapper.append(...blocks.map(({ element }) => element));
  const starts = findBreaks(blocks, count).starts.map(({ block, line }) => {
    const { element } = blocks[block] ?? {};
    return line > 0 ? splitAtLine(element, line, blocks[block].lines) : element;
  });
  let column = wrapper;
  for (const start of starts) {
    const next = wrapper.cloneNode(false);
    while (start && column.lastChild !== start) next.prepend(column.lastChild);
    if (start) next.prepend(start);
    const mark = document.createElement('div');
    mark.className = 'columnbreak';
    column.after(mark, next);
    column = next;
  }
}

/** Words outside of paragraphs become some. */
function gatherLooseText(wrapper) {
  let paragraph;
  for (const node of [...wrapper.childNodes]) {
    const isElement = node.nodeType === Node.ELEMENT_NODE;
    const isLoose = isElement
      ? node.matches('a, b, br, em, font, i, span, strong, u')
      : node.data.trim() !== '';
    // Between paragraphs a line break is only a gap.
    if (!paragraph && isElement && node.matches('br')) {
      node.remove();
      continue;
    }
    if (isLoose && !paragraph) {
      paragraph = document.createElement('p');
      paragraph.style.margin = 0;
      node.before(paragraph);
    }
    if (isLoose) paragraph.append(node);
    else if (isElement) paragraph = undefined;
  }
}

const picturesIn = element => [...element.querySelectorAll('.imgContainer img')];

/** As high as they are in a column. The element has to stand in one. */
function measureBlocks(wrapper) {
  let end = wrapper.getBoundingClientRect().top;
  return Array.from(wrapper.children, element => {
    const { top, bottom, height } = element.getBoundingClientRect();
    const block = {
      element,
      height,
      space: height > 0 ? top - end : 0,
      lines: element.matches('p:not(.imgContainer, .maintitle)') ? Math.max(1, countLines(element)) : 1,
      isTitle: isTitle(element),
      isText: element.matches('.abody'),
      isPicture: element.matches('.imgContainer, .dontsplit') && element.querySelector('img') !== null,
      pictures: picturesIn(element).map(picture => ({ picture, height: picture.offsetHeight })),
    };
    if (height > 0) end = bottom;
    return block;
  });
}

function isTitle(element) {
  const [child] = element.children;
  const isBold = child?.matches('b, strong') && child.textContent.trim() === element.textContent.trim();
  return isBold || element.matches('[class*="title"], .byline, .hrbyline');
}

function countLines(paragraph) {
  const range = document.createRange();
  range.selectNodeContents(paragraph);
  let [count, last] = [0, -Infinity];
  for (const { top, height } of range.getClientRects()) {
    const middle = top + height / 2;
    if (middle < last + height / 2) continue;
    count++;
    last = middle;
  }
  return count;
}

/** A picture goes down in the text as far as that makes the columns more even. */
function orderedBlocks(blocks, count) {
  let best = { blocks, uneven: findBreaks(blocks, count).uneven };
  for (const picture of blocks.filter(({ isPicture }) => isPicture)) {
    let order = best.blocks;
    for (let way = 0; way < LONGEST_WAY && best.uneven > UNEVEN; way++) {
      const place = order.indexOf(picture);
      if (!order[place + 1]?.isText) break;
      order = order.toSpliced(place, 2, order[place + 1], picture);
      if (order[place].isTitle) continue;
      const { uneven } = findBreaks(order, count);
      if (uneven < best.uneven - UNEVEN / 2) best = { blocks: order, uneven };
    }
  }
  return best.blocks;
}

/** Where the columns behind the first one start, by block and line. */
function findBreaks(blocks, count) {
  const places = placesToStart(blocks);
  const { end, more, less } = places.at(-1);
  let best = { cost: Infinity };
  for (let i = 0; i < TRIED_HEIGHTS; i++) {
    const height = (end - less + ((more + less) * i) / (TRIED_HEIGHTS - 1)) / count;
    const way = fillColumnsUpTo(height, places, count);
    if (way.cost < best.cost) best = way;
  }
  return { starts: best.starts, uneven: Math.sqrt(best.cost) };
}

/** With the breaks that bring all columns closest to a height. */
function fillColumnsUpTo(wanted, places, count) {
  const costOf = (from, to) => {
    const missing = wanted - Math.max(0, to.end - from.top);
    const possible = missing > 0 ? to.more - from.more : to.less - from.less;
    const change = Math.min(Math.abs(missing), possible);
    return (Math.abs(missing) - change) ** 2 + (CHANGE * change) ** 2;
  };
  // The best way to fill each number of columns up to each place.
  const ways = [places.map(to => ({ cost: costOf(places[0], to) }))];
  for (let column = 1; column < count; column++) {
    const before = ways[column - 1];
    const waysTo = places.map((to, last) => {
      let best = { cost: Infinity };
      for (let from = last; from > 0; from--) {
        const own = costOf(places[from], to);
        // From further above it is higher still.
        if (own > best.cost && to.end - places[from].top > wanted) break;
        const cost = before[from].cost + own + (places[from].isInTitle ? SPLIT_TITLE ** 2 : 0);
        if (cost < best.cost) best = { cost, from };
      }
      return best;
    });
    ways.push(waysTo);
  }
  const starts = [];
  let place = places.length - 1;
  for (const way of ways.slice(1).reverse()) {
    place = way[place].from ?? 0;
    starts.unshift(places[place]);
  }
  return { cost: ways.at(-1).at(-1).cost, starts };
}

/**
 * With where a column that starts there has its top, and where one that ends before it has its end, and by how much all that
 * stands above can be made higher and lower.
 */
function placesToStart(blocks) {
  const places = [];
  let [end, more, less] = [0, 0, 0];
  let previous;
  blocks.forEach((block, index) => {
    const { height, space, lines, isTitle } = block;
    const top = end + space;
    const change = changesOf(block, previous);
    for (let line = 0; line < lines; line++) {
      const isAllowed =
        line === 0
          ? index === 0 || (height > 0 && !previous?.isTitle)
          : line >= FEWEST_LINES && lines - line >= FEWEST_LINES;
      if (!isAllowed) continue;
      const part = line / lines;
      const lineTop = top + height * part;
      places.push({
        block: index,
        line,
        isInTitle: isTitle && line > 0,
        top: lineTop,
        end: line === 0 ? end : lineTop,
        more: more + change.more * part,
        less: less + change.less * part,
      });
    }
    more += change.more;
    less += change.less;
    if (height === 0) return;
    end = top + height;
    previous = block;
  });
  return [...places, { block: blocks.length, line: 0, top: end, end, more, less }];
}

/** By how much a block and the space above it can grow and shrink. */
function changesOf(block, previous) {
  const { height, isTitle, isText, pictures } = block;
  const text = isText && !isTitle ? height : 0;
  const isLoose = height > 0 && previous && !previous.isTitle;
  const moreSpace = isTitle ? MORE_SPACE_ABOVE_TITLE : MORE_SPACE;
  return {
    more: text * HIGHER_LINES + (isLoose ? moreSpace : 0),
    less:
      text * LOWER_LINES +
      pictures.reduce((sum, { height }) => sum + height * SMALLER_PICTURES, 0) +
      (isLoose ? LESS_SPACE : 0),
  };
}

/** Lets columns end level, with a little more or less space in them and with smaller pictures. */
export function alignEnds(columns) {
  const all = columns.map(column => {
    const blocks = measureBlocks(column.firstElementChild);
    return { blocks, ...placesToStart(blocks).at(-1) };
  });
  const lowest = ({ end, less }) => end - less;
  const highest = ({ end, more }) => end + more;
  const average = all.reduce((sum, { end }) => sum + end, 0) / all.length;
  const level = Math.max(...all.map(lowest), Math.min(average, ...all.map(highest)));
  // Beside a picture that stays higher, short texts are at least level with one another.
  const short = all.filter(column => highest(column) < level);
  const shortLevel = Math.max(...short.map(({ end }) => end), Math.min(...short.map(highest)));
  for (const column of all) changeHeight(column, (short.includes(column) ? shortLevel : level) - column.end);
}

function changeHeight({ blocks, more, less }, difference) {
  if (Math.abs(difference) < 1) return;
  const isMore = difference > 0;
  const part = Math.min(1, Math.abs(difference) / (isMore ? more : less));
  let previous;
  for (const block of blocks) {
    const { element, height, space, lines, isTitle, isText, pictures } = block;
    if (height === 0) continue;
    if (previous && !previous.isTitle) {
      const moreSpace = isTitle ? MORE_SPACE_ABOVE_TITLE : MORE_SPACE;
      previous.element.style.marginBottom = 0;
      element.style.marginTop = `${space + part * (isMore ? moreSpace : -LESS_SPACE)}px`;
    }
    if (isText && !isTitle) {
      element.style.lineHeight = `${(height / lines) * (1 + part * (isMore ? HIGHER_LINES : -LOWER_LINES))}px`;
    }
    for (const { picture, height } of isMore ? [] : pictures) {
      picture.style.maxHeight = `${height * (1 - part * SMALLER_PICTURES)}px`;
    }
    previous = block;
  }
}

/** Gives the rest of the paragraph, which begins with that line. */
function splitAtLine(paragraph, line, lines) {
  const { top, height } = paragraph.getBoundingClientRect();
  const border = top + (height * line) / lines;
  const range = document.createRange();
  const isBelow = (node, offset) => {
    range.setStart(node, offset);
    range.setEnd(node, offset + 1);
    const box = range.getBoundingClientRect();
    return box.height > 0 && box.top + box.height / 2 > border;
  };
  const texts = document.createTreeWalker(paragraph, NodeFilter.SHOW_TEXT);
  for (let node = texts.nextNode(); node; node = texts.nextNode()) {
    if (node.length === 0 || !isBelow(node, node.length - 1)) continue;
    let [from, to] = [0, node.length - 1];
    while (from < to) {
      const middle = Math.floor((from + to) / 2);
      if (isBelow(node, middle)) to = middle;
      else from = middle + 1;
    }
    range.setStart(node, from);
    range.setEndAfter(paragraph.lastChild);
    const rest = paragraph.cloneNode(false);
    rest.append(range.extractContents());
    rest.classList.add('split');
    paragraph.after(rest);
    // The last line before the break is as wide as the others.
    if (getComputedStyle(paragraph).textAlign === 'justify') paragraph.style.textAlignLast = 'justify';
    return rest;
  }
  return paragraph.nextElementSibling;
}
