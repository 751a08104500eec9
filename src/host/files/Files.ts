/** The device's files: directories with fixed roots, kept in the browser's origin-private file system. */

export type FileEntry = { name: string; path: string; size: number; isDirectory: boolean; modified: number }
export type FileEncoding = 'utf8' | 'base64'

/**
 * Paths are absolute. "//", "/./" and a final "/" are normalised in one place, so callers may join as they like.
 * Every operation rejects with an error that names what was being done and to which path.
 */
export interface Files {
  /** Fixed roots, ready synchronously, without a final "/". */
  readonly directories: {
    mainBundle: string
    cache: string
    document: string
    library: string
    temporary: string
    pictures: string
  }
  exists(path: string): Promise<boolean>
  /** Missing parents are made too; a directory that is there is no failure. */
  mkdir(path: string): Promise<void>
  /** Recursive; fails when there is nothing. */
  unlink(path: string): Promise<void>
  read(path: string, encoding?: FileEncoding): Promise<string>
  readBytes(path: string): Promise<Uint8Array>
  /** Replaces the file; missing parents are made. A full device rejects and leaves the old file as it was. */
  write(path: string, content: string | Uint8Array, encoding?: FileEncoding): Promise<void>
  append(path: string, content: string | Uint8Array, encoding?: FileEncoding): Promise<void>
  /** Files and whole folders. A file at the target is replaced. */
  copy(from: string, to: string): Promise<void>
  move(from: string, to: string): Promise<void>
  list(path: string): Promise<FileEntry[]>
  stat(path: string): Promise<FileEntry>
  space(): Promise<{ free: number; total: number }>
  /** Hands the file to the person: the browser saves it among the downloads. */
  saveToDevice(path: string): Promise<void>
}
