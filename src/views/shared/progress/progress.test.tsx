/*
 * Draws the indicators, the error list and the loading overlay in a browser, and reads back what
 * the reader or a screen reader would get: text, names, `aria-valuenow`, colours and boxes. The
 * components are driven by reference, by new properties or by the static calls of
 * `LoadingOverlay`. State set from outside reaches the page a little later, so the checks that
 * follow it poll or wait. The overlay's tests begin with `showOverlay`, because the static calls
 * do nothing until an overlay is mounted.
 */
import { createRef } from 'react'
import { TouchableOpacity, View } from 'react-native'
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { pause } from '../../../../tools/pause'
import { tap } from '../../../../tools/touch'
import { Css } from '../css/Css'
import { Error as ErrorList } from './Error'
import { LoadingOverlay } from './LoadingOverlay'
import { ProgressCircle } from './ProgressCircle'
import { type ProgressHandle, WebViewProgress } from './WebViewProgress'

const TABLE = { base: { styles: { spinner: { color: 'rgb(0, 0, 255)' } } } }

// That of a web page is hidden from screen readers.
const indicator = page.getByRole('progressbar', { includeHidden: true })
const overlay = page.getByRole('alertdialog')

beforeEach(() => Css.applyCustomStyles())

// Each row holds properties, progress, the expected `aria-valuenow` and the expected text. With
// `undefined` the circle stays at its `startProgress`. A ring at 0 counts as unknown and has no
// value, while a bar at 0 says 0. Progress 0.2 after a start of 0.35 keeps its value of 20 but
// loses its text, being below the start. A full bar rounds to 100, for which the value is left
// out.
test.each([
  [{}, 0, null, ''],
  [{}, 0.42, '42', '42%'],
  [{ startProgress: 0.35 }, undefined, '35', '35%'],
  [{ startProgress: 0.35 }, 0.4, '40', '40%'],
  [{ startProgress: 0.35 }, 0.2, '20', ''],
  [{ startProgress: 0.35, showProgressText: false }, 0.4, '40', ''],
  [{ indeterminate: true }, 0.4, null, ''],
  [{}, Number.NaN, null, ''],
  [{ bar: true }, 0, '0', ''],
  [{ bar: true }, 0.4, '40', ''],
  [{ bar: true }, 1, null, ''],
])('a progress with %o at %s', async (props, progress, value, text) => {
  const circle = createRef<ProgressCircle>()
  await render(<ProgressCircle ref={circle} advanced {...props} />)
  if (progress !== undefined) circle.current?.updateProgress(progress)
  await expect.poll(() => indicator.element().getAttribute('aria-valuenow')).toBe(value)
  expect(indicator.element().textContent).toBe(text)
})

test('the paper’s colour is for the indicator, the caller’s for the text beside it', async () => {
  Css.applyCustomStyles(TABLE)
  const circle = createRef<ProgressCircle>()
  await render(<ProgressCircle ref={circle} advanced showText text="Pages" spinnerColor="rgb(255, 0, 0)" />)
  circle.current?.updateProgress(0.5)
  const colorOf = (text: string) => getComputedStyle(page.getByText(text).element()).color
  // The percentage is drawn by the ring, in the colour of the `spinner` style; the line beside it
  // takes `spinnerColor` directly.
  await expect.poll(() => colorOf('50%')).toBe('rgb(0, 0, 255)')
  expect(colorOf('Pages')).toBe('rgb(255, 0, 0)')
  circle.current?.updateRetryText('Again')
  await expect.element(page.getByText('Again')).toBeInTheDocument()
  // Empty lines are filtered out before drawing, so this removes the line rather than leaving a
  // blank one.
  circle.current?.updateRetryText('')
  await expect.element(page.getByText('Again')).not.toBeInTheDocument()
})

test('screen readers say once what a wait is for', async () => {
  await render(<ProgressCircle showText text="Pages" />)
  // The text serves as the indicator's label, so the visible copy is hidden from screen readers;
  // otherwise they would meet it twice.
  await expect.element(page.getByRole('progressbar', { name: 'Pages' })).toBeInTheDocument()
  await expect.element(page.getByText('Pages')).toHaveAttribute('aria-hidden', 'true')
})

test('a web page’s bar fills up, and begins anew at each load', async () => {
  let handle: ProgressHandle | null = null
  const take = (indicator: ProgressHandle | null) => {
    handle = indicator
  }
  // Reads `handle` at the moment of the call, since `take` fills it only when the component is
  // mounted.
  const drive = () => handle as unknown as ProgressHandle
  await render(
    <View style={{ height: 100, width: 200 }}>
      <WebViewProgress loadingPosition="bottom" progressType="bar" onLoadingRef={take} progressHidden />
    </View>,
  )
  // While hidden, the container has no circle to pass this to, so the 0.9 is lost and the bar
  // shown next starts at 0.
  drive().updateProgress(0.9)
  await expect.element(indicator).not.toBeInTheDocument()
  drive().show()
  await expect.element(indicator).toHaveAttribute('aria-valuenow', '0')
  drive().updateProgress(0.5)
  const filled = () => indicator.element().querySelector('[style*=background]')?.getBoundingClientRect()
  // Half of the parent's width of 200. The bottom of 100 checked next is the parent's height, so
  // the strip lies on its lower edge.
  await expect.poll(() => filled()?.width).toBe(100)
  expect(filled()).toMatchObject({ height: 6, bottom: 100 })
  drive().hide()
  await expect.element(indicator).not.toBeInTheDocument()
})

