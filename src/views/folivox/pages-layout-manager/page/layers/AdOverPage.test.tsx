/*
 * Draws AdOverPage inside a scaled element that plays the enlarged page, and checks how its notice
 * opens, leaves and is placed. The lookup of the notice is replaced by one that builds a real one
 * from the test paper's server, with the component's own callbacks, so opening and closing take
 * their usual path. The notice has no height until it has opened, so show() waits for the full
 * height before a test touches it.
 */
import type { ViewStyle } from 'react-native'
import { expect, inject, test, vi } from 'vitest'
import { userEvent } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { pause } from '../../../../../../tools/pause'
import { InterstitialsHelper } from '../../../../../lib/ads/InterstitialsHelper'
import { NoticeAdOverPageModel } from '../../../../../lib/ads/notices/NoticeAdOverPageModel'
import { NavigationService } from '../../../../../lib/navigation/NavigationService'
import { InterstitialContainer } from '../../../../shared/ads/notices/InterstitialContainer'
import { newPage } from '../../testPages'
import { AdOverPage, placeOverPage } from './AdOverPage'

/**
 * Notes presses that get through to the page around the notice.
 */
const behind = vi.fn()
const frame = () => document.querySelector('iframe')
const isThere = () => frame() !== null
/**
 * The height of the component's outer box as laid out, which the scaling around it does not
 * change.
 */
const height = () => frame()?.closest<HTMLElement>('[data-page] > div')?.clientHeight

const WHOLE: ViewStyle = { position: 'absolute', width: 300, height: 400 }

async function show(number: string, zoom = 1.2, style = WHOLE) {
  // Spies of the test before, such as the one on navigate, are taken away here, before the new one
  // is set.
  vi.restoreAllMocks()
  behind.mockClear()
  vi.spyOn(InterstitialsHelper, 'getAdOverPage').mockImplementation(async (_page, onOpen, onClose) => {
    const notice = new NoticeAdOverPageModel(number, { should_wait_for_local: '0' })
    notice.setUri(`${inject('paper')}/app/endpoint.php?pSetup=sample.ads&action=notices`)
    return InterstitialContainer.get(notice, onOpen, onClose)
  })
  await render(
    // As large as the reader has made the page, which follows his fingers.
    <div
      data-page=""
      style={{ transform: `scale(${zoom})`, transformOrigin: '0 0', touchAction: 'none' }}
      ref={page => page?.addEventListener('pointerdown', behind)}
    >
      <AdOverPage page={newPage(1)} style={style} />
    </div>,
  )
  await expect.poll(height).toBe(style.height)
}

test.each([-220, 220])('a notice over a page leaves when a finger has moved it by %i', async distance => {
  await show('3')
  // The browser moves it under a finger, and brings it to its next place to rest.
  const scroller = frame()?.closest('[data-page] > div')?.firstElementChild as HTMLElement
  // At rest the notice is one full width into the scroller, which leaves room to move it to either
  // side.
  const isInMiddle = () => scroller.scrollLeft === scroller.clientWidth
  await expect.poll(isInMiddle).toBe(true)
  // A fifteenth of 220 is about 15 of 300, too little to leave: it must come back to the middle.
  // The full 220 further on takes it away.
  scroller.scrollTo(scroller.clientWidth + distance / 15, 0)
  await pause(300)
  expect([isThere(), isInMiddle()]).toEqual([true, true])
  scroller.scrollTo(scroller.clientWidth + distance, 0)
  await expect.poll(isThere).toBe(false)
})

test('a press on a notice over a page leads on', async () => {
  await show('2')
  const navigate = vi.spyOn(NavigationService.main, 'navigate').mockImplementation(() => {})
  // A page that has only just come misses presses, though nobody is that quick.
  const press = async () => {
    // Looked up afresh at each try, since the frame may be missing.
    const notice = frame()
    if (notice) await userEvent.click(notice, { position: { x: 200, y: 100 } })
    return navigate.mock.lastCall?.[0]
  }
  await expect.poll(press).toBe('WebScreen')
})

test('a mouse flings a notice away, and does not open it', async () => {
  await show('2')
  const navigate = vi.spyOn(NavigationService.main, 'navigate').mockImplementation(() => {})
  // Else the mouse could reach what lies under a page that has only just come.
  await pause(500)
  // The mouse goes 150 to the left, half the width of the notice, and is let go over the same
  // frame, where it could be taken for a click.
  await userEvent.dragAndDrop(frame() as Element, frame() as Element, {
    sourcePosition: { x: 200, y: 100 },
    targetPosition: { x: 50, y: 100 },
  })
  await expect.poll(isThere).toBe(false)
  expect(navigate).not.toHaveBeenCalled()
  // The page must not get the press either, or it would begin to move along with the notice.
  expect(behind).not.toHaveBeenCalled()
})

test('a notice over a page to which the reader has come near lies where he looks, in its natural size', async () => {
  // The area begins 20 above the page, so it is cut to the page: top 0, bottom -20 + 200 = 180,
  // and from left 100 to right 250.
  const seen = { left: 100, top: -20, width: 150, height: 200 }
  await show('2', 2, placeOverPage({ width: 300, height: 400 }, 2, seen))
  const page = document.querySelector('[data-page]')?.getBoundingClientRect() as DOMRect
  const place = () => {
    const { left, top, width, height } = (frame() as Element).getBoundingClientRect()
    return [left - page.left, top - page.top, width, height]
  }
  // The part of 150 by 180 is laid out at twice that, 300 by 360, and scaled by a half, which the
  // page's zoom of 2 undoes. Its left edge of 100 lies at 200 on the screen.
  await expect.poll(place).toEqual([200, 0, 300, 360])
  expect(frame()?.clientWidth).toBe(300)
})
