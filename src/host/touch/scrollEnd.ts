/** When an element that scrolls comes to rest. */

/** Milliseconds without a step, in browsers that don't tell. */
const PAUSE = 150

export function onScrollEnd(element: HTMLElement, listener: () => void, signal: AbortSignal): void {
  const options = { signal, passive: true }
  if ('onscrollend' in window) {
    // What scrolls inside it rests for itself.
    element.addEventListener('scrollend', ({ target }) => target === element && listener(), options)
    return
  }
  let timer: ReturnType<typeof setTimeout>
  const waitAgain = () => {
    clearTimeout(timer)
    timer = setTimeout(() => signal.aborted || listener(), PAUSE)
  }
  element.addEventListener('scroll', waitAgain, options)
}
