/** Each test file begins on an empty device: storage lasts as long as the browser that runs the files one by one. */
const root = await navigator.storage.getDirectory()
for await (const name of root.keys()) await root.removeEntry(name, { recursive: true })

for (const { name } of await indexedDB.databases()) {
  await new Promise(resolve => {
    const request = indexedDB.deleteDatabase(name ?? '')
    request.onsuccess = request.onerror = request.onblocked = resolve
  })
}
localStorage.clear()

export {}
