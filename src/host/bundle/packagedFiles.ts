/** Where the server and the kept app have the files that are packaged with the app. */

/** Lies among them as "files.json". */
export type PackagedList = {
  /** Changes with any of the files. */
  build: string
  names: string[]
}

/** How documents and styles address packaged files. */
export const PACKAGED_URL = 'file:///android_asset/'

export function packagedAddress(name: string): string {
  return `/packaged/${name}`
}
