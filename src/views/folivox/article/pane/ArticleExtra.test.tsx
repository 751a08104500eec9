import { createRef } from 'react'
import { View } from 'react-native'
import { beforeAll, expect, test, vi } from 'vitest'
import { render } from 'vitest-browser-react'
import { drag } from '../../../../../tools/touch'
import { offline } from '../../../../host/offline/Offline'
import { ArticleExtra } from './ArticleExtra'

const PANE = 500
const HALF = { x: 150, y: 0 }

beforeAll(() => offline.start())

async function open(contentHeight: number) {
  const ref = createRef<ArticleExtra>()
  const onOpenGallery = vi.fn()
  const { container, getByRole } = await render(
    <View style={{ width: 300, height: PANE }}>
      <ArticleExtra ref={ref} maxHeight={PANE} onOpenGallery={onOpenGallery} />
    </View>,
  )
  const panel = ref.current as ArticleExtra
  expect(container.querySelector('iframe')).toBeNull()
  const post = `ReactNativeWebView.postMessage('{"type":"OPEN_GALLERY","content":"a.jpg"}')`
  panel.setContent(
    `<body style="margin:0"><div id="content" style="height:${contentHeight}px" onclick="${post.replaceAll('"', '&quot;')}">Quote</div>`,
  )
  await expect
    .poll(() => container.querySelector('iframe')?.clientHeight, { timeout: 5000 })
    .toBe(contentHeight)
  const top = () => PANE - (getByRole('button').element().getBoundingClientRect().top - 0.5)
  const flick = (from: number, to: number) =>
    drag([{ from: { ...HALF, y: from }, to: { ...HALF, y: to } }], { steps: 3 })
  return { panel, top, flick, onOpenGallery }
}

test('the panel opens as far as its content or the pane reaches, and closes again', async () => {
  const { panel, top, flick } = await open(1500)
  await expect.poll(top).toBeCloseTo(100, -1)
  await flick(480, 420)
  await expect.poll(top, { timeout: 3000 }).toBeCloseTo(PANE - 100, -1)
  await flick(200, 450)
  await expect.poll(top, { timeout: 3000 }).toBeCloseTo(100, -1)
  panel.hide()
  await expect.poll(top, { timeout: 3000 }).toBeCloseTo(0, -1)
})

test('a picture opens only in the open panel', async () => {
  const { top, flick, onOpenGallery } = await open(300)
  const tap = () => drag([{ from: { ...HALF, y: 470 }, to: { ...HALF, y: 470 } }], { steps: 1 })
  await tap()
  await new Promise(resolve => setTimeout(resolve, 500))
  expect(onOpenGallery).not.toHaveBeenCalled()
  await flick(480, 420)
  await expect.poll(top, { timeout: 3000 }).toBeCloseTo(301, -1)
  await new Promise(resolve => setTimeout(resolve, 100))
  await tap()
  await expect.poll(() => onOpenGallery.mock.calls).toEqual([['a.jpg']])
})
