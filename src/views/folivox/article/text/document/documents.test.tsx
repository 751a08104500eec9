/*
 * Builds article documents from small made-up stories and checks what a reader would get. Layout
 * is checked in a web view: `show` loads a document, `run` changes the open page, and `read`
 * evaluates an expression in it, such as `ENDS`, `OVERLAPS` or `HOLE`, which measure boxes on the
 * screen. Where the markup alone decides, the document is parsed with `DOMParser` instead.
 * `columnsDocument` and `inOneColumn` make the documents, and the sample paper is opened before
 * each test. Checks that depend on a layout still settling are repeated until they hold or time
 * runs out.
 */
import { ScrollView, View } from 'react-native'
import { beforeEach, expect, inject, test, vi } from 'vitest'
import { MERGE_ARTICLES_TYPES } from '../../../../../lib/config/paperSetupConstants'
import { openPaper } from '../../../../../lib/core/testPaper'
import { PageJump } from '../../../../../lib/store/model/PageJump'
import { AutoHeightWebView } from '../../../../shared/webview/AutoHeightWebView'
import { showPage } from '../../../../shared/webview/testPages'
import { applyMergeArtToHTML } from '../chain/mergeArticles'
import { readStory } from '../markup/story'
import { NEXT_PART, newStory, pictureUrl } from '../testStory'
import type { ArticleDocumentOptions } from './ArticleDocumentOptions'
import { manipulateArticleContent } from './articleDocument'
import { manipulateLastColumnContent } from './extrasDocument'
import { DEFAULT_CSS } from './stylesheet'

const server = inject('paper')
beforeEach(() => openPaper(server, 'sample'))

const { NORMAL, MERGED, PAGE_REFS } = MERGE_ARTICLES_TYPES
/**
 * `ENDS` divides the width of the page by three, so at this width it counts on columns of 400
 * pixels.
 */
const WIDTH = 1200

/**
 * It names the pilot once, which the count of lost words relies on. With its last blank it has 93
 * characters, so two in a row are longer than the 100 that a subheading may have.
 */
const WORDS = 'The harbour pilot untied his launch, held up ten fingers and took ten people over the water. '
/**
 * Tests of late pictures replace the name `picture_1` in the finished markup, so it has to stay
 * part of the address.
 */
const picture = `<img src="${pictureUrl(server, 1, 'picture_1.jpg')}" width="600" height="472" onload="void 0"/>`

const text = `<p class="abody">${WORDS.repeat(4)}</p>`

/**
 * Besides its paragraphs, a part has one sentence that stands in no element of its own and one in
 * bold, so that loose text goes through the columns as well. That makes `4 * paragraphs + 2`
 * sentences: 38 for nine paragraphs.
 */
const part = (paragraphs: number) =>
  `<p class="maintitle"><span>The bridge that would not come down in Port Ellory</span></p><p class="byline">Ann</p>` +
  `${picture}<p class="paragraph">Caption</p>${WORDS}<b>${WORDS}</b>${text.repeat(paragraphs)}`

/**
 * Takes a story through the steps in their order: it is parsed, the articles are merged within the
 * parsed text, and that text becomes the document. `index` says which of the articles was opened.
 * By default there are three parts of different lengths, so each needs columns of another height.
 */
function columnsDocument(
  mergeArticles: number,
  index = 0,
  {
    html = [part(9), part(7), part(5)].join(NEXT_PART),
    isOnline = true,
    customCss = '',
    containerHeight = 0,
  } = {},
) {
  const { edition, first } = newStory()
  const text = readStory(html)
  applyMergeArtToHTML(text, first, { edition, mergeArticles, isOnline })
  const options = { enableColumnizer: true, columnView: 1, mergeArticles, isOnline, containerHeight }
  return manipulateArticleContent(text, { ...css(), customCss }, options, index)
}

/**
 * A function, so that the style sheet is made while a test runs, when `beforeEach` has opened the
 * paper.
 */
const css = () => ({ defaultCss: DEFAULT_CSS('serif', 'serif'), customCss: '' })

/**
 * Gives the page back once it has loaded, as scripts can't be sent into it before. Width matters:
 * it decides whether there is room for columns.
 */
