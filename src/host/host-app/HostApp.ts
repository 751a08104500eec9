/**
 * Another app that holds the reader. A page that embeds it sets `window.readerHost` to an object with those of these
 * functions that it wants to have called.
 */

export type HostCallbacks = {
  onClose(): unknown
  /** A screen or an event. */
  onTrackAction(action: unknown): unknown
  onReload(): unknown
  /** Answers true when the host opens the address itself. */
  willOpenURL(url: string): unknown
  /** Answers true when the host takes over the login. */
  onTokenExpired(): unknown
}

export interface HostApp {
  /** Gives the host's answer, which may take its time; false when it has no such function. */
  ask<Name extends keyof HostCallbacks>(
    name: Name,
    ...values: Parameters<HostCallbacks[Name]>
  ): Promise<unknown>
}

declare global {
  interface Window {
    readerHost?: Partial<HostCallbacks>
  }
}

export const hostApp: HostApp = {
  async ask(name, ...values) {
    const host = window.readerHost
    const callback: ((...values: never[]) => unknown) | undefined = host?.[name]
    return callback ? Reflect.apply(callback, host, values) : false
  },
}
