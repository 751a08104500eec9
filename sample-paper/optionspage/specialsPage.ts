/** The special sections of an issue, small enough for a place in its index. */
import { html, type Operation } from '../answers.ts'
import { describeDay, SPECIAL } from '../issueLists.ts'
import { editions } from '../printedFiles.ts'
import { commandAddress, escapeHtml } from '../sheet.ts'
import { titleOf } from './issueTabs.ts'

const STYLE = `
  body { margin: 0; padding: 12px; font: 16px/1.4 system-ui, sans-serif }
  .mainSpecialDiv { display: flex; gap: 14px; color: inherit; text-decoration: none }
  img { width: 72px; height: 108px; border: 1px solid #ddd }
  .titlespan { display: block; font: 600 19px/1.3 Georgia, serif }
  .divdatespan { opacity: 0.7 }
  ul { margin: 6px 0 0; padding: 0; font-size: 14px; list-style: none }
  li { display: inline }
  li + li::before { content: ' · ' }`

/** Notes first from where the reader goes, so that he finds back. */
export const specialSectionsPage: Operation = ({ query, origin, pagesOrigin }) => {
  // A missing key becomes an empty string, so the place of each value in the note below stays the
  // same.
  const [issue, edition, pSetup] = ['issue', 'edition', 'pSetup'].map(key => query.get(key) ?? '')
  const special = { ...SPECIAL, machine: origin, issue: issue ?? '' }
  // The values are told apart by their place between commas, and the second place stays empty.
  // Encoding each one keeps a comma inside a value from splitting it: `Main`, `x` and `a,b` give
  // `Main,,x,a%2Cb`.
  const calling = [edition, '', issue, pSetup].map(value => encodeURIComponent(value ?? '')).join(',')
  // The visible link only stores the note. The app then calls `goOn`, which clicks the hidden
  // link, so the special edition opens after the note has been taken.
  const note = commandAddress('setFromKey', { key: 'editionfromcalling', value: calling, callback: 'goOn' })
  const north = editions.find(({ name }) => name === SPECIAL.edition)
  // No sections are listed if the query forbids it with `0` or if the special edition isn't among
  // the printed ones.
  const sections = query.get('showSections') === '0' ? [] : (north?.pages ?? []).map(page => page.section)
  // Several pages can share a section; the set keeps each name once, in the order of its first
  // page.
  const items = [...new Set(sections)].map(section => `<li>${escapeHtml(section)}</li>`)
  return html(`<!doctype html>
<html lang="en">
<meta charset="utf-8">
<meta name="viewport" content="width=device-width">
<title>More today</title>
<script src="/bridge.js"></script>
<style>${STYLE}</style>
<a class="mainSpecialDiv" href="${note}">
  <img alt="" src="${pagesOrigin}/tidings/covers/${north?.pages[0]?.filename}.jpg">
  <div><span class="titlespan">${titleOf(SPECIAL.edition)}</span>
  <span class="divdatespan">${describeDay(issue ?? '').dateLabelAccessibility}</span>
  <ul>${items.join('')}</ul></div>
</a>
<a hidden id="open" href="${commandAddress('xc_initPage_setNewspaperAndRead', special)}"></a>
<script>window.goOn = () => document.querySelector('#open').click()</script>
</html>`)
}
