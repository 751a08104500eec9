/*
 * Draws the shared buttons in a browser and uses them as a reader would, by pointer and by
 * keyboard, then measures what is on the page. Showing and hiding is driven from three sides: the
 * starting props, events by name, and calls through a ref. Sizes are read from the drawn elements
 * and not from the props, so the tests cover the styles as they come out. What appears later,
 * after an event or a layout, is waited for.
 */
import { createRef } from 'react'
import { View } from 'react-native'
import { expect, test, vi } from 'vitest'
import { userEvent } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { drag } from '../../../../tools/touch.ts'
import { EventRegister } from '../../../lib/core/EventRegister'
import { circleIcons } from '../../../lib/style/icons/circleIcons'
import { Circle } from './Circle'
import { CloseFolivox } from './CloseFolivox'
import { SimpleButton } from './SimpleButton'

test.each([
  ['leaves its place empty', false, 45],
  ['gives its place up', true, 0],
])('a hidden button %s until a call or an event shows it', async (_, ifHiddenRemove, hiddenWidth) => {
  const button = createRef<SimpleButton>()
  const onPress = vi.fn()
  // The row is positioned absolutely, so it is as wide as its content. Its width thus tells
  // whether the hidden button still takes up room: 45 if it keeps its place, 0 if it gives it up.
  const screen = await render(
    <View testID="row" style={{ position: 'absolute' }}>
      <SimpleButton
        ref={button}
        source="home"
        library="MaterialIcons"
        accessibilityLabel="Share"
        visible={false}
        ifHiddenRemove={ifHiddenRemove}
        toVisibleEvent="SHARE_CHANGE_BUTTON_VISIBILITY"
        onPress={onPress}
      />
    </View>,
  )
  const share = screen.getByRole('button', { name: 'Share' })
  const width = () => screen.getByTestId('row').element().getBoundingClientRect().width
  expect(width()).toBe(hiddenWidth)

  EventRegister.emit('SHARE_CHANGE_BUTTON_VISIBILITY', { visible: true })
  await share.click()
  // One call with an empty list of arguments: the press event isn't handed on to the caller.
  expect(onPress.mock.calls).toEqual([[]])
  expect(width()).toBe(45)

  // An event that disables the button takes it off the page as well, and a later call of show
  // brings it back.
  EventRegister.emit('SHARE_CHANGE_BUTTON_VISIBILITY', { disabled: true })
  await expect.element(share).not.toBeInTheDocument()
  button.current?.show()
  await expect.element(share).toBeVisible()
  button.current?.hide()
  await expect.element(share).not.toBeInTheDocument()
  expect(width()).toBe(hiddenWidth)
})

test('a finger and the keyboard press a button, and its icon has the header’s size', async () => {
  const onPress = vi.fn()
  const screen = await render(
    <>
      <CloseFolivox onPress={onPress} />
      <SimpleButton library="MaterialIcons" source="home" tintColor="red" onPress={onPress} />
    </>,
  )
  const close = screen.getByRole('button', { name: 'Close' })
  const { x, y } = close.element().getBoundingClientRect()
  // Start and end are the same point, so this drag is a tap. It lies 20 pixels inside the corner,
  // on the button itself.
  const point = { x: x + 20, y: y + 20 }
  await drag([{ from: point, to: point }], { steps: 1 })
  await vi.waitFor(() => expect(onPress).toHaveBeenCalledTimes(1))
  // Both buttons share one handler, so it doesn't matter which of them the Tab key reaches.
  await userEvent.keyboard('{Tab}{Enter}')
  await vi.waitFor(() => expect(onPress).toHaveBeenCalledTimes(2))

  const picture = close.element().querySelector('img')
  expect(picture?.src).toBe(circleIcons.close.uri)
  expect(picture?.parentElement?.getBoundingClientRect()).toMatchObject({ width: 30, height: 30 })
  // The close icon is an image, while the other icon is a character of a font. The attribute finds
  // the text element that holds it.
  const glyph = screen.container.querySelector('[dir]')
  expect(glyph).toHaveStyle({ fontSize: '30px', color: 'rgb(255, 0, 0)' })
})

test('an outlined button is one only with something to do, and its text fits one line', async () => {
  const onPress = vi.fn()
  const screen = await render(
    <View style={{ width: 200 }}>
      <Circle.Button onPress={onPress}>
        <Circle.Text>Sort the articles by the time of their publication</Circle.Text>
      </Circle.Button>
      <Circle.Button>
        <Circle.Text numberOfLines={2}>Sorted</Circle.Text>
      </Circle.Button>
    </View>,
  )
  // A locator that matches two elements fails on a click. This line therefore also proves that the
  // second one, which has no handler, has no button role.
  await screen.getByRole('button').click()
  expect(onPress).toHaveBeenCalledOnce()
  const [label] = screen.getByText('Sort the').elements()
  // The text shrinks only after it has been measured, so the smaller size is waited for.
  await vi.waitFor(() =>
    expect(Number.parseFloat(getComputedStyle(label as Element).fontSize)).toBeLessThan(12),
  )
})
