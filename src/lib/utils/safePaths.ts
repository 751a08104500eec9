/**
 * Paths with names from outside in them: issues come from links, pages and files from servers. Such a name must not lead
 * anywhere but into the folder that it belongs to.
 */

const NOT_IN_NAMES = /[/\\\p{Cc}]/gu

/** The path of what lies below the folder under these names. Refuses a name that is none. */
export function pathBelow(folder: string, ...names: string[]): string {
  for (const name of names) {
    if (!isFileName(name)) throw new Error(`This is no name of a file or folder: ${JSON.stringify(name)}`)
  }
  return [folder.replace(/\/$/, ''), ...names].join('/')
}

/** Whether it names one thing in a folder, and nothing outside it. */
export function isFileName(name: string): boolean {
  return !['', '.', '..'].includes(name) && name.search(NOT_IN_NAMES) < 0
}

/** For a name that the app makes up itself from texts of any kind. */
export function toFileName(text: string): string {
  return text.replace(NOT_IN_NAMES, '_')
}
