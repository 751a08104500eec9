/** What web pages have left on the device to know the reader again. */

export interface Cookies {
  /** Those of the server's site. Tells whether the server has answered. */
  clear(server: string, signal?: AbortSignal): Promise<boolean>
}

/** Milliseconds that a server may take. */
const TIMEOUT = 10_000

export const cookies: Cookies = {
  /**
   * Scripts can't reach the cookies that servers keep from them, but a server can have the browser remove them. Browsers
   * obey only servers of the site that the app itself comes from: cookies of other sites stay, and so do all without a
   * connection.
   */
  async clear(server, signal = new AbortController().signal) {
    return fetch(`${server}/clear-cookies`, {
      credentials: 'include',
      mode: 'no-cors',
      cache: 'no-store',
      signal: AbortSignal.any([signal, AbortSignal.timeout(TIMEOUT)]),
    }).then(
      () => true,
      () => false,
    )
  },
}
