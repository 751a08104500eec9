/*
 * Runs a built script for real to see its arguments arrive unchanged, and checks that a name which
 * isn't a plain dotted path gives an empty script.
 */
import { expect, test } from 'vitest'
import { callPage, guarded } from './pageCalls'

test('texts reach the page as they are', () => {
  const text = `It's a "fine" \\ day\n\u2028</script>`
  const got: unknown[] = []
  new Function('page', guarded(callPage('page.done', text, 7, true, null)))({
    done: (...values: unknown[]) => got.push(...values),
  })
  expect(got).toEqual([text, 7, true, null])
})

test.each(['', 'alert(document.cookie);done', 'done()', 'a-b', 'page..done', "x['y']", 'done\n'])(
  'nothing runs in the place of a function’s name: %j',
  name => expect(callPage(name)).toBe(''),
)
