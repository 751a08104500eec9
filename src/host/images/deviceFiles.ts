/** The addresses under which the service worker shows the device's files to the page. */
import { devicePath } from '../files/devicePath.ts'
import { fileAt } from '../files/handles.ts'

export const DEVICE_FILES = '/device-files'

/** What pages and web documents show, by the ending of the file's name. */
const CONTENT_TYPES: Record<string, string> = {
  css: 'text/css',
  gif: 'image/gif',
  jpeg: 'image/jpeg',
  jpg: 'image/jpeg',
  js: 'text/javascript',
  otf: 'font/otf',
  png: 'image/png',
  svg: 'image/svg+xml',
  ttf: 'font/ttf',
  webp: 'image/webp',
  woff: 'font/woff',
  woff2: 'font/woff2',
}

export function contentType(path: string): string | undefined {
  return CONTENT_TYPES[path.slice(path.lastIndexOf('.') + 1).toLowerCase()]
}

export function addressOf(path: string): string {
  return DEVICE_FILES + devicePath(path).split('/').map(encodeURIComponent).join('/')
}

export async function deviceFile(address: string): Promise<Response> {
  try {
    const path = devicePath(decodeURIComponent(address.slice(DEVICE_FILES.length)))
    const file = await (await fileAt(path)).getFile()
    const headers = {
      'Content-Type': contentType(path) ?? 'application/octet-stream',
      // A document that came from outside must not run as a page of the app.
      'Content-Security-Policy': 'sandbox',
    }
    return new Response(file, { headers })
  } catch {
    return new Response(null, { status: 404 })
  }
}
