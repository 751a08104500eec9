/** Pictures in view that couldn't be had. A browser never asks for them again by itself. */

const MARK = 'data-missing'

/** Milliseconds from one try to the next, while servers answer and the pictures still don't come. They get longer. */
const FIRST_PAUSE = 5000
const LONGEST_PAUSE = 60_000

const listeners = new Set<() => void>()
let pause = 0
let lastTry = 0

export const missingPictures = {
  mark(picture: HTMLImageElement, isMissing: boolean): void {
    if (isMissing && !picture.hasAttribute(MARK)) pause = 0
    picture.toggleAttribute(MARK, isMissing)
  },

  /** For whoever waits for what a picture could tell. Ends with the returned function. */
  onFetchAgain(listener: () => void): () => void {
    listeners.add(listener)
    return () => void listeners.delete(listener)
  },

  /** For whoever sees that the network works again: browsers often don't notice. */
  fetchAgain(): void {
    for (const picture of document.querySelectorAll<HTMLImageElement>(`img[${MARK}]`)) {
      picture.src = picture.getAttribute('src') ?? ''
    }
    for (const listener of [...listeners]) listener()
  },

  /** A server has answered. */
  onAnswer(): void {
    if (Date.now() < lastTry + pause) return
    lastTry = Date.now()
    const isAnyMissing = listeners.size > 0 || document.querySelector(`img[${MARK}]`)
    pause = isAnyMissing ? Math.min(Math.max(FIRST_PAUSE, 2 * pause), LONGEST_PAUSE) : 0
    missingPictures.fetchAgain()
  },
}

addEventListener('online', missingPictures.fetchAgain)