test('errors go away for good', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  onTestFinished(() => void vi.useRealTimers())
  // Two equal lines must both appear: they are keyed by their place, not by their text.
  const screen = await render(<ErrorList errors={['Offline', 'Offline']} autoHide autoHideTimer={300} />)
  expect(page.getByText('Offline').elements()).toHaveLength(2)
  vi.advanceTimersByTime(300)
  await expect.element(page.getByRole('alert')).not.toBeInTheDocument()
  // The same instance is drawn again, and its `hidden` state outlives the new errors. The timer is
  // set at mounting only.
  await screen.rerender(<ErrorList errors={['Other']} autoHide />)
  expect(page.getByText('Other').elements()).toHaveLength(0)
})

test('a long error ends on the screen', async () => {
  // About 560 characters, too long for one line: the text has to shrink within its row and wrap.
  await render(<ErrorList errors={['Some images may be missing. '.repeat(20).trim()]} />)
  const { right } = page.getByText('Some images').element().getBoundingClientRect()
  expect(right).toBeLessThanOrEqual(innerWidth)
})

const behind = vi.fn()

/**
 * The button fills the same box as the overlay and comes before it, so a tap in the middle reaches
 * `behind` only when no overlay lies on top.
 */
async function showOverlay() {
  behind.mockClear()
  await render(
    <View style={{ height: innerHeight }}>
      <TouchableOpacity role="button" aria-label="Behind" style={{ flex: 1 }} onPress={behind} />
      <LoadingOverlay />
    </View>,
  )
}

const tapMiddle = () => tap({ x: innerWidth / 2, y: innerHeight / 2 })

test('overlapping waits keep touches from the app until the last one has ended', async () => {
  await showOverlay()
  LoadingOverlay.show({ id: 'share' })
  LoadingOverlay.show({ id: 'log', text: 'Uploading' })
  await expect.element(overlay).toHaveTextContent('Loading... Uploading')
  await tapMiddle()
  LoadingOverlay.hide({ id: 'share' })
  // An id that was never shown is ignored and ends no other wait.
  LoadingOverlay.hide({ id: 'other' })
  await expect.element(overlay).toHaveAccessibleName('Uploading')
  // `share` ended while `log` went on, so its place was kept: shown again, it stands before
  // `Uploading`, not after it.
  LoadingOverlay.show({ id: 'share', text: 'Sharing' })
  await expect.element(overlay).toHaveAccessibleName('Sharing Uploading')
  LoadingOverlay.hide({ id: 'log' })
  LoadingOverlay.hide({ id: 'share' })
  await expect.element(overlay).not.toBeInTheDocument()
  expect(behind).not.toHaveBeenCalled()
  await tapMiddle()
  expect(behind).toHaveBeenCalledOnce()
})

test('a wait ends by itself after its time, counted from its last announcement', async () => {
  await showOverlay()
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  onTestFinished(() => void vi.useRealTimers())
  LoadingOverlay.show({ id: 'copy', timeout: 100 })
  // Announcing the same id again drops its timer of 100 and starts one of 600. The `log` wait ends
  // at once and must not take `copy` with it.
  LoadingOverlay.show({ id: 'copy', timeout: 600 })
  LoadingOverlay.show({ id: 'log', timeout: 0 })
  vi.advanceTimersByTime(599)
  // Gives a removal that came too early the time to reach the page, where the next check would
  // notice it.
  await pause(50)
  await expect.element(overlay).toBeInTheDocument()
  vi.advanceTimersByTime(1)
  await expect.element(overlay).not.toBeInTheDocument()
  // With -1 no timer is set, so only `hide` ends this wait.
  LoadingOverlay.show({ id: 'print', timeout: -1 })
  await pause(100)
  LoadingOverlay.hide({ id: 'print' })
  await expect.element(overlay).not.toBeInTheDocument()
})

test('who waits for the overlay is called once it is there, whether it was there before or not', async () => {
  await showOverlay()
  const [first, second, third] = [vi.fn(), vi.fn(), vi.fn()]
  LoadingOverlay.show({ id: 'print', callback: first })
  // A wait without a callback must not displace one that is still due, so `first` is called all
  // the same.
  LoadingOverlay.show({ id: 'log' })
  await expect.poll(() => first.mock.calls.length).toBe(1)
  // The overlay is already laid out and need not report its size again, so `second` is called
  // after the drawing instead.
  LoadingOverlay.show({ id: 'print', callback: second })
  await expect.poll(() => second.mock.calls.length).toBe(1)
  LoadingOverlay.hide({ id: 'print' })
  LoadingOverlay.hide({ id: 'log' })
  // Follows the last `hide` without a pause, so the overlay may never leave the page in between;
  // `third` must be called either way.
  LoadingOverlay.show({ id: 'print', callback: third })
  await expect.poll(() => third.mock.calls.length).toBe(1)
  expect(first).toHaveBeenCalledOnce()
})
