/**
 * Fetches the small pictures that a page shows when it is enlarged. They have a pool of their own: while the reader moves
 * the page it stands still, and what he has left behind is dropped.
 */
import { crypto } from '../crypto/Crypto.ts'
import { directories } from '../files/directories.ts'
import { files } from '../files/Files.ts'
import { withoutQuery } from '../http/withoutQuery.ts'
import { localImages } from '../images/LocalImages.ts'
import { transfer } from '../transfer/Transfer.ts'
import { DroppingQueue } from './DroppingQueue.ts'

export interface Tiles {
  /**
   * True once the picture lies under the path, false when the queue was cleared before its turn came. Rejects for an
   * answer that is no picture.
   */
  download(url: string, path: string): Promise<boolean>
  /** Drops the downloads that wait, and ends a pause. Those under way go on. */
  clearQueue(): void
  pauseQueue(): void
  resumeQueue(): void
  /** How many downloads may be under way at once. */
  setPoolSize(size: number): void
}

/** Milliseconds until the server answers, and between two pieces of its answer. */
const TIMEOUT = 60_000

const queue = new DroppingQueue(1)

export const tiles: Tiles = {
  async download(url, path) {
    const isThere = await queue.add(async () => {
      await fetchPicture(url, path)
      return true
    })
    return isThere ?? false
  },

  clearQueue() {
    queue.clear()
    queue.start()
  },
  pauseQueue: () => queue.pause(),
  resumeQueue() {
    queue.start()
  },
  setPoolSize(size) {
    queue.concurrency = size
  },
}

/** Only a whole picture ever lies under the path. */
async function fetchPicture(url: string, path: string): Promise<void> {
  const target = `${directories.temporary}/${crypto.uuid()}`
  const { status } = await transfer.download({ url, target, connectTimeout: TIMEOUT, readTimeout: TIMEOUT })
  const { width } = await localImages.size(`file://${target}`)
  if (status === 200 && width > 0) return files.move(target, path)
  await files.unlink(target)
  throw new Error(`${withoutQuery(url)} was answered with status ${status} and no picture`)
}
