/** The system's share sheet. */
import { clipboard } from '../clipboard/Clipboard.ts'
import { nameOf } from '../files/devicePath.ts'
import { files } from '../files/Files.ts'
import { placeOf } from '../launch/sites.ts'

export type ShareContent = {
  title?: string
  text?: string
  url?: string
  file?: { path: string; type: string }
}

export interface Share {
  /**
   * Where the browser has no share sheet for the content, a file is "saved" to the device's downloads and a text is
   * "copied" to the clipboard instead.
   */
  share(content: ShareContent): Promise<'shared' | 'dismissed' | 'copied' | 'saved'>
}

export const share: Share = {
  async share({ file, url, ...others }) {
    const texts = { ...others, ...(url && { url: placeOf(url) }) }
    const content: ShareData = file ? { ...texts, files: [await readFile(file)] } : texts
    if (navigator.canShare?.(content)) {
      try {
        await navigator.share(content)
        return 'shared'
      } catch (error) {
        const reason = error instanceof DOMException && error.name
        // The latter after a second press: the sheet of the first one is open.
        if (reason === 'AbortError' || reason === 'InvalidStateError') return 'dismissed'
        // The tap that asked for it lies too far back, behind an answer of the server.
        if (reason !== 'NotAllowedError') throw error
      }
    }
    if (file) {
      await files.saveToDevice(file.path)
      return 'saved'
    }
    await clipboard.write([texts.text, texts.url].filter(Boolean).join('\n'))
    return 'copied'
  },
}

async function readFile({ path, type }: { path: string; type: string }): Promise<File> {
  return new File([await files.readBytes(path)], nameOf(path), { type })
}
