import { View } from 'react-native'
import { afterEach, expect, test, vi } from 'vitest'
import { render } from 'vitest-browser-react'
import { InterstitialsHelper } from '../../../../../lib/ads/InterstitialsHelper'
import { OurBridge } from '../../../../../lib/utils/OurBridge'
import { newPage } from '../../testPages'
import { AdOverPage } from './AdOverPage'

const style = { width: 300, height: 400 }
const webView = {}

afterEach(() => {
  vi.restoreAllMocks()
})

test('a notice lies over the page once it has opened, takes taps, and leaves with a fling', async () => {
  let open = () => {}
  vi.spyOn(InterstitialsHelper, 'getAdOverPage').mockImplementation(
    async (_page, onOpen, _onClose, innerRef) => {
      open = onOpen
      innerRef(webView)
      return <View testID="notice" style={{ flex: 1 }} />
    },
  )
  const tap = vi.spyOn(OurBridge, 'dispatchTap').mockResolvedValue()
  const behind = vi.fn()
  const { container, getByTestId } = await render(
    <div style={{ transform: 'scale(2)', transformOrigin: '0 0' }} onPointerDown={behind}>
      <AdOverPage page={newPage(1)} style={style} />
    </div>,
  )
  const notice = getByTestId('notice').element()
  const height = () => container.firstElementChild?.firstElementChild?.clientHeight
  expect(height()).toBe(0)
  open()
  await expect.poll(height).toBe(400)

  const { left, top } = container.getBoundingClientRect()
  let time = 0
  /** Places on the screen, where the page is twice as large. */
  const touch = (type: string, x: number) => {
    const event = new PointerEvent(type, {
      clientX: left + x,
      clientY: top + 40,
      pointerId: 1,
      bubbles: true,
    })
    time += 10
    Object.defineProperty(event, 'timeStamp', { value: time })
    notice.dispatchEvent(event)
  }
  touch('pointerdown', 100)
  touch('pointerup', 100)
  await expect.poll(() => tap.mock.lastCall).toEqual([webView, 50, 20])

  touch('pointerdown', 200)
  for (const x of [196, 192, 188, 184, 180, 176]) touch('pointermove', x)
  touch('pointerup', 176)
  await new Promise(resolve => setTimeout(resolve, 700))
  expect(notice.isConnected).toBe(true)

  touch('pointerdown', 200)
  for (const x of [180, 160, 140]) touch('pointermove', x)
  touch('pointerup', 140)
  await expect.poll(() => notice.getBoundingClientRect().right, { interval: 10 }).toBeLessThan(left + 300)
  await expect.poll(() => notice.isConnected).toBe(false)
  expect(behind).not.toHaveBeenCalled()
})
