/** A folder's files, listed once and read when they are first asked for. */
import { existsSync, readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'

export type KeptFolder = {
  /** Paths inside the folder, with "/" between names. */
  names: string[]
  /** Nothing for a name that is not listed: names from outside can't lead out of the folder. */
  read(name: string): Buffer | undefined
}

export function keepFolder(folder: string): KeptFolder {
  const entries = existsSync(folder) ? readdirSync(folder, { recursive: true, withFileTypes: true }) : []
  const files = entries.filter(entry => entry.isFile()).map(entry => join(entry.parentPath, entry.name))
  const paths = new Map(files.map(path => [path.slice(folder.length + 1).replaceAll('\\', '/'), path]))
  const kept = new Map<string, Buffer>()
  return {
    names: [...paths.keys()].sort(),
    read(name) {
      const path = paths.get(name)
      if (path && !kept.has(name)) kept.set(name, readFileSync(path))
      return kept.get(name)
    },
  }
}
