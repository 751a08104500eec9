/**
 * Measures what only style sheets can read: the safe area and the person's text size. One hidden element takes them as
 * its own sizes, so the browser reports each change.
 */
import type { Insets } from './Screen.ts'

const probe = document.createElement('div')
probe.setAttribute('aria-hidden', 'true')
probe.style.cssText = `
  position: fixed; inset: 0 auto auto 0; visibility: hidden; pointer-events: none; box-sizing: content-box;
  width: 1rem; height: 0;
  padding: env(safe-area-inset-top) env(safe-area-inset-right) env(safe-area-inset-bottom) env(safe-area-inset-left);`
document.documentElement.append(probe)

const listeners = new Set<() => void>()
let known = fingerprint()

new ResizeObserver(compare).observe(probe, { box: 'border-box' })
window.addEventListener('resize', compare)
// Turned upside down, the safe area's sides change places and nothing else changes.
window.screen.orientation.addEventListener('change', compare)
document.addEventListener('fullscreenchange', holdApp)

export function readInsets(): Insets {
  const { paddingTop, paddingRight, paddingBottom, paddingLeft } = getComputedStyle(probe)
  return {
    top: Number.parseFloat(paddingTop),
    right: Number.parseFloat(paddingRight),
    bottom: Number.parseFloat(paddingBottom),
    left: Number.parseFloat(paddingLeft),
  }
}

export function watchRootSizes(listener: () => void): () => void {
  listeners.add(listener)
  return () => listeners.delete(listener)
}

/**
 * While a film fills the display, the app behind it keeps its size, however the device is turned: much of it is built anew for
 * another one, and the film would end with it.
 */
function holdApp() {
  const [width, height]: number[] = JSON.parse(known)
  const size = document.fullscreenElement
    ? { width: `${width}px`, height: `${height}px` }
    : { width: '', height: '' }
  Object.assign(document.body.style, size)
  compare()
}

/** Browsers report a resize too when only the address bar has moved. */
function compare() {
  if (document.fullscreenElement) return
  const now = fingerprint()
  if (now === known) return
  known = now
  for (const listener of listeners) listener()
}

function fingerprint(): string {
  const { clientWidth, clientHeight } = document.documentElement
  return JSON.stringify([clientWidth, clientHeight, getComputedStyle(probe).width, readInsets()])
}
