/** Whether fingers or clocks move a view. Until both have let go of it, nobody decodes pictures. */
import { stillness } from './stillness.ts'

export class Movement {
  #isTouched = false
  #isMoving = false
  #end?: () => void

  constructor(
    private readonly onStart: () => void,
    private readonly onRest: () => void,
    /** Asked when all have let go: true when the view goes on by itself, of which `move` will tell the end. */
    private readonly goesOn = () => false,
  ) {}

  get isStill(): boolean {
    return !this.#end
  }

  touch(isTouched: boolean): void {
    this.#isTouched = isTouched
    this.#follow()
  }

  move(isMoving: boolean): void {
    this.#isMoving = isMoving
    this.#follow()
  }

  /** The view goes, or begins anew: nobody is told. */
  end(): void {
    this.#isTouched = this.#isMoving = false
    this.#end?.()
    this.#end = undefined
  }

  #follow(): void {
    const isStill = !this.#isTouched && !this.#isMoving
    if (isStill === this.isStill) return
    if (isStill && this.goesOn()) {
      this.#isMoving = true
      return
    }
    if (isStill) {
      this.end()
      this.onRest()
    } else {
      this.#end = stillness.disturb()
      this.onStart()
    }
  }
}
