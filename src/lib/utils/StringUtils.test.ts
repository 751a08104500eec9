/*
 * Checks the text helpers of `StringUtils` table by table: sizes, addresses, server names,
 * colours, markup, reading time, identifiers and measured texts. Most rows pair an input with its
 * exact result, and the edge cases sit among the ordinary ones. `app.server` is the one piece of
 * shared state that is changed here, and it is emptied after each test.
 */
import { afterEach, expect, test } from 'vitest'
import { app } from '../core/AppValues'
import { StringUtils } from './StringUtils'

const DOMAIN = 'papers.example'

afterEach(() => {
  app.server = ''
})

// A unit is used only above its own size, so 1000 stays in bytes and 1,000,000 in kB. Rounding is
// to tenths: 1250 gives 12.5 tenths, which become 13 and are written 1.3.
test.each([
  [0, '0 Kb'],
  [1000, '1000 B'],
  [1250, '1.3 kB'],
  [1450, '1.5 kB'],
  [1_000_000, '1000.0 kB'],
  [2_500_000_000, '2.5 GB'],
])('%i bytes are written %s', (bytes, text) => {
  expect(StringUtils.sizeToString(bytes)).toBe(text)
})

// `Object.values` compares by position, so the parts must keep their order: scheme, host, path,
// last name in the path, query, fragment. The base address keeps "://" even when there is no
// scheme.
test.each([
  [
    'http://host:81/dir/name.pdf?x=1#a=%20',
    ['http', 'host:81', 'dir/name.pdf', 'name.pdf', 'x=1', 'a=%20'],
    'http://host:81/dir/name.pdf',
  ],
  ['file:///dir/a.pdf', ['file', '', 'dir/a.pdf', 'a.pdf', '', ''], 'file:///dir/a.pdf'],
  ['local://command?a=1', ['local', 'command', '', '', 'a=1', ''], 'local://command'],
  ['http://host/', ['http', 'host', '', '', '', ''], 'http://host'],
  ['host/.name/', ['', 'host', '.name/', '', '', ''], '://host/.name/'],
  ['', ['', '', '', '', '', ''], '://'],
])('%s is taken apart', (url, parts, baseUrl) => {
  expect(Object.values(StringUtils.getUrlInfo(url))).toEqual(parts)
  expect(StringUtils.segmentUrl(url).baseUrl).toBe(baseUrl)
})

// Entries are compared instead of records, so the order counts too: a repeated name keeps its
// first place and takes its last value. `Object.fromEntries` is needed for `__proto__`, which a
// literal would take as the prototype and not as a key of its own.
test.each([
  ['a=1&&b', { a: '1', b: '' }],
  ['a=%zz&b=x+y&c=%C3%A9', { a: '%zz', b: 'x+y', c: 'é' }],
  ['a=b=c&=x=y&=', { a: 'b=c', x: 'y' }],
  ['a=1&b=2&a=3', { a: '3', b: '2' }],
  ['__proto__=1', Object.fromEntries([['__proto__', '1']])],
  ['', {}],
])('the query %s is read', (query, params) => {
  expect(Object.entries(StringUtils.parseQuerystring(query))).toEqual(Object.entries(params))
})

// A given value replaces the old one in its place, and new names follow at the end. undefined and
// null leave a parameter out, even one the address had, like `z`. The row with `7=2` would fail if
// the names were gathered in a plain object, which puts whole numbers first. Half a surrogate
// pair, on which `encodeURIComponent` throws, becomes the replacement character.
test.each([
  ['http://host', {}, 'http://host'],
  ['http://host', { a: 1 }, 'http://host/?a=1'],
  [
    'http://host/dir?x=1&z=3#end',
    { x: 2, y: 'a b+é', z: undefined },
    'http://host/dir/?x=2&y=a%20b%2B%C3%A9#end',
  ],
  ['http://host/f.pdf?a=%zz', { b: true, c: null }, 'http://host/f.pdf?a=%25zz&b=true'],
  ['http://host/f.pdf?b=1&7=2&a=3', { 5: 4, b: 6 }, 'http://host/f.pdf?b=6&7=2&a=3&5=4'],
  ['http://host/f.pdf', { a: 'cut \ud83d' }, 'http://host/f.pdf?a=cut%20%EF%BF%BD'],
])('%s with %o becomes %s', (url, params, expected) => {
  expect(StringUtils.appendParams(url, params)).toBe(expected)
})

