/*
 * Counts late frames while two fingers enlarge a page and one drags it, with downloads going on
 * behind. The app's pager, a picture that the browser moves by itself and OpenSeadragon take turns
 * with the same picture in a place of the same size. Each is opened, left to settle, watched
 * during the gestures and closed again. The ratio is that of the pager to the browser;
 * OpenSeadragon appears in the details only.
 */
import OpenSeadragon from 'openseadragon'
import { issueDate } from '../sample-paper/issueDates.ts'
import { localImages } from '../src/host/images/LocalImages.ts'
import { FolivoxToDTO } from '../src/lib/issues/database/FolivoxToDTO.ts'
import { DownloadManager } from '../src/lib/issues/queues/DownloadManager.ts'
import { Edition } from '../src/lib/store/model/Edition.ts'
import type { Page } from '../src/lib/store/model/Page.ts'
import { NewspaperIssue } from '../src/lib/store/NewspaperIssue.ts'
import { VelmoraFileUtils } from '../src/lib/store/VelmoraFileUtils.ts'
import type { Benchmark } from './Benchmark.ts'
import { openPager, VIEW } from './openPager.ts'
import { lateRatio, lateShare } from './scrollFrames.ts'

const ROUNDS = 4
/** For all to be there and at rest. */
const PAUSE = 2000

/**
 * Fills the place, resolves once there is something to watch, and hands back what closes it.
 */
type Viewer = (place: HTMLElement) => Promise<() => void>

export default {
  name: 'Late frames while fingers enlarge and drag a page during a download, beside its picture moved by the browser alone',
  limit: 1.5,
  async run({ paper, pinch, drag }) {
    const pager = await openPager(paper)
    // Taken from the pager's own page, so that all three show the same picture.
    const picture = addressOf(pager.page)
    const frames = { pager: [] as number[], browser: [] as number[], OpenSeadragon: [] as number[] }
    const viewers: Record<keyof typeof frames, Viewer> = {
      pager: pager.open,
      browser: place => movePicture(place, picture),
      OpenSeadragon: place => openSeadragon(place, picture),
    }
    // Begins before the first round and ends after the last, so that all viewers bear the same
    // load.
    const stopDownload = await keepDownloading()
    // In turns, so that what else the machine does slows down all.
    for (let round = 0; round < ROUNDS; round++) {
      for (const name of ['pager', 'browser', 'OpenSeadragon'] as const)
        frames[name].push(...(await watchFrames(viewers[name], [pinch, drag])))
    }
    stopDownload()
    const details = Object.entries(frames).map(([name, times]) => `${name} ${lateShare(times)}`)
    return { ratio: lateRatio(frames.pager, frames.browser), details: details.join(', ') }
  },
} satisfies Benchmark

/** The time that each frame took. */
async function watchFrames(open: Viewer, moves: (() => Promise<void>)[]): Promise<number[]> {
  // The fingers touch fixed spots of the screen, so the place has to begin at its upper left
  // corner.
  const place = document.body.appendChild(document.createElement('div'))
  place.style.cssText = `position: fixed; inset: 0; display: flex; width: ${VIEW.width}px; height: ${VIEW.height}px`
  const close = await open(place)
  await new Promise(resolve => setTimeout(resolve, PAUSE))

  const frames: number[] = []
  let last = performance.now()
  let isWatched = true
  const measure = (time: number) => {
    frames.push(time - last)
    last = time
    if (isWatched) requestAnimationFrame(measure)
  }
  requestAnimationFrame(measure)
  // In this order, as the drag is to move what the pinch has enlarged.
  for (const move of moves) await move()
  // The callback that has already been asked for still runs, but asks for no other, and so the
  // watching ends.
  isWatched = false
  close()
  place.remove()
  return frames
}

function addressOf(page: Page): string {
  const path = `${VelmoraFileUtils.getFolivoxBaseDirectory()}/${page.getGraphImage()?.getBase64()}`
  return localImages.source(`file://${path}`)
}

/** Without a line of script in its frames. */
async function movePicture(place: HTMLElement, address: string) {
  const image = new Image()
  image.src = address
  image.style.cssText = 'width: 100%; touch-action: none; transform-origin: top left'
  // Decoded before it is shown, so that this work does not fall into the watched frames.
  await image.decode()
  place.append(image)
  image.animate([{ scale: 1 }, { scale: 3.5, translate: '-500px -900px' }, { scale: 1 }], {
    duration: 3000,
    iterations: Number.POSITIVE_INFINITY,
  })
  // Nothing to stop here: the picture goes when its place is removed.
  return () => {}
}

async function openSeadragon(element: HTMLElement, url: string) {
  const viewer = OpenSeadragon({
    element,
    tileSources: { type: 'image', url } as never,
    showNavigationControl: false,
  })
  await new Promise(resolve => viewer.addOnceHandler('open', resolve))
  return () => viewer.destroy()
}

/** Yesterday's pages come and are stored, again and again. */
async function keepDownloading(): Promise<() => void> {
  const [date, edition] = [issueDate(1), 'Main']
  const manager = new DownloadManager('smp')
  const newspaper = new NewspaperIssue({ db_paper: 'smp', db_issue: date, db_edition: edition })
  const { index } = await manager.downloadIndex(newspaper)
  const model = new Edition(date, edition)
  model.setPages(FolivoxToDTO.parseIndex(index))
  newspaper.setEditionModel(model)

  // Looked at before each page, so a stop lets the page under way finish and begins no other.
  let isWanted = true
  const load = async () => {
    while (isWanted)
      for (const page of newspaper.getPages()) if (isWanted) await manager.loadZip(newspaper, page)
  }
  // Not awaited, as it goes on beside the gestures until the flag falls.
  load()
  return () => {
    isWanted = false
  }
}