async function show(html: string, width = WIDTH) {
  const view = await showPage(
    AutoHeightWebView,
    { source: { html, folders: [] }, htmlContentId: 'content', style: { width } },
    webView => <ScrollView>{webView}</ScrollView>,
  )
  await view.loaded()
  return {
    ...view,
    run: (script: string) => view.handle.injectJavaScript(script),
    async read<Value>(expression: string): Promise<Value> {
      // An earlier answer must not be taken for this one. What the page sent while loading goes,
      // too, so a test that needs such a message waits for it before its first `read`.
      view.messages.length = 0
      // The expression is pasted into the script as it is. It has to be a single expression, which
      // is why longer ones are functions called on the spot.
      view.handle.postMessage(`{ type: 'READ', content: ${expression} }`)
      return (await view.message('READ')).content as Value
    },
  }
}

/**
 * An empty drawing as large as the picture it stands in for, which loads without a network.
 * Encoding takes away its double quotes and angle brackets, and it has no single ones, so it fits
 * between the quotes of an injected call.
 */
const KEPT_PICTURE = `data:image/svg+xml,${encodeURIComponent('<svg xmlns="http://www.w3.org/2000/svg" width="600" height="472"/>')}`

/** Where the columns of each part end, in their order: the lowest line or picture of each. */
const ENDS = `Array.from(document.querySelectorAll('.article_body'), body => {
  const range = document.createRange();
  const texts = document.createTreeWalker(body, NodeFilter.SHOW_TEXT);
  const boxes = [...body.querySelectorAll('img')].map(picture => picture.getBoundingClientRect());
  while (texts.nextNode()) {
    if (texts.currentNode.parentElement.closest('.overColumns')) continue;
    range.selectNodeContents(texts.currentNode);
    boxes.push(...range.getClientRects());
  }
  const ends = [0, 0, 0];
  for (const { left, bottom, width } of boxes) {
    const column = Math.floor((left + width / 2) / (innerWidth / 3));
    ends[column] = Math.max(ends[column], Math.round(bottom - body.getBoundingClientRect().top));
  }
  return ends;
})`

/** How many lines and pictures lie over another one. */
const OVERLAPS = `(() => {
  const range = document.createRange();
  const boxes = Array.from(document.images, picture => picture.getBoundingClientRect());
  const texts = document.createTreeWalker(document.getElementById('slideArt'), NodeFilter.SHOW_TEXT);
  while (texts.nextNode()) {
    range.selectNodeContents(texts.currentNode);
    boxes.push(...range.getClientRects());
  }
  return boxes.filter((a, i) => boxes.some((b, j) => i !== j && a.left + 1 < b.right && b.left + 1 < a.right &&
    a.top + 2 < b.bottom && b.top + 2 < a.bottom)).length; })()`

/** The highest gap in the text and below it, in pixels, that goes over all columns. */
const HOLE = `(() => {
  const content = document.getElementById('content');
  const range = document.createRange();
  range.selectNodeContents(content);
  const lines = [...range.getClientRects(), ...Array.from(document.images, picture => picture.getBoundingClientRect())]
    .filter(({ width, height }) => width > 0 && height < 400).sort((a, b) => a.top - b.top);
  let [end, hole] = [lines[0].bottom, 0];
  for (const { top, bottom } of [...lines, { top: content.getBoundingClientRect().bottom, bottom: 0 }]) {
    hole = Math.max(hole, top - end);
    end = Math.max(end, bottom);
  }
  return hole; })()`

/** In pixels: some lines, where a title or a picture has to stay with its text. */
const UNEVEN = 120

/**
 * Every part has to reach all three columns and end at about the same height in each. Ends of 900,
 * 860 and 940 are 80 apart and pass; a column left empty keeps its 0 and fails, however short the
 * others are. It measures anew at each call, so `vi.waitFor` can repeat it.
 */
async function expectEven(view: Awaited<ReturnType<typeof show>>, count = 1, uneven = UNEVEN) {
  const parts = await view.read<number[][]>(ENDS)
  expect(parts).toHaveLength(count)
  for (const ends of parts) {
    expect(Math.min(...ends)).toBeGreaterThan(0)
    expect(Math.max(...ends) - Math.min(...ends)).toBeLessThan(uneven)
  }
}

