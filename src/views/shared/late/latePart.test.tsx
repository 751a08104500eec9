/*
 * Checks what stands in for a part until it comes: after a failure, in two places at once, and
 * during a wait without end. Each test makes its own late part from a promise that it controls, so
 * nothing is really loaded.
 */
import { Text } from 'react-native'
import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { takeLogs } from '../../../lib/utils/testLogs'
import { latePart } from './latePart'

test('a part that did not come is asked for again when the reader says so', async () => {
  takeLogs(/A part of the app did not come: Error: no line/)
  // One answer for each call of `load`: the retry clears the failure, which runs the effect again
  // and takes the second.
  const answers = [Promise.reject(new Error('no line')), Promise.resolve(() => <Text>The news</Text>)]
  const News = latePart(() => answers.shift() as Promise<() => React.ReactElement>)
  await render(<News />)
  await page.getByRole('button', { name: /Retry/ }).click()
  await expect.element(page.getByText('The news')).toBeVisible()
})

test('a part that comes for one place while another one is being drawn is there in both', async () => {
  // Never settles. The test calls the callback handed to `then` itself, and so picks the moment at
  // which the part comes.
  const load = new Promise<() => React.ReactElement>(() => {})
  const wait = vi.spyOn(load, 'then')
  const Ad = latePart(() => load, true)
  const { rerender } = await render(<Ad key="first" />)
  const come = () => void wait.mock.calls[0]?.[0]?.(() => <Text>Buy</Text>)
  // The second place is drawn by then, and has not yet looked for the part.
  await rerender([<Ad key="first" />, <Ad key="second" />, <i key="moment" ref={come} />])
  await expect.poll(() => page.getByText('Buy').all()).toHaveLength(2)
})

test('who waits for a part can leave by what stands around it', async () => {
  const onClose = vi.fn()
  // `onClose` is a property of the part, yet the frame gets it while the part is still out.
  const Page = latePart<{ onClose(): void }>(
    () => new Promise(() => {}),
    false,
    ({ onClose, children }) => (
      <>
        {children}
        <Text onPress={onClose}>Leave</Text>
      </>
    ),
  )
  await render(<Page onClose={onClose} />)
  await page.getByText('Leave').click()
  expect(onClose).toHaveBeenCalledOnce()
})
