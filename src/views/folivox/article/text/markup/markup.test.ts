/*
 * Stored article markup goes through `changed`, which reads it, applies the step it is given and
 * writes it again; the tests then compare the result as text. The first table covers reading
 * alone, the next tests cover links in the words, and the rest cover what a picture does when
 * tapped and how it is kept. Every test starts with the sample paper opened on the injected
 * server. `app.server` is the one value shared between tests, and the test for a secure server
 * changes it.
 */
import { afterEach, beforeEach, expect, inject, test } from 'vitest'
import { app } from '../../../../../lib/core/AppValues'
import { openPaper } from '../../../../../lib/core/testPaper'
import { StringUtils } from '../../../../../lib/utils/StringUtils'
import { changed, newStory, pictureUrl } from '../testStory'
import { extractLinks } from './links'
import { addImageActionUrlOnArticlesChain } from './pictureActions'

const server = inject('paper')
// The arrow hands back what `openPaper` returns, so that vitest waits for it if it is a promise.
beforeEach(() => openPaper(server, 'sample'))
// Runs after failed tests too, so an address set for a secure server never reaches the next test.
afterEach(() => {
  app.server = server
})

// Tabs in `pre` fill up to columns of 8: "High" has 4 characters and gets 4 spaces, "Low water"
// has 9 and gets 7. Pictures of 60 by 50 count as large, being over 40 both ways; they leave their
// sentence, and the paragraph goes on behind them with `data-rest`. Pictures without a size count
// as small and stay in line when words stand beside them.
test.each([
  [
    'One<BR>two<HR>three <IMG SRC="a.gif">four',
    'One<br/>two<hr/>three <img src="a.gif" class="imgInline"/>four',
  ],
  ['words<p class="abody">one<p class="abody">two', 'words<p class="abody">one</p><p class="abody">two</p>'],
  ['<p>The bridge\r\nis\topen</p>\r\n\t<p>again</p>', '<p>The bridge is open</p><p>again</p>'],
  ['<p><b>one</b>\n<i>two</i></p>', '<p><b>one</b> <i>two</i></p>'],
  [
    '<pre>\nHigh\t06:12\n<b>Low water</b>\t12:31</pre>',
    '<pre>High    06:12<br/><b>Low water</b>       12:31</pre>',
  ],
  ["<p id='articleAds_mid'/>words", '<p id="articleAds_mid"></p>words'],
  ['1 < 2 and 3 > 2', '1 &lt; 2 and 3 &gt; 2'],
  ['<div>one<br><hr>two</div>', '<div>one<br/></div><hr/><div>two</div>'],
  ['<ul><li>one<hr>two</ul>', '<ul><li>one<div class="hr"></div>two</li></ul>'],
  [
    '<figure><img src="a" width="60" height="50"><figcaption>Pier</figcaption></figure>',
    '<img src="a" width="60" height="50"/><p class="paragraph">Pier</p>',
  ],
  [
    '<figure><figcaption>Pier</figcaption><div><p><a href="b"><img src="a"></a></p><i>1/1</i></div></figure>',
    '<a href="b"><img src="a"/></a><p class="paragraph">Pier</p><div><i>1/1</i></div>',
  ],
  [
    '<div class="wp-caption"><img src="a"><div class="thumbcaption">Pier</div><span class="credit">Ann</span></div>',
    '<div class="wp-caption"><img src="a"/><p class="paragraph">Pier</p><p class="paragraph">Ann</p></div>',
  ],
  [
    '<table><tr><td><a href="b"><img src="a"></a></td></tr><tr><td class="tr-caption">Pier</td></tr></table>',
    '<a href="b"><img src="a"/></a><p class="paragraph">Pier</p>',
  ],
  ['<p>one</p><div class="credits">Ann</div>', '<p>one</p><div class="credits">Ann</div>'],
  [
    '<p><a>one<img src="a" width="60" height="50"></a> <a>two<img src="b" width="60" height="50"></a></p>',
    '<p><a>one</a> <a>two</a></p><img src="a" width="60" height="50"/><img src="b" width="60" height="50"/>',
  ],
  [
    '<p class="abody">The <i>mayor <img src="a" width="60" height="50">said</i> no.<br>Then he left.</p>',
    '<p class="abody">The <i>mayor said</i> no.</p><img src="a" width="60" height="50"/><p class="abody" data-rest="">Then he left.</p>',
  ],
  [
    '<div>The mayor<img src="a" width="60" height="50">said no.</div>',
    '<div>The mayor said no.<img src="a" width="60" height="50" style="display: block; margin-block: 0.5em;"/></div>',
  ],
  [
    '<p><img src="a" width="60" height="50">Pier<img src="b" width="60" height="50">Quay</p>',
    '<img src="a" width="60" height="50"/><p data-rest="">Pier</p><img src="b" width="60" height="50"/><p data-rest="">Quay</p>',
  ],
  [
    '<a name="top"><p>one<br><img src="a" width="60" height="50">two</p>',
    '<a name="top"><p>one<br/></p><img src="a" width="60" height="50"/><p data-rest="">two</p></a>',
  ],
])('no word is lost or stuck to another one: %s', (markup, read) => {
  expect(changed(markup)).toBe(read)
})