test('each part of a story fills its columns evenly, in any text size, and loses no word', async () => {
  const view = await show(columnsDocument(PAGE_REFS))
  await vi.waitFor(() => expectEven(view, 3))
  // Changed in the open page, as a reader would do it: the columns have to find their new height
  // without loading again.
  view.run("document.getElementById('content').style.fontSize = '75%'")
  await vi.waitFor(() => expectEven(view, 3))
  // One in each sentence.
  const pilots = await view.read("document.getElementById('slideArt').textContent.match(/pilot/g).length")
  // 21 paragraphs of four sentences make 84, and two loose sentences in each of three parts make 6
  // more: 90. A lower number means lost words, a higher one words that are there twice.
  expect(pilots).toBe(4 * (9 + 7 + 5) + 2 * 3)
})

test('nobody has to scroll up by more than a screen to read on', async () => {
  const containerHeight = 600
  const view = await show(columnsDocument(NORMAL, 0, { containerHeight }))
  // A paragraph has one box in each column it runs through. From the bottom of a box to the top of
  // the next is the way up: from 580 to 20 it is 560, just within a screen of 600. Where the next
  // box lies further down, the number is negative.
  const steps = `(() => {
    const lines = Array.from(document.querySelectorAll('.abody'), text => [...text.getClientRects()]).flat();
    return lines.slice(1).map(({ top }, i) => lines[i].bottom - top); })()`
  const longestStep = async () => Math.max(...(await view.read<number[]>(steps)))
  await vi.waitFor(async () => expect(await longestStep()).toBeLessThan(containerHeight))
  expect(await view.read(OVERLAPS)).toBe(0)
  view.run('switchColumns(false)')
  // Without columns each box begins below the one before it, so even the longest step is negative.
  expect(await longestStep()).toBeLessThan(0)
  expect(await view.read(OVERLAPS)).toBe(0)
})

// Each case has its width and the highest gap it may show, in pixels. Columns may show more, as
// titles and pictures that stay with their text leave room at the end.
test.each([
  ['one column', 612, 60],
  ['columns', WIDTH, 130],
])(
  'a late picture and other letters leave a long story in %s whole, without holes',
  async (_, width, gap) => {
    const html = [part(9), part(7)].join(NEXT_PART).replaceAll('picture_1', 'gone_1')
    const view = await show(
      columnsDocument(NORMAL, 0, { html, isOnline: false, containerHeight: 600 }),
      width,
    )
    // The page asks for a picture it lacks, and names it by the address that the answer has to
    // repeat.
    const { imageSrc } = (await view.message('RETRIEVE_IMAGE')).content as { imageSrc: string }
    const expectWhole = async () => {
      expect(await view.read(OVERLAPS)).toBe(0)
      expect(await view.read<number>(HOLE)).toBeLessThan(gap)
    }
    // The text has to be whole while the picture is still missing, not just after it has come.
    await expectWhole()
    view.run(`replaceImgSrcWithBase64('${imageSrc}', '${KEPT_PICTURE}')`)
    // Waits until the picture takes up room. Otherwise the next check could pass on the page as it
    // was before.
    await expect.poll(() => view.read('document.images[0].offsetHeight')).toBeGreaterThan(200)
    await expectWhole()
    for (const size of [75, 95]) {
      view.run(`document.getElementById('content').style.fontSize = '${size}%'`)
      await expectWhole()
    }
  },
)

test('columns are even without a network, too, where pictures come after the text', async () => {
  const html = [part(9), part(7), part(5)].join(NEXT_PART).replaceAll('picture_1', 'gone_1')
  const view = await show(columnsDocument(PAGE_REFS, 0, { html, isOnline: false }))
  const { imageSrc } = (await view.message('RETRIEVE_IMAGE')).content as { imageSrc: string }
  view.run(`replaceImgSrcWithBase64('${imageSrc}', '${KEPT_PICTURE}')`)
  await vi.waitFor(() => expectEven(view, 3))
  // Even ends don't prove this: a picture could lie over lines in columns that end alike.
  await vi.waitFor(async () => expect(await view.read(OVERLAPS)).toBe(0))
})

