import { Text } from 'react-native'
import { expect, test, vi } from 'vitest'
import { render } from 'vitest-browser-react'
import { PressArea } from '../../views/shared/buttons/PressArea'
import { VelmoraButton } from '../../views/shared/buttons/VelmoraButton'

test.each([
  ['a button', VelmoraButton],
  ['an area', PressArea],
])('a finger on %s sees it dim before the work begins, a script’s click acts at once', async (_, Touched) => {
  const seen: string[] = []
  const onPress = vi.fn(() => seen.push('work'))
  const screen = await render(
    <Touched testID="touched" onPress={onPress}>
      <Text>Open</Text>
    </Touched>,
  )
  const touched = screen.getByTestId('touched').element() as HTMLElement
  requestAnimationFrame(() => seen.push(Number(getComputedStyle(touched).opacity) < 1 ? 'dim' : 'nothing'))
  touched.dispatchEvent(new PointerEvent('click', { bubbles: true, pointerType: 'touch' }))
  await vi.waitFor(() => expect(seen).toEqual(['dim', 'work']))

  touched.click()
  expect(onPress).toHaveBeenCalledTimes(2)
})
