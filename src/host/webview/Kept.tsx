/**
 * A frame loads anew when its place is built anew, as for a turned device, and an advertisement in it counts once more. So the
 * `Keeper` around the places draws what is `Kept`, and a place only borrows it: until the next one is there, it waits out of
 * sight as it is. Where browsers can't move frames so, it begins anew.
 */
import {
  createContext,
  createRef,
  type ReactNode,
  use,
  useLayoutEffect,
  useReducer,
  useRef,
  useState,
} from 'react'
import { createPortal } from 'react-dom'

type Drawn = { view?: ReactNode; isWanted?: () => boolean }

class Home {
  readonly shelf = createRef<HTMLDivElement>()
  readonly kept = new Map<string, Drawn & { box: HTMLElement }>()
  constructor(readonly redraw: () => void) {}

  /** Until the returned function is called. */
  lend(name: string, place: HTMLElement): () => void {
    this.#tidy()
    const box = this.kept.get(name)?.box ?? document.createElement('div')
    box.style.display = 'contents'
    if (box.isConnected) place.moveBefore(box, null)
    else this.kept.set(name, { box: place.appendChild(box) })
    return () => {
      // The next place can have it already.
      if (box.parentNode === place) this.shelf.current?.moveBefore(box, null)
      this.#tidy()
    }
  }

  draw(name: string, drawn: Drawn): void {
    Object.assign(this.kept.get(name) ?? {}, drawn)
    this.redraw()
  }

  #tidy() {
    for (const [name, { box, isWanted }] of this.kept) {
      if (box.parentNode !== this.shelf.current || isWanted?.() !== false) continue
      box.remove()
      this.kept.delete(name)
      this.redraw()
    }
  }
}

const HomeContext = createContext<Home | undefined>(undefined)

export function Keeper({ children }: { children: ReactNode }) {
  const [, redraw] = useReducer((times: number) => times + 1, 0)
  const [home] = useState(() => new Home(redraw))
  return (
    <HomeContext value={'moveBefore' in Element.prototype ? home : undefined}>
      {[...home.kept].map(([name, { box, view }]) => createPortal(view, box, name))}
      {children}
      <div ref={home.shelf} hidden />
    </HomeContext>
  )
}

/** `name` is the same in the next place. What isn't wanted any more doesn't wait for one. */
export function Kept({
  name,
  isWanted,
  children,
}: {
  name: string
  isWanted?: () => boolean
  children: ReactNode
}) {
  const home = use(HomeContext)
  const place = useRef<HTMLDivElement>(null)
  useLayoutEffect(() => home?.lend(name, place.current as HTMLElement), [home, name])
  useLayoutEffect(() => home?.draw(name, { view: children, isWanted }))
  return home ? <div ref={place} style={{ display: 'contents' }} /> : children
}