test('screen readers find a story’s subheadings, and take no lead in bold for one', () => {
  const bold = (words: string) => `<p class="abody"><b>${words}</b></p>`
  // The bold lead has 186 characters, above the limit of 100, and the bold line further down has
  // 15. Both are paragraphs that are bold as a whole, so length alone tells them apart.
  const html = `<p class="maintitle">The bridge</p>${bold(WORDS.repeat(2))}${text}${bold('A town of boats')}${text}`
  const story = new DOMParser().parseFromString(columnsDocument(NORMAL, 0, { html }), 'text/html')
  const headings = Array.from(story.querySelectorAll('[role=heading]'), ({ ariaLevel, textContent }) => [
    ariaLevel,
    textContent,
  ])
  expect(headings).toEqual([
    ['1', 'The bridge'],
    ['2', 'A town of boats'],
  ])
})

test('no column ends with a title', async () => {
  const title = '<p class="abody"><b>A town of boats</b></p>'
  // Parts with two to six titles, 20 together, put titles at many different heights, so that some
  // come near the end of a column.
  const html = [2, 3, 4, 5, 6].map(count => picture + (title + text).repeat(count)).join(NEXT_PART)
  const view = await show(columnsDocument(NORMAL, 0, { html }))
  // Compares the left edge of a title with that of the first box of the paragraph after it. In the
  // same column the difference is 0 and is filtered out; a title left behind in the column before
  // gives the distance between the columns.
  const torn = `Array.from(document.querySelectorAll('.abody > b'), ({ parentElement: title }) =>
    title.getBoundingClientRect().left - title.nextElementSibling.getClientRects()[0].left).filter(Boolean)`
  // Each size breaks the lines elsewhere, and so brings other titles to the end of a column.
  for (const size of [100, 85, 75]) {
    view.run(`document.getElementById('content').style.fontSize = '${size}%'`)
    expect(await view.read(torn)).toEqual([])
  }
})

const title = '<p class="maintitle"><span>Title</span></p>'

// Each case comes out as a single part, the first because merging makes one text of its three. The
// others put their words where there are few or no paragraphs side by side to share out: the
// endless one has 50 sentences, about 4,650 characters, in a single element.
test.each([
  ['a story in one text', MERGED, [part(9), part(7), part(5)].join(NEXT_PART)],
  ['one endless paragraph', NORMAL, `${title}<p class="abody">${WORDS.repeat(50)}</p>`],
  [
    'paragraphs that are none',
    NORMAL,
    `${title}<p class="abody">${`${WORDS.repeat(4)}<br><br>`.repeat(12)}</p>`,
  ],
  ['a text within a section', PAGE_REFS, `${title}<section>${text.repeat(12)}</section>`],
  ['a long quotation', NORMAL, `${title}${text}<blockquote>${text.repeat(12)}</blockquote>`],
  [
    'a text set in a table',
    NORMAL,
    `${title}<table width="700"><tr><td>${text.repeat(12)}</td></tr></table>`,
  ],
  ['words without paragraphs', NORMAL, `${title}${`${WORDS.repeat(4)}<br>`.repeat(12)}`],
])('the columns of %s are about as long as each other', async (_, mergeArticles, html) => {
  const view = await show(columnsDocument(mergeArticles, 0, { html }))
  await vi.waitFor(() => expectEven(view))
})

test('a picture in a table of its own fits into its column', async () => {
  const table = '<table><tr><td><img src="gone.jpg" width="900" height="300"/></td></tr></table>'
  const view = await show(columnsDocument(NORMAL, 0, { html: title + table + text.repeat(9) }))
  // The picture asks for 900 pixels, and a third of the page is 400. Tables tend to grow with what
  // they hold, so the limit has to reach the picture inside.
  expect(await view.read('document.images[0].offsetWidth * 3 < innerWidth')).toBe(true)
})

