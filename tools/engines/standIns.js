/** Comes before the app's own script. */
;(() => {
  // Not every driver hands on what the page logs.
  globalThis.logged = []
  for (const kind of ['warn', 'error']) {
    const log = console[kind]
    console[kind] = (...words) => {
      logged.push(words.join(' '))
      log.apply(console, words)
    }
  }

  // Drivers without fingers have a mouse.
  Object.defineProperty(PointerEvent.prototype, 'pointerType', { get: () => 'touch' })
})()
