import { useLayoutEffect } from 'react'
import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { EventRegister } from '../../../../lib/core/EventRegister'
import { TwoStateButton } from './TwoStateButton'

/** Tells how it is shown as soon as it is there, like an article that was turned with the device. */
function PrintedArticle() {
  useLayoutEffect(() => EventRegister.emit('TOGGLE_ARTICLE_GRAPHIC'), [])
  return null
}

test('a button knows the state that an article below it has from the beginning', async () => {
  const onPress = vi.fn()
  await render(
    <>
      <TwoStateButton
        source="image"
        active={false}
        toActiveEvent="TOGGLE_ARTICLE_GRAPHIC"
        onPress={onPress}
      />
      <PrintedArticle />
    </>,
  )
  await page.getByRole('button').click()
  expect(onPress).toHaveBeenCalledWith(true)
})