// When something is removed, the slash before the query goes too; without names the address comes
// back unchanged.
test.each([
  [['a'], 'http://host?b=2#end'],
  [['a', 'b'], 'http://host#end'],
  [[], 'http://host/?a=1&b=2#end'],
])('without the parameters %o the address is %s', (names, expected) => {
  expect(StringUtils.removeParams('http://host/?a=1&b=2#end', names)).toBe(expected)
})

// An address may stand on its own line among others, but not after other words on the same line. A
// host needs a dot, so `localhost` doesn't count.
test.each([
  ['www.paper.com', true],
  ['see\nHTTPS://paper.com/a b\nthere', true],
  ['https://paper.com:8080', false],
  ['https://localhost/a', false],
  ['read www.paper.com', false],
  ['https://my_shop.bäckerei-müller.de ', true],
])('%j is a web address: %s', (text, expected) => {
  expect(StringUtils.isUrl(text)).toBe(expected)
})

test.each([
  ['attachment; filename="002.zip"', '002.zip'],
  ['attachment; filename=002.zip', ''],
  [undefined, ''],
])('the header %s names the file %j', (header, name) => {
  expect(StringUtils.getFilenameFromHeader(header)).toBe(name)
})

test.each([
  [
    `http://my-paper.ca.live.${DOMAIN}`,
    ['my-paper', 'ca', 'live', DOMAIN],
    `https://my-paper-ca-live.${DOMAIN}`,
  ],
  [
    `https://my-paper-ca-live.${DOMAIN}`,
    ['my-paper', 'ca', 'live', DOMAIN],
    `https://my-paper-ca-live.${DOMAIN}`,
  ],
  [`https://paper-ita-live.${DOMAIN}`, ['paper', 'ita', 'live', DOMAIN], `https://paper-ita-live.${DOMAIN}`],
  [`paper.ca.live.${DOMAIN}`, ['', '', '', ''], `https://paper-ca-live.${DOMAIN}`],
  ['http://paper.ca.live.other.example', ['', '', '', ''], 'http://paper.ca.live.other.example'],
])('%s is read and rewritten as a host of the service', (url, parts, secure) => {
  const { paper, state, type, trailer } = StringUtils.getVelmoraDomainParts(url)
  expect([paper, state, type, trailer]).toEqual(parts)
  // Only the length of the state decides: `ca` has two letters, `ita` has three, and a host that
  // isn't recognised has an empty state.
  expect(StringUtils.isUSVelmoraDomain(url)).toBe(state.length === 2)
  expect(StringUtils.convertFolivoxDomainToHTTPS(url)).toBe(secure)
})

test.each([
  [`demo@paper-ca-live.${DOMAIN}`, { pSetup: 'demo', server: `paper-ca-live.${DOMAIN}` }],
  ['demo@127.0.0.1:8080@more', { pSetup: 'demo', server: '127.0.0.1:8080' }],
  ['demo@stranger.example', {}],
  [`@paper-ca-live.${DOMAIN}`, {}],
  ['demo', {}],
])('the notification e-mail %s is read', (text, parts) => {
  app.server = 'http://127.0.0.1:8080/endpoint'
  expect(StringUtils.parseNotificationEmail(text)).toEqual(parts)
  expect(StringUtils.validateNotificationEmail(text)).toBe('server' in parts)
})

// The two readers treat the fourth number differently. `parseColor` turns 51 into 51 / 255 = 0.2,
// while `analyzeRGBAColor` returns it as written. For the malformed `0.2.5` the first falls back
// to 1 and the second keeps 0.2.
test.each([
  ['255,0,0', 'rgba(255,0,0,1)', [255, 0, 0, 1]],
  ['255,0,0,51', 'rgba(255,0,0,0.2)', [255, 0, 0, 51]],
  ['255,0,0,0.25', 'rgba(255,0,0,0.25)', [255, 0, 0, 0.25]],
  ['255,0,0,0.2.5', 'rgba(255,0,0,1)', [255, 0, 0, 0.2]],
  ['255, 0, 0', 'default', [0, 0, 0, 1]],
  ['#ff0000', '#ff0000', [255, 0, 0, 1]],
  ['#0f0', '#0f0', [0, 255, 0, 1]],
  ['', 'default', [0, 0, 0, 1]],
])('the colour %j is read', (text, parsed, components) => {
  expect(StringUtils.parseColor(text, 'default')).toBe(parsed)
  const { red, green, blue, alpha } = StringUtils.analyzeRGBAColor(text)
  expect([red, green, blue, alpha]).toEqual(components)
})

