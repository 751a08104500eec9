import { onTestFinished } from 'vitest'
import { patience } from '../../host/patience'

/** Until the end of the test the app waits no longer than on a reader's device: for tests of what comes late. */
export function losePatience(): void {
  const { factor } = patience
  patience.factor = 1
  onTestFinished(() => {
    patience.factor = factor
  })
}
