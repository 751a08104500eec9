/** Window and screen sizes that don't shrink with the on-screen keyboard, and the person's text size. */
import { useSyncExternalStore } from 'react'
import type { DimensionsPayload, DisplayMetrics } from 'react-native'
import { device } from '../../device/Device.ts'
import { onLaunchSettings } from '../../launch/LaunchSettings.ts'
import { screen } from '../../screen/Screen.ts'

type Listener = (dimensions: DimensionsPayload) => void

const listeners = new Set<Listener>()
let metrics = readMetrics()

screen.onResize(update)
onLaunchSettings(update)

export const Dimensions = {
  /** "window" and "screen" are the same: the page knows of no display beyond its viewport. */
  get: () => metrics,
  set() {
    throw new Error('Only the browser sets the dimensions')
  },
  addEventListener(_type: 'change', listener: Listener) {
    listeners.add(listener)
    return { remove: () => void listeners.delete(listener) }
  },
}

export function useWindowDimensions(): DisplayMetrics {
  return useSyncExternalStore(subscribe, Dimensions.get)
}

/** Cheap enough for every text: draws again only when the person's text size has changed. */
export function useFontScale(): number {
  return useSyncExternalStore(subscribe, () => metrics.fontScale)
}

function subscribe(listener: Listener): () => void {
  return Dimensions.addEventListener('change', listener).remove
}

function readMetrics(): DisplayMetrics {
  return { ...screen.window(), scale: screen.pixelRatio(), fontScale: device.fontScale() }
}

function update() {
  metrics = readMetrics()
  for (const listener of listeners) listener({ window: metrics, screen: metrics })
}
