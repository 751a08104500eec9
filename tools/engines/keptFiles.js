/**
 * The device's files for WebKit as GTK has it, which can't write any; iPhones can. They lie in a database that the page and all
 * workers share, by their paths. Comes before each of their scripts.
 */
;(() => {
  // Turns the two events of a database request into a promise.
  const request = work =>
    new Promise((resolve, reject) => {
      work.onsuccess = () => resolve(work.result)
      work.onerror = () => reject(work.error)
    })
  const opening = indexedDB.open('files', 1)
  // Runs when the device has no such database yet. The store has no key of its own within the
  // entries, which is why `write` hands over the path beside the entry.
  opening.onupgradeneeded = () => opening.result.createObjectStore('files')
  const database = request(opening)
  // Takes a new transaction for each use, because one ends by itself as soon as it has no request
  // left to wait for.
  const store = async mode => (await database).transaction('files', mode).objectStore('files')
  const read = async path => request((await store('readonly')).get(path))
  const write = async (path, entry) => request((await store('readwrite')).put(entry, path))
  // The keys of all that lies below a folder, at any depth. For `/a` that takes in `/a/b` and
  // `/a/b/c`, but neither `/a` itself nor `/ab`, thanks to the slash.
  const within = path => IDBKeyRange.bound(`${path}/`, `${path}/\uffff`)
  // A function rather than a statement, so that it can stand behind `??`.
  const fail = name => {
    throw new DOMException(name, name)
  }

  /** Whoever opens a file waits until all that was written is there. */
  let saved = Promise.resolve()

  class Handle {
    constructor(path) {
      this.path = path
      this.name = path.slice(path.lastIndexOf('/') + 1)
    }
  }

  class Folder extends Handle {
    kind = 'directory'
    getDirectoryHandle = (name, options) => this.find(name, options, Folder, { isFolder: true })
    getFileHandle = (name, options) =>
      this.find(name, options, StoredFile, { content: new ArrayBuffer(0), time: 0 })

    /**
     * Serves both kinds of entry. One that exists is left as it is, even with `create`; the empty
     * one is written just where nothing was. Files carry no `isFolder`, so both sides are made
     * Boolean before they are compared.
     */
    async find(name, { create } = {}, Kind, empty) {
      const path = `${this.path}/${name}`
      const entry = await read(path)
      if (!entry && !create) fail('NotFoundError')
      if (entry && Boolean(entry.isFolder) !== Boolean(empty.isFolder)) fail('TypeMismatchError')
      if (!entry) await write(path, empty)
      return new Kind(path)
    }

    async removeEntry(name) {
      const path = `${this.path}/${name}`
      if (!(await read(path))) fail('NotFoundError')
      // Both deletions share a transaction, so a folder goes together with all that lies below it,
      // or not at all.
      const entries = await store('readwrite')
      entries.delete(within(path))
      await request(entries.delete(path))
    }

    async *keys() {
      // The range holds deeper entries too: below `/a` the names may be `b` and `b/c`, and the one
      // with a slash is dropped. All keys are read before the first is handed out, so a caller may
      // remove entries as it goes.
      const paths = await request((await store('readonly')).getAllKeys(within(this.path)))
      yield* paths.map(path => path.slice(this.path.length + 1)).filter(name => !name.includes('/'))
    }

    async *values() {
      for await (const name of this.keys()) {
        const path = `${this.path}/${name}`
        yield (await read(path)).isFolder ? new Folder(path) : new StoredFile(path)
      }
    }
  }

  class StoredFile extends Handle {
    kind = 'file'

    async getFile() {
      await saved
      const { content, time } = (await read(this.path)) ?? fail('NotFoundError')
      return new File([content], this.name, { lastModified: time })
    }

    /**
     * Reading and writing must answer at once, which a database can't. So the whole content is
     * held in memory, and `flush` sends it back.
     */
    async createSyncAccessHandle() {
      await saved
      let content = new Uint8Array((await read(this.path))?.content ?? fail('NotFoundError'))
      let hasChanged = false
      // Also lengthens: from 4 bytes to 6, the four are kept and two zeros follow.
      const truncate = size => {
        const resized = new Uint8Array(size)
        resized.set(content.subarray(0, size))
        content = resized
        hasChanged = true
      }
      const flush = () => {
        if (!hasChanged) return
        hasChanged = false
        // A copy, since later writes change `content` while this one still waits for its turn.
        // Chaining on `saved` keeps the writes of this script in order.
        const copy = content.slice().buffer
        saved = saved.then(() => write(this.path, { content: copy, time: Date.now() }))
      }
      // Takes a bare buffer as well as a view of a part of one; a bare buffer has neither `buffer`
      // nor `byteOffset`.
      const bytesOf = data => new Uint8Array(data.buffer ?? data, data.byteOffset ?? 0, data.byteLength)
      return {
        getSize: () => content.length,
        truncate,
        read(target, { at = 0 } = {}) {
          // Stops at the end of the content: 4 bytes wanted at 8 of 10 give 2, and the count
          // returned says so.
          const part = content.subarray(at, at + target.byteLength)
          bytesOf(target).set(part)
          return part.length
        },
        write(data, { at = 0 } = {}) {
          // Makes room first, because `set` throws when the data doesn't fit. A gap before `at` is
          // left as zeros.
          if (at + data.byteLength > content.length) truncate(at + data.byteLength)
          content.set(bytesOf(data), at)
          hasChanged = true
          return data.byteLength
        },
        flush,
        close: flush,
      }
    }
  }

  const storage = {
    getDirectory: async () => new Folder(''),
    persist: async () => true,
    estimate: async () => ({}),
  }
  // Defined on the object itself, where it hides the browser's own getter; a plain assignment
  // would not replace that.
  Object.defineProperty(navigator, 'storage', { value: storage })
})()
