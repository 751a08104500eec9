/**
 * Whether something moves under the reader's fingers. Decoding a picture or painting a page takes longer than a frame:
 * whoever does it waits until all is still.
 */
const movements = new Set<symbol>()
const disturbed = new Set<() => void>()
const waiting: (() => void)[] = []

export const stillness = {
  /**
   * From the first finger's touch until all clocks rest. Ends with the returned function, as soon as the answer to the last touch is
   * drawn: what waits would hold it up.
   */
  disturb(): () => void {
    const movement = Symbol()
    const wasStill = movements.size === 0
    movements.add(movement)
    if (wasStill) for (const listener of [...disturbed]) listener()
    return () => void requestAnimationFrame(() => setTimeout(end, 0, movement))
  },
  isStill: (): boolean => movements.size === 0,
  async wait(): Promise<void> {
    while (movements.size > 0) await new Promise<void>(resolve => waiting.push(resolve))
  },
  /** Tells when a movement begins. */
  onDisturb(listener: () => void): () => void {
    disturbed.add(listener)
    return () => disturbed.delete(listener)
  },
}

function end(movement: symbol): void {
  if (!movements.delete(movement) || movements.size > 0) return
  for (const resolve of waiting.splice(0)) resolve()
}