/**
 * Only the `href` gets the protocol; the words stay as written. An address that brings its own
 * passes an empty one, or it would be there twice.
 */
const link = (address: string, protocol = 'https://') =>
  `<a class="html-link" href="${protocol}${address}">${address}</a>`

// A row with `undefined` must come back unchanged, because the default of `linked` is the text
// itself. Several of these look like addresses: "home.It" and "cow.name" end like real domains. In
// "open.\nIt" the line feed has to become a space, or the two words would be joined into such a
// name.
test.each([
  ['Boats: www.harbour.org.', `Boats: ${link('www.harbour.org')}.`],
  ['(ellory.com/boats, daily)', `(${link('ellory.com/boats')}, daily)`],
  ['www.a.com/b?x=1&amp;y=2, daily', `${link('www.a.com/b?x=1&amp;y=2')}, daily`],
  ['http://a.com&nbsp;b', `${link('http://a.com', '')}&nbsp;b`],
  ['http://my_shop.example.com/hats!', `${link('http://my_shop.example.com/hats', '')}!`],
  ['www.bäckerei-müller.de', link('www.bäckerei-müller.de')],
  ['www.theater.de +++ Doors 7 pm', `${link('www.theater.de')} +++ Doors 7 pm`],
  ['theater.de +++ Doors 7 pm', `${link('theater.de')} +++ Doors 7 pm`],
  ['www.theater.de/a-b?c=1 * Doors 7 pm', `${link('www.theater.de/a-b?c=1')} * Doors 7 pm`],
  ['[www.polizei.de], [www.polizei.de/a]', `[${link('www.polizei.de')}], [${link('www.polizei.de/a')}]`],
  ['amazon.de* and harbour.org*', `${link('amazon.de')}* and ${link('harbour.org')}*`],
  ['write to joss@harbour.org or jürgen@müller.de', undefined],
  ['a full stop.Then, at home.It was late', undefined],
  ['The doors are open.\nIt was late', 'The doors are open. It was late'],
  ['this.name = name; expect(cow.name)', undefined],
  ['this.name += 1; cow.name + 2; cow.name * 2; a[cow.name]; cow.name {', undefined],
  ['<code>return this.name</code>', undefined],
  ['<img alt="Photo of the pier: www.harbour.org" src="a.jpg"/>', undefined],
  ['<a href="https://harbour.org/tickets?id=7">www.harbour.org</a>', undefined],
])('addresses in a text become links: %s', (text, linked = text) => {
  expect(changed(text, extractLinks)).toBe(linked)
})

test('a text with very many addresses keeps all its words', () => {
  const text = 'a.com '.repeat(60)
  const linked = changed(text, extractLinks)
  // The repeated text ends with a space that the result no longer has.
  expect(StringUtils.stripHTMLTags(linked)).toBe(text.trim())
  // Of the 60 addresses 40 become links, and the other 20 stay plain words.
  expect(linked.match(/<a /g)).toHaveLength(40)
})

