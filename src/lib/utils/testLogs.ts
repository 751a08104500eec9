/** What the app logs on purpose while it is tested. All that no test takes is printed, so that nobody overlooks an error. */

const taken: RegExp[] = []

const unlessTaken =
  (print: typeof console.warn) =>
  (...values: unknown[]) => {
    if (!taken.some(log => log.test(values.join(' ')))) print(...values)
  }

Object.assign(console, { warn: unlessTaken(console.warn), error: unlessTaken(console.error) })

/** For the rest of the file: what a test has begun can still speak when it is over. */
export function takeLogs(...expected: RegExp[]): void {
  taken.push(...expected)
}
