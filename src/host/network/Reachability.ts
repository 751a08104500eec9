/** Whether and how the device is connected. */

export type Connection = {
  type: 'wifi' | 'cellular' | 'none' | 'unknown'
  /** Only for the type "cellular". */
  generation?: '2g' | '3g' | '4g' | '5g'
  /** undefined while undetermined. */
  reachable?: boolean
}

export interface Reachability {
  current(): Promise<Connection>
  /** Calls at every change; returns the end of the subscription. */
  subscribe(listener: (connection: Connection) => void): () => void
}

/** What the browser knows of the network. Many browsers lack the whole record, others its type. */
type NetworkInformation = EventTarget & {
  type?: string
  effectiveType?: 'slow-2g' | '2g' | '3g' | '4g'
}

const network = (navigator as { connection?: NetworkInformation }).connection

export const reachability: Reachability = {
  current: async () => readConnection(),

  subscribe(listener) {
    let last = readConnection()
    // The browser also reports each new speed estimate.
    const report = () => {
      const connection = readConnection()
      if (connection.type === last.type && connection.generation === last.generation) return
      last = connection
      listener(connection)
    }
    const changes = new AbortController()
    const { signal } = changes
    addEventListener('online', report, { signal })
    addEventListener('offline', report, { signal })
    network?.addEventListener('change', report, { signal })
    return () => changes.abort()
  },
}

function readConnection(): Connection {
  if (!navigator.onLine) return { type: 'none', reachable: false }
  // The app takes an unknown type for offline, and all but Wi-Fi and 4G for slow.
  if (network?.type !== 'cellular') return { type: 'wifi' }
  const speed = network.effectiveType
  return { type: 'cellular', generation: speed === 'slow-2g' ? '2g' : speed }
}
