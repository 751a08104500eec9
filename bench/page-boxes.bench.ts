/*
 * Redraws a page covered with small picture boxes, each time with its visible area moved by a
 * pixel, and compares that with redrawing as many empty views. The pictures are written to the
 * device's files first, under the paths the page layer is to read. One drawing of the page is done
 * ahead, so that the timing covers redrawing and not the first load.
 */
import { createElement, type ReactNode } from 'react'
import { flushSync } from 'react-dom'
import { createRoot } from 'react-dom/client'
import { View } from 'react-native'
import { files } from '../src/host/files/Files.ts'
import { offline } from '../src/host/offline/Offline.ts'
import { FolivoxAJAX } from '../src/lib/core/FolivoxAJAX.ts'
import { openPaper } from '../src/lib/core/testPaper.ts'
import { PageHr } from '../src/views/folivox/pages-layout-manager/page/layers/PageHr.tsx'
import {
  addImage,
  newArticle,
  newIssue,
  newPage,
} from '../src/views/folivox/pages-layout-manager/testPages.ts'
import type { Benchmark } from './Benchmark.ts'
import { compare } from './compare.ts'
import { VIEW } from './openPager.ts'

/** Small advertisements, in rows. */
const BOXES = 600
/**
 * Twenty boxes of 18 pixels take 360 of the view's 412 pixels, and 600 boxes make 30 rows, 540
 * pixels high. Box 45 lies at 90 from the left and 36 from the top.
 */
const ROW = 20
const SIDE = 18
/** For all pictures to come. */
const PAUSE = 5000

export default {
  name: `What a finger's lift costs over a page of ${BOXES} small advertisements, beside drawing as many empty boxes`,
  limit: 2.5,
  async run({ paper }) {
    await offline.start()
    await openPaper(paper, 'sample')
    const page = newPage(3)
    const newspaper = newIssue(page)
    const picture = await newPicture()
    for (let box = 0; box < BOXES; box++) {
      const place = [(box % ROW) * SIDE, Math.floor(box / ROW) * SIDE] as const
      newArticle(page, box, [...place, SIDE, SIDE])
      addImage(page, `pag_${box}_1.jpg`, SIDE, SIDE)
      const path = FolivoxAJAX.getHrPath(
        newspaper.getPaper(),
        newspaper.getIssue(),
        page.getFilename(),
        true,
        box,
        1,
      )
      // Has to be done before the first drawing, which looks for the pictures.
      await files.write(path, picture)
    }
    // Each move ends a little further to the left.
    let left = 0
    // `left` changes with each drawing, so React never gets the same props twice. `VIEW` has only
    // a width and a height and leaves `left` as it is.
    const drawPage = drawer(() =>
      createElement(PageHr, { page, newspaper, size: VIEW, visibleArea: { left: left--, top: 0, ...VIEW } }),
    )
    // Here the counter goes down once for each box, so every box has a new style in every drawing
    // and none can be skipped.
    const plain = drawer(() =>
      Array.from({ length: BOXES }, (_, box) =>
        createElement(View, {
          key: box,
          style: { position: 'absolute', left: left--, width: SIDE, height: SIDE },
        }),
      ),
    )
    drawPage()
    await new Promise(resolve => setTimeout(resolve, PAUSE))
    return compare(
      async () => drawPage(),
      async () => plain(),
    )
  },
} satisfies Benchmark

/**
 * `flushSync` makes React finish the drawing before the function returns; otherwise only the
 * request for it would be timed.
 */
function drawer(content: () => ReactNode): () => void {
  const place = document.body.appendChild(document.createElement('div'))
  const root = createRoot(place)
  return () => flushSync(() => root.render(content()))
}

/**
 * A blank picture as PNG bytes. The context is asked for though nothing is drawn, as Chromium
 * doesn't turn a canvas without one into a blob.
 */
async function newPicture(): Promise<Uint8Array> {
  const canvas = new OffscreenCanvas(SIDE, SIDE)
  canvas.getContext('2d')
  return new Uint8Array(await (await canvas.convertToBlob()).arrayBuffer())
}
