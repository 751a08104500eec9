/** The paper's own table of contents, which comes with each issue under the switch `own-index`, and the icons that it uses. */
import { readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import { file, type Operation } from './answers.ts'
import type { IssuePage } from './issues.ts'

/** The app puts jQuery and the functions that are called here around it. */
export function writeOwnIndex(pages: readonly IssuePage[], site: string): string {
  // Each section once, in the order in which it first appears. Pages of one section are brought
  // together even if others lie between them.
  const sections = [...new Set(pages.map(({ section }) => section))]
  const parts = sections.map(section => {
    const entries = pages.filter(page => page.section === section).map(writePage)
    return `<section><h2>${section}</h2>${entries.join('')}</section>`
  })
  // The picture's address is put into a string in single quotes within the script, and into an
  // attribute in double quotes. Percent-encoding removes the double quotes but leaves single ones
  // as they are, so the drawing must contain none. `&amp;` in the shop's address is right for an
  // attribute: the browser reads it as `&` before the script runs.
  return `
    <style>
      body { margin: 0; font-family: Georgia, serif; }
      #manualIndex { height: 100vh; padding: 16px; }
      header, footer { display: flex; gap: 12px; align-items: center; margin-bottom: 16px; }
      button { padding: 10px 14px; border: 1px solid #1d2a35; border-radius: 4px; background: #1d2a35; color: #fff; font: inherit; }
      .logo { flex: 1; font-size: 26px; font-weight: bold; color: #1d2a35; }
      .contents { columns: 320px; column-gap: 32px; }
      section { break-inside: avoid; margin-bottom: 20px; }
      h2 { margin: 0 0 6px; font-size: 18px; border-bottom: 2px solid #a3271c; }
      .index-element { display: flex; gap: 10px; padding: 7px 0; cursor: pointer; }
      .article-title { flex: 1; }
      .page-number-container { color: #6b6b6b; }
      #weather img { display: block; width: 100%; margin-bottom: 20px; }
    </style>
    <div id="manualIndex">
      <header><div class="logo">In this issue</div>
        <button aria-label="Close" onclick="art_closeTextArticle()"><i class="fa fa-times"></i></button></header>
      <p class="subhead">Everything that was printed this morning.</p>
      <div id="weather"></div>
      <div class="contents">${parts.join('')}</div>
      <footer>
        <button onclick="parent.hybrid_openOptionPage()"><i class="fa fa-calendar"></i> Other issues</button>
        <button onclick="xc_openBrowser(encodeURIComponent('${site}/advertisement.html?from=index&amp;place=1'))"><i class="fa fa-globe"></i> Shop</button>
      </footer>
    </div>
    <script>
      jQuery(() => setTimeout(() => jQuery('#weather').append('<img alt="Sun over the harbour" src="${PICTURE}">'), 1500))
    </script>`
}

/**
 * Lists only editorial articles that have a title; a page without any gives an empty string. The
 * page goes into the call in quotes, as a string, but `xmlId` without them, so it must be valid
 * there as a bare value.
 */
function writePage({ page, articles }: IssuePage): string {
  return articles
    .filter(({ type, title }) => type === 'Editorial' && title)
    .map(
      ({ title, xmlId }) =>
        `<div class="index-element" onclick="gotoPageAllMode('${page}', ${xmlId})"><span class="article-title">${title}</span>` +
        `<span class="page-number-container">${page.replace('0', '')}</span></div>`,
    )
    .join('')
}

/** Arrives late, as pictures do, and makes the page longer. */
const PICTURE = `data:image/svg+xml,${encodeURIComponent(
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 600 200"><rect width="600" height="200" fill="#f3c677"/>
  <circle cx="430" cy="90" r="45" fill="#fff4d6"/><path d="M0 140q75-25 150 0t150 0 150 0 150 0v60H0z" fill="#35606e"/></svg>`,
)}`

/**
 * An ES module has no `require` of its own. This one finds the font and its table wherever the
 * package is installed and also parses the JSON.
 */
const require = createRequire(import.meta.url)
/**
 * Read once when the module loads, so a missing package shows at the start and not at the first
 * request.
 */
const FONT = readFileSync(require.resolve('react-native-vector-icons/Fonts/FontAwesome.ttf'))
const GLYPHS: Record<string, number> = require('react-native-vector-icons/glyphmaps/FontAwesome.json')

/** The style sheet and the font, where every paper server has them. */
export const iconFont: Operation = ({ path }) => {
  // One operation answers for both files and tells them apart by the ending of the path.
  if (path.endsWith('.ttf')) return file(path, FONT)
  // The table holds the codes as numbers, while CSS wants them in hexadecimal after a backslash:
  // 61453 becomes `\f00d`. The doubled backslash in the template yields a single one.
  const icons = Object.entries(GLYPHS).map(
    ([name, code]) => `.fa-${name}:before{content:"\\${code.toString(16)}"}`,
  )
  // The font's address is relative to the style sheet, so the two must be served from neighbouring
  // folders, with the font in `fonts`.
  const rules = [
    "@font-face{font-family:FontAwesome;src:url('../fonts/fontawesome-webfont.ttf')}",
    '.fa{display:inline-block;font:normal normal normal 14px/1 FontAwesome;font-size:inherit}',
    ...icons,
  ]
  // For any other ending `file` is given no content.
  return path.endsWith('.css') ? file(path, Buffer.from(rules.join(''))) : file(path, undefined)
}
