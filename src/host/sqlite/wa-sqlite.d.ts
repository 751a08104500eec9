/** What the package doesn't declare of this file of its own. */

declare module '@journeyapps/wa-sqlite/src/examples/OPFSCoopSyncVFS.js' {
  import { Base } from '@journeyapps/wa-sqlite/src/VFS.js'

  export type Content = Pick<
    FileSystemSyncAccessHandle,
    'read' | 'write' | 'truncate' | 'getSize' | 'flush' | 'close'
  >

  interface PersistentFile {
    fileHandle: { createSyncAccessHandle(): Promise<Content> }
    accessHandle: Content | null
    handleRequestChannel: BroadcastChannel | null
    handleLockReleaser: (() => void) | null
    isLockBusy: boolean
    isFileLocked: boolean
    isRequestInProgress: boolean
    isHandleRequested: boolean
  }

  export class OPFSCoopSyncVFS extends Base {
    /** By the name that the engine has for the file. */
    persistentFiles: Map<string, PersistentFile>
    /** Names of the files that exist, as far as the engine shall know. */
    accessiblePaths: Set<string>
    /** Room for temporary files. */
    unboundAccessHandles: Set<Content>
    lastError: Error | null
    jOpen(name: string | null, fileId: number, flags: number, pOutFlags: DataView): number
    jDelete(name: string, syncDir: number): number
    jAccess(name: string, flags: number, pResOut: DataView): number
    jWrite(fileId: number, data: Uint8Array, offset: number): number
  }
}
