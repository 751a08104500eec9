/*
 * Times how long a page takes to become sharp after a pinch, and sets that against the bare work
 * behind it. Each round opens the pager in a fresh place, pinches, and collects the pictures and
 * canvases that were added and are still shown. The same pictures are then decoded from memory,
 * and the same areas of the page drawn through a document that was opened separately. The
 * reference work is derived from what this round's pinch brought, so it has to come second. The
 * fastest round of each side counts.
 */
import { files } from '../src/host/files/Files.ts'
import { pdf } from '../src/host/pdf/Pdf.ts'
import { VelmoraFileUtils } from '../src/lib/store/VelmoraFileUtils.ts'
import type { Benchmark } from './Benchmark.ts'
import { openPager, VIEW } from './openPager.ts'

const ROUNDS = 8
/** Milliseconds in which nothing new came. */
const QUIET = 1500

/** What the page got after the fingers were lifted, and when the last of it came. */
type Sharpened = { time: number; pictures: string[]; texts: HTMLCanvasElement[] }

export default {
  name: "From the last finger's lift to a sharp page, against decoding the same pictures and painting the same text alone",
  limit: 2.5,
  async run({ paper, pinch }) {
    const pager = await openPager(paper)
    const text = pager.page.getTextImage()
    const path = `${VelmoraFileUtils.getFolivoxBaseDirectory()}/${text?.getBase64()}`
    const document = await pdf.open(path)
    // Infinity lets the first counted round replace it, whatever its time.
    const times = { pager: Number.POSITIVE_INFINITY, alone: Number.POSITIVE_INFINITY }
    // The first time fetches what is not on the device yet.
    for (let round = 0; round <= ROUNDS; round++) {
      // The pictures lie beside the file of the page's text, so cutting the path at its last slash
      // gives their folder.
      await forgetPictures(path.slice(0, path.lastIndexOf('/')))
      const sharpened = await enlarge(pager.open, pinch)
      // If nothing was added at all, the time would be negative, and Math.min would keep it as the
      // best.
      if (sharpened.pictures.length + sharpened.texts.length === 0)
        throw new Error('Nothing has become sharper')
      // Nine rounds run and eight count.
      if (round === 0) continue
      times.pager = Math.min(times.pager, sharpened.time)
      // Fetched before the clock starts, so that the reference holds decoding and drawing but no
      // loading.
      const pictures = await Promise.all(sharpened.pictures.map(copyOf))
      await pause()
      const start = performance.now()
      await Promise.all(pictures.map(decode))
      for (const canvas of sharpened.texts) {
        const { width, height } = await document.pageSize(0)
        // The canvas is placed in percent of the page: a left of 25% becomes 0.25, which on a page
        // 800 wide is 200.
        const part = (side: 'left' | 'top' | 'width' | 'height') =>
          Number.parseFloat(canvas.style[side]) / 100
        const area = {
          left: part('left') * width,
          top: part('top') * height,
          width: part('width') * width,
          height: part('height') * height,
        }
        // A cloned canvas keeps its size but not its drawing, so the text is painted onto an empty
        // one.
        await document.draw(0, area, canvas.cloneNode() as HTMLCanvasElement)
      }
      times.alone = Math.min(times.alone, performance.now() - start)
    }
    // One document serves all rounds, so that opening it is in no measurement.
    await document.close()
    const details = `${Math.round(times.pager)} ms against ${Math.round(times.alone)} ms`
    return { ratio: times.pager / times.alone, details }
  },
} satisfies Benchmark

/**
 * Watches what the pager adds to the page from the pinch on, until nothing new has come for a
 * while.
 */
async function enlarge(
  open: (place: HTMLElement) => Promise<() => void>,
  pinch: () => Promise<void>,
): Promise<Sharpened> {
  const place = document.body.appendChild(document.createElement('div'))
  place.style.cssText = `position: fixed; inset: 0; display: flex; width: ${VIEW.width}px; height: ${VIEW.height}px`
  const close = await open(place)
  // What the page shows on opening has to be there before the observer starts, or it would count
  // as sharpened.
  await pause()

  let lift = 0
  const onUp = (event: PointerEvent) => {
    // Each finger overwrites the one before, so the last to leave the screen stays. Event times
    // and performance.now() have the same origin and can be subtracted.
    lift = event.timeStamp
  }
  document.addEventListener('pointerup', onUp)
  let last = 0
  const added = new Set<Element>()
  const observer = new MutationObserver(changes => {
    for (const { addedNodes } of changes) {
      for (const node of addedNodes) {
        // An element that is only moved is reported again; it must not push the end back.
        if (!(node instanceof HTMLImageElement || node instanceof HTMLCanvasElement) || added.has(node))
          continue
        added.add(node)
        last = performance.now()
      }
    }
  })
  observer.observe(place, { childList: true, subtree: true })
  await pinch()
  // Goes on while something came during the last 100 ms, or while the later of lift and last
  // addition is less than QUIET ago. With a lift at 5000 and a last picture at 5400, it ends at
  // 6900 or shortly after.
  for (let end = last; end !== last || performance.now() - Math.max(last, lift) < QUIET; end = last) {
    await new Promise(resolve => setTimeout(resolve, 100))
  }
  observer.disconnect()
  document.removeEventListener('pointerup', onUp)
  // Has to be read before the place is removed, which disconnects everything. Elements that were
  // replaced meanwhile are left out of the reference work.
  const shown = [...added].filter(element => element.isConnected)
  close()
  place.remove()
  return {
    time: last - lift,
    pictures: shown.flatMap(element => (element instanceof HTMLImageElement ? [element.src] : [])),
    // The drawing of the whole page was there before.
    texts: shown.filter(
      (element): element is HTMLCanvasElement =>
        element instanceof HTMLCanvasElement && element.style.height !== '100%',
    ),
  }
}

const pause = () => new Promise(resolve => setTimeout(resolve, QUIET))

/** Files that are written anew have new addresses, under which the browser has not decoded anything yet. */
async function forgetPictures(folder: string): Promise<void> {
  for (const { name, path } of await files.list(folder))
    if (name.startsWith('pag_')) await files.write(path, await files.readBytes(path))
}

/** In memory, and not decoded yet either. */
async function copyOf(address: string): Promise<string> {
  // The object URL holds the picture in memory until decode revokes it.
  return URL.createObjectURL(await (await fetch(address)).blob())
}

async function decode(address: string): Promise<void> {
  const image = new Image()
  image.src = address
  await image.decode()
  URL.revokeObjectURL(address)
}
