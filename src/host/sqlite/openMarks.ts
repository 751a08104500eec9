/**
 * Which databases are open, remembered beyond the end of the page. What a killed app left unfinished in one of them
 * must be undone before the file is moved or replaced: the engine would else undo it later, in the new file.
 */
const PREFIX = 'open database '

/** Not the key-value store: a mark has to be set before the first change, without waiting. */
export const openMarks = {
  add(path: string) {
    try {
      localStorage.setItem(PREFIX + path, '')
    } catch {
      // On a full device nothing is changed that would have to be undone.
    }
  },
  remove: (path: string) => localStorage.removeItem(PREFIX + path),
  all: () =>
    Object.keys(localStorage)
      .filter(key => key.startsWith(PREFIX))
      .map(key => key.slice(PREFIX.length)),
}
