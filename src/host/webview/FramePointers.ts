/**
 * What fingers and the mouse do on a document, repeated on its frame: browsers tell the page around a frame nothing of it.
 * So whatever follows fingers on a view follows them over web documents too. As soon as the browser scrolls, the finger is
 * its own, and ends here as cancelled.
 */
import type { News } from './bridgeMessages.ts'

type PointerNews = Extract<News, { type: 'pointer' }>

export class FramePointers {
  readonly #frame: HTMLIFrameElement
  readonly #pressed = new Map<number, PointerNews>()

  constructor(frame: HTMLIFrameElement) {
    this.#frame = frame
    // The browser doesn't know these pointers. All of their events come here anyway.
    Object.assign(frame, {
      setPointerCapture() {},
      releasePointerCapture() {},
      hasPointerCapture: () => true,
    })
  }

  repeat(news: PointerNews): void {
    const { name, x, y, time, pointer } = news
    if (name === 'pointerdown' || name === 'pointermove') this.#pressed.set(pointer.pointerId, news)
    else this.#pressed.delete(pointer.pointerId)
    const frame = this.#frame
    const box = frame.getBoundingClientRect()
    const scale = box.width / frame.clientWidth || 1
    const place = { clientX: box.x + x * scale, clientY: box.y + y * scale }
    const event = new PointerEvent(name, {
      ...pointer,
      ...place,
      bubbles: true,
      cancelable: true,
      composed: true,
    })
    // On a busy device the news waits: how fast the finger was, only its own times tell.
    Object.defineProperty(event, 'timeStamp', { value: time - performance.timeOrigin })
    frame.dispatchEvent(event)
  }

  /** The document is gone, and tells no more. */
  cancel(): void {
    for (const news of [...this.#pressed.values()]) this.repeat({ ...news, name: 'pointercancel' })
  }
}
