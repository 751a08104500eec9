/**
 * Finds where the columns of a text break, so that they are as equally high as can be. A title keeps its text, a paragraph
 * leaves no line of its own alone, and what can't be split makes room for text rather than leaving a gap.
 */

/** Fewest lines of a paragraph at the end and at the beginning of a column. */
const FEWEST_LINES = 2;
/** In pixels. Columns that differ by less look equally high. */
const UNEVEN = 50;
/** How many paragraphs a picture may go down. */
const LONGEST_WAY = 8;
/** A standfirst that goes on in the next column is as bad as columns that differ by so many pixels. */
const SPLIT_TITLE = 100;
/** In pixels: what the space between two blocks may grow by. */
const MORE_SPACE = 10;

/** Divides what an element holds into copies of it, one for each column, with a mark for the Columnizer in between. */
export function breakIntoColumns(wrapper, count) {
  gatherLooseText(wrapper);
  const blocks = orderedBlocks(measureBlocks(wrapper), count);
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
    if (isLoose && !paragraph) {
      paragraph = document.createElement('p');
      paragraph.style.margin = 0;
      node.before(paragraph);
    }
    if (isLoose) paragraph.append(node);
    else if (isElement) paragraph = undefined;
  }
}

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
  const heightOf = (from, to) => Math.max(0, places[to].end - places[from].top);
  const wanted = heightOf(0, places.length - 1) / count;
  // The last column is rather the lowest than the highest.
  const costOf = (height, isLast = false) => (height - wanted) ** 2 * (isLast && height > wanted ? 4 : 1);
  // The best way to fill each number of columns up to each place.
  let ways = places.map((_, to) => ({
    cost: costOf(heightOf(0, to)),
    starts: [],
    heights: [heightOf(0, to)],
  }));
  for (let column = 1; column < count; column++) {
    ways = places.map((_, to) => {
      let best = { cost: Infinity };
      for (let from = 1; from <= to; from++) {
        const height = heightOf(from, to);
        const split = places[from].isInTitle ? SPLIT_TITLE ** 2 : 0;
        const cost = ways[from].cost + split + costOf(height, column === count - 1);
        if (cost < best.cost) best = { cost, from, height };
      }
      if (best.cost === Infinity) return best;
      const { starts, heights } = ways[best.from];
      return { ...best, starts: [...starts, places[best.from]], heights: [...heights, best.height] };
    });
  }
  const { starts = [], heights = [] } = ways.at(-1);
  return { starts, uneven: Math.max(...heights) - Math.min(...heights) };
}

/** With where a column that starts there has its top, and where one that ends before it has its end. */
function placesToStart(blocks) {
  const places = [];
  let end = 0;
  blocks.forEach(({ height, space, lines, isTitle }, block) => {
    const top = end + space;
    for (let line = 0; line < lines; line++) {
      const lineTop = top + (height * line) / lines;
      const isAllowed =
        line === 0
          ? block === 0 || (height > 0 && !followsTitle(blocks, block))
          : line >= FEWEST_LINES && lines - line >= FEWEST_LINES;
      const isInTitle = isTitle && line > 0;
      if (isAllowed) places.push({ block, line, isInTitle, top: lineTop, end: line === 0 ? end : lineTop });
    }
    if (height > 0) end = top + height;
  });
  return [...places, { block: blocks.length, line: 0, top: end, end }];
}

function followsTitle(blocks, block) {
  return blocks.slice(0, block).findLast(({ height }) => height > 0)?.isTitle ?? false;
}

/** Lets columns that are a little shorter end where the longest one does. */
export function alignEnds(columns) {
  const blocksOf = column =>
    [...column.firstElementChild.children].filter(({ offsetHeight }) => offsetHeight > 0);
  const endOf = blocks => blocks.at(-1)?.getBoundingClientRect().bottom ?? 0;
  const all = columns.map(blocksOf);
  const end = Math.max(...all.map(endOf));
  for (const blocks of all) {
    const looseBlocks = blocks.filter((_, i) => i > 0 && !isTitle(blocks[i - 1]));
    const missing = (end - endOf(blocks)) / looseBlocks.length;
    // Beside a high picture a short text stays as it is.
    if (missing > 2 * MORE_SPACE) continue;
    const more = Math.min(MORE_SPACE, missing);
    const spaces = looseBlocks.map(block => {
      const before = blocks[blocks.indexOf(block) - 1];
      return block.getBoundingClientRect().top - before.getBoundingClientRect().bottom;
    });
    looseBlocks.forEach((block, i) => {
      block.style.marginTop = `${spaces[i] + more}px`;
    });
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
