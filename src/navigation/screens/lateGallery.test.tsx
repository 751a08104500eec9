/*
 * Checks that the focus returns to the button that had it, although the button loses it while the
 * gallery is still loading.
 */
import { expect, inject, onTestFinished, test } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { openPaper } from '../../lib/core/testPaper'
import { GalleryScreen } from './lateGallery'

test('who has opened a gallery by keys is at its button again afterwards, also the first time', async () => {
  await openPaper(inject('paper'), 'sample')
  const button = document.body.appendChild(document.createElement('button'))
  onTestFinished(() => button.remove())
  button.focus()
  const items = [{ url: `${inject('pages')}/news/pictures/swanRide.jpg`, action: 'image', caption: '' }]
  // Just enough of a navigation for the screen to mount outside a navigator; it counts as focused
  // throughout.
  const navigation = { addListener: () => () => {}, isFocused: () => true, dispatch() {}, goBack() {} }
  const { unmount } = await render(<GalleryScreen navigation={navigation} route={{ params: { items } }} />)
  // The gallery covers it, and is still on its way.
  button.blur()
  await expect.element(page.getByText('1 of 1')).toBeVisible()
  await unmount()
  // Polled, because the focus is given back in a timeout after the unmounting.
  await expect.poll(() => document.activeElement === button).toBe(true)
})
