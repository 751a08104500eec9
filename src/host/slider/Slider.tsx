/** The browser's own slider: fingers, keys and screen readers know it. */
import { device } from '../device/Device.ts'

type SliderProps = {
  value: number
  minimumValue: number
  maximumValue: number
  step?: number
  /**
   * Called with a number, though the input itself reports its value as a string.
   */
  onValueChange: (value: number) => void
  /** Of the way behind the thumb, with the thumb, and of the way before it. */
  minimumTrackTintColor: string
  maximumTrackTintColor: string
  'aria-label'?: string
  /** What screen readers say in place of the number. */
  'aria-valuetext'?: string
}

/**
 * Each engine needs rules of its own, as a browser drops a rule whose selector it doesn't know.
 * Inline styles can't reach the track and the thumb, so their colours come in as custom
 * properties. The -8px centres the thumb on its track: (4 - 20) / 2.
 */
const STYLE = `
.app-slider { appearance: none; flex: 1; min-width: 0; height: 44px; margin: 0; background: none; cursor: pointer; touch-action: pan-y }
.app-slider::-webkit-slider-runnable-track { height: 4px; border-radius: 2px; background: var(--track) }
.app-slider::-webkit-slider-thumb { appearance: none; width: 20px; height: 20px; margin-top: -8px; border-radius: 50%; background: var(--thumb) }
.app-slider::-moz-range-track { height: 4px; border-radius: 2px; background: var(--track) }
.app-slider::-moz-range-thumb { width: 20px; height: 20px; border: 0; border-radius: 50%; background: var(--thumb) }`

/**
 * The parent holds the value: the thumb stays moved only if onValueChange leads to a new one.
 */
export function Slider({
  value,
  minimumValue,
  maximumValue,
  step = 1,
  onValueChange,
  minimumTrackTintColor: before,
  maximumTrackTintColor: after,
  ...labels
}: SliderProps) {
  // For 3 between 1 and 5 this is 100 * 2 / 4, so "50%". The two ends must differ.
  const share = `${(100 * (value - minimumValue)) / (maximumValue - minimumValue)}%`
  // Both colours stop at the same share, which makes a sharp edge instead of a blend.
  const track = `linear-gradient(to ${device.isRTL() ? 'left' : 'right'}, ${before} ${share}, ${after} ${share})`
  return (
    <>
      <style href="app-slider" precedence="default">
        {STYLE}
      </style>
      <input
        {...labels}
        type="range"
        className="app-slider"
        min={minimumValue}
        max={maximumValue}
        step={step}
        value={value}
        onChange={({ target }) => onValueChange(Number(target.value))}
        style={{ '--track': track, '--thumb': before } as React.CSSProperties}
      />
    </>
  )
}
