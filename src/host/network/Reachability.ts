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
