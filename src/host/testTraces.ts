/** For tests: looks for words in everything that the app has left on the device. */

/** Where each of them was found. */
export async function findTraces(words: readonly string[]): Promise<string[]> {
  const places: [place: string, text: string][] = [
    ['the address bar', location.href],
    ['local storage', textOf({ ...localStorage, ...sessionStorage })],
    ...(await readDatabases()),
    ...(await readFolder(await navigator.storage.getDirectory())),
    ...(await readCaches()),
  ]
  // One entry for each word and place: a word found in two files is listed twice. Upper and lower
  // case must match.
  return places.flatMap(([place, text]) =>
    words.filter(word => text.includes(word)).map(word => `${word} in ${place}`),
  )
}

async function readDatabases(): Promise<[string, string][]> {
  const found: [string, string][] = []
  for (const { name = '' } of await indexedDB.databases()) {
    // Without a version number an existing database opens as it is, and no upgrade begins.
    const database = await settled(indexedDB.open(name))
    for (const storeName of database.objectStoreNames) {
      const store = database.transaction(storeName).objectStore(storeName)
      // Both requests are made before the first wait: a transaction ends by itself once it has no
      // request left, and a second one made later could come too late.
      const content = await Promise.all([settled(store.getAllKeys()), settled(store.getAll())])
      found.push([name, textOf(content)])
    }
    // A connection left open would hold up whoever wants to delete or upgrade the database
    // afterwards.
    database.close()
  }
  return found
}

async function readFolder(folder: FileSystemDirectoryHandle): Promise<[string, string][]> {
  const found: [string, string][] = []
  for await (const entry of folder.values()) {
    // Goes down into each subfolder. Files are listed by their bare name, without the folders
    // above them.
    if (entry instanceof FileSystemDirectoryHandle) found.push(...(await readFolder(entry)))
    if (entry instanceof FileSystemFileHandle) {
      found.push([entry.name, textOf(await (await entry.getFile()).arrayBuffer())])
    }
  }
  return found
}

async function readCaches(): Promise<[string, string][]> {
  const names = await caches.keys()
  return Promise.all(
    names.map(async name => {
      // Searched here are the addresses of the kept requests.
      const requests = await (await caches.open(name)).keys()
      return [name, textOf(requests.map(({ url }) => url))] as [string, string]
    }),
  )
}

/**
 * Flattens keys and values alike: `{ a: { b: 1 } }` becomes 'a b 1', so a word in a key is found
 * too. Bytes become one character each, which lets plain words be found within binary files.
 */
function textOf(value: unknown): string {
  if (value instanceof ArrayBuffer) return new TextDecoder('latin1').decode(value)
  // Takes the whole buffer behind the view, even if the view shows just a part of it.
  if (ArrayBuffer.isView(value)) return textOf(value.buffer)
  if (typeof value === 'object' && value !== null) return Object.entries(value).flat().map(textOf).join(' ')
  return String(value)
}

function settled<Result>(request: IDBRequest<Result>): Promise<Result> {
  return new Promise((resolve, reject) => {
    request.onsuccess = () => resolve(request.result)
    request.onerror = () => reject(request.error)
  })
}
