/** Films a journey across a drawing. */
import type { Page } from 'playwright-core'
import { drawPicture } from '../pictures/pictures.ts'

/**
 * Pure data, handed whole to the browser below, so it has to stay serializable: numbers, strings
 * and pairs, no functions.
 */
type Journey = { picture: string; seconds: number; from: [x: number, y: number]; to: [x: number, y: number] }

/** By file name. Places are parts of the way from one edge of the drawing to the other. */
export const clips: Record<string, Journey> = {
  ferryman: { picture: 'ferryman', seconds: 7, from: [0, 0.6], to: [1, 0.4] },
  football: { picture: 'football', seconds: 6, from: [0.1, 1], to: [0.9, 0] },
  orchestra: { picture: 'orchestra', seconds: 6, from: [1, 0.5], to: [0, 0.5] },
}

const SCREEN = { width: 640, height: 360 }
/**
 * Larger than the screen by 320 x 240, and that is the ground a journey can cover. The ferryman's
 * goes from 0, 144 to 320, 96.
 */
const DRAWING = { width: 960, height: 600 }
const BITS_PER_SECOND = 500_000

export async function film(page: Page, { picture, ...journey }: Journey): Promise<Buffer> {
  const svg = drawPicture(picture, DRAWING.width, DRAWING.height)
  // The function runs in the browser and sees none of this module's constants, so they are handed
  // over as its argument. The bytes come home as a base64 string.
  const recorded = await page.evaluate(
    async ({ svg, seconds, from, to, screen, bits }) => {
      const image = new Image()
      image.src = `data:image/svg+xml,${encodeURIComponent(svg)}`
      await image.decode()
      const drawing = await createImageBitmap(image)
      const canvas = Object.assign(document.createElement('canvas'), screen)
      const brush = canvas.getContext('2d')
      const recorder = new MediaRecorder(canvas.captureStream(30), {
        mimeType: 'video/mp4;codecs=avc1.42E01F',
        videoBitsPerSecond: bits,
      })
      const parts: Blob[] = []
      recorder.ondataavailable = ({ data }) => parts.push(data)
      // Set before the recording starts. The last data arrives before the stop event, so once this
      // resolves, the parts are complete.
      const stopped = new Promise(resolve => {
        recorder.onstop = resolve
      })
      const room = [drawing.width - screen.width, drawing.height - screen.height] as const
      const start = performance.now()
      recorder.start()
      for (let way = 0; way < 1; ) {
        // The clock sets the place, not the number of frames, so slow drawing does not stretch the
        // film. The cap at 1 draws the very end before the loop leaves.
        way = Math.min(1, (performance.now() - start) / 1000 / seconds)
        // Slow at both ends: a quarter of the time makes about 0.15 of the way, half the time half
        // of it.
        const eased = (1 - Math.cos(Math.PI * way)) / 2
        const [x, y] = ([0, 1] as const).map(i => room[i] * (from[i] + (to[i] - from[i]) * eased))
        brush?.drawImage(drawing, -(x ?? 0), -(y ?? 0))
        await new Promise(requestAnimationFrame)
      }
      recorder.stop()
      await stopped
      const bytes = new Uint8Array(await new Blob(parts).arrayBuffer())
      return btoa(Array.from(bytes, byte => String.fromCharCode(byte)).join(''))
    },
    { svg, ...journey, screen: SCREEN, bits: BITS_PER_SECOND },
  )
  return Buffer.from(recorded, 'base64')
}
