/** Browsers go back within the app only as often as steps were made for it: one for each layout behind the open one. */
import { back } from '../../../host/back/Back'

/** Nobody counts on more, and browsers forget the oldest. */
const MOST_STEPS = 10

export class BackSteps {
  readonly #steps: (() => void)[] = []

  follow(layoutsBehind: number): void {
    const wanted = Math.min(layoutsBehind, MOST_STEPS)
    while (this.#steps.length < wanted) this.#steps.push(back.enter())
    while (this.#steps.length > wanted) this.#steps.pop()?.()
  }
}
