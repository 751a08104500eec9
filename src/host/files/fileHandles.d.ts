/** The browser's file handles, as far as the page's own types lack them: this part exists in workers only. */

interface FileSystemSyncAccessHandle {
  read(target: AllowSharedBufferSource, options?: { at?: number }): number
  write(content: AllowSharedBufferSource, options?: { at?: number }): number
  truncate(size: number): void
  getSize(): number
  flush(): void
  close(): void
}

interface FileSystemFileHandle {
  /** Until it is closed nobody else can open, move or delete the file. Call it through `openFile`, which says why. */
  createSyncAccessHandle(): Promise<FileSystemSyncAccessHandle>
  /** Replaces a file of that name. Older browsers have none. */
  move?(folder: FileSystemDirectoryHandle, name: string): Promise<void>
}
