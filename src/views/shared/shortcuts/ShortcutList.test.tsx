/*
 * Mounts a list in a browser, works it with keys, spoken words and dragging fingers, and checks
 * the focus, the texts read aloud and the calls to its callbacks. Keys reach the list through
 * `followKeys`, which therefore runs around each test, while spoken words are given to
 * `ShortcutManager` directly. Speech is replaced by a spy that fills `read`. Focus changes are
 * drawn later than the input that causes them, so the tests wait for a result before they go on.
 */
import { createRef } from 'react'
import { RefreshControl, Text, View } from 'react-native'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { render } from 'vitest-browser-react'
import { drag } from '../../../../tools/touch.ts'
import { keys } from '../../../host/keys/Keys'
import { setLaunchSettings } from '../../../host/launch/LaunchSettings'
import { getAudio } from '../../../lib/core/Services'
import { ShortcutManager } from '../../../lib/shortcuts/ShortcutManager'
import { followKeys } from './followKeys'
import { ShortcutList, type ShortcutListProps } from './ShortcutList'

const HEIGHT = 400
/**
 * Eight rows fill the height of 400. The finger positions and the expected rows further down are
 * worked out from these two numbers.
 */
const ROW = 50
const range = (count: number) => Array.from({ length: count }, (_, index) => `Row ${index + 1}`)

let stopKeys = () => {}
const read: string[] = []

beforeEach(() => {
  stopKeys = followKeys()
  read.length = 0
  vi.spyOn(getAudio(), 'ttsStart').mockImplementation(async text => void read.push(text))
})

afterEach(() => {
  stopKeys()
  setLaunchSettings()
  vi.restoreAllMocks()
})

/** Pressed and let go at once: a key that is held moves on by itself. */
async function press(...codes: string[]) {
  for (const code of codes) {
    keys.forward('down', code)
    keys.forward('up', code)
    // The list counts the next position from its state, so the focus set by one key has to be in
    // place before the next key comes.
    await new Promise(requestAnimationFrame)
  }
}

type Props = Partial<ShortcutListProps<string>>

async function renderList(data: string[], props: Props = {}) {
  const list = createRef<ShortcutList<string>>()
  const screen = await render(
    <View style={{ height: HEIGHT }}>
      <ShortcutList
        ref={list}
        data={data}
        plainData={data}
        readFocusedItem
        renderItem={({ item, focusedItem }) => (
          <Text style={{ height: ROW }} aria-current={item === focusedItem}>
            {item}
          </Text>
        )}
        {...props}
      />
    </View>,
  )
  // `focused` is a function because the state changes after this return; a plain value would stay
  // at the first one.
  return { screen, list: list.current, focused: () => list.current?.state.focusedItem }
}

// With two rows, the third ArrowDown finds position 1, the last, and wraps to 0; ArrowUp from 0
// then wraps to 1. In a list of one, each key lands on the same item, the state does not change,
// and nothing is read again.
test.each([
  ['down from no focus', 3, ['ArrowDown'], ['Row 1']],
  ['up from no focus', 3, ['ArrowUp'], ['Row 3']],
  [
    'past the end and back',
    2,
    ['ArrowDown', 'ArrowDown', 'ArrowDown', 'ArrowUp'],
    ['Row 1', 'Row 2', 'Row 1', 'Row 2'],
  ],
  ['in a list of one', 1, ['ArrowDown', 'ArrowDown', 'ArrowUp'], ['Row 1']],
  ['in an empty list', 0, ['ArrowDown', 'ArrowUp'], []],
])('keys move the focus %s, and each new item is read', async (_, count, codes, expected) => {
  await renderList(range(count))
  await press(...codes)
  await vi.waitFor(() => expect(read).toEqual(expected))
})

test('the list follows the focus to rows that have not been drawn yet', async () => {
  const { screen } = await renderList(range(60))
  // Wraps to index 59, which is not drawn at first: the list jumps to an estimated offset and
  // tries again when its content grows.
  await press('ArrowUp')
  await expect.element(screen.getByText('Row 60')).toBeInViewport()
  await press('ArrowDown')
  await expect.element(screen.getByText('Row 1', { exact: true })).toBeInViewport()
})

test('who comes back to a row finds it in view', async () => {
  // Index 46 makes the list draw 46 + 10 = 56 rows at first, then scroll to that row with 100
  // points, two rows, left above it.
  const { screen } = await renderList(range(60), { startItem: 'Row 47' })
  await expect.element(screen.getByText('Row 47')).toBeInViewport()
  await expect.element(screen.getByText('Row 1', { exact: true })).not.toBeInViewport()
})