test('what a reader has begun in a text stays when it leaves its columns and comes back', async () => {
  // The frame and its field are made by a script, and so is what is typed into it. None of that is
  // in the markup: a frame that is moved or built again would come back empty.
  const frame = `<div id="ad"></div><script>ad.append(document.createElement('iframe'));
    ad.firstChild.contentDocument.body.innerHTML = '<input>'</script>`
  const html = title + text.repeat(4) + frame + text.repeat(5)
  const view = await show(columnsDocument(PAGE_REFS, 0, { html }))
  const field = "document.querySelector('iframe').contentDocument.querySelector('input')"
  view.run(`${field}.value = 'Patience'`)
  const ends = await view.read<number[][]>(ENDS)
  view.run('switchColumns(false)')
  // Proves that the columns were really gone in between. A switch that did nothing would pass the
  // other checks.
  expect(await view.read(ENDS)).not.toEqual(ends)
  view.run('switchColumns(true)')
  expect(await view.read(ENDS)).toEqual(ends)
  // The count rules out a copy of the frame beside the one that kept its text.
  expect(await view.read(`[${field}.value, document.querySelectorAll('iframe').length]`)).toEqual([
    'Patience',
    1,
  ])
})

// The script in the text runs as soon as the browser reads it, so the library has to stand before
// it in the document and can't be added after loading.
test('a script in a text has the library for papers’ own scripts at once', async () => {
  const html = `${title}<p class="abody" id="tide">Low water</p><script>$('#tide').text('High water')</script>`
  const view = await show(columnsDocument(NORMAL, 0, { html }))
  expect(await view.read("document.getElementById('tide').textContent")).toBe('High water')
})

// The handler in the second text calls `$`, and that is enough to bring the library along.
// `typeof` can ask for a name that was never declared without failing.
test.each([
  ['<p class="abody">Low water</p>', 'undefined'],
  [`<p class="abody" onclick="$(this).hide()">Low water</p>`, 'function'],
])('nobody waits for the library unless the text may want it: %s', async (html, kind) => {
  const view = await show(columnsDocument(NORMAL, 0, { html }))
  expect(await view.read('typeof jQuery')).toBe(kind)
})

test('what is read aloud knows of no columns', async () => {
  const view = await show(columnsDocument(PAGE_REFS))
  const text = (await view.message('INNER_TEXT')).content
  expect(text).toContain('untied his launch')
  // Every sentence here begins with a capital. A line that starts with a small letter was
  // therefore broken off in the middle of a sentence, where a column or a screen line ended.
  expect(text).not.toMatch(/^\p{Ll}/mu)
})

// For an element that isn't rendered, browsers give as `innerText` its whole text content, with
// scripts and without regard to styles. The label of the advertisement and the source of the
// script must be left out all the same.
test('what is read aloud of a text that loads under another screen are its words alone', async () => {
  const html = `${title}<p class="abody">Low water</p><p class="advp">Advertisement</p><p class="abody">High water</p><script>var tide = 1</script>`
  const view = await showPage(
    AutoHeightWebView,
    { source: { html: columnsDocument(NORMAL, 0, { html }), folders: [] } },
    webView => <View style={{ display: 'none' }}>{webView}</View>,
  )
  const text = String((await view.message('INNER_TEXT')).content)
  // Split at line feeds with any blanks around them, as the number of empty lines between
  // paragraphs doesn't matter.
  expect(text.trim().split(/\s*\n\s*/)).toEqual(['Title', 'Low water', 'High water'])
})

test('a text can be read aloud whose letters are yet to come', async () => {
  // The rule covers every element and overrules the other styles, so no word is left that could do
  // without the late font.
  const customCss = `@font-face { font-family: Late; src: url(${server}/late.woff2) } * { font-family: Late !important }`
  const view = await show(columnsDocument(PAGE_REFS, 0, { customCss }))
  expect((await view.message('INNER_TEXT')).content).toContain('untied his launch')
})

test('the article that was opened comes into view, with what belongs to it at the top of its last column', async () => {
  const view = await show(columnsDocument(PAGE_REFS, 2))
  // Read before the page is asked for its place, since `read` clears the messages. Parts after the
  // first have a line before them, so of three parts the third, with index 2, begins at
  // `lines[1]`.
  const [lines, tops] = await view.read<[number[], number[]]>(`[
    Array.from(document.querySelectorAll('hr:not(.hrbyline)'), line => line.getBoundingClientRect().top),
    Array.from(document.querySelectorAll('.extrasOnTop'), extras => extras.offsetTop)]`)
  view.run('pageLibrary.tellPlace()')
  expect((await view.message('PLACE')).content).toBe(lines[1])
  // Below the titles.
  expect(tops).toEqual([expect.any(Number), expect.any(Number), expect.any(Number)])
  for (const top of tops) expect(top).toBeLessThan(100)
})

