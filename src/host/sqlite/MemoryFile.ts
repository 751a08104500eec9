/** What the engine puts down for the length of one statement, such as more rows to sort than its cache holds. */
import type { Content } from '@journeyapps/wa-sqlite/src/examples/OPFSCoopSyncVFS.js'

export class MemoryFile implements Content {
  /**
   * Room for the content, often more than #size, which alone says where the file ends.
   */
  #bytes = new Uint8Array(0)
  #size = 0

  read(target: AllowSharedBufferSource, { at = 0 } = {}): number {
    // Reading ends at #size, not at the end of the room. From beyond the file it copies nothing
    // and returns 0.
    const found = this.#bytes.subarray(at, Math.min(at + target.byteLength, this.#size))
    bytesOf(target).set(found)
    return found.length
  }

  write(content: AllowSharedBufferSource, { at = 0 } = {}): number {
    const end = at + content.byteLength
    if (end > this.#bytes.length) {
      // At least doubling spares a copy on each append: 100 bytes that must hold 101 become 200.
      const larger = new Uint8Array(Math.max(end, 2 * this.#bytes.length))
      larger.set(this.#bytes)
      this.#bytes = larger
    }
    this.#bytes.set(bytesOf(content), at)
    this.#size = Math.max(this.#size, end)
    return content.byteLength
  }

  truncate(size: number) {
    if (size === 0) this.#bytes = new Uint8Array(0)
    this.#size = size
  }

  getSize(): number {
    return this.#size
  }

  flush() {}
  close() {}
}

/**
 * Shares the caller's memory, so that read() fills the target itself.
 */
const bytesOf = (data: AllowSharedBufferSource) =>
  ArrayBuffer.isView(data)
    ? new Uint8Array(data.buffer, data.byteOffset, data.byteLength)
    : new Uint8Array(data)
