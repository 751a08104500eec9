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
  await expect.poll(() => container.querySelector('iframe')?.clientHeight).toBe(contentHeight)
  const top = () => PANE - (getByRole('button').element().getBoundingClientRect().top - 0.5)
  /** Again if need be: on a busy machine a finger can be too slow. */
  const flickUntil = (height: number, from: number, to: number) =>
    expect
      .poll(async () => {
        await drag([{ from: { ...HALF, y: from }, to: { ...HALF, y: to } }], { steps: 3 })
        await new Promise(resolve => setTimeout(resolve, 500))
        return top()
      })
      .toBeCloseTo(height, -1)
  return { panel, top, flickUntil, onOpenGallery }
}

test('the panel opens as far as its content or the pane reaches, and closes again', async () => {
  const { panel, top, flickUntil } = await open(1500)
  await expect.poll(top).toBeCloseTo(100, -1)
  await flickUntil(PANE - 100, 480, 420)
  await flickUntil(100, 200, 450)
  panel.hide()
  await expect.poll(top).toBeCloseTo(0, -1)
})

test('a picture opens only in the open panel', async () => {
  const { flickUntil, onOpenGallery } = await open(300)
  const tap = () => drag([{ from: { ...HALF, y: 470 }, to: { ...HALF, y: 470 } }], { steps: 1 })
  await tap()
  await new Promise(resolve => setTimeout(resolve, 500))
  expect(onOpenGallery).not.toHaveBeenCalled()
  await flickUntil(301, 480, 420)
  await tap()
  await expect.poll(() => onOpenGallery.mock.calls).toEqual([['a.jpg']])
})