// Such a paragraph begins low in one column and goes on at the top of the next, so its highest
// point is not its beginning. The page has to go to the top of its first box.
test('who comes back to a paragraph that two columns share finds its beginning', async () => {
  const view = await show(columnsDocument(NORMAL))
  const [first, other] = await view.read<number[]>(`(() => {
    const torn = [...document.querySelectorAll('.abody')].find(text => text.getClientRects().length > 1);
    torn.setAttribute('positionid', 'torn');
    return Array.from(torn.getClientRects(), ({ top }) => top); })()`)
  // Without a second box the comparison is with `NaN`, which fails, so the test can't pass on a
  // paragraph that lies in one column.
  expect(first).toBeGreaterThan(other ?? Number.NaN)
  view.run("pageLibrary.goToPositionId('torn')")
  expect((await view.message('PLACE')).content).toBe(first)
})

// The one above floats and is 300 pixels wide, so text beginning beside it would have less room.
// Those in the text are 250 high and can't be divided, which is why the columns may end up to 400
// pixels apart here.
test('advertisements are torn by no column, and narrow none', async () => {
  const above = '<p id="articleAds_top" style="float:left;width:300px;height:250px"></p>'
  const place = '<div class="native_ad" style="height:250px"></div>'
  const view = await show(
    columnsDocument(NORMAL, 0, { html: above + title + (text.repeat(2) + place).repeat(4) }),
  )
  await vi.waitFor(() => expectEven(view, 1, 400))
  // An element that is spread over two columns has two boxes, so a single one means that it is
  // whole.
  const pieces = "Array.from(document.querySelectorAll('.native_ad'), place => place.getClientRects().length)"
  expect(await view.read(pieces)).toEqual([1, 1, 1, 1])
  const [ad = 0, body] = await view.read<number[]>(`['#articleAds_top', '.article_body'].map(name =>
    document.querySelector(name).getBoundingClientRect()).map(({ top, bottom }, i) => i === 0 ? bottom : top)`)
  expect(body).toBeGreaterThanOrEqual(ad)
})

test('a story in one text has one set of columns, and opens at its beginning', async () => {
  const view = await show(columnsDocument(MERGED, 2))
  expect(await view.read(ENDS)).toHaveLength(1)
  expect(view.messages.filter(({ type }) => type === 'PLACE')).toEqual([])
})

const HEBREW = 'הגשר מעל הנהר נפתח לתנועה אחרי שלושה ימים ארוכים. '
const ARABIC = 'فُتح الجسر فوق النهر بعد ثلاثة أيام طويلة. '

// With `dir="auto"` the first letter that has a direction decides. The Latin title would turn the
// Arabic text to the left if the document went by that alone.
test.each([
  ['Hebrew', 'הגשר נפתח', HEBREW],
  ['Arabic, under a Latin title,', 'Port Ellory', ARABIC],
])('columns in %s begin on the right', async (_, title, sentence) => {
  const paragraph = `<p class="abody">${sentence.repeat(9)}</p>`
  const html = `<p class="maintitle">${title}</p>${paragraph.repeat(9)}`
  const view = await show(columnsDocument(NORMAL, 0, { html }))
  const starts = `Array.from(document.querySelectorAll('.abody'), text => text.getClientRects()[0].left)`
  const lefts = await view.read<number[]>(starts)
  // Three different left edges mean three columns in use. In reading order they may not grow, so
  // the first paragraph stands furthest to the right. The list is copied for this, as `sort`
  // changes the one it is called on.
  expect(new Set(lefts).size).toBe(3)
  expect(lefts).toEqual([...lefts].sort((a, b) => b - a))
  expect(await view.read("getComputedStyle(document.querySelector('.abody')).direction")).toBe('rtl')
})

