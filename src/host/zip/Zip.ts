/** Archives on the device. */

export interface Zip {
  /** Packs a folder's content, or the listed files by their own names, into one archive. */
  zip(source: string | string[], target: string): Promise<void>
  /**
   * Unpacks into a folder and gives the entry names in the archive's order. An archive that is broken, or has an entry
   * that would leave the folder, is refused before anything is written.
   */
  unzip(source: string, targetFolder: string): Promise<string[]>
  /** One entry, without unpacking the rest; undefined when the archive has none of that name. */
  readEntry(source: string, entry: string): Promise<Uint8Array | undefined>
}
