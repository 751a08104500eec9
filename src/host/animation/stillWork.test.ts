/*
 * Hands named pieces of work to `doWhenStill`, each with an element at a chosen height, and
 * compares the order in which they begin. A piece goes on until the test ends it or its signal
 * aborts, so the test decides when the next may have its turn. Elements are removed after each
 * test, so they don't add to the next page.
 */
import { afterEach, expect, test } from 'vitest'
import { stillness } from './stillness.ts'
import { doWhenStill } from './stillWork.ts'

const settle = () => new Promise(resolve => setTimeout(resolve))
const elements: HTMLElement[] = []
afterEach(() => {
  for (const element of elements.splice(0)) element.remove()
})

function at(top: number): HTMLElement {
  const element = document.body.appendChild(document.createElement('div'))
  element.style.cssText = `position:absolute;top:${top}px;left:0;width:100%;height:10px`
  elements.push(element)
  return element
}

/** Writes down what begins, and goes on until it is told to end, or no longer wanted. */
function watch() {
  // `end` belongs to the piece that began last, as each one replaces it. With several under way,
  // the earlier ones can't be ended by it.
  const begun: string[] = []
  let end = () => {}
  const work = (name: string) => (signal: AbortSignal) => {
    begun.push(name)
    return new Promise<void>((resolve, reject) => {
      end = resolve
      signal.addEventListener('abort', () => reject(signal.reason))
    })
  }
  return {
    begun,
    work,
    async end() {
      end()
      await settle()
    },
  }
}

// The far piece is asked for first and yet comes last, so the choice is made after all three are
// known. The one just below the screen would be next, but is forgotten while it waits.
test('one after another, that in the middle of the screen first', async () => {
  const { begun, work, end } = watch()
  doWhenStill('painting', at(innerHeight * 2), work('far'))
  const forget = doWhenStill('painting', at(innerHeight), work('left behind'))
  doWhenStill('painting', at(innerHeight / 2 - 5), work('middle'))
  await settle()
  expect(begun).toEqual(['middle'])
  forget()
  await end()
  expect(begun).toEqual(['middle', 'far'])
  await end()
})

// The neighbour begins as long as it is alone, and gives way to the edge. The middle is nearer to
// the centre, but waits for the edge, which is in view. The neighbour then begins from the start,
// so its name is there twice.
test('what comes into view interrupts what is seen nowhere, and nothing that is in view', async () => {
  const { begun, work, end } = watch()
  doWhenStill('painting', at(innerHeight * 2), work('neighbour'))
  await settle()
  doWhenStill('painting', at(0), work('edge'))
  await settle()
  doWhenStill('painting', at(innerHeight / 2 - 5), work('middle'))
  await settle()
  expect(begun).toEqual(['neighbour', 'edge'])
  for (const _ of [1, 2]) await end()
  expect(begun).toEqual(['neighbour', 'edge', 'middle', 'neighbour'])
  await end()
})

// Three of five pictures begin, and the text begins although two still wait: painting doesn't
// queue behind decoding.
test('pictures are decoded beside what is painted, some at once', async () => {
  const { begun, work } = watch()
  const ends = Array.from({ length: 5 }, (_, index) =>
    doWhenStill('decoding', at(0), work(`picture ${index}`)),
  )
  ends.push(doWhenStill('painting', at(0), work('text')))
  await settle()
  expect(begun).toEqual(['picture 0', 'picture 1', 'picture 2', 'text'])
  for (const end of ends) end()
  await settle()
})

test('a touch stops the work, which begins anew once nothing moves', async () => {
  const { begun, work, end } = watch()
  doWhenStill('painting', at(0), work('painting'))
  await settle()
  const rest = stillness.disturb()
  await settle()
  expect(begun).toEqual(['painting'])
  rest()
  // Polls, as the work needn't begin in the same moment in which the touch ends.
  await expect.poll(() => begun).toEqual(['painting', 'painting'])
  await end()
})
