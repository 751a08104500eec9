/*
 * Checks how `PushTags.mergeTags()` carries a reader's tags over to a changed offer; a row holds
 * the chosen tags, the new offer, the old one and the result.
 */
import { expect, test } from 'vitest'
import { PushTags } from './PushTags'

// In the third row Local stays chosen with its new value c, Weather is new and thus chosen, and
// Sport, known but not chosen, stays out.
test.each([
  ['a first offer', '', 'a=Local&b=Sport', '', 'a=Local&b=Sport'],
  ['no change', 'a=Local&x&y=z=1&c=Gone', 'a=Local', 'a=Local', 'a=Local&c=Gone'],
  ['new keys and new tags', 'a=Local', 'c=Local&d=Weather&b=Sport', 'a=Local&b=Sport', 'c=Local&d=Weather'],
  ['the end of the offer', 'a=Local', '', 'a=Local', ''],
])('the reader’s tags after %s', (_, chosen, offer, offerBefore, merged) => {
  expect(PushTags.mergeTags(chosen, offer, offerBefore)).toBe(merged)
})
