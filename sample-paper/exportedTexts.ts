/**
 * Articles as editorial systems export them: tags in capitals or never closed, words parted by line feeds, colours and
 * widths made for another paper, other scripts. Pictures are named as in `printedPaper.ts`.
 */

export type ExportedText = { title: string; html: string }

/**
 * words() takes these by index and starts over after the seventh, so a change in their number or
 * order changes nearly all the texts below. words(2, 6) is the last sentence followed by the
 * first.
 */
const SENTENCES = [
  'The night shift had swept the quay, and nobody had told the swans.',
  'A clerk counted the lanterns twice, wrote down two numbers and went home.',
  'At the ferry steps the queue was polite, damp and very well informed.',
  'Councillor Pell said that the report would be read, and possibly understood, by Friday.',
  'The harbour office has ordered a second kettle.',
  'By noon the wind had gone round to the west and taken three hats with it.',
  'Nobody in Mole Street remembers a drier spring, although several people tried.',
]

/** So many sentences, beginning with another one each time. */
const words = (count: number, from = 0) =>
  Array.from({ length: count }, (_, place) => SENTENCES[(from + place) % SENTENCES.length]).join(' ')

/**
 * Each paragraph has four sentences and begins one sentence later than the paragraph before it.
 * The fifth begins at index 4 and wraps round: 4, 5, 6, 0. After seven paragraphs the text
 * repeats, so in paragraphs(9) the last two equal the first two. An empty end leaves the tags
 * open. The paragraphs are joined by a carriage return and a line feed, whereas line breaks typed
 * in the templates are line feeds alone, so a text with several of these paragraphs has both
 * kinds.
 */
const paragraphs = (count: number, start = '<p class="abody">', end = '</p>') =>
  Array.from({ length: count }, (_, place) => `${start}${words(4, place)}${end}`).join('\r\n')

/**
 * Only the first slash is replaced: 'A01_0/picture_1' becomes A01_0/img/picture_1.jpg, the form
 * that the tags written out by hand below use as well. The size is what the export claims and is
 * not read from the file: picture_4 stands in one text as a sign of 14 by 14 within a sentence and
 * in another as 337 by 526. What is passed as more must begin with a space, as in ' align="left"',
 * because nothing else parts it from the attribute before it.
 */
const picture = (name: string, width: number, height: number, more = '') =>
  `<img src="${name.replace('/', '/img/')}.jpg" width="${width}" height="${height}" onload="void 0"${more}/>`

/**
 * Used once in a figure with a caption and once in the middle of a sentence, with no space after
 * it, so whatever takes the picture out there has to keep the words on both sides apart.
 */
const PIER = picture('A01_0/picture_1', 600, 472)

/** From no server of the paper's. */
const FOREIGN_PICTURE = `<img width="600" height="200" src="data:image/svg+xml,${encodeURIComponent(
  '<svg xmlns="http://www.w3.org/2000/svg" width="600" height="200"><rect width="600" height="200" fill="teal"/></svg>',
)}">`

/**
 * Put in once after the opening words and then four times in each of seven paragraphs, 29 times in
 * all. The space added before repeat() keeps the sentences apart. No tag in that text has a dir or
 * lang attribute, so its direction can be told only from the letters.
 */
const HEBREW = 'הגשר מעל הנהר נפתח לתנועה אחרי שלושה ימים ארוכים, והסירות חזרו למקומן ליד הרציף.'
/**
 * Stands in two texts. In the first, title and body are both in Arabic letters; in the other the
 * title and the heading are in Latin letters and the body alone, twelve of these sentences, is
 * Arabic. A direction judged by the title would be wrong for the second.
 */
const ARABIC = 'فُتح الجسر فوق النهر بعد ثلاثة أيام طويلة، وعادت القوارب إلى مكانها عند الرصيف القديم.'

/**
 * The place in this list gives the rank and the points of the table: 96 - place * 7 makes 96, 89,
 * 82 and 75. With rank, name, nine legs and points a row has twelve cells, as many as the heading,
 * so the nine in the heading and the nine in repeat() have to change together.
 */
const SAILORS = ['Ottoline Marsh', 'Joss Ankerly', 'Dorrit Hale', 'Wilhelmina Underhill-Ferris']

/**
 * Titles are HTML like the bodies: the first has tags and an entity in it. A title need not equal
 * the heading inside its text, which is longer in one case and shorter in another. Tags that
 * cross, stay open or lack quotes, bare < signs and missing picture sizes are what these texts are
 * for, so a formatter or a tidy-up would empty them of their use. "It begins here." and "These are
 * the last words." mark the ends of a text, so that a cut shows at once.
 */
