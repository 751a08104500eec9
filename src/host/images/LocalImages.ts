/** Pictures that lie on the device, by their "file://" addresses. */
import { PACKAGED_URL, packagedAddress } from '../bundle/packagedFiles.ts'
import { encodeBase64 } from '../crypto/base64.ts'
import { devicePath } from '../files/devicePath.ts'
import { files } from '../files/Files.ts'
import { fileAt } from '../files/handles.ts'
import { operate } from '../files/operations.ts'
import { withoutQuery } from '../http/withoutQuery.ts'
import { placeOf } from '../launch/sites.ts'
import { addressOf } from './deviceFiles.ts'
import { embedFiles } from './embedFiles.ts'
import { pictureSize } from './pictureSize.ts'

export interface LocalImages {
  /**
   * The address under which the page can show a device file. It changes when the file is written anew. Web addresses
   * are those of the places where their sites lie.
   */
  source(fileUrl: string): string
  /** 0 x 0 for a file that is no picture. */
  size(fileUrl: string): Promise<{ width: number; height: number }>
  /** The picture itself, from any address, as a data address. */
  dataAddress(address: string): Promise<string>
  /**
   * Web documents can't reach the device's files: each "file://" address in them becomes a data address. With folders
   * given, only files in them do, and the packaged ones.
   */
  embed(html: string, folders?: readonly string[]): Promise<string>
}

const SCHEME = 'file://'

export const localImages: LocalImages = {
  source(fileUrl) {
    if (!fileUrl.startsWith(SCHEME)) return placeOf(fileUrl)
    try {
      if (fileUrl.startsWith(PACKAGED_URL)) return packagedFile(fileUrl.slice(PACKAGED_URL.length))
      const path = pathOf(fileUrl)
      return `${addressOf(path)}?version=${files.version(path)}`
    } catch {
      return fileUrl
    }
  },

  async size(fileUrl) {
    const path = pathOf(fileUrl)
    return operate({ doing: `read the size of the picture ${path}`, shares: [path] }, async () =>
      pictureSize(await (await fileAt(path)).getFile()),
    )
  },

  async dataAddress(address) {
    if (address.startsWith('data:')) return address
    // It is on the screen already, though its server may not say how long it lasts.
    const answer = await fetch(localImages.source(address), { cache: 'force-cache' })
    if (!answer.ok)
      throw new Error(`The picture ${withoutQuery(address)} was answered with status ${answer.status}`)
    const picture = await answer.blob()
    return `data:${picture.type};base64,${encodeBase64(new Uint8Array(await picture.arrayBuffer()))}`
  },

  embed: (html, folders) => embedFiles(html, localImages.source, folders),
}

/** Its name is a path below the packaged files, and nothing that the browser reads as more than that. */
function packagedFile(name: string): string {
  return packagedAddress(devicePath(`/${name}`).slice(1).split('/').map(encodeURIComponent).join('/'))
}

function pathOf(fileUrl: string): string {
  if (!fileUrl.startsWith(SCHEME)) throw new Error(`This is no address of a file: ${fileUrl}`)
  return devicePath(fileUrl.slice(SCHEME.length))
}