/** The picture that the markup became, and what a tap on it does. */
function rewrite(markup: string, isOnline = true) {
  const { edition, first } = newStory()
  const html = changed(markup, story =>
    addImageActionUrlOnArticlesChain([first], first, [story], { edition, isOnline }),
  )
  // The parser decodes entities as a browser would, so attributes are compared by their values and
  // not by their spelling.
  const picture = new DOMParser().parseFromString(html, 'text/html').images[0] as HTMLImageElement
  // `null` means a paragraph without an action, `undefined` no paragraph at all.
  return { html, picture, tap: picture.closest('p')?.getAttribute('onclick') }
}

test('pictures of an issue are kept while there is a network, and restored without one', () => {
  const url = pictureUrl(server, 1, 'picture_50012.jpg')
  // In the order that `addAction` writes them: paper, issue, edition, page file, picture, time of
  // the page's last change.
  const names = '"smp", "20240305", "Main", "A01_0.pdf.0", "picture_50012.jpg", "1709630280"'
  // Without an `onload` the picture would get neither `data-save` nor `data-retrieve`; what stands
  // in it is dropped.
  const markup = `<img src="${url}" width="60" height="50" onload="void 0"/>`
  const { html, picture, tap } = rewrite(markup)
  expect(picture.src).toBe(url)
  expect(picture.dataset.save).toBe(`saveImage(this, ${names})`)
  // Where it is then kept the text looks first.
  expect(picture.srcset).toMatch(/^file:.+\/20240305\/A01_0\.pdf\.0\/picture_50012\.jpg$/)
  expect(tap).toBe(`openGallery("${url}")`)
  expect(rewrite(markup, false).picture.dataset.retrieve).toBe(`retrieveImage(this, ${names})`)
  // What is done is not done twice.
  expect(rewrite(html).html).toBe(html)
})

// Numbers from 50000 up to, but not including, 51000 have a medium copy: 50012 - 50000 = 12. The
// other two rows lie just outside.
test.each([
  ['picture_49999.jpg', 'picture_49999.jpg'],
  ['picture_50012.jpg', 'picture_12.jpg'],
  ['picture_51000.jpg', 'picture_51000.jpg'],
])('from a secure server, %s comes in a size for the text', (name, shown) => {
  app.server = 'https://smp-hal-epaper.papers.example'
  const { picture, tap } = rewrite(`<img src="${pictureUrl(app.server, 1, name)}" width="60"/>`)
  // A missing `hrsrc` gives `null`, which `?? undefined` turns into the empty default, where no
  // `val` is found.
  const nameIn = (address = '') => StringUtils.segmentUrl(address).getParams.val
  expect([nameIn(picture.src), nameIn(picture.getAttribute('hrsrc') ?? undefined)]).toEqual([
    shown,
    shown === name ? undefined : name,
  ])
  // The gallery gets the large picture even where the text shows the medium one.
  expect(tap).toContain(`val=${name}`)
})

test('a picture that is a link opens nothing else', () => {
  const picture = `<img src="${pictureUrl(server, 1, 'pier_1.jpg')}" width="60" height="50"/>`
  const { html, tap } = rewrite(`<a href="https://harbour.org">${picture}</a>`)
  // The container is there but has no `onclick`, and a second pass knows it by its class.
  expect([tap, rewrite(html).html]).toEqual([null, html])
})

test('a code offers its link, whatever stands in it', () => {
  // Holds both kinds of quotes, an ampersand, and "$&", which a replacement string would take for
  // the match.
  const title = "https://harbour.org/?who=O'Hara&amp;says=&quot;$&amp;&quot;"
  const { tap } = rewrite(`<img src="${pictureUrl(server, 1, 'code_1.png')}" qrcode="" title="${title}"/>`)
  const shown: unknown[] = []
  new Function('showImageOptions', tap ?? '')((...values: unknown[]) => shown.push(...values))
  expect(shown).toEqual([`https://harbour.org/?who=O'Hara&says="$&"`, pictureUrl(server, 1, 'code_1.png')])
})

test('pictures from elsewhere stay as they are', () => {
  // The path is that of an issue's picture, so the host alone decides: it begins like a paper's
  // server but ends in another domain.
  const markup = `<img src="${pictureUrl('https://papers.example.evil.org', 1, 'a_1.jpg')}" width="60"/>`
  expect(rewrite(markup).html).toBe(markup)
})
