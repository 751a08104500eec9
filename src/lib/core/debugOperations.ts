/** Named steps of the start-up and of loading, for those who look for slow ones. Nothing is recorded unless they ask. */
import { Logger } from '../utils/Logger'
import { app } from './AppValues'
import { createSharedValues } from './SharedValues'

export class DebugOperation {
  /** Milliseconds since 1970. */
  readonly timestamp = Date.now()

  constructor(
    /** Who reports. */
    readonly prefix: string,
    readonly text?: string,
    /** Operations of one type are timed together. */
    readonly type = 'startup',
  ) {}

  getTimestamp(): number {
    return this.timestamp
  }

  getType(): string {
    return this.type
  }

  toString(): string {
    return this.text ? `${this.prefix} - ${this.text}` : this.prefix
  }
}

type DebugState = {
  enabled: boolean
  /** Several can come between two drawings: only a subscriber sees them all. */
  lastOperation?: DebugOperation
}

export const debugStore = createSharedValues<DebugState>({ enabled: false })

export function setDebugOperationsEnabled(enabled: boolean): void {
  app.enableDebugger = enabled
  debugStore.set({ enabled })
}

export function addDebugOperation(prefix: string, text?: string, type?: string): void {
  Logger.debug(prefix, text)
  if (!app.enableDebugger) return
  try {
    debugStore.set({ enabled: true, lastOperation: new DebugOperation(prefix, text, type) })
  } catch {
    // A faulty display must not stop those who report.
  }
}

export function resetDebugOperations(): void {
  debugStore.set({ lastOperation: undefined })
}
