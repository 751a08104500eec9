/** The package's own log. It writes nothing itself: whoever shows the newsstand listens. */

type Write = (message: unknown, ...values: unknown[]) => void
export type LogCallbacks = { onLog?: Write; onDebug?: Write; onWarning?: Write; onError?: Write }

const listeners = new Set<LogCallbacks>()

const writeTo =
  (level: keyof LogCallbacks): Write =>
  (...line) => {
    for (const listener of [...listeners]) listener[level]?.(...line)
  }

export const log = {
  log: writeTo('onLog'),
  debug: writeTo('onDebug'),
  warning: writeTo('onWarning'),
  error: writeTo('onError'),
  /** Returns the end of the listening. */
  addListener(callbacks: LogCallbacks): () => void {
    listeners.add(callbacks)
    return () => listeners.delete(callbacks)
  },
}
