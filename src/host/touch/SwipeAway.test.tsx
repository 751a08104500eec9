/*
 * Draws the notice in a browser without any width, then 200 and 300 wide. Its text must be in view
 * each time, as the scroller goes to its middle place whenever its size changes.
 */
import { Text } from 'react-native'
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { SwipeAway } from './SwipeAway'

test('what comes before it has room, and what gets more of it, lies where it can be seen', async () => {
  const notice = (width: number) => (
    <div style={{ width, height: 200 }}>
      <SwipeAway onAway={() => {}}>
        <Text>A notice</Text>
      </SwipeAway>
    </div>
  )
  const { rerender } = await render(notice(0))
  for (const width of [200, 300]) {
    await rerender(notice(width))
    await expect.element(page.getByText('A notice')).toBeInViewport({ ratio: 0.9 })
  }
})
