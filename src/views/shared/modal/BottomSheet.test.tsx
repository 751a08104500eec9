/*
 * Opens the app's bottom sheet in a real browser and leaves it by touch, keys, a turn of the
 * device and calls from the app. Pressed options note whether the sheet was still there, which
 * tells apart those that act at once from those that wait. A listener registered behind the sheet
 * shows which keys get past it. Most waits are longer than the sheet's movement, so that positions
 * and absence are judged at rest.
 */
import { TouchableOpacity, View } from 'react-native'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { pause } from '../../../../tools/pause'
import { drag, tap } from '../../../../tools/touch'
import { EventRegister } from '../../../lib/core/EventRegister'
import { type ShortcutListener, ShortcutManager } from '../../../lib/shortcuts/ShortcutManager'
import { DeviceUtils } from '../../../lib/utils/DeviceUtils'
import { Css } from '../css/Css'
import { followKeys } from '../shortcuts/followKeys'
import { MyBottomSheet } from './MyBottomSheet'

/** Longer than the sheet takes to come or go. */
const MOVE = 400

const sheet = page.getByRole('dialog', { name: 'Actions' })
const option = (name: string) => page.getByRole('button', { name })
/**
 * Stands for a screen behind the sheet. Its priority of 50 lies below the sheet's default of 100,
 * so it gets only what the sheet lets by.
 */
const screen = {
  props: { shortcutEnabled: true, shortcutPriority: 50 },
  handleShortcut: vi.fn<ShortcutListener['handleShortcut']>(() => []),
}
/** Without the questions whether a key is still held. */
const keysBehind = () => screen.handleShortcut.mock.calls.map(([combo]) => combo).filter(Boolean)
const calls: string[] = []
/**
 * One acts at once, one after the sheet has gone, and one has no action but must still close the
 * sheet.
 */
const options = [
  { title: 'Share', onPress: () => calls.push(`share, ${isShown()}`) },
  { title: 'Print', onPress: () => calls.push(`print, ${isShown()}`), waitModalHide: true },
  { title: 'Nothing' },
]
const isShown = () => sheet.elements().length > 0
const ends: (() => void)[] = []

// Styles, shortcuts and key handling live outside the drawn tree, so each test sets them up anew.
beforeEach(async () => {
  DeviceUtils.setScreenDimensions({})
  Css.applyCustomStyles()
  calls.length = 0
  screen.handleShortcut.mockClear()
  const id = ShortcutManager.register(screen)
  ends.push(followKeys(), () => ShortcutManager.unregister(id))
  await render(
    <View style={{ height: innerHeight }}>
      <TouchableOpacity role="button" aria-label="Behind" style={{ flex: 1 }} />
      <MyBottomSheet />
    </View>,
  )
})
afterEach(() => {
  // `splice(0)` empties the list while handing it over, so no end runs twice.
  for (const end of ends.splice(0)) end()
})

async function open() {
  MyBottomSheet.show({ options })
  await expect.element(sheet).toBeInTheDocument()
  await pause(MOVE)
}

test.each([
  ['Share', ['share, true']],
  ['Print', ['print, false']],
  ['Nothing', []],
])('a finger on "%s" closes the sheet and acts in its time', async (title, expected) => {
  await open()
  const { x, y } = option(title).element().getBoundingClientRect()
  // In a window 800 high the option must begin below 655: the sheet stands at the bottom edge.
  expect(y).toBeGreaterThan(innerHeight - 3 * 48 - 1)
  await tap({ x: x + 50, y: y + 20 })
  await expect.element(sheet).not.toBeInTheDocument()
  expect(calls).toEqual(expected)
})

/**
 * These respect `cancelable`. The size in the event is made up, as the sheet reacts to the turn
 * alone.
 */
