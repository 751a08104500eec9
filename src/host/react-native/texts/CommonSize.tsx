/** Texts that shrink together: around the captions of a bar, all of them have the size that fits the longest one, too. */
import { createContext, type ReactNode, useState } from 'react'

export class FittedGroup {
  /** How much each of them has to shrink. */
  readonly #scales = new Map<HTMLElement, number>()

  set(text: HTMLElement, scale: number): void {
    this.#scales.set(text, scale)
    this.#apply()
  }

  leave(text: HTMLElement): void {
    this.#scales.delete(text)
    this.#apply()
  }

  #apply(): void {
    const scale = Math.min(...this.#scales.values())
    for (const text of this.#scales.keys()) text.style.setProperty('--fit', `${scale}`)
  }
}

export const FittedGroupContext = createContext<FittedGroup | undefined>(undefined)

export function CommonSize({ children }: { children: ReactNode }) {
  const [group] = useState(() => new FittedGroup())
  return <FittedGroupContext value={group}>{children}</FittedGroupContext>
}
