/*
 * Checks where a tile gets its picture, from its own file, the page's archive or the server, and
 * what it reports to its owner. Before each test the folder is deleted, so the first view has to
 * fetch; later steps leave the picture in the file or in the archive alone. Spies on the search
 * and the download show which way was taken. Pictures arrive at their own pace, so the tests poll
 * for them.
 */
import { beforeAll, beforeEach, expect, inject, test, vi } from 'vitest'
import { render } from 'vitest-browser-react'
import { issueDate } from '../../../sample-paper/issueDates.ts'
import { files } from '../files/Files.ts'
import { offline } from '../offline/Offline.ts'
import { transfer } from '../transfer/Transfer.ts'
import { zip } from '../zip/Zip.ts'
import { tiles } from './Tiles.ts'
import { TileView } from './TileView.tsx'

const folder = `${files.directories.document}/page`
const path = `${folder}/pag_1_1.jpg`
const zipPath = `${folder}/archive.zipgraph`
const url = `${inject('paper')}/app/endpoint.php?pSetup=sample&action=hrimage&issue=${issueDate(1)}&filename=A01_0.pdf.0&xmlId=1&boxId=1&type=jpg`

const events = { onHrDownloaded: vi.fn(), onHrLoaded: vi.fn(), onHrError: vi.fn() }
/**
 * Counts in the order downloaded, loaded, failed: [1, 1, 0] is one picture fetched and shown
 * without an error.
 */
const calls = () => Object.values(events).map(event => event.mock.calls.length)

beforeAll(() => offline.start())
beforeEach(async () => {
  vi.restoreAllMocks()
  // A failed deletion is passed over, so a test can also begin where no folder lies.
  await files.unlink(folder).catch(() => {})
})

test('a picture comes from the server once, then from its file or from the archive', async () => {
  const download = vi.spyOn(transfer, 'download')
  const both = await render(
    <>
      <TileView path={path} zipPath={zipPath} url={url} {...events} />
      <TileView path={path} zipPath={zipPath} url={url} />
    </>,
  )
  await expect.poll(() => both.container.querySelectorAll('img').length).toBe(2)
  await expect.poll(calls).toEqual([1, 1, 0])
  await both.unmount()

  await zip.zip([path], zipPath)
  for (const isPacked of [false, true]) {
    if (isPacked) await files.unlink(path)
    // Without an address the server can't help: the picture has to come from the file in the first
    // round and from the archive in the second.
    const { container, unmount } = await render(<TileView path={path} zipPath={zipPath} url="" {...events} />)
    // An entry of the archive is shown through a blob address, a file is not. While there is no
    // picture the value is undefined, which equals neither, so the poll goes on.
    await expect.poll(() => container.querySelector('img')?.src.startsWith('blob:')).toBe(isPacked)
    await unmount()
  }
  expect(download).toHaveBeenCalledOnce()
})

test('a stored picture is there without a search, and looked for when its file has gone', async () => {
  await tiles.download(url, path)
  // Set up after the download above, so that only what the view does is counted.
  const look = vi.spyOn(files, 'exists')
  const download = vi.spyOn(tiles, 'download')
  for (const isThere of [true, false]) {
    if (!isThere) await files.unlink(path)
    const { container, unmount } = await render(<TileView path={path} zipPath={zipPath} url={url} isStored />)
    await expect.poll(() => container.querySelector('img')).not.toBeNull()
    // With the file in place nothing is asked. Once it has gone, the failed drawing starts a
    // search: two questions, for the file and the archive, then one download.
    expect([look.mock.calls.length, download.mock.calls.length]).toEqual(isThere ? [0, 0] : [2, 1])
    await unmount()
  }
})

test('who is still in view asks again after the queue was cleared', async () => {
  // Holds the download back, so that it still waits when the queue is cleared.
  tiles.pauseQueue()
  const { container } = await render(<TileView path={path} zipPath={zipPath} url={url} {...events} />)
  const download = vi.spyOn(tiles, 'download')
  await expect.poll(() => download.mock.calls.length).toBe(1)
  // The dropped download brings no file, and the view, still mounted, goes round its loop and asks
  // again.
  tiles.clearQueue()
  await expect.poll(() => container.querySelector('img')).not.toBeNull()
})

test('a picture that can’t be had is reported, and looked for again when asked', async () => {
  const view: { current: TileView | null } = { current: null }
  const broken = url.replace('sample', 'sample.broken')
  await render(<TileView ref={view} path={path} zipPath={zipPath} url={broken} {...events} />)
  await expect.poll(() => events.onHrError.mock.calls.length).toBe(1)
  // A failed search is forgotten in the same go as it is reported, so this call isn't turned away
  // as one already under way.
  view.current?.refresh()
  await expect.poll(() => events.onHrError.mock.calls.length).toBe(2)
})