const WAYS_OUT: [string, () => unknown][] = [
  ['a finger beside it', () => tap({ x: 50, y: 50 })],
  ['Escape', () => userEvent.keyboard('{Escape}')],
  [
    'a turn of the device',
    () =>
      EventRegister.emit('ON_ORIENTATION_CHANGE', {
        width: 1,
        height: 1,
        isPortrait: false,
        orientation: 'LANDSCAPE',
      }),
  ],
]

test('a sheet that is the only way on stays until something is chosen', async () => {
  MyBottomSheet.show({ options, modalProps: { cancelable: false } })
  await pause(MOVE)
  for (const [, leave] of WAYS_OUT) await leave()
  // As long as a closing would take: a sheet on its way out would still count as shown.
  await pause(MOVE)
  expect(isShown()).toBe(true)
  MyBottomSheet.hide()
})

// The app's own call is added here and not to the list above, since it closes even a sheet that
// can't be cancelled.
test.each([...WAYS_OUT, ['the app', () => MyBottomSheet.hide()] as const])(
  '%s closes the sheet, and nothing else happens',
  async (_, close) => {
    await open()
    await close()
    await expect.element(sheet).not.toBeInTheDocument()
    expect(calls).toEqual([])
  },
)

test('keys walk the options and choose one, and reach nothing behind', async () => {
  await open()
  // With no option focused yet, going up starts at the last one; Tab then wraps round to the
  // first.
  await userEvent.keyboard('{ArrowUp}')
  await expect.element(option('Nothing')).toHaveFocus()
  await userEvent.keyboard('{Tab}')
  await expect.element(option('Share')).toHaveFocus()
  await userEvent.keyboard('a{Enter}')
  await expect.element(sheet).not.toBeInTheDocument()
  expect(calls).toEqual(['share, true'])
  expect(keysBehind()).toEqual([])
  // The same key arrives once the sheet is gone, which proves that the listener was working and
  // the sheet had held the first one back.
  await userEvent.keyboard('a')
  expect(keysBehind()).toEqual(['A'])
})

test('more options than the screen has room for can be scrolled', async () => {
  MyBottomSheet.show({ options: Array.from({ length: 40 }, (_, place) => ({ title: `Option ${place}` })) })
  await pause(MOVE)
  const top = () => option('Option 5').element().getBoundingClientRect().top
  const before = top()
  // The first option is still within the window, so the sheet hasn't grown past its top.
  expect(sheet.element().querySelector('button')?.getBoundingClientRect().top).toBeGreaterThanOrEqual(0)
  // The finger moves 300 up, and 200 of it must arrive as scrolling.
  await drag([{ from: { x: 100, y: 600 }, to: { x: 100, y: 300 } }])
  await expect.poll(top).toBeLessThan(before - 200)
  MyBottomSheet.hide()
})

// Reopens at 200, 220 and so on up to 300 ms into the closing, to meet its end at different
// moments.
test('a sheet that is opened while it goes stays, however busy the app is', async () => {
  for (let round = 0; round < 6; round++) {
    MyBottomSheet.show({ options })
    await pause(MOVE)
    MyBottomSheet.hide()
    await pause(200 + 20 * round)
    const end = performance.now() + 150
    // Blocks the thread for 150 ms, so timers and events that fall due meanwhile come late, around
    // the reopening.
    while (performance.now() < end);
    MyBottomSheet.show({ options })
    await pause(MOVE)
    await expect.element(option('Share')).toBeInViewport()
  }
  MyBottomSheet.hide()
})

// The action runs while the first sheet reports that it has gone. The second look, after a whole
// movement, would catch a late closing that takes the new sheet along.
test('an option can open the sheet anew', async () => {
  const again = { title: 'More', waitModalHide: true, onPress: () => MyBottomSheet.show({ options }) }
  MyBottomSheet.show({ options: [again] })
  await option('More').click()
  await expect.element(option('Print')).toBeInTheDocument()
  await pause(MOVE)
  await expect.element(option('Print')).toBeInTheDocument()
  MyBottomSheet.hide()
})
