/*
 * Sends four messages through the event register and closes toasts by position, to see that just
 * the chosen one goes.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { EventRegister } from '../../lib/core/EventRegister'
import { ErrorType } from '../../lib/newsstand/ErrorRecord'
import { Errors } from './Errors'

test('each message stays until the reader closes it', async () => {
  await render(<Errors />)
  const shown = () =>
    page
      .getByRole('alert')
      .elements()
      .map(toast => toast.textContent)
  const close = (index: number) => page.getByRole('button').nth(index).click()
  // Two equal texts: a list that told toasts apart by content would lose both at once.
  for (const text of ['One', 'Two', 'Two', 'Three'])
    EventRegister.emit('on_error', { error: { text, type: ErrorType.INFO } })
  await expect.poll(shown).toEqual(['One', 'Two', 'Two', 'Three'])

  await close(1)
  await expect.poll(shown).toEqual(['One', 'Two', 'Three'])
  // Positions have moved up by now: 0 is 'One'.
  await close(0)
  await expect.poll(shown).toEqual(['Two', 'Three'])
})
