/** What the app logs on purpose while it is tested. All that no test takes is printed, so that nobody overlooks an error. */
import { onTestFinished } from 'vitest'

/** Until the test ends. */
export function takeLogs(...expected: RegExp[]): void {
  const { warn, error } = console
  const others =
    (print: typeof warn) =>
    (...values: unknown[]) => {
      if (!expected.some(log => log.test(values.join(' ')))) print(...values)
    }
  Object.assign(console, { warn: others(warn), error: others(error) })
  onTestFinished(() => void Object.assign(console, { warn, error }))
}
