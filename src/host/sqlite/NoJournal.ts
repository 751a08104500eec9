/**
 * Stands in for the journal of a database on a full device, where none can be made. Reading needs none; a change fails as
 * it does on any full device, before it has touched the database.
 */
import type { Content } from '@journeyapps/wa-sqlite/src/examples/OPFSCoopSyncVFS.js'

export class NoJournal implements Content {
  read(): number {
    return 0
  }
  write(): number {
    throw new DOMException('There is no room for a journal.', 'QuotaExceededError')
  }
  truncate() {}
  getSize(): number {
    return 0
  }
  flush() {}
  close() {}
}
