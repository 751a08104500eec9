/** The printed paper's editions and the files of their pages. */
import { readdirSync } from 'node:fs'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import { type KeptFolder, keepFolder } from './keptFolder.ts'
import type { PrintedEdition } from './printedPaper.ts'

const CONTENT = fileURLToPath(new URL('./content', import.meta.url))

/** By the page's file name. */
const pageFolders = new Map<string, KeptFolder>()

/** The largest edition first: it is the one that the paper opens with. */
export const editions: PrintedEdition[] = readdirSync(CONTENT)
  .flatMap(name => readEdition(join(CONTENT, name)))
  .sort((a, b) => b.pages.length - a.pages.length)

/** Nothing for a page or a file that the paper does not have. */
export function pageFile(page: string, name: string): Buffer | undefined {
  return pageFolders.get(page)?.read(name)
}

export function pageFileNames(page: string): string[] {
  return pageFolders.get(page)?.names ?? []
}

function readEdition(path: string): PrintedEdition[] {
  const text = keepFolder(path).read('edition.json')
  if (!text) return []
  const edition: PrintedEdition = JSON.parse(text.toString())
  for (const { filename } of edition.pages) {
    // A request for a page's file tells the issue but not the edition.
    if (pageFolders.has(filename)) throw new Error(`Two pages of the printed paper are named ${filename}`)
    pageFolders.set(filename, keepFolder(join(path, filename)))
  }
  return [edition]
}
