/*
 * Sends by hand the events that an article would send, and checks that the first one only notes
 * the size while a later change of zoom brings it on the screen.
 */
import { flushSync } from 'react-dom'
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { EventRegister } from '../../../../lib/core/EventRegister'
import { getUserSettings } from '../../../../lib/core/Services'
import { ArticleZoomLevelText } from './ArticleZoomLevelText'

test('the reader is told of a new size, not of the one with which an article opens', async () => {
  const settings = getUserSettings()
  settings.fontSize = 150
  await render(<ArticleZoomLevelText />)
  // `query()` looks once and doesn't wait, so the state must be drawn before it; otherwise the
  // check could pass too early.
  flushSync(() => EventRegister.emit('TOGGLE_ARTICLE_TEXT'))
  expect(page.getByText('x1.50').query()).toBeNull()
  settings.fontSize = 125
  EventRegister.emit('ARTICLE_TEXT_ZOOM_CHANGE')
  await expect.element(page.getByText('x1.25')).toBeVisible()
})