export const exportedTexts: readonly ExportedText[] = [
  {
    title: 'Bridge opens<br/>after <i>three</i> days &amp; nights',
    html: `<P CLASS="maintitle"><SPAN>Bridge opens<BR>after <I>three</I> days &amp; nights</SPAN></P>
<P CLASS="byline">Ottoline Marsh</P>
<P CLASS="abody">The bridge
is open again, and the
town has stopped shouting.<BR>It was a quiet end to a loud week.
<P CLASS="abody">${words(5)}
<HR>
<P CLASS="abody">Behind the line the story goes on.
<IMG SRC="A01_0/img/picture_1.jpg" WIDTH="600" HEIGHT="472" ONLOAD="void 0">
<P CLASS="paragraph">The Halfpenny Bridge on Thursday.
<P CLASS="paragraph">Photo: Dorrit Hale
${paragraphs(5, '<P CLASS="abody">', '')}
<P CLASS="abody">These are the last words.`,
  },
  {
    title: 'Regatta: all places and times',
    html: `<p class="maintitle"><span>Regatta: all places and times</span></p>
<p class="abody">${words(3)}</p>
<table border="1" cellpadding="6">
	<tr><th>Place</th><th>Sailor</th>${Array.from({ length: 9 }, (_, leg) => `<th>Leg ${leg + 1}</th>`).join('')}<th>Points</th></tr>
	${SAILORS.map(
    (name, place) =>
      `<tr><td>${place + 1}</td><td>${name}</td>${'<td>12:45.08</td>'.repeat(9)}<td><b>${96 - place * 7}</b></td></tr>`,
  ).join('\n\t')}
</table>
<p class="abody">1\tMarsh<br>2\tAnkerly<br>3\tHale</p>
${paragraphs(4)}`,
  },
  {
    title: 'What the tide table says',
    html: `<p class="maintitle"><span style="color:#000000">What the tide table says</span></p>
<p class="abody"><span style="color:#000">In black: ${words(3)}</span></p>
<p class="abody"><font color="#000080">In navy: ${words(2, 2)}</font></p>
<div style="background:#ffffff;border:1px solid #ccc;padding:8px"><p class="abody">In a white box: ${words(2, 4)}</p></div>
<table bgcolor="#ffffff" width="100%"><tr><td>High water</td><td>06:12</td></tr><tr><td>Low water</td><td>12:31</td></tr></table>
<div style="background-color:#12365c;color:#ffffff;padding:8px">White on blue: ${words(2, 1)}</div>
${paragraphs(3)}`,
  },
  {
    title: 'Where to write to',
    html: `<p class="maintitle"><span>Where to write to</span></p>
<p class="abody">The sailors are home.It was late when the town had its doors open.
It was worth the wait. Bread comes from www.bäckerei-müller.de, questions go to jürgen@müller.de or
desk@ellory.com, and boats are at ellory.com/boats?from=quay&amp;to=town, harbour.org or http://my_shop.example.com/hats.</p>
${paragraphs(3)}`,
  },
  {
    title: 'A letter for the captain',
    html: `<p class="maintitle"><span>A letter for the captain</span></p>
<p class="abody"><span class="dropcap" style="float:left;font-size:3em;line-height:1">T</span>he caf&eacute; at the har&shy;bour sells
fish &amp; chips, and it isn&#8217;t <i>un</i>usual to find a captain there.</p>
${paragraphs(3)}`,
  },
  {
    title: 'Four spades and a ferry',
    html: `<p class="maintitle"><span>Four spades and a ferry</span></p>
<figure>${PIER}<figcaption>The table by the window. <span>Photo: Joss Ankerly</span></figcaption></figure>
<p class="abody">North opened one ${picture('A01_0/picture_4', 14, 14)}, South thought of the last ferry and said three
${picture('A01_0/picture_4', 14, 14)}, which nobody expected. The rest is in the same letters as its beginning.</p>
${paragraphs(5)}`,
  },
  {
    title: 'The portrait: a keeper of clocks',
    html: `<p class="maintitle"><span>The portrait: a keeper of clocks</span></p>
<div style="float:right;width:180px;margin:0 0 10px 10px;border:1px solid;padding:6px"><b>In short</b><br>${words(5)}</div>
<p class="abody">${words(2)}</p>
<p class="abody">${picture('A01_0/picture_3', 120, 160, ' align="left"')}${words(2, 3)}</p>
${paragraphs(9)}`,
  },
  {
    title: 'In two lines',
    html: `<p class="maintitle"><span>In two lines</span></p><p class="abody">${words(2)}</p>`,
  },
  {
    title: 'הגשר נפתח',
    html: `<p class="maintitle"><span>הגשר נפתח</span></p>
<p class="abody">תחילת הידיעה: ${HEBREW}</p>
${`<p class="abody">${`${HEBREW} `.repeat(4)}</p>\n`.repeat(7)}`,
  },
  {
    title: 'الجسر مفتوح',
    html: `<p class="maintitle"><span>الجسر مفتوح</span></p>
<p class="abody">بداية الخبر: ${ARABIC}</p>
${`<p class="abody">${`${ARABIC} `.repeat(4)}</p>\n`.repeat(7)}`,
  },
  {
    title: 'Port Ellory in Arabic',
    html: `<p class="maintitle"><span>Port Ellory</span></p>
${`<p class="abody">${`${ARABIC} `.repeat(4)}</p>\n`.repeat(3)}`,
  },
  {
    title: 'Tags that never meet',
    html: `<div class="text"><p class="maintitle"><span>Tags that never meet</p></span>
<p class="abody"><b><i>Wrongly</b> nested</i> words, 1 < 2 and 3 > 2, &#60;none&#62; of them lost.
<ul><li>A list<li>of two</ul>
<p class="abody">${words(4)}
<pre>06:12  high
12:31  low</pre>
${paragraphs(3, '<p class=abody>', '')}`,
  },
  {
    title: 'A page of its own',
    html: `<html><head><title>Export 7</title><style>.note { background: #fff; padding: 8px }</style></head>
<body bgcolor="#ffffff"><a name="top"/><p class="maintitle"><span>A page of its own</span></p>
<div class="note" style="width:810px">${words(3)}</div>
<p class="abody" id="tide">The next tide is late.</p>
<script type="text/javascript">
// <![CDATA[
$('#tide').text('High water comes at noon.')
// ]]>
</script>
${paragraphs(3)}</body></html>`,
  },
  {
    title: 'In one breath',
    html: `<p class="maintitle"><span>In one breath</span></p>
<p class="abody">It begins here. ${words(60)}</p><p class="abody">${words(62, 3)} These are the last words.</p>`,
  },
  {
    title: 'Parted by lines',
    html: `<p class="maintitle"><span>Parted by lines</span></p>
<p class="abody">${Array.from({ length: 16 }, (_, place) => words(4, place)).join('<br><br>')}</p>`,
  },
  {
    title: 'By our agency',
    html: `<p class="maintitle"><span>By our agency, whose titles are somewhat longer than one column of a page</span></p>
<section class="body"><p class="abody">It is <b>agreed</b> <i>again</i>: ${words(3)}</p>
<img src="A01_0/img/picture_1.jpg"><p class="paragraph">A picture that doesn't say how large it is.</p>
${paragraphs(6)}<h3>What comes next</h3>${paragraphs(5)}
<p><img src="A01_0/img/picture_3.jpg"></p>${paragraphs(6)}</section>`,
  },
  {
    title: 'Set in a table',
    html: `<p class="maintitle"><span>Set in a table</span></p>
<table width="760" cellpadding="4"><tr><td>${paragraphs(9)}</td></tr>
<tr><td><table border="1"><tr><th>High water</th><td>06:12</td></tr></table>${paragraphs(5)}</td></tr></table>`,
  },
  {
    title: 'With a form and an advertisement',
    html: `<p class="maintitle"><span>With a form and an advertisement</span></p>
${paragraphs(5)}
<form><label>Your boat's name <input name="boat"></label></form>
${paragraphs(3)}
<p class="advp">Advertisement</p><div id="drawn"></div>
<script>
var frame = document.createElement('iframe');
frame.height = 120;
document.getElementById('drawn').append(frame);
frame.contentDocument.body.innerHTML = '<b>Tea for all tides</b> <input value="Your address">';
</script>
${paragraphs(7)}`,
  },
  {
    title: 'Figures, as sites build them',
    html: `<p class="maintitle"><span>Figures, as sites build them</span></p>
<p class="abody">The mayor opened the bridge, ${PIER}and said no.</p>
<p class="abody">That was all.</p>
${paragraphs(2)}
${FOREIGN_PICTURE}
<figure><div class="media"><p><a href="https://www.harbour.org/pier">${picture('A01_0/picture_4', 337, 526)}</a></p></div>
<figcaption>The linked picture's caption. <span>Photo: Dorrit Hale</span></figcaption></figure>
${paragraphs(2)}
<div class="wp-caption">${picture('A01_0/picture_4', 337, 526)}<p class="wp-caption-text">A caption of an older site.</p></div>
${picture('A01_0/picture_4', 337, 526)}<p class="abody">The same picture once more. Photo: Joss Ankerly</p>
<figure><figcaption>The caption of the picture below it.</figcaption><picture>${picture('A01_0/picture_3', 222, 674)}</picture></figure>
<p class="abody">Their program says this.name = name, and asks harbour.org for the rest.</p>
${paragraphs(3)}`,
  },
]
