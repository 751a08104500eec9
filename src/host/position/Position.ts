/** The device's position. */

export type Coordinates = { latitude: number; longitude: number; accuracy: number }
export type PositionOptions = {
  timeout?: number
  maximumAge?: number
  highAccuracy?: boolean
  minimumDistance?: number
}

export interface Position {
  once(options?: PositionOptions): Promise<Coordinates>
  watch(
    onPosition: (at: Coordinates) => void,
    onError: (error: Error) => void,
    options?: PositionOptions,
  ): number
  clear(watch: number): void
  clearAll(): void
}
