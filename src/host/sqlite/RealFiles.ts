/**
 * The engine's way to the device's files, built on the package's own, which lets several windows take turns at a file.
 * That one takes a path for an address, so that a blank or an umlaut becomes another name, and stops at 64 characters.
 * Therefore each database gets a short name here, under which the engine finds the real file.
 */
import { OPFSCoopSyncVFS } from '@journeyapps/wa-sqlite/src/examples/OPFSCoopSyncVFS.js'
import { SQLITE_FULL, SQLITE_IOERR_WRITE } from '@journeyapps/wa-sqlite/src/sqlite-constants.js'
import { folderOf, nameOf } from '../files/devicePath.ts'
import { clearingWay, folderAt } from '../files/handles.ts'
import { openFile } from '../files/openFile.ts'
import { MemoryFile } from './MemoryFile.ts'
import { NoJournal } from './NoJournal.ts'

/** The engine writes here what it needs to undo an unfinished change, also after a crash. */
export const JOURNAL = '-journal'

/** A worker that was ended in the middle keeps its files for a moment, and so may a busy browser. Milliseconds. */
const RELEASE = { tries: 40, pause: 50 }
/** What browsers say of a file that somebody still holds. */
const HELD = ['NoModificationAllowedError', 'InvalidStateError']

export class RealFiles extends OPFSCoopSyncVFS {
  #count = 0

  /** Makes the file known to the engine, under the name returned. */
  async attach(path: string): Promise<string> {
    const folder = await folderAt(folderOf(path), { create: true })
    const name = `/${++this.#count}`
    this.#add(name, folder, nameOf(path), new BroadcastChannel(`sqlite:${path}`))
    this.#add(name + JOURNAL, folder, nameOf(path) + JOURNAL, null)
    return name
  }

  detach(name: string) {
    this.persistentFiles.get(name)?.handleRequestChannel?.close()
    for (const known of [name, name + JOURNAL]) {
      this.persistentFiles.delete(known)
      this.accessiblePaths.delete(known)
    }
  }

  /** The device was too full for the journal when the file was opened: until it is opened anew, nothing can be changed. */
  lacksJournal(name: string): boolean {
    return this.persistentFiles.get(name + JOURNAL)?.accessHandle instanceof NoJournal
  }

  #add(name: string, folder: FileSystemDirectoryHandle, fileName: string, channel: BroadcastChannel | null) {
    // Looked up each time, since another window removes the empty journal when it closes the database.
    const createSyncAccessHandle = async () => {
      try {
        const file = await clearingWay(folder, fileName, { create: true }, () =>
          folder.getFileHandle(fileName, { create: true }),
        )
        return await whenReleased(() => openFile(file))
      } catch (error) {
        if (channel || (error as Error).name !== 'QuotaExceededError') throw error
        return new NoJournal()
      }
    }
    this.persistentFiles.set(name, {
      fileHandle: { createSyncAccessHandle },
      accessHandle: null,
      handleRequestChannel: channel,
      handleLockReleaser: null,
      isLockBusy: false,
      isFileLocked: false,
      isRequestInProgress: false,
      isHandleRequested: false,
    })
  }

  override jOpen(name: string | null, fileId: number, flags: number, pOutFlags: DataView): number {
    if (this.unboundAccessHandles.size === 0) this.unboundAccessHandles.add(new MemoryFile())
    return super.jOpen(name, fileId, flags, pOutFlags)
  }

  /** Another window may have begun or ended a journal since: only the file itself tells. */
  override jAccess(name: string, flags: number, pResOut: DataView): number {
    const content = this.persistentFiles.get(name)?.accessHandle
    if (content?.getSize()) this.accessiblePaths.add(name)
    else if (content) this.accessiblePaths.delete(name)
    return super.jAccess(name, flags, pResOut)
  }

  /** An ended journal that came back after a crash would undo its change. */
  override jDelete(name: string, syncDir: number): number {
    const code = super.jDelete(name, syncDir)
    this.persistentFiles.get(name)?.accessHandle?.flush()
    return code
  }

  override jWrite(fileId: number, data: Uint8Array, offset: number): number {
    const code = super.jWrite(fileId, data, offset)
    const { name, message } = this.lastError ?? {}
    const isFull = name === 'QuotaExceededError' || message === 'short write'
    return code === SQLITE_IOERR_WRITE && isFull ? SQLITE_FULL : code
  }
}

export async function whenReleased<Result>(work: () => Promise<Result>): Promise<Result> {
  for (let attempt = 1; ; attempt++) {
    try {
      return await work()
    } catch (error) {
      if (!HELD.includes((error as Error).name) || attempt === RELEASE.tries) throw error
      await new Promise(resolve => setTimeout(resolve, RELEASE.pause))
    }
  }
}
