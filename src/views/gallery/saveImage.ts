/** Saves a picture among those of the device. Nobody is told how it went. */
import { app } from '../../lib/core/AppValues'
import { strings } from '../../lib/core/Services'
import type { GalleryItem } from '../../lib/store/model/GalleryItem'
import { FileUtils } from '../../lib/utils/FileUtils'
import { PlatformUtils } from '../../lib/utils/PlatformUtils'
import { pathBelow, toFileName } from '../../lib/utils/safePaths'

export async function saveImage(item: GalleryItem, position: number, galleryTitle = ''): Promise<void> {
  const appName = app.appName ?? ''
  const isAllowed = await PlatformUtils.requestPermission({
    permission: 'WRITE_EXTERNAL_STORAGE',
    title: strings('permission_title', { appName }),
    message: strings('permission_storage_message', { appName }),
  })
  if (!isAllowed) return
  try {
    const { respInfo, path } = await FileUtils.fetch(item.url)
    // The page of an error must not take the place of the picture.
    if (!FileUtils.isComplete(respInfo.status)) return await FileUtils.unlink(path())
    const folder = pathBelow(FileUtils.picturesDirectory, toFileName(appName) || 'images')
    const file = pathBelow(folder, fileNameOf(item, position, galleryTitle))
    await FileUtils.mkdir(folder)
    await FileUtils.moveFile(path(), file)
    await FileUtils.scanFile(file)
  } catch {
    // What was saved before stays.
  }
}

export function fileNameOf({ extension }: GalleryItem, position: number, galleryTitle: string): string {
  return toFileName(`image_${galleryTitle}_${position}${extension ? `.${extension}` : ''}`)
}