// The portrait is 400 pixels high beside a single sentence, so it reaches beyond its own
// paragraph, and the lines after it have to make way, too.
test('no line lies over another one beside boxes and portraits that float', async () => {
  const box = `<div style="float:right;width:180px">${WORDS.repeat(3)}</div>`
  const portrait = `<p class="abody"><img src="gone.jpg" width="120" height="400" align="left"/>${WORDS}</p>`
  const html = `<p class="maintitle"><span>Title</span></p>${box}${text}${portrait}${text.repeat(6)}`
  const view = await show(columnsDocument(NORMAL, 0, { html }))
  expect(await view.read(OVERLAPS)).toBe(0)
})

/**
 * Empty options ask for no columns, and nothing is merged.
 */
const inOneColumn = (html: string) => manipulateArticleContent(readStory(html), css(), {})

test('words in colours for another ground can be read', async () => {
  const view = await show(
    inOneColumn(
      `<p class="abody"><span style="color:#fffff0">on white</span></p>
      <div style="background:#123"><p class="abody">in a dark box</p></div>
      <p class="abody"><font color="#a00">as it is</font></p>`,
    ),
  )
  const colours = `['span', 'div p', 'font'].map(name => getComputedStyle(document.querySelector('#slideArt ' + name)).color)`
  const [onWhite, inBox, usual] = await view.read<string[]>(colours)
  // Nearly white letters become dark grey on the light ground, those in the dark box become white,
  // and `#a00`, which is 170, 0, 0, stays as it was because it can be read.
  expect([onWhite, inBox, usual]).toEqual(['rgb(51, 51, 51)', 'rgb(255, 255, 255)', 'rgb(170, 0, 0)'])
})

test('a table that is too wide scrolls by itself, and has the text’s size of letters', async () => {
  // The blanks within the names don't break, so 20 cells need more room than the page has.
  const row = `<tr>${'<td>Ottoline&nbsp;Marsh</td>'.repeat(20)}</tr>`
  const view = await show(inOneColumn(`<p class="abody">Places</p><table>${row}</table>`))
  view.run("document.getElementById('content').style.fontSize = '200%'")
  const sizes = await view.read<number[]>(`(() => {
    const { scrollWidth, clientWidth } = document.querySelector('table').parentElement;
    return [scrollWidth > clientWidth, document.documentElement.scrollWidth <= innerWidth,
      parseFloat(getComputedStyle(document.querySelector('td')).fontSize)]; })()`)
  // The element around the table has more in it than it shows, while the page itself is no wider
  // than the screen. 32 pixels are 200% of the usual 16: cells must not keep a size of their own.
  expect(sizes).toEqual([true, true, 32])
})

test('columns of blanks stand below each other, and lines of words end with the screen', async () => {
  // Both prices come after 12 characters, counting the blanks. They stand below each other if the
  // letters are equally wide and neither blanks nor the line feed are lost, although the document
  // itself is a single line.
  const table = '<pre>Cod, whole  <b>4.20</b>\n  Mussels   <b>9.90</b></pre>'
  const view = await show(inOneColumn(`${table}<pre>${WORDS.repeat(9)}</pre>`))
  const [one, other, isWithin] = await view.read<[number, number, boolean]>(`[
    ...Array.from(document.querySelectorAll('pre b'), price => price.getBoundingClientRect().left),
    document.querySelector('pre + pre').scrollWidth <= innerWidth]`)
  expect(one).toBeCloseTo(other, 0)
  expect(isWithin).toBe(true)
})

test('a whole page as a text keeps its ground to itself, and nothing in it sticks out of the screen', async () => {
  const view = await show(
    inOneColumn(
      `<html><head><title>Export</title><style>.box { color: #fff }</style></head><body bgcolor="#000000">
      <div class="box" style="width:3000px">${WORDS}</div><pre>${WORDS.repeat(9)}</pre><iframe width="3000"></iframe>`,
    ),
  )
  const look = await view.read(`[getComputedStyle(document.body).backgroundColor,
    getComputedStyle(document.querySelector('.box')).color, document.documentElement.scrollWidth <= innerWidth]`)
  // The black ground of the exported page must not become that of the document, and its white
  // letters would then be unreadable on a light one. The box, the long line and the frame would
  // each be wider than the 1200 pixels there are.
  expect(look).toEqual(['rgba(0, 0, 0, 0)', 'rgb(0, 0, 0)', true])
})

