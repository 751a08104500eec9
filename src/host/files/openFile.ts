/** Opens a file for a worker's own use. */

const opening = new Set<FileSystemFileHandle>()

/**
 * Chromium forgets to answer when the handle is thrown away as garbage before the file is open: whoever waits then waits
 * for ever. So the handle is kept until then.
 */
export async function openFile(file: FileSystemFileHandle): Promise<FileSystemSyncAccessHandle> {
  opening.add(file)
  try {
    return await file.createSyncAccessHandle()
  } finally {
    opening.delete(file)
  }
}