test('all character references are decoded, and tags stay', () => {
  expect(StringUtils.decodeHTML('<b>A&amp;B</b> &eacute;&#8217;&#x20AC; &unknown; &hellip;')).toBe(
    '<b>A&B</b> é’€ &unknown; …',
  )
})

// Text inside a script must stay as it is, since an escaped `<` would change the code; elsewhere
// it is escaped.
test.each([
  ['one<br><hr>two<p class=abody>three<p>four', 'one<br/><hr/>two<p class="abody">three</p><p>four</p>'],
  [
    '<IMG SRC="a?b=1&c" isChildArt><pageJump/>text',
    '<img src="a?b=1&amp;c" ischildart=""/><pagejump></pagejump>text',
  ],
  ['<script>a < b && c</script>1 < 2', '<script>a < b && c</script>1 &lt; 2'],
  ['<!DOCTYPE html><html><body>a</body></html>', '<!DOCTYPE html><html><body>a</body></html>'],
])('the markup %s is written cleanly', (markup, clean) => {
  expect(StringUtils.serializeHtml(markup)).toBe(clean)
})

// The text part of the pattern is greedy: with two links it runs to the last closing tag and takes
// in the second link. A footer without a usable link gives an empty record, an empty footer gives
// undefined.
test.each([
  [
    'See <a href="https://paper.com/a?b">this</a> and <a href="x">that</a>!',
    { url: 'https://paper.com/a?b', text: 'this</a> and <a href="x">that' },
  ],
  ['<a href=&#039;paper.com/a&#039;>this</a>', { url: 'paper.com/a', text: 'this' }],
  ['<a href="localhost">this</a>', {}],
  ['', undefined],
])('the link of the footer %s is found', (footer, link) => {
  const found = StringUtils.extractLinkAndTextFromFooterTag(footer)
  expect(found).toEqual(link && 'url' in link ? expect.objectContaining(link) : link)
  // `objectContaining` leaves `matched` unchecked, so it is compared with the footer here.
  if (found?.matched) expect(footer).toContain(found.matched)
})

// The time is 300 ms a word: 99 words take 29,700 ms.
test.each([
  [0, 'less than a min', 0.5, 0],
  [99, 'less than a min', 0.5, 29_700],
  [100, '1 min read', 1, 30_000],
  [299, '1 min read', 1, 89_700],
  [300, '2 min read', 2, 90_000],
  [401, '3 min read', 3, 120_300],
])('%i words read as %s', (words, text, minutes, time) => {
  // The `>` inside the attribute must not end the tag early. Neither the attribute nor the two
  // Japanese characters add to the count.
  const article = `<p title="1 > 0">${'word '.repeat(words)}日本</p>`
  expect(StringUtils.getReadingTime(article)).toEqual({ text, words, minutes, time: expect.closeTo(time) })
})

test('identifiers stay within their range and alphabet', () => {
  for (let round = 0; round < 100; round++) {
    expect(Number(StringUtils.getRandomIdentifier())).toBeLessThan(2 ** 32)
    // Each half has at most 13 digits to the base 36, so both together have at most 26.
    expect(StringUtils.getRandomHash()).toMatch(/^[\da-z]{2,26}$/)
  }
  expect(StringUtils.getMd5('é')).toBe('66ddcd97cfdeabb2f6fb8a999b4bc76f')
  // The number is first written as the text "10.5", whose characters have the codes 31, 30, 2e and
  // 35.
  expect(StringUtils.getHexOfAsciiOfLong(10.5)).toBe('31302e35')
})

test('a text is measured as it will be laid out', async () => {
  const wide = await StringUtils.textSize('one two three', 1000, { fontSize: 20 })
  // The width among the options wins over the argument, so the text has 60 and not 1000 to fit in,
  // and each word takes a line.
  const narrow = await StringUtils.textSize('one two three', 1000, { fontSize: 20, width: 60 })
  expect([wide?.lineCount, narrow?.lineCount]).toEqual([1, 3])
  expect(narrow?.height).toBeCloseTo(3 * (wide?.height ?? 0))
})
