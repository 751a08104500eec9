/** Pictures in view that couldn't be had. A browser never asks for them again by itself. */

const MARK = 'data-missing'

export const missingPictures = {
  mark: (picture: HTMLImageElement, isMissing: boolean): void =>
    void picture.toggleAttribute(MARK, isMissing),

  /** For whoever sees that the network works again: browsers often don't notice. */
  fetchAgain(): void {
    for (const picture of document.querySelectorAll<HTMLImageElement>(`img[${MARK}]`)) {
      picture.src = picture.getAttribute('src') ?? ''
    }
  },
}

addEventListener('online', missingPictures.fetchAgain)
