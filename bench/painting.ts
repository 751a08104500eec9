/** When readers see the text of a frame. */

/** Runs in each frame before the frame's own scripts. */
export function tellPainting(): void {
  new PerformanceObserver(list => {
    if (list.getEntriesByName('first-contentful-paint').length > 0) top?.postMessage('painted', '*')
  }).observe({ type: 'paint', buffered: true })
}

/** Of the next frame in which anything stands. */
export function nextPainting(): Promise<void> {
  return new Promise(resolve => {
    const listen = ({ data }: MessageEvent) => {
      if (data !== 'painted') return
      removeEventListener('message', listen)
      resolve()
    }
    addEventListener('message', listen)
  })
}
