/** What a device really keeps of the paper's issues: read from its files, not by the app. */
import { readDatabase } from '../tools/readDatabase.ts'
import type { ReaderDevice } from './ReaderDevice.ts'

export type StoredIssue = {
  /** As the device's index of issues has it. From 1 on the issue counts as complete. */
  status: number
  /** Pages that lack a part, or its file. */
  incomplete: number
}

const INDEX = 'database.db'
const PARTS = ['LL', 'LG', 'LT']

export async function readStoredIssues(device: ReaderDevice): Promise<StoredIssue[]> {
  const files = await readFiles(device)
  const base = [...files.keys()].find(path => path.endsWith(INDEX))?.slice(0, -INDEX.length)
  if (base === undefined) return []
  const find = (path: unknown) => files.get(base + String(path).replace('./', ''))
  const open = (path: string) => readDatabase(find(path) ?? new Uint8Array(), find(`${path}-journal`))

  const index = await open(INDEX)
  // The first issue is on its way before the index has its table.
  const [table] = await index("SELECT name FROM sqlite_master WHERE name = 'databases'")
  if (!table) return []
  const issues = await index('SELECT db_filename, db_status FROM databases')
  return Promise.all(
    issues.map(async ({ db_filename, db_status }) => {
      const select = await open(String(db_filename))
      const pages = await select('SELECT pageId FROM pages')
      const images = (await select('SELECT * FROM images')).filter(image => find(image.base64image))
      const has = (pageId: unknown, type: string) =>
        images.some(image => image.pageId === pageId && image.type === type)
      const incomplete = pages.filter(({ pageId }) => !PARTS.every(type => has(pageId, type)))
      return { status: Number(db_status), incomplete: incomplete.length }
    }),
  )
}

/** By their paths. Only databases come with what is in them. */
async function readFiles(device: ReaderDevice): Promise<Map<string, Uint8Array>> {
  const page = await device.open('/closed.html')
  const files = await page.evaluate(async () => {
    const found: [string, number[]][] = []
    const device = await navigator.storage.getDirectory()
    const documents = await device.getDirectoryHandle('documents', { create: true })
    const folders: [string, FileSystemDirectoryHandle][] = [['/', documents]]
    for (const [path, folder] of folders) {
      for await (const [name, entry] of folder.entries()) {
        if (entry.kind === 'directory') folders.push([`${path}${name}/`, entry as FileSystemDirectoryHandle])
        else {
          const content = /\.db(-journal)?$/.test(name) && (await (entry as FileSystemFileHandle).getFile())
          found.push([path + name, content ? [...new Uint8Array(await content.arrayBuffer())] : []])
        }
      }
    }
    return found
  })
  await page.close()
  return new Map(files.map(([path, content]) => [path, Uint8Array.from(content)]))
}
