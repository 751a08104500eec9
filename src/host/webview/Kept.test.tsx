/*
 * Puts one kept frame into places that come and go, and counts its loads to tell whether it was
 * moved as it is or built anew.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { Keeper, Kept } from './Kept'

test('what is kept waits for its next place as it is, until nobody wants it any more', async () => {
  const loads: string[] = []
  let isWanted = true
  const draw = (place: string) => (
    <Keeper>
      {place && (
        <main key={place} title={place}>
          <Kept name="notice" isWanted={() => isWanted}>
            <iframe title="notice" srcDoc="Buy" onLoad={() => loads.push(place)} />
          </Kept>
        </main>
      )}
    </Keeper>
  )
  const notice = () => document.querySelector('iframe')
  const { rerender } = await render(draw('upright'))
  await expect.poll(() => loads).toEqual(['upright'])
  const first = notice()
  await rerender(draw(''))
  // The very same element, still in the page but out of sight on the Keeper's hidden shelf.
  expect([notice(), first?.checkVisibility()]).toEqual([first, false])
  await rerender(draw('on its side'))
  await expect.element(page.getByTitle('on its side').getByTitle('notice')).toBeVisible()
  expect([notice(), loads]).toEqual([first, ['upright']])

  // Put on the shelf while it is still wanted, the frame outlasts the change of `isWanted`. Only
  // the next `lend` tidies it away, and a new box loads a second time.
  await rerender(draw(''))
  isWanted = false
  await rerender(draw('upright'))
  await expect.poll(() => loads).toEqual(['upright', 'upright'])
  await rerender(draw(''))
  expect(notice()).toBeNull()
})