test('only a list with a focused item keeps the select key for itself', async () => {
  const onPress = vi.fn()
  const onEnter = vi.fn()
  // Priority -1 lies below the list's default of 0, so this listener gets Enter only when the list
  // lets it through.
  const id = ShortcutManager.register({
    props: { shortcutEnabled: true, shortcutPriority: -1 },
    handleShortcut: () => [{ keys: ['ENTER'], callback: onEnter }],
  })
  const { list, focused } = await renderList(range(3), { onPress })
  await press('Enter')
  expect(onEnter).toHaveBeenCalledOnce()

  await press('ArrowUp', 'Enter')
  // ArrowUp without a focus goes to the last item, so the position is 2.
  expect(onPress.mock.calls).toEqual([['Row 3', 2]])
  ShortcutManager.onVoiceRecognized({ value: ['up'] })
  await vi.waitFor(() => expect(focused()).toBe('Row 2'))
  ShortcutManager.onVoiceRecognized({ value: ['select'] })
  expect(onPress).toHaveBeenLastCalledWith('Row 2', 1)
  // Still the one call from before there was a focus.
  expect(onEnter).toHaveBeenCalledOnce()

  list?.resetFocusedItem()
  await vi.waitFor(() => expect(focused()).toBeUndefined())
  ShortcutManager.unregister(id)
})

test('keys walk the items of grouped rows', async () => {
  const onPress = vi.fn()
  const data = [['a', 'b'], ['c']]
  await render(
    <ShortcutList data={data} plainData={data.flat()} renderItem={() => <View />} onPress={onPress} />,
  )
  // The third step reaches `c`, whose position in `plainData` is 2 although its row has index 1.
  await press('ArrowDown', 'ArrowDown', 'ArrowDown', 'Enter')
  expect(onPress.mock.calls).toEqual([['c', 2]])
})

test.each([
  [false, false, 1],
  [true, false, 0],
  [true, true, 0],
])(
  'in accessibility mode %s, with a screen reader %s, lists to pull: %i',
  async (mode, screenReader, count) => {
    setLaunchSettings({ screenReader })
    const { screen } = await renderList(range(3), {
      accessibilityEnabled: mode,
      refreshControl: <RefreshControl refreshing onRefresh={() => {}} />,
    })
    // The control is refreshing, so it shows as a progress bar wherever the list passes it on.
    expect(screen.getByRole('progressbar').elements()).toHaveLength(count)
  },
)

test('in accessibility mode a finger feels for the rows, and two scroll by whole screens', async () => {
  const onPageChange = vi.fn()
  const { screen, focused } = await renderList(range(20), {
    accessibilityEnabled: true,
    ListHeaderComponent: <View style={{ height: 2 * ROW }} />,
    onPageChange,
    onPageRead: page => `Page ${page}`,
  })
  // Screens are counted from the height of the content, here 100 + 20 × 50 = 1100, so the last row
  // has to be there first.
  await expect.element(screen.getByText('Row 20')).toBeInTheDocument()
  // Counts rows from 1 and aims at their middle, below the header of 100: `row(1)` is 2.5 × 50 =
  // 125, within Row 1 from 100 to 150.
  const row = (index: number) => ({ x: 100, y: (index + 1.5) * ROW })

  await drag([{ from: row(1), to: row(3) }])
  await vi.waitFor(() => expect(focused()).toBe('Row 3'))
  expect(read).toEqual(['Row 1', 'Row 2', 'Row 3'])
  expect(onPageChange).not.toHaveBeenCalled()

  // The fingers move by 250, less than a screen, yet the list comes to rest a whole screen of 400
  // further on.
  const up = { x: 100, y: 100 }
  await drag([
    { from: { x: 100, y: 350 }, to: up },
    { from: { x: 150, y: 350 }, to: { ...up, x: 150 } },
  ])
  await vi.waitFor(() => expect(onPageChange.mock.calls).toEqual([[1]]))
  expect(read.at(-1)).toBe('Page 1')

  await drag([{ from: row(1), to: row(2) }])
  // The finger ends at 175; with 400 scrolled and 100 of header that is 475 into the rows, so
  // index 9.
  await vi.waitFor(() => expect(focused()).toBe('Row 10'))
})
