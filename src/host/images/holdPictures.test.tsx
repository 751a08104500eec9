/*
 * Mounts a picture, holds it while it loads, and checks that it loses its address and loads once
 * when let go.
 */
import { createRef } from 'react'
import { Image, View, type ViewInstance } from 'react-native'
import { expect, test, vi } from 'vitest'
import { render } from 'vitest-browser-react'
import { holdPictures } from './holdPictures'

test('a picture that is held doesn’t come before it may', async () => {
  const place = createRef<ViewInstance>()
  const onLoad = vi.fn()
  // The random query makes the address new in each run. A picture the browser already had could be
  // complete, and `holdPictures` leaves complete ones alone.
  const uri = `${location.origin}/icon.png?for=${crypto.randomUUID()}`
  const { container } = await render(
    <View ref={place}>
      <Image source={{ uri }} onLoad={onLoad} />
    </View>,
  )
  const letCome = holdPictures(place.current as ViewInstance)
  expect(container.querySelector('img')).not.toHaveAttribute('src')
  letCome()
  await vi.waitFor(() => expect(onLoad).toHaveBeenCalledOnce())
})
