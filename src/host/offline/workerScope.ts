/** What the service worker uses of its surroundings; the types of pages and of workers exclude each other. */

export type WorkerEvent = Event & {
  /** The browser may end the worker as soon as this is done. */
  waitUntil(work: Promise<unknown>): void
}

export type RequestEvent = WorkerEvent & {
  request: Request
  /** The page that a navigation opens. */
  resultingClientId: string
  respondWith(answer: Promise<Response>): void
}

type WorkerEvents = {
  install: WorkerEvent
  activate: WorkerEvent
  message: WorkerEvent & { data: unknown; ports: readonly MessagePort[] }
  fetch: RequestEvent
}

export type WorkerScope = {
  skipWaiting(): Promise<void>
  clients: {
    claim(): Promise<void>
    get(id: string): Promise<{ postMessage(message: unknown): void } | undefined>
  }
  addEventListener<Name extends keyof WorkerEvents>(
    name: Name,
    listener: (event: WorkerEvents[Name]) => void,
  ): void
}
