/*
 * Checks the rewriting of an embed as plain text, without a browser page.
 */
import { expect, test } from 'vitest'
import { manipulateHTML } from './merideDocument'

const size = { width: 390, height: 700 }

test('a film written in one line keeps its box, and its script tells the card what it does', () => {
  const embed = `Meride.initEmbed({ embedID: 7, width: 640 });`
  const html = `<div data-height="360" data-width="640"></div><script>${embed} var after = 1;</script>`
  const changed = manipulateHTML(html, size)
  // Off tablets the width is dropped, which leaves the blank before the bracket. The line before
  // the call is the one that reports a missing player.
  expect(changed).toMatch(
    /^<div data-height="700" ><\/div><script>.*\nMeride\.initEmbed\(\{"embedID":7,.*"muted":true/,
  )
  expect(changed).toContain('VIDEO_ENDED')
  expect(changed).toMatch(/ var after = 1;<\/script>$/)
})
