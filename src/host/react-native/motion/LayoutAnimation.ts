/**
 * Animates what the next change of the page's layout does: views slide from their old places to the new ones, new views
 * fade in.
 */
import type { LayoutAnimationConfig, LayoutAnimation as NativeLayoutAnimation } from 'react-native'
import { LayoutAnimation as WebLayoutAnimation } from 'react-native-web'

type Easing = NonNullable<LayoutAnimationConfig['update']>['type']
/** Where an element is, and how far its content has been scrolled. */
type Place = { x: number; y: number; left: number; top: number }
type Places = Map<Element, Place>

const EASINGS: Partial<Record<NonNullable<Easing>, string>> = {
  linear: 'linear',
  easeIn: 'ease-in',
  easeOut: 'ease-out',
  easeInEaseOut: 'ease-in-out',
  keyboard: 'ease-out',
  spring: 'cubic-bezier(0.3, 1.6, 0.6, 1)',
}

/** Milliseconds; a change that comes later was not meant. */
const LONGEST_WAIT = 500

let isEnabled = true
let dropLast = () => {}

const preset = (config: LayoutAnimationConfig) => (onEnd?: () => void) => configureNext(config, onEnd)

export const LayoutAnimation: typeof NativeLayoutAnimation = {
  ...WebLayoutAnimation,
  configureNext,
  easeInEaseOut: preset(WebLayoutAnimation.Presets.easeInEaseOut),
  linear: preset(WebLayoutAnimation.Presets.linear),
  spring: preset(WebLayoutAnimation.Presets.spring),
  setEnabled(value) {
    isEnabled = value
  },
}

function configureNext(config: LayoutAnimationConfig, onEnd?: () => void): void {
  dropLast()
  if (!isEnabled) return
  const before = readPlaces()
  const observer = new MutationObserver(() => {
    const animations = animateChanges(before, readPlaces(), config)
    if (animations.length === 0) return
    dropLast()
    Promise.allSettled(animations.map(({ finished }) => finished)).then(onEnd)
  })
  const timer = setTimeout(() => dropLast(), LONGEST_WAIT)
  dropLast = () => {
    observer.disconnect()
    clearTimeout(timer)
  }
  observer.observe(document.body, { childList: true, subtree: true, attributes: true, characterData: true })
}

/** Of the elements that can be seen. */
function readPlaces(): Places {
  const places: Places = new Map()
  for (const element of document.body.querySelectorAll('*')) {
    const { x, y, bottom } = element.getBoundingClientRect()
    const { scrollLeft: left, scrollTop: top } = element
    if (bottom >= 0 && y <= innerHeight) places.set(element, { x, y, left, top })
  }
  return places
}

function animateChanges(before: Places, after: Places, config: LayoutAnimationConfig): Animation[] {
  const options = (part: LayoutAnimationConfig['update']) => ({
    duration: part?.duration ?? config.duration,
    delay: part?.delay ?? 0,
    easing: EASINGS[part?.type ?? 'easeInEaseOut'] ?? 'ease',
  })
  return [...after].flatMap(([element, place]) => {
    const parent = element.parentElement as Element
    const old = before.get(element)
    if (!old) {
      // Its parent, when that is new too, brings it along.
      return before.has(parent) && config.create
        ? element.animate({ opacity: [0, 1] }, options(config.create))
        : []
    }
    // An element moves by what its parent's move does not already do, nor a finger that scrolls.
    const [oldParent, newParent] = [before.get(parent), after.get(parent)]
    const isMoved = oldParent && newParent
    const x = old.x - place.x - (isMoved ? oldParent.x - oldParent.left - newParent.x + newParent.left : 0)
    const y = old.y - place.y - (isMoved ? oldParent.y - oldParent.top - newParent.y + newParent.top : 0)
    if ((x === 0 && y === 0) || !config.update) return []
    return element.animate({ translate: [`${x}px ${y}px`, '0 0'] }, options(config.update))
  })
}
