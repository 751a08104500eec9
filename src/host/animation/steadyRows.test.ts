/*
 * Puts rows above those in view in a real scrolling element and compares where one of them stands
 * before and after. The list turns off the browser's own anchoring, without which `steadyRows`
 * would leave at once and do nothing.
 */
import { expect, onTestFinished, test } from 'vitest'
import { pause } from '../../../tools/pause'
import { steadyRows } from './steadyRows'

/** A list of ten rows in a browser that doesn't hold them itself. */
function openList() {
  const view = document.body.appendChild(document.createElement('div'))
  view.style.cssText = 'height: 300px; overflow-y: scroll; overflow-anchor: none'
  const content = view.appendChild(document.createElement('div'))
  const newRow = (height: number) => {
    const row = document.createElement('div')
    row.append('A row')
    row.style.height = `${height}px`
    return row
  }
  content.append(...Array.from({ length: 10 }, () => newRow(100)))
  const end = steadyRows(view as never)
  onTestFinished(() => {
    end()
    view.remove()
  })
  const top = (row: Element | undefined) => row?.getBoundingClientRect().top
  return { view, content, newRow, top }
}

const frame = () => pause(50)

test.each([
  { scrolled: 450, stays: true },
  { scrolled: 0, stays: false },
])(
  'rows that come above leave those in view where they are, unless the list is at its top: %o',
  async expected => {
    const { view, content, newRow, top } = openList()
    // At 450 the rows at 500, 600 and 700 are in view. The new ones push the first two down by
    // 600, while the third, put above, moves by -200. The middle of these moves, 600, is what the
    // list must scroll by. At 0 no row is held.
    view.scrollTop = expected.scrolled
    // The scroll event must come first, as it makes `steadyRows` note the rows in view.
    await frame()
    const read = [...content.children].find(row => (top(row) ?? 0) > (top(view) ?? 0))
    const before = top(read)
    // So does the last one of those in view.
    content.prepend(newRow(200), newRow(300), content.children[7] as Element)
    await frame()
    expect(top(read) === before).toBe(expected.stays)
  },
)
