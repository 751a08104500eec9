/** Archives on the device. */
import { devicePath } from '../files/devicePath.ts'
import { fileWorker } from '../files/fileWorkerClient.ts'
import { change, closeOpen, operate } from '../files/operations.ts'

export interface Zip {
  /** Packs a folder's content, or the listed files by their own names, into one archive. */
  zip(source: string | string[], target: string): Promise<void>
  /**
   * Unpacks into a folder and gives the entry names in the archive's order. An archive that is broken, too large for the
   * device, or has an entry that would leave the folder, changes nothing there. With `only` nothing is unpacked but what the
   * archive has in these folders. `most` is the number of bytes that it may take on the device.
   */
  unzip(source: string, targetFolder: string, only?: readonly string[], most?: number): Promise<string[]>
  /** One entry, without unpacking the rest; undefined when the archive has none of that name. */
  readEntry(source: string, entry: string): Promise<Uint8Array | undefined>
}

export const zip: Zip = {
  async zip(source, target) {
    const sources = typeof source === 'string' ? devicePath(source) : source.map(devicePath)
    const path = devicePath(target)
    const doing = `pack ${sources} into ${path}`
    const shares = [sources].flat()
    const content = await operate({ doing, shares }, async () => {
      await closeOpen(shares)
      return fileWorker().pack(sources)
    })
    await change({ doing, takes: [path] }, () => fileWorker().place(content, path))
  },

  async unzip(source, targetFolder, only, most = Number.POSITIVE_INFINITY) {
    const [archive, folder] = [devicePath(source), devicePath(targetFolder)]
    const doing = `unpack ${archive} to ${folder}`
    const unpacked = await operate({ doing, takes: [archive] }, () =>
      fileWorker().unpack(archive, only, most),
    )
    const takes = unpacked.files.map(({ path }) => devicePath(folder + path))
    await change({ doing, takes }, () => fileWorker().placeUnpacked(unpacked, folder))
    return unpacked.names
  },

  async readEntry(source, entry) {
    const archive = devicePath(source)
    const doing = `read ${entry} in ${archive}`
    return operate({ doing, shares: [archive] }, () => fileWorker().readEntry(archive, entry))
  },
}