const articleText = (html: string, options: ArticleDocumentOptions = {}) => {
  const text = manipulateArticleContent(readStory(html), css(), options)
  // So each test that builds its document here also checks that it is a single line.
  expect(text).not.toMatch(/[\n\t]/)
  return new DOMParser().parseFromString(text, 'text/html')
}

// Letter case, the number of blanks, accents and the kind of dash or apostrophe make no
// difference. Signs such as `(` and `.` stand for themselves, so `(105` is no hit, and neither
// attributes nor the letters of an entity count. A hit may run through inline elements, where each
// piece gets a mark of its own, but not from one paragraph into the next. A blank alone finds
// nothing.
test.each([
  ['old  bridge', '<p>The Old bridge</p>', ['Old bridge']],
  ['(1.5', '<p title="(1.5">at (1.5, not (105</p>', ['(1.5']],
  ['amp', '<p>Salt &amp; lamp</p>', ['amp']],
  ['&', '<p>Salt &amp; lamp</p>', ['&']],
  ["mayor's", '<p>The mayor’s, the mayor&rsquo;s</p>', ['mayor’s', 'mayor’s']],
  [' ', '<p>one two</p>', []],
  ['harbour café', '<p>The <b>h</b>ar&shy;bour caf&eacute;</p>', ['h', 'ar\u00adbour café']],
  ['onetwo', '<p>one</p><p>two</p>', []],
  ['istanbul - cafe', '<p>“İstanbul – Cafe\u0301”</p>', ['İstanbul – Cafe\u0301']],
])('what the reader searches for is marked: "%s"', (searchText, html, hits) => {
  const marks = articleText(html, { searchText }).querySelectorAll('a.searchTerm')
  expect(Array.from(marks, mark => mark.textContent)).toEqual(hits)
})

// HTML knows no paragraph that closes itself: a browser ignores the slash and would take the words
// after it into the hidden element. The place has to be closed before the document is written.
test('an empty place for an advertisement hides nothing but itself', () => {
  const document = articleText("<p id='articleAds_mid' style='display:none;'/>Words<p class='abody'>more</p>")
  expect(document.getElementById('articleAds_mid')?.textContent).toBe('')
})

test('beside the text on a large screen stand its pictures', () => {
  const document = articleText('<p class="abody">Text</p><div id="ArtADD"><b>Picture</b></div>', {
    enableDesktopLayout: true,
  })
  const texts = ['artCol1', 'artCol2'].map(id => document.getElementById(id)?.textContent)
  // The left text also shows that the picture was moved and not copied.
  expect(texts).toEqual(['Text', 'Picture'])
})

/**
 * The outer id carries the number of the part, while the inner one is the same in each block, so
 * there can be several of it in one story.
 */
const block = (number: number, content: string) =>
  `<div id="ArtADD${number}"><div id="scrollMergeADD" class="dontsplit">${content}</div></div><hr/>`

const jump = '<div id="pageJump1" class="pageJump">A2</div><br/><div class="hr"></div>'
const toOverview = [new PageJump('River', '', 'A02', 'parent', 1)]

// Expected are the words of the panel and the index that comes with them. The link `A2` is left
// out of the first, a block with nothing but a link gives an empty panel and -1, and after a jump
// to an overview the blocks 0 and 1 are dropped.
test.each([
  ['extras of all parts', block(0, '<b>One</b>') + block(1, `${jump}<b>Two</b>`), [], ['OneTwo', 1]],
  ['no links alone', block(0, jump), [], ['', -1]],
  [
    'only what follows an overview',
    [0, 1, 2].map(i => block(i, `<b>${i}</b>`)).join(''),
    toOverview,
    ['2', 2],
  ],
])('the panel below an article has %s', (_, html, jumps, shown) => {
  const { first } = newStory(jumps)
  const extras = manipulateLastColumnContent(readStory(html), css(), {}, first, 1)
  const { body } = new DOMParser().parseFromString(extras.html, 'text/html')
  expect([body.querySelector('#slideArt')?.textContent ?? '', extras.artAddIndex]).toEqual(shown)
})
